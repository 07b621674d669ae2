/*
 * Fills a record from the settings file that bears its type's name; without such a file it returns
 * false and leaves the record untouched.
 */
#include "engine/content/Settings.h"

#include "engine/base/ContentFolder.h"
#include "engine/content/ValueReader.h"

namespace hearth {

bool ReadSettings(const RecordType& type, void* record, Mistakes& mistakes) {
    const auto files = ContentFiles("settings", ".xml");
    const auto path = files.find(type.name);
    if (path == files.end()) return false;
    const XmlFile file = XmlFile::Load(path->second, mistakes);
    ValueReader(file).ReadRecord(type, record, file.Root());
    return true;
}

}  // namespace hearth
