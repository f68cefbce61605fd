/*
 * Builds a skill description in two parts: two fixed background boxes, and a page node above them
 * that holds all the text and pictures. `begin` empties the page and starts it with name and icon;
 * the add methods, and callers through `page()`, then put the rest on it. So `begin` has to come
 * first for each skill, or it would wipe what was added.
 */
#include "Classes/commander/skills/SkillSheet.h"

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/skills/OwnedSkills.h"
#include "Classes/ui/units/KovSiSkillIcon.h"

using namespace engine;

constexpr Spot kOnPanel{{548, 19}, {0, 0}};
// The boxes share 510 with a gap of 10: for a `split` of 200 the lower one covers 0 to 200 and the
// upper one, 300 high, 210 to 510.
constexpr float kHeight = 510, kBetweenBoxes = 10;
constexpr Spot kIconAt{{20, 402}, {0, 0}}, kHeadingAt{{126, 448}, {0, 0}}, kTitleAt{{18, 23}, {0, 0.5f}};
constexpr float kTitleWidth = 220, kFactGap = 8, kParagraphX = 100;
constexpr Lettering kTitleLetters{30, {255, 255, 255}, 3, {42, 107, 152}, -4}, kCaptionLetters{22},
    kValueLetters{22, kCream}, kParagraphCaption{22, kBrightBlue},
    kParagraphLetters{22, kPaleBlue, 0, {}, 0, {SkillSheet::kWidth - SkillSheet::kMargin - kParagraphX, 0}};

SkillSheet* SkillSheet::placeOn(Node* panel, float split) {
    SkillSheet* const sheet = make<SkillSheet>(split);
    place(panel, sheet, kOnPanel);
    return sheet;
}

bool SkillSheet::init(float split) {
    constexpr const char* kBox = "Image/Public/BG/Public_V2_XinXiKuang03.png";
    placeNineSlice(this, kBox, {kWidth, split}, {{0, 0}, {0, 0}});
    placeNineSlice(this, kBox, {kWidth, kHeight - split - kBetweenBoxes}, {{0, kHeight}, {0, 1}});
    place(this, page_ = Node::create(), {});
    return true;
}

// The icon belongs to the page, so the pointer answered here is good only until the next call. The
// skill must have its template, which is read unchecked for the title.
Node* SkillSheet::begin(const KovScienceSkill& skill) {
    page_->removeAllChildren();
    Node* const heading = placePicture(page_, "Public_V2_Frame_MingChengTiaoDiKuang_LiangLan.png", kHeadingAt);
    fitWidth(placeLabel(heading, skill.getpTempSkill()->getsSkillTitle(), kTitleLetters, kTitleAt), kTitleWidth);
    KovSiSkillIcon* const icon = KovSiSkillIcon::create();
    icon->setSkill(&skill);
    place(page_, icon, kIconAt);
    return icon;
}

void SkillSheet::addFenGe(float y) {
    const Node* const knot = placePicture(page_, "Public_V2_Dec_HengXiangGeXian_Zhe.png", {{kWidth / 2, y}});
    // Each line fills the space from the margin to the knot: with a knot 42 wide, (522 - 42) / 2 -
    // 24 = 216, so the lines run from 24 to 240 and from 282 to 498.
    const float length = (kWidth - designSize(knot).width) / 2 - kMargin;
    for (const float x : {kMargin, kWidth - kMargin - length}) {
        Node* const line = placePicture(page_, "Public_V2_Dec_HengXiangGeXian.png", {{x, y}, {0, 0.5f}});
        // Stretches the picture in its length only; the check avoids dividing by a width of zero.
        if (const float own = designSize(line).width; own > 0) line->setScale(length / own, 1);
    }
}

void SkillSheet::addFact(const char* caption, const std::string& value, Point at) {
    // The value starts 8 after the measured end of the caption, so translations of other lengths
    // don't overlap it.
    const Label* const first = placeLabel(page_, text(caption), kCaptionLetters, {at, {0, 0.5f}});
    placeLabel(page_, value, kValueLetters, {at + Point{designSize(first).width + kFactGap, 0}, {0, 0.5f}});
}

void SkillSheet::addParagraph(const char* caption, const std::string& words, float top) {
    // The caption is held to 100 - 24 - 8 = 68, which keeps it out of the column of words; that
    // column is 522 - 24 - 100 = 398 wide.
    fitWidth(placeLabel(page_, text(caption), kParagraphCaption, {{kMargin, top}, {0, 1}}),
             kParagraphX - kMargin - kFactGap);
    placeLabel(page_, words, kParagraphLetters, {{kParagraphX, top}, {0, 1}});
}
