#include "Classes/economy/vip/PrivilegeList.h"

#include <tinyxml2.h>

#include "Classes/player/KovRechargeManager.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "engine/base/Log.h"

using namespace engine;

constexpr float kRowHeight = 40, kMargin = 10;

static KovRechargeManager& recharge() { return *KovRechargeManager::sharedInstance(); }

PrivilegeList* PrivilegeList::create(Size size, const char* separator) { return make<PrivilegeList>(size, separator); }

bool PrivilegeList::init(Size size, const char* separator) {
    const auto count = [this] { return static_cast<int>(vRows.size()); };
    const auto fill = [=](Node& row, int index) {
        row.removeAllChildren();
        if (separator && index + 1 < count()) placePicture(&row, separator, {{size.width / 2, 0}, {0.5f, 0}});
        Node* const content =
            KovRichLayer::createWithRoot(vRows[static_cast<size_t>(index)], recharge().getpPrivilegeRoot());
        if (!content) return;
        place(&row, content, {{size.width / 2, kRowHeight / 2}});
        fitWidth(content, size.width - 2 * kMargin);
    };
    return Grid::init({size, 1, {size.width, kRowHeight}}, {count, Node::create, fill});
}

void PrivilegeList::show(int level) {
    vRows.clear();
    if (level >= 1 && level <= recharge().getnVipMaxLevel()) {
        const tinyxml2::XMLElement* const page = recharge().getvPrivileges()[static_cast<size_t>(level - 1)];
        for (auto* row = page->FirstChildElement(); row; row = row->NextSiblingElement()) vRows.push_back(row);
    } else {
        logWarning("VIP level %d has no page of privileges", level);
    }
    reload();
}
