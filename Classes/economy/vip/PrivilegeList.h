#pragma once
#include <vector>

#include "Classes/ui/lists/Grid.h"

namespace tinyxml2 {
class XMLElement;
}

// What one VIP level gives, in rows of markup from the table of privileges. They begin below each other, and a few of
// them spread over the whole list.
class PrivilegeList : public Grid {
public:
    // Design pixels. The `separator` is a picture to stand between two rows, or null.
    static PrivilegeList* create(engine::Size size, const char* separator);
    bool init(engine::Size size, const char* separator);

    void show(int level);  // empty for a level without a page

private:
    engine::Node* createRow(const tinyxml2::XMLElement& row) const;

    engine::Size size_;
    float left_ = 0, rowHeight_ = 0;
    std::vector<const tinyxml2::XMLElement*> vRows;
};
