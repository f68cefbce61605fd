#pragma once
#include <string>

#include "soldier.pb.h"
#include "tests/support/EngineTest.h"

// A player whose tables are loaded, with the pack's unless a test writes its own before.
class PlayerTest : public EngineTest {
protected:
    void TearDown() override;

    void writeTable(const std::string& name, const std::string& rows);
    void load();

    // What the server says of a soldier without skills and equipment.
    static RuvEntity::SoldierInfo soldier(const std::string& guid, int templateId, int quality = 1, int level = 1);
};
