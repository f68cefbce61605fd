// Tables: what loaders read from a cell, and what damaged data does to them.
#include "Classes/framework/data/Table.h"

#include <map>

#include "tests/support/EngineTest.h"

namespace {

class TableFileTest : public EngineTest {
protected:
    // Wraps bare rows in the object that a table file consists of.
    static std::string file(const std::string& rows) { return "{\"data\":[" + rows + "]}"; }
};

using Pairs = std::vector<std::pair<int, int>>;

TEST_F(TableFileTest, ReadsEveryKindOfCell) {
    const std::string byteOrderMark = "\xEF\xBB\xBF";  // some editors begin a file with it
    const Table table(
        "kinds",
        byteOrderMark +
            file(R"({"Id":"1002|1003","Level":"-7","Rate":" 0.25x","Name":"\u6c34 \"a\"","On":"1","Off":"false",
        "Skills":"5|6","Icons":"|a||b|","Items":"101|2,102|30","Area":"0*0|1*-1","None":"0","At":"0.5|-1.5","Empty":""})"));
    const TableRow row = *table.begin();
    // A number ends at the first character that doesn't belong to it, so "1002|1003" reads as
    // 1002.
    EXPECT_EQ(row.i("Id"), 1002);
    EXPECT_EQ(row.i("Level"), -7);
    // Space before the number and the letter after it are both passed over.
    EXPECT_EQ(row.f("Rate"), 0.25f);
    EXPECT_EQ(row.s("Name"), "水 \"a\"");
    EXPECT_TRUE(row.b("On"));
    EXPECT_FALSE(row.b("Off"));
    EXPECT_EQ(row.numbers("Skills"), (std::vector<int>{5, 6}));
    // A separator at the start opens no entry, but a doubled one and one at the end each leave an
    // empty entry.
    EXPECT_EQ(row.list("Icons"), (std::vector<std::string>{"a", "", "b", ""}));
    EXPECT_EQ(row.pairs("Items"), (Pairs{{101, 2}, {102, 30}}));
    // The first separator stands between pairs, the second inside a pair. By default these are the
    // comma and the bar, as in Items.
    EXPECT_EQ(row.pairs("Area", '|', '*'), (Pairs{{0, 0}, {1, -1}}));
    // A lone "0" means that there are no pairs; it is neither a pair nor a bad entry with a
    // warning.
    EXPECT_EQ(row.pairs("None"), Pairs());
    EXPECT_EQ(row.point("At"), (engine::Point{0.5f, -1.5f}));
    // An empty cell and a column the row lacks read alike, and neither gives a warning.
    for (const char* column : {"Empty", "Missing"}) {
        EXPECT_EQ(row.i(column), 0);
        EXPECT_EQ(row.f(column), 0);
        EXPECT_EQ(row.s(column), "");
        EXPECT_FALSE(row.b(column));
        EXPECT_TRUE(row.list(column).empty());
        EXPECT_TRUE(row.pairs(column).empty());
        EXPECT_EQ(row.point(column), engine::Point());
    }
}

TEST_F(TableFileTest, RowsMayDifferInTheirColumns) {
    // Columns change their order, drop out and first appear in later rows. A cell must therefore
    // be found by its name and not by its position: the third row has no Level and gives "3::30",
    // the empty last row "::".
    const Table table("ragged",
                      file(R"({"Id":"1"},{"Level":"20","Id":"2"},{"Id":"3","Star":"30"},{"Star":"40","Id":"4"},{})"));
    std::string seen;
    for (const TableRow& row : table) seen += row.s("Id") + ":" + row.s("Level") + ":" + row.s("Star") + " ";
    EXPECT_EQ(seen, "1:: 2:20: 3::30 4::40 :: ");
}

TEST_F(TableFileTest, TheLoaderChoosesWhichDuplicateWins) {
    const Table table("twice", file(R"({"Id":"1","Level":"10"},{"Id":"2","Level":"20"},{"Id":"1","Level":"30"})"));
    std::map<int, int> first, last;
    for (const TableRow& row : table) {
        // emplace leaves an entry that exists, while the assignment overwrites it. For Id 1 that
        // keeps 10 in one map and 30 in the other.
        first.emplace(row.i("Id"), row.i("Level"));
        last[row.i("Id")] = row.i("Level");
    }
    EXPECT_EQ(first[1], 10);
    EXPECT_EQ(last[1], 30);
    EXPECT_EQ(table.find("Id", 1).i("Level"), 10);
    EXPECT_EQ(table.find("Level", "20").i("Id"), 2);
    // Both columns must match in the same row, so the first row with Id 1 is passed over for the
    // third.
    EXPECT_EQ(table.find("Id", 1, "Level", 30).s("Id"), "1");
    EXPECT_FALSE(table.find("Id", 2, "Level", 30));
    EXPECT_FALSE(table.find("Id", 3));
    // The row returned for a failed search can still be read, and its cells are like missing ones.
    EXPECT_EQ(table.find("Id", 3).i("Level"), 0);
}

TEST_F(TableFileTest, BadEntriesAreNamedAndSkipped) {
    // Rows are counted from 1 in warnings. In Items the entry "6" has no second half, hence the
    // empty text in its warning; Size is a bare JSON number, where cells have to be strings.
    expectWarning("bad, row 2, Level: no number in \"high\"");
    expectWarning("bad, row 2, Skills: no number in \"x\"");
    expectWarning("bad, row 2, Items: no number in \"\"");
    expectWarning("bad, row 2, Size: the cell is no text");
    const Table table(
        "bad", file(R"({"Level":"1"},{"Level":"high","Skills":"1|x|3","Items":"5|1,6,7|2","Size":4,"Name":"kept"})"));
    const TableRow row = *++table.begin();
    EXPECT_EQ(row.i("Level"), 0);
    // A bad entry costs itself alone: its neighbours in the list stay, and so do the other cells
    // of the row.
    EXPECT_EQ(row.numbers("Skills"), (std::vector<int>{1, 3}));
    EXPECT_EQ(row.pairs("Items"), (Pairs{{5, 1}, {7, 2}}));
    EXPECT_EQ(row.i("Size"), 0);
    EXPECT_EQ(row.s("Name"), "kept");
}

TEST_F(TableFileTest, WhatIsNoTableHasNoRows) {
    // The last text mixes a string and an array into its rows and has a second array beside
    // "data". Its Ids add up to 1; if "more" were read too, they would give 3.
    for (const char* text :
         {"[]", "{}", R"({"data":{"a":{"Id":"1"}}})", R"({"data":["a",["b"],{"Id":"1"}],"more":[{"Id":"2"}]})"}) {
        int ids = 0;
        for (const TableRow& row : Table("odd", text)) ids += row.i("Id");
        EXPECT_EQ(ids, std::string(text).find("more") == std::string::npos ? 0 : 1) << text;
    }
    expectWarning("Parse Json File cut error");
    // The first row is complete, yet a text that breaks off yields no rows.
    EXPECT_EQ(Table("cut", R"({"data":[{"Id":"1"},{"Id")").size(), 0u);
    expectWarning("NoSuchTable");
    // Without a text the table is looked up by its name.
    EXPECT_EQ(Table("NoSuchTable").size(), 0u);
}

}  // namespace
