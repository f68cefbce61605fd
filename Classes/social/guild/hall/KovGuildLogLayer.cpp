/*
 * Turns the guild's log into lines, with a heading before the events of each day, and shows them
 * in a grid. Opening the popup merely asks for the log, as does CRT_STC_SendInfoFinish. The lines
 * are built when "MSG_Guild_GuildLogListRefresh" is posted: `doRefresh` then reads the list from
 * the manager and reloads the table, which is empty until the first time.
 */
#include "Classes/social/guild/hall/KovGuildLogLayer.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/Written.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Size kPanel{740, 490}, kListBox{645, 370}, kList{590, 345}, kRow{590, 35};
constexpr Point kPanelAt{199, 57};
constexpr Spot kListBoxAt{{kPanel.width / 2, 25}, {0.5f, 0}}, kListAt{{kListBox.width / 2, 10}, {0.5f, 0}};
constexpr float kMiddle = 18;  // of a line
constexpr Spot kDay{{kRow.width / 2, kMiddle}};
constexpr float kSentenceX = 92, kBetweenWords = 6;
constexpr float kNamesWidth = 320;  // of all that are in a line; the rest of it is for the time and the words
constexpr Lettering kWords{22, kDimBlue}, kName{22, kAmber};

KovGuildLogLayer* KovGuildLogLayer::create() { return make<KovGuildLogLayer>(); }

// A name and its words, and sometimes another name: "Rex has been expelled by Ada".
static Node* createSentence(const KovGuildLogData& event) {
    Pieces sentence;
    for (const std::string& name : event.vContentList) {
        // Each name adds two pieces, itself and its words, so half the size is the number of the
        // name. For type 3 with two names, the keys are "Guild_Log_3_0" after the first and
        // "Guild_Log_3_1" after the second.
        const int piece = static_cast<int>(sentence.size() / 2);
        // The names share the 320 evenly: a single one may take all of it, two get 160 each.
        sentence.push_back(createWritten(name, kName, kNamesWidth / static_cast<float>(event.vContentList.size())));
        sentence.push_back(createLabel(text(formatText("Guild_Log_%d_%d", {event.nLogDataType, piece})), kWords));
    }
    Node* const line = createLine(sentence, kBetweenWords);
    fitWidth(line, kRow.width - kSentenceX);
    return line;
}

static void fill(Node& row, const KovGuildLogData& line) {
    row.removeAllChildren();
    const std::tm time = wallClock().local(line.nTime);
    if (line.nLogDataType == 0) {
        // `tm_mon` counts from 0, so January needs the 1 added.
        placeLabel(&row, text("Guild_Format_7", time.tm_mon + 1, time.tm_mday), {24}, kDay);
        return;
    }
    placeLabel(&row, formatText("%02d:%02d", {time.tm_hour, time.tm_min}), kWords, {{0, kMiddle}, {0, 0.5f}});
    place(&row, createSentence(line), {{kSentenceX, kMiddle}, {0, 0.5f}});
}

bool KovGuildLogLayer::init() {
    initPopup(KovLayerIndex::guildLog, kPanel, kPanelAt, text("Guild_Log"));
    Node* const box = placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang01.png", kListBox, kListBoxAt);
    table_ = Grid::create<Node>({kList, 1, kRow},
                                {[this] { return static_cast<int>(lines_.size()); }, Node::create,
                                 [this](Node& row, int index) { fill(row, lines_[static_cast<size_t>(index)]); }});
    place(box, table_, kListAt);
    notifications().observe(this, "MSG_Guild_GuildLogListRefresh", [this](Object*) { doRefresh(); });
    observe(this, RuvEntity::CRT_STC_SendInfoFinish, [] { guilds().onGuildLogList_Req(); });
    guilds().onGuildLogList_Req();
    return true;
}

// The lines have to be new before the reload, because the table takes both its count and its rows
// from them. It keeps its offset, so a repeated answer doesn't throw the reader back to the top.
void KovGuildLogLayer::doRefresh() {
    initData();
    table_->reloadKeepingOffset();
}

// A day differs from the one before by month and day alone: nobody reads a history of years.
void KovGuildLogLayer::initData() {
    lines_.clear();
    // No month is -1, so the first event always gets a heading.
    int month = -1, day = 0;
    for (const RuvEntity::M_LeagueLog& event : guilds().getvLogList()) {
        const std::tm time = wallClock().local(event.nlasttime());
        // Two events of 5 March and then one of 4 March give five lines: day, event, event, day,
        // event. This needs the list in order of time; otherwise a day would get several headings.
        if (time.tm_mon != month || time.tm_mday != day) lines_.push_back({0, event.nlasttime(), {}});
        month = time.tm_mon;
        day = time.tm_mday;
        lines_.push_back({event.nlogtype(), event.nlasttime(), {event.scontent().begin(), event.scontent().end()}});
    }
}
