#pragma once

#include <algorithm>
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Text.h"

namespace hearth::server {

// Something that is wrong in the tables, and where: "levels[9].rewards".
struct Slip {
    std::string place, what;
};

template <class Record>
class TableRow;

// A table, a row or a field, to say what is wrong with it.
class TablePlace {
public:
    explicit TablePlace(std::vector<Slip>& slips, std::string name = {}) : slips_(&slips), name_(std::move(name)) {}

    void Add(std::string what) const { slips_->push_back({name_, std::move(what)}); }
    // Unless it is right, tells what is wrong, with the values in "{0}" and so on.
    template <class... Values>
    void Expect(bool isRight, std::string_view orElse, const Values&... values) const {
        if (!isRight) Add(Format(orElse, values...));
    }

    TablePlace In(std::string_view field) const { return TablePlace(*slips_, Inner(field)); }
    template <class Record>
    std::vector<TableRow<Record>> Rows(std::string_view field, const std::vector<Record>& rows) const {
        std::vector<TableRow<Record>> all;
        for (const Record& row : rows)
            all.emplace_back(TablePlace(*slips_, Inner(field) + "[" + std::to_string(all.size()) + "]"), row);
        return all;
    }

private:
    std::string Inner(std::string_view field) const { return (name_.empty() ? "" : name_ + ".") + std::string(field); }

    std::vector<Slip>* slips_;
    std::string name_;
};

// A row with its place: `row->field` is what stands there, and `row.Expect(…)` says what should.
template <class Record>
class TableRow : public TablePlace {
public:
    TableRow(TablePlace place, const Record& record) : TablePlace(std::move(place)), record_(&record) {}
    const Record* operator->() const { return record_; }
    const Record& operator*() const { return *record_; }

private:
    const Record* record_;
};

template <class Record, class Value, class Field>
bool Has(const std::vector<Record>& rows, const Value& value, Field field) {
    return std::ranges::find(rows, value, field) != rows.end();
}

// Of two rows with the same `key` (a field, or made from the row) one would count for nothing.
template <class Record, class Key>
void ExpectOnce(const std::vector<TableRow<Record>>& rows, Key key) {
    std::set<std::remove_cvref_t<std::invoke_result_t<Key, const Record&>>> seen;
    for (const TableRow<Record>& row : rows)
        row.Expect(seen.insert(std::invoke(key, *row)).second, "it is there twice");
}

}  // namespace hearth::server
