#pragma once

#include <string>

#include "engine/record/DataType.h"

namespace hearth {

// A record as one line for people: {"id": 5, "state": True}. Enumerations show their names, SecretText a mask, and of a
// list of more than 100 elements only their number is told. It is no JSON: inner quotes stay as they are.
std::string LogText(const RecordType& type, const void* record);

template <class Record>
std::string LogText(const Record& record) {
    return LogText(RecordTypeOf<Record>(), &record);
}

}  // namespace hearth
