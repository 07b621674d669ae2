#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Error.h"
#include "engine/record/DataType.h"

namespace hearth::server {

// Something that is wrong in a table, or missing beside it. Told as a compiler does, so that editors jump to it.
struct TableMistake {
    std::string file;  // below the folder of the tables, "configs/levels.json"
    int line = 0;
    std::string what;
};

// Nobody can play by these tables.
class TableError : public Error {
public:
    TableError(const std::filesystem::path& tables, std::vector<TableMistake> mistakes,
               std::source_location where = std::source_location::current());

    const std::vector<TableMistake> mistakes;
};

// Hears of each field before it is read: its place is written "levels[9].rewards".
using FieldListener = std::function<void(const std::string& file, int line, const std::string& place, bool isKnown)>;

// Reads every table of a folder, "configs" or "rules", into the field of the same name. Answers all their text, to tell
// one content from another. Throws TableError.
std::string ReadTables(const std::filesystem::path& tables, const std::string& folder, const RecordType& type,
                       void* record, const FieldListener& listener = nullptr);

// Where each field of each table stands. Only whoever has found a mistake wants to know.
class TablePlaces {
public:
    explicit TablePlaces(const std::filesystem::path& tables);

    // In this field, or in this row: "levels[9]".
    TableMistake Mistake(const std::string& place, const std::string& what) const;
    // Fields that no record has: somebody has misspelt them, and they count for nothing.
    const std::vector<TableMistake>& UnknownFields() const { return unknown_; }

private:
    std::map<std::string, TableMistake> places_;
    std::vector<TableMistake> unknown_;
};

}  // namespace hearth::server
