/*
 * Opens a panel with two lines of text and a list of the blocked names. The list works on a copy
 * from the chat manager, taken at the start, after a reconnect and when a removal is answered. A
 * row's button only sends the request; the row stays until the list is taken again.
 */
#include "Classes/social/chat/KovBlackLayer.h"

#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/framework/text/Text.h"
#include "Classes/main/profile/ProfileSubPanel.h"
#include "Classes/social/chat/KovBlackCell.h"
#include "Classes/social/chat/KovChatManager.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/lists/Grid.h"

using namespace engine;
using namespace RuvEntity;

constexpr Size kSize{510, 406};
constexpr const char* kContent = R"(
    <Sprite tpsrc="Public_V2_Frame_LanSeMingZiKuang.png" adjustX="0.5" y="356" anchor="0.5,0.5">
        <Label size="28" color="73,231,251" adjustX="0.5" adjustY="0.5" anchor="0.5,0.5">%s</Label>
    </Sprite>
    <Label size="22" color="103,152,165" adjustX="0.5" y="318" anchor="0.5,0.5">%s</Label>
    <Layer id="list" x="46" y="18" width="418" height="272"/>)";
constexpr Grid::Layout kRows{{418, 272}, 1, {418, 76}, {0, 4}};
constexpr Lettering kNobody{26, {73, 231, 251}};

namespace {

// Shows the names as they were at the last answer, since the server's own list comes before that.
class BlackList : public Node {
public:
    bool init() {
        pScrollView = Grid::create<KovBlackCell>(
            kRows, {[this] { return static_cast<int>(names_.size()); }, KovBlackCell::create,
                    [this](KovBlackCell& cell, int row) { fill(cell, names_[static_cast<size_t>(row)]); }});
        place(this, pScrollView, {{0, 0}, {0, 0}});
        nobody_ = placeLabel(this, text("PDL_Text14"), kNobody, {{kRows.view.width / 2, kRows.view.height / 2}});
        observe(this, CRT_STC_SendInfoFinish, [this] { onUpdateCellList(); });
        // Comes after the grid and the label are made, since it uses both.
        onUpdateCellList();
        return Node::init();
    }

private:
    void onUpdateCellList() {
        names_ = chat().getvBlackList();
        // Empty entries get no row: Ada, an empty name and Bo make two rows. The label for an
        // empty list is judged after this, so a list of nothing but empty names counts as empty.
        names_.erase(std::remove(names_.begin(), names_.end(), ""), names_.end());
        nobody_->setVisible(names_.empty());
        pScrollView->reloadKeepingOffset();
    }

    void fill(KovBlackCell& cell, const std::string& name) {
        // The name is captured by value, as the string in names_ may have been replaced by the
        // time of the tap or the answer.
        cell.show(name, [this, name] {
            CMD_CHAT_CTS_REMOVECHARACTER message;
            message.set_targetname(name);
            const auto onRecvRemoveBlack = [this](const CMD_CHAT_STC_REMOVERESPONSE& reply) {
                onUpdateCellList();
                KovWarningBox::show(text("PDL_Text15", reply.targetname()));
            };
            request(this, message).answer<CMD_CHAT_STC_REMOVERESPONSE>(onRecvRemoveBlack).send();
        });
    }

    std::vector<std::string> names_;
    Grid* pScrollView = nullptr;
    Label* nobody_ = nullptr;
};

}  // namespace

void KovBlackLayer::show() {
    Panel* const panel =
        openProfileSubPanel(KovLayerIndex::black, kSize, markup(kContent, text("PDL_Text9"), text("PDL_Text10")));
    // The id must be the one in kContent; that layer has the size of the grid's view, 418 by 272.
    panel->content().get<Node>("list")->addChild(make<BlackList>());
}
