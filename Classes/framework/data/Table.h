#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/Geometry.h"

class Table;

// One row of a table. A missing column reads as 0 or "", a bad entry is reported and skipped. Valid while its table is.
class TableRow {
public:
    int i(std::string_view column) const;  // the number that the cell begins with
    float f(std::string_view column) const;
    bool b(std::string_view column) const;  // "", "0" and "false" are false
    std::string s(std::string_view column) const { return std::string(cell(column)); }
    std::string first() const;  // the cell that the row begins with, whatever its column is called

    std::vector<std::string> list(std::string_view column, char separator = '|') const;
    std::vector<int> numbers(std::string_view column, char separator = '|') const;
    // "item|count,item|count"; an entry "0" ends the list.
    std::vector<std::pair<int, int>> pairs(std::string_view column, char between = ',', char inside = '|') const;
    engine::Point point(std::string_view column) const;  // "x|y"

    explicit operator bool() const { return table_ != nullptr; }

private:
    friend class Table;
    TableRow() = default;
    TableRow(const Table* table, size_t row) : table_(table), row_(row) {}

    std::string_view cell(std::string_view column) const;
    template <class Number>
    bool read(std::string_view text, Number& number, std::string_view column) const;

    const Table* table_ = nullptr;
    size_t row_ = 0;
};

// A table file of the game: {"data":[rows]} with every cell a text, parsed in place. It is there to be read once:
//     for (const TableRow& row : Table("Solr_Soldier")) soldiers.emplace(row.i("Id"), row);
// `emplace` lets the first of two rows with the same key win, `map[key] =` the last.
class Table {
public:
    explicit Table(const std::string& name);    // "i18n/Data/JsonData/NAME.json"
    Table(std::string name, std::string text);  // the same from a text; the name is for messages
    Table(const Table&) = delete;
    Table& operator=(const Table&) = delete;

    size_t size() const { return starts_.size() - 1; }

    // What a cell must hold to be found: a text, or a number as it is written.
    struct Key {
        Key(int number) : text(std::to_string(number)) {}
        Key(std::string content) : text(std::move(content)) {}
        Key(const char* content) : text(content) {}
        std::string text;
    };
    // The first row that holds the key, or both; one that reads as empty when there is none. Indexed by the first
    // column at its first use.
    TableRow find(const std::string& column, const Key& key) const;
    TableRow find(const std::string& column, const Key& key, std::string_view column2, const Key& key2) const;

    class Iterator {
    public:
        Iterator(const Table* table, size_t row) : table_(table), row_(row) {}
        TableRow operator*() const { return {table_, row_}; }
        Iterator& operator++() { return ++row_, *this; }
        bool operator!=(const Iterator& other) const { return row_ != other.row_; }

    private:
        const Table* table_;
        size_t row_;
    };
    Iterator begin() const { return {this, 0}; }
    Iterator end() const { return {this, size()}; }

private:
    friend class TableRow;
    struct Parser;

    const std::vector<size_t>& rowsWith(const std::string& column, const Key& key) const;

    std::string name_, text_;
    std::vector<std::string_view> columns_;
    // Rows one after another, each in the order of columns_. A row that ends before a column was known is shorter.
    std::vector<std::string_view> cells_;
    std::vector<size_t> starts_{0};
    using Index = std::unordered_map<std::string_view, std::vector<size_t>>;
    mutable std::unordered_map<std::string, Index> indexes_;
};
