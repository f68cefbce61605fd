/*
 * Shows the rows of one level's page, each built from its markup when the grid asks for it. show()
 * collects the rows and works out a common left edge and row height, which the fill callback then
 * uses, so both must be set before the reload.
 */
#include "Classes/economy/vip/PrivilegeList.h"

#include <tinyxml2.h>

#include <algorithm>

#include "Classes/player/KovRechargeManager.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "engine/base/Log.h"

using namespace engine;

constexpr float kLeastRowHeight = 40, kMostRowHeight = 56, kMargin = 10;

static KovRechargeManager& recharge() { return *KovRechargeManager::sharedInstance(); }

PrivilegeList* PrivilegeList::create(Size size, const char* separator) { return make<PrivilegeList>(size, separator); }

bool PrivilegeList::init(Size size, const char* separator) {
    size_ = size;
    const auto count = [this] { return static_cast<int>(vRows.size()); };
    // Keeps the pointer to the separator's name, not a copy of the text, so the caller's string
    // has to outlive the list.
    const auto fill = [=](Node& row, int index) {
        row.removeAllChildren();
        // Drawn at the lower edge of each row but the last: three rows get two lines.
        if (separator && index + 1 < count()) placePicture(&row, separator, {{size.width / 2, 0}, {0.5f, 0}});
        place(&row, createRow(*vRows[static_cast<size_t>(index)]), {{left_, rowHeight_ / 2}, {0, 0.5f}});
    };
    return Grid::init({size, 1, {size.width, kLeastRowHeight}}, {count, Node::create, fill});
}

Node* PrivilegeList::createRow(const tinyxml2::XMLElement& row) const {
    Node* const content = KovRichLayer::createWithRoot(&row, recharge().getpPrivilegeRoot());
    // Markup that yields nothing leaves an empty row, and the others keep their places.
    if (!content) return Node::create();
    fitWidth(content, size_.width - 2 * kMargin);
    return content;
}

void PrivilegeList::show(int level) {
    vRows.clear();
    float widest = 0;
    if (level >= 1 && level <= recharge().getnVipMaxLevel()) {
        // Level 1 is entry 0.
        const tinyxml2::XMLElement* const page = recharge().getvPrivileges()[static_cast<size_t>(level - 1)];
        for (auto* row = page->FirstChildElement(); row; row = row->NextSiblingElement()) {
            vRows.push_back(row);
            // Builds the row just to measure it. In a list 430 wide, a widest row of 300 puts the
            // left edge of all rows at 65.
            widest = std::max(widest, designSize(createRow(*row)).width);
        }
    } else {
        logWarning("VIP level %d has no page of privileges", level);
    }
    left_ = (size_.width - widest) / 2;
    // In a height of 285, six rows get 47.5 each. Four would get 71.25 and are held at 56; ten
    // would get 28.5 and are raised to 40, which makes them taller than the list. The 1 prevents a
    // division by zero on an empty page.
    const float share = size_.height / static_cast<float>(std::max<size_t>(vRows.size(), 1));
    setRowHeight(rowHeight_ = std::clamp(share, kLeastRowHeight, kMostRowHeight));
    reload();
}
