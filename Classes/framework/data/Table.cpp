#include "Classes/framework/data/Table.h"

#include <rapidjson/error/en.h>

#include <algorithm>
#include <charconv>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"

namespace {

// Without the blanks and the plus that a number may begin with.
std::string_view trimmed(std::string_view text) {
    const size_t start = text.find_first_not_of(" \t");
    if (start == text.npos) return {};
    text.remove_prefix(start);
    if (text.front() == '+') text.remove_prefix(1);
    return text;
}

// A leading separator is passed over.
std::vector<std::string_view> splitText(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    if (text.empty()) return parts;
    if (text.front() == separator) text.remove_prefix(1);
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1)) {
        parts.push_back(text.substr(0, end));
    }
    parts.push_back(text);
    return parts;
}

// The second is empty when there is but one.
std::pair<std::string_view, std::string_view> halves(std::string_view text, char separator) {
    const size_t middle = text.find(separator);
    if (middle == text.npos) return {text, {}};
    return {text.substr(0, middle), text.substr(middle + 1)};
}

}  // namespace

// Notes where the cells lie in the text; what is no row is passed over.
struct Table::Parser : rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Table::Parser> {
    explicit Parser(Table& target) : table(target) {}

    bool StartObject() {
        if (++depth == 2) inData = false;
        if (depth == 3 && inData) {
            inRow = true;
            column = 0;
            table.cells_.resize(table.cells_.size() + table.columns_.size());
        }
        return true;
    }
    bool EndObject(rapidjson::SizeType) {
        if (inRow && depth == 3) {
            inRow = false;
            table.starts_.push_back(table.cells_.size());
        }
        return --depth, true;
    }
    bool StartArray() { return ++depth, true; }
    bool EndArray(rapidjson::SizeType) { return --depth, true; }

    bool Key(const char* name, rapidjson::SizeType length, bool) {
        const std::string_view key(name, length);
        if (depth == 1) inData = key == "data";
        if (!atCell()) return true;
        // Rows nearly always name their columns in the same order.
        auto& columns = table.columns_;
        if (column >= columns.size() || columns[column] != key) {
            column = static_cast<size_t>(std::find(columns.begin(), columns.end(), key) - columns.begin());
            if (column == columns.size()) {
                columns.push_back(key);
                table.cells_.emplace_back();
            }
        }
        return true;
    }
    bool String(const char* text, rapidjson::SizeType length, bool) {
        if (atCell()) table.cells_[table.starts_.back() + column++] = {text, length};
        return true;
    }
    bool Default() {  // a number, a flag or null
        if (!atCell()) return true;
        const std::string name(table.columns_[column++]);
        engine::logWarning("%s, row %zu, %s: the cell is no text", table.name_.c_str(), table.size() + 1, name.c_str());
        return true;
    }

    bool atCell() const { return inRow && depth == 3; }

    Table& table;
    int depth = 0;  // 1 in the file's object, 2 in the list, 3 in a row
    bool inData = false, inRow = false;
    size_t column = 0;
};

Table::Table(const std::string& name) : Table(name, engine::files().read("i18n/Data/JsonData/" + name + ".json")) {}

Table::Table(std::string name, std::string text) : name_(std::move(name)), text_(std::move(text)) {
    if (text_.empty()) {
        engine::logMissing("table", name_);
        return;
    }
    cells_.reserve(static_cast<size_t>(std::count(text_.begin(), text_.end(), ':')));  // one after each name
    Parser parser(*this);
    const rapidjson::ParseResult result = engine::readJsonInPlace(text_, parser);
    if (!result.IsError()) return;
    engine::logWarning("Parse Json File %s error %s", name_.c_str(), rapidjson::GetParseError_En(result.Code()));
    starts_.assign(1, 0);
}

const std::vector<size_t>& Table::rowsWith(const std::string& column, const Key& key) const {
    const auto [found, isNew] = indexes_.try_emplace(column);
    Index& index = found->second;
    if (isNew) {
        for (size_t row = 0; row < size(); ++row) {
            const std::string_view cell = TableRow(this, row).cell(column);
            if (cell.data()) index[cell].push_back(row);  // a row without the column holds no key, not even ""
        }
    }
    static const std::vector<size_t> none;
    const auto rows = index.find(key.text);
    return rows == index.end() ? none : rows->second;
}

TableRow Table::find(const std::string& column, const Key& key) const {
    const std::vector<size_t>& rows = rowsWith(column, key);
    return rows.empty() ? TableRow() : TableRow(this, rows.front());
}

TableRow Table::find(const std::string& column, const Key& key, std::string_view column2, const Key& key2) const {
    for (size_t row : rowsWith(column, key)) {
        if (TableRow(this, row).cell(column2) == key2.text) return {this, row};
    }
    return {};
}

std::string_view TableRow::cell(std::string_view column) const {
    if (!table_) return {};
    const auto& columns = table_->columns_;
    // Many names are of one length; a single letter tells most of them apart.
    const auto isMeant = [column](std::string_view name) {
        return name.size() == column.size() && (name.empty() || name.front() == column.front()) && name == column;
    };
    const auto index = std::find_if(columns.begin(), columns.end(), isMeant) - columns.begin();
    const size_t cell = table_->starts_[row_] + static_cast<size_t>(index);
    return cell < table_->starts_[row_ + 1] ? table_->cells_[cell] : std::string_view();
}

std::string TableRow::first() const {
    const bool isEmpty = !table_ || table_->starts_[row_] == table_->starts_[row_ + 1];
    return isEmpty ? "" : std::string(table_->cells_[table_->starts_[row_]]);
}

template <class Number>
bool TableRow::read(std::string_view text, Number& number, std::string_view column) const {
    const std::string_view digits = trimmed(text);
    if (std::from_chars(digits.data(), digits.data() + digits.size(), number).ec == std::errc()) return true;
    engine::logWarning("%s, row %zu, %s: no number in \"%s\"", table_->name_.c_str(), row_ + 1,
                       std::string(column).c_str(), std::string(text).c_str());
    return false;
}

int TableRow::i(std::string_view column) const {
    int number = 0;
    const std::string_view text = cell(column);
    if (!text.empty()) read(text, number, column);
    return number;
}

float TableRow::f(std::string_view column) const {
    float number = 0;
    const std::string_view text = cell(column);
    if (!text.empty()) read(text, number, column);
    return number;
}

bool TableRow::b(std::string_view column) const {
    const std::string_view text = cell(column);
    return !text.empty() && text != "0" && text != "false";
}

std::vector<std::string> TableRow::list(std::string_view column, char separator) const {
    const auto parts = splitText(cell(column), separator);
    return {parts.begin(), parts.end()};
}

std::vector<int> TableRow::numbers(std::string_view column, char separator) const {
    std::vector<int> numbers;
    for (std::string_view part : splitText(cell(column), separator)) {
        int number = 0;
        if (read(part, number, column)) numbers.push_back(number);
    }
    return numbers;
}

std::vector<std::pair<int, int>> TableRow::pairs(std::string_view column, char between, char inside) const {
    std::vector<std::pair<int, int>> pairs;
    for (std::string_view part : splitText(cell(column), between)) {
        if (part == "0") break;
        const auto [first, second] = halves(part, inside);
        std::pair<int, int> pair;
        if (read(first, pair.first, column) && read(second, pair.second, column)) pairs.push_back(pair);
    }
    return pairs;
}

engine::Point TableRow::point(std::string_view column) const {
    engine::Point point;
    const std::string_view text = cell(column);
    if (text.empty()) return point;
    const auto [x, y] = halves(text, '|');
    return read(x, point.x, column) && read(y, point.y, column) ? point : engine::Point();
}
