#pragma once
#include <vector>

#include "Classes/ui/lists/Grid.h"

namespace tinyxml2 {
class XMLElement;
}

// What one VIP level gives, in rows of markup from the table of privileges.
class PrivilegeList : public Grid {
public:
    // Design pixels. The `separator` is a picture to stand between two rows, or null.
    static PrivilegeList* create(engine::Size size, const char* separator);
    bool init(engine::Size size, const char* separator);

    void show(int level);  // empty for a level without a page

private:
    std::vector<const tinyxml2::XMLElement*> vRows;
};
