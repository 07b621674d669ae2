/*
 * Keeps text styles by name, filled from an XML file when the object is made and read again by the
 * content check. Code can add or replace entries with Set, and Find answers for every name.
 */
#include "engine/ui/TextStyle.h"

#include "engine/base/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/content/ContentCheck.h"
#include "engine/content/ValueReader.h"
#include "engine/frame/Engine.h"

namespace hearth {

IMPLEMENT_RECORD(TextStyle)

static const ContentCheck checksStyles([](Mistakes& mistakes) { TextStyles::Get().Read(mistakes); });

TextStyles::TextStyles() {
    const std::filesystem::path file = ContentFolder() / "text-styles.xml";
    // The file may be absent; that leaves no styles and reports no mistake.
    if (!std::filesystem::exists(file)) return;
    Mistakes mistakes;
    Read(mistakes);
    mistakes.Log();
}

TextStyles& TextStyles::Get() {
    return Engine::Part<TextStyles>();
}

void TextStyles::Read(Mistakes& mistakes) {
    const XmlFile file = XmlFile::Load(ContentFolder() / "text-styles.xml", mistakes);
    ValueReader(file).ReadElement(TypeOf<std::map<std::string, TextStyle, std::less<>>>(), &styles_, file.Root());
}

void TextStyles::Set(std::string name, TextStyle style) {
    styles_.insert_or_assign(std::move(name), style);
}

const TextStyle& TextStyles::Find(std::string_view name) {
    static const TextStyle plain;
    if (name.empty()) return plain;
    const auto found = styles_.find(name);
    if (found != styles_.end()) return found->second;
    LogWarning("There is no text style " + std::string(name));
    // Stores a plain style under the unknown name, so the next search finds it and doesn't warn
    // again. All() lists it from then on.
    return styles_[std::string(name)];  // once is enough
}

}  // namespace hearth
