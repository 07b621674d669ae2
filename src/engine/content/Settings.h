#pragma once

#include "engine/content/ContentCheck.h"
#include "engine/record/DataType.h"
#include "engine/record/Shared.h"

namespace hearth {

// False when there is no such file.
bool ReadSettings(const RecordType& type, void* record, Mistakes& mistakes);

// Settings that come with the game: a described record with its fields in content/settings/NAME.xml, NAME being the
// record's. None when there is no such file; what is wrong in it is logged, and the rest counts.
//
// In one .cpp, which includes engine/record/ImplementRecord.h:  HEARTHFOLD_SETTINGS(RuntimeConfig)
template <class Record>
Shared<Record> LoadSettings() {
    Mistakes mistakes;
    Shared<Record> settings = MakeShared<Record>();
    if (!ReadSettings(RecordTypeOf<Record>(), settings.get(), mistakes)) return nullptr;
    mistakes.Log();
    return settings;
}

#define HEARTHFOLD_SETTINGS(Record)                                             \
    IMPLEMENT_RECORD(Record)                                                    \
    static const ::hearth::ContentCheck checks##Record([](Mistakes& mistakes) { \
        Record settings;                                                        \
        ::hearth::ReadSettings(RecordTypeOf<Record>(), &settings, mistakes);    \
    });

}  // namespace hearth
