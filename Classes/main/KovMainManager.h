#pragma once
#include <map>
#include <string>

#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"
#include "Classes/main/KovMainButtonId.h"

// How a button of the main scene looks, and from which level of the commander on it is there and works.
class KovMainButtonInfo {
public:
    explicit KovMainButtonInfo(const TableRow& row);

    bool isValid() const;    // it works
    bool isVisible() const;  // it is there, perhaps locked

    KOV_READONLY(KovMainButtonId, nId, KovMainButtonId::none)
    KOV_READONLY(std::string, sName)  // its frames without "_N.png", "_S.png" and "_D.png"
    KOV_READONLY(std::string, sTitle)
    KOV_READONLY(int, nValidLevel)
    KOV_READONLY(int, nVisibleLevel)
};

// The buttons that lead from the main scene to all features.
class KovMainManager : public Singleton<KovMainManager> {
public:
    const KovMainButtonInfo* getButtonInfoById(KovMainButtonId id) const;  // null for what the table lacks

private:
    void begin() override;

    std::map<KovMainButtonId, KovMainButtonInfo> infos_;
};
