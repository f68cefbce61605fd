/*
 * Reads from Battle_ModelArg how each unit's figure is placed and sized, and looks it up by model
 * id. Sizes are scaled for the screen once, while reading, so users must not scale them again;
 * sDesignSize alone keeps the table's numbers.
 */
#include "Classes/battle/DisplayModels.h"

#include <cstdlib>

#include "Classes/framework/data/Lookup.h"
#include "Classes/ui/Place.h"

using namespace engine;

KovBUModelData::KovBUModelData() : sModelSize(scaled(sDesignSize)) {}

KovBUModelData::KovBUModelData(const TableRow& row)
    : nModelId(row.i("Id")),
      tAnPoint(row.point("AnP")),
      tAnBPoint(row.point("AnP_Blood")),
      tHurtPoint(row.point("BhP")),
      tShotNLPoint(row.point("ShP1")),
      tShotNSPoint(row.point("ShP2")),
      tShotSLPoint(row.point("ShP3")),
      tShotSSPoint(row.point("ShP4")),
      bDefaultFlipX(row.b("BFlipX")) {
    const Point size = row.point("ModelSize");
    sDesignSize = {size.x, size.y};
    sModelSize = scaled(sDesignSize);

    std::vector<std::string> show = row.list("ShowModelSize");  // width, height and offset
    // A short list is filled up to four parts, and the missing ones read as 0. A row with just 120
    // and 80 gets that size and no offset.
    show.resize(4);
    const auto part = [&show](size_t index) { return std::strtof(show[index].c_str(), nullptr); };
    sShowModelSize = scaled(Size{part(0), part(1)});
    tShowModelOffset = scaled(Point{part(2), part(3)});
}

void DisplayModels::begin() {
    for (const TableRow& row : Table("Battle_ModelArg")) models_.insert_or_assign(row.i("Id"), KovBUModelData(row));
}

const KovBUModelData* DisplayModels::GetModelDataFromId(int id) const { return lookUp(models_, id); }
