#pragma once
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "Classes/framework/DataManager.h"
#include "Classes/framework/Property.h"
#include "Classes/framework/Table.h"
#include "Classes/main/KovMarqueeShowLayer.h"

namespace RuvEntity {
class CMD_CHAT_STC_SENDMARQUEERECORD;
}

// A part of an announcement in one colour.
struct MarqueeWords {
    std::string words;
    engine::Color color;
};

// How one kind of announcement reads: fixed words, and between them what the server sends, such as names.
class KovMarqueeFormatData {
public:
    explicit KovMarqueeFormatData(const TableRow& row);

    // Ends at the first of them that has no colour.
    std::vector<MarqueeWords> compose(const std::vector<std::string>& sent) const;

    KOV_PROPERTY(int, nRepeatCount)
    KOV_PROPERTY(std::vector<engine::Color>, vColorList)  // of what is sent
    KOV_PROPERTY(std::vector<std::string>, vParamsList)   // the fixed words
};

// Shows what the server announces to everybody, one after the other, above every screen.
class KovMarqueeManager : public Singleton<KovMarqueeManager> {
public:
    void init();  // a step of loading
    void shutDown() override;

    const KovMarqueeFormatData* getFormatDataById(int id) const;  // null for what the table lacks

private:
    void onGetMarquee(const RuvEntity::CMD_CHAT_STC_SENDMARQUEERECORD& message);
    void onShowNext();

    std::map<int, KovMarqueeFormatData> formats_;
    std::deque<std::vector<MarqueeWords>> waiting_;
    engine::Ref<KovMarqueeShowLayer> banner_;
    bool isShowing_ = false;
};
