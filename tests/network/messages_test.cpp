// What goes over the wire. chapter.pb.h and syscoop.pb.h clash, so the latter stays out.
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "Item.pb.h"
#include "arena.pb.h"
#include "battle.pb.h"
#include "chapter.pb.h"
#include "character.pb.h"
#include "chat.pb.h"
#include "league.pb.h"
#include "login.pb.h"
#include "rankinglist.pb.h"
#include "resources.pb.h"
#include "system.pb.h"
#include "task.pb.h"
#include "test.pb.h"

using namespace RuvEntity;

namespace {

struct Case {
    std::string message, bytes, expected;
};

// The message type is named once, as the template argument, and `fill` gets an empty message of
// it, so a case lists just the fields it sets.
template <class Message, class Fill>
Case wire(const char* expected, Fill fill) {
    Message message;
    fill(message);
    // Partial serialising doesn't complain about a missing required field, so this check has to.
    EXPECT_TRUE(message.IsInitialized()) << message.GetTypeName();

    std::string hex;
    // The byte is unsigned because a negative char would give a negative index after the shift:
    // 0x81 has to become 8 and 1.
    for (unsigned char byte : message.SerializePartialAsString()) {
        if (!hex.empty()) hex += ' ';
        hex += "0123456789ABCDEF"[byte >> 4];
        hex += "0123456789ABCDEF"[byte & 15];
    }
    return {message.GetTypeName(), hex, expected};
}

// A code is on the wire only when it was set, be it to its own default.
template <class Message>
void setCode(Message& message) {
    // Reading an unset field gives the default from the schema. Writing it back leaves the value
    // as it was but marks the field as present, and that puts it among the bytes.
    message.set_msgcode(message.msgcode());
}

}  // namespace

TEST(Messages, HaveTheirExactBytes) {
    // A field starts with its number and kind in one byte, 08 for a number in field 1 and 12 for a
    // text in field 2. Numbers follow in groups of seven bits, the lowest first, with the top bit
    // set while more follow: 300 is 2 * 128 + 44, so AC 02.
    const std::vector<Case> cases = {
        wire<CMD_LG_CTG_KEEPALIVE>("", [](auto&) {}),
        wire<CMD_STAMINA_CTS_BUYSTAMINA>("08 81 80 A0 80 02", [](auto& m) { setCode(m); }),
        wire<CMD_CARDLOTTERY_CTS_HOTREQUEST>("08 81 80 AC 80 02", [](auto& m) { setCode(m); }),
        wire<CMD_CHAT_CTS_BUYCOUNT>("08 85 80 94 80 02", [](auto& m) { setCode(m); }),
        wire<CMD_LEAGUE_CTS_LEAGUELIST>("08 83 80 DC 80 02", [](auto& m) { setCode(m); }),
        wire<CMD_LEAGUE_CTS_LEAVE_LEAGUE>("08 93 80 DC 80 02", [](auto& m) { setCode(m); }),
        wire<CMD_Task_CTS_Fetch>("10 AC 02", [](auto& m) { m.set_id(300); }),
        wire<CMD_GOLDHAND_CTS_FETCHCOIN>("08 81 80 9C 80 02 10 02",
                                         [](auto& m) {
                                             // Without this call the bytes would begin with 10,
                                             // the second field, as in the fetch of a task above.
                                             setCode(m);
                                             m.set_type(Ten);
                                         }),
        wire<CMD_RANKINGLIST_CTS_GETRANK>("08 81 80 C4 80 02 10 03",
                                          [](auto& m) {
                                              setCode(m);
                                              m.set_type(Fight_Sky);
                                          }),
        wire<CMD_LEAGUE_CTS_LEAGUE_NOTICE>("08 90 80 DC 80 02 12 03 61 62 63",
                                           [](auto& m) {
                                               setCode(m);
                                               m.set_league_notice("abc");
                                           }),
        wire<CMD_LEAGUE_CTS_RESPONSE_LEAGUE_APPLY>("08 92 80 DC 80 02 12 03 61 62 63 18 01",
                                                   [](auto& m) {
                                                       setCode(m);
                                                       m.set_member_guid("abc");
                                                       m.set_ntype(1);
                                                   }),
        wire<CMD_ARENA_CTS_CHALLENGE>("08 84 80 A4 80 02 10 07 1A 03 61 62 63",
                                      [](auto& m) {
                                          setCode(m);
                                          m.set_rank(7);
                                          m.set_character_guid("abc");
                                      }),
        // Sent under a code that is not its own.
        wire<CMD_CRT_CTS_SKILL_POINT>("08 96 C0 80 80 02", [](auto& m) { m.set_msgcode(CRT_CTS_BUYSKILLPOINT); }),
        // A lost battle is -1, which takes ten bytes.
        wire<CMD_BATTLE_CTS_BATTLEEND>("12 01 61 18 FF FF FF FF FF FF FF FF FF 01",
                                       [](auto& m) {
                                           m.set_battleguid("a");
                                           // A negative number is widened to 64 bits first. Nine
                                           // groups of seven bits are FF, and the one bit that is
                                           // left makes the 01.
                                           m.set_result(CMD_BATTLE_CTS_BATTLEEND::AttackerLose);
                                       }),
        // Lists of numbers are not packed.
        wire<CMD_BATTLE_CTS_SETFORMATIONSKILL>("10 00 18 05 18 06",
                                               [](auto& m) {
                                                   // PVE is 0 and still takes the bytes 10 00, because
                                                   // it was set.
                                                   m.set_type(PVE);
                                                   // Each number has an 18 of its own, so two of them
                                                   // give 18 05 18 06 with no length for the list.
                                                   m.add_skilllist(5);
                                                   m.add_skilllist(6);
                                               }),
        // Fields 2 and 3 are missing outside, field 1 inside.
        wire<CMD_ITEM_CTS_USEITEM>("22 0B 10 01 1A 01 61 22 04 08 05 10 02",
                                   [](auto& m) {
                                       auto* use = m.add_item_list();
                                       use->set_objtype(1);
                                       use->set_param("a");
                                       // The inner item takes four bytes, 08 05 10 02. With its
                                       // own two bytes in front and the five of type and parameter
                                       // it makes the 0B, or 11, of the outer entry.
                                       auto* item = use->add_item_list();
                                       item->set_template_id(5);
                                       item->set_count(2);
                                   }),
    };
    for (const Case& c : cases) EXPECT_EQ(c.bytes, c.expected) << c.message;
}

// Those whose code goes by another name or number than its neighbours suggest.
TEST(Messages, CarryTheirOwnCode) {
    // Nothing is set on these messages, so each getter gives the default of the schema. This one
    // is called mgscode, and a request still has to put it into the body.
    EXPECT_EQ(CMD_LG_CTL_LOGIN().mgscode(), 0x30001010);
    EXPECT_EQ(LoginRegisterKey_Req().msgcode(), 0x30001001);
    EXPECT_EQ(CMD_MSG_STC_HEARTBEAT().msgcode(), 0x10A010A0);
    EXPECT_EQ(CMD_GLOB_STC_NEWDAY().msgcode(), 0x100AA001);
    EXPECT_EQ(CMD_BATTLE_CTS_BATTLEEND().msgcode(), 0x20010002);
    EXPECT_EQ(CMD_CHAPTER_STC_FETCHREWARDRESPONSE().msgcode(), 0x10020005);
    // This is the default; the case above replaces it by CRT_CTS_BUYSKILLPOINT before sending.
    EXPECT_EQ(CMD_CRT_CTS_SKILL_POINT().msgcode(), 0x20002011);
    EXPECT_EQ(CMD_CARDLOTTERY_STC_LOTTERYINFO().msgcode(), 0x100B0001);
    EXPECT_EQ(CMD_CARDLOTTERY_STC_DRAWRESPONSE().msgcode(), 0x100B0002);
    EXPECT_EQ(CMD_Shop_STC_Info().msgcode(), 0x100C0001);
    EXPECT_EQ(CMD_GOLDHAND_STC_GOLDHANDINFO().msgcode(), 0x10070001);
    EXPECT_EQ(CMD_LEAGUE_STC_CRAETE_LEAGUE().msgcode(), 0x10170007);
    EXPECT_EQ(CMD_LEAGUE_STC_UPDATE_LEAGUE_MEMBER().msgcode(), 0x10170020);
}
