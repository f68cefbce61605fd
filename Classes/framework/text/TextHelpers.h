#pragma once
#include <string>
#include <vector>

// "a||b" gives "a", "" and "b". A leading separator is taken away, from the caller's text too. Cells of a table have
// TableRow::list.
std::vector<std::string> getCmdParts(std::string& text, char separator);

// A dotted version as a number to compare: 1.2.3 is 123. Each part weighs by its place alone, so 1.10.2 is 202.
int GetnCurVerson(std::string version);

// How long ago something was, in minutes, hours, days or months.
std::string time2String(int seconds);
