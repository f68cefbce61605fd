/*
 * Holds tables for the whole process, each built at its first request; forgetTables() ends every
 * reference that table() has given out.
 */
#include "server/machinery/Tables.h"

#include <map>

namespace server {

static std::map<std::string, Table>& tables() {
    static std::map<std::string, Table> all;
    return all;
}

const Table& table(const std::string& name) { return tables().try_emplace(name, name).first->second; }

int setting(const std::string& name) { return table("Glob_GlobalConfig").find("Name", name).i("Value"); }

void forgetTables() { tables().clear(); }

}  // namespace server
