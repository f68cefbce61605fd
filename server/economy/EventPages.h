#pragma once
#include <string>

namespace server {

// The markup of an event's page as games get it: its file in the folder of the XML tables, with the shared parts
// written out (see Activity/Parts.xml). Empty for no file, and for one that can't be read.
std::string eventPage(const std::string& file);

}  // namespace server
