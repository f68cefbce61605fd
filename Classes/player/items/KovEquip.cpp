/*
 * Fills equipment templates from table rows, and ties a piece of equipment to its template and the
 * one after it, both of which it gets from KovEquipManager.
 */
#include "Classes/player/items/KovEquip.h"

#include "Classes/player/items/KovEquipManager.h"

// Templates for soldiers get neither an icon path nor a list of items; the other columns are read
// alike for both.
KovEquipTemplate::KovEquipTemplate(const TableRow& row, bool isForSoldiers)
    : nId(row.i("Id")),
      nHP(row.i("HP")),
      nATT(row.i("ATT")),
      nDF(row.i("DF")),
      nEVD(row.i("EVD")),
      nHRA(row.i("HRA")),
      nCRT(row.i("CRT")),
      nBDF(row.i("BDF")),
      nRHP(row.i("RHP")),
      nCoin(row.i("Coin")),
      nType(row.i("Type")),
      nQuality(row.i("Quality")),
      nLevel(row.i("Level")),
      nLimitLevel(row.i("LimitLevel")),
      sIcon(isForSoldiers ? "" : "Image/CommScene/Equip/" + row.s("Icon") + ".png"),
      sName(row.s("Name")),
      sItemId(isForSoldiers ? Items() : row.pairs("ItemId")) {}

void KovEquip::init(int index, int templateId, EquipState state) {
    const KovEquipManager& templates = *KovEquipManager::sharedInstance();
    nIndex = index;
    nTemplateId = templateId;
    nState = state;
    // Both pointers follow from templateId, so a new template has to come through init; changing
    // the id alone would leave them at the former one.
    pBaseData = templates.getEquipTemplateById(templateId);
    pNextTempEquip = templates.templateAfter(templateId);
}
