#pragma once

#include "engine/base/Log.h"
#include "engine/content/ContentCheck.h"
#include "engine/record/DataType.h"
#include "engine/record/Shared.h"

namespace hearth {

// False when there is no such file.
bool ReadSettings(const RecordType& type, void* record, Mistakes& mistakes);

// Settings that come with the game: a described record with its fields in content/settings/NAME.xml, NAME being the
// record's. What is wrong in the file is logged, and the rest counts.
//
// In one .cpp, which includes engine/record/ImplementRecord.h:  HEARTHFOLD_SETTINGS(RuntimeConfig)

// Of a file that only some builds have: none when there is no such file.
template <class Record>
Shared<Record> FindSettings() {
    Mistakes mistakes;
    Shared<Record> settings = MakeShared<Record>();
    if (!ReadSettings(RecordTypeOf<Record>(), settings.get(), mistakes)) return nullptr;
    mistakes.Log();
    return settings;
}

// Of a file that belongs to the game: it is also logged when there is none.
template <class Record>
Record LoadSettings() {
    if (const Shared<Record> settings = FindSettings<Record>()) return *settings;
    LogError("there is no content/settings/" + std::string(RecordTypeOf<Record>().name) + ".xml");
    return {};
}

#define HEARTHFOLD_SETTINGS(Record)                                             \
    IMPLEMENT_RECORD(Record)                                                    \
    static const ::hearth::ContentCheck checks##Record([](Mistakes& mistakes) { \
        Record settings;                                                        \
        ::hearth::ReadSettings(RecordTypeOf<Record>(), &settings, mistakes);    \
    });

}  // namespace hearth
