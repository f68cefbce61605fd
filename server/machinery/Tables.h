#pragma once
#include <string>

#include "Classes/framework/data/Table.h"

namespace server {

// The game's own tables, each read when it is first asked for; a missing one is empty.
const Table& table(const std::string& name);
int setting(const std::string& name);  // of Glob_GlobalConfig

void forgetTables();  // the next server may find others

}  // namespace server
