#pragma once

#include <string>
#include <string_view>

#include "engine/record/DataType.h"

// Records as JSON. A member has its field's name; enumerations are numbers, maps are objects with their keys as texts,
// base fields and derived ones stand in one object, and a record that is held through its base writes all it has.
namespace hearth {

enum class JsonForm {
    Wire,          // compact, every member, null for none
    Store,         // compact; members that are 0, false, none or an empty text are left out, elements of lists never
    ReadableStore  // the same over many lines
};

void AppendJson(std::string& json, const RecordType& type, const void* record, JsonForm form);
// Overwrites the fields that the text has. Members are matched by name; unknown ones are skipped, and null leaves a
// field as it is. An enumeration takes any number, an element of a list is read as the type that the list is declared
// with. Throws FormatError with the place of the fault, "InventorySlotPriceRecord.buySlotPrice.count: ...": the record
// is then half-written.
void ReadJson(std::string_view json, const RecordType& type, void* record);

template <class Record>
std::string ToJson(const Record& record, JsonForm form = JsonForm::Wire) {
    std::string json;
    AppendJson(json, RecordTypeOf<Record>(), &record, form);
    return json;
}

template <class Record>
Record FromJson(std::string_view json) {
    Record record;
    ReadJson(json, RecordTypeOf<Record>(), &record);
    return record;
}

}  // namespace hearth
