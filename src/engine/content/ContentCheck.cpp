#include "engine/content/ContentCheck.h"

#include "engine/base/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprites.h"

namespace hearth {

namespace {

std::vector<void (*)(Mistakes&)>& Checks() {
    static std::vector<void (*)(Mistakes&)> checks;
    return checks;
}

// Some readers only log what is wrong, as "file:line: text" where they know the place.
void AddLogged(const LogLine& line, Mistakes& mistakes) {
    if (line.kind == LogKind::Message) return;
    const std::string_view message = line.message;
    const std::size_t afterFile = message.find(':');
    const std::size_t afterLine = message.find(':', afterFile + 1);
    const std::string root = ContentFolder().parent_path().string() + '/';
    if (afterLine != message.npos && message.starts_with(root))
        if (const auto number = ParseInt(message.substr(afterFile + 1, afterLine - afterFile - 1)))
            return mistakes.Add(std::string(message.substr(root.size(), afterFile - root.size())), *number,
                                std::string(Trim(message.substr(afterLine + 1))));
    mistakes.Add(ContentFolder().filename().string(), 0, Replace(message, root, ""));
}

const ContentCheck checksPictures([](Mistakes&) {
    for (const auto& [name, file] : ContentFiles("sprites", ".svg")) Sprites::Get().Find(name);
});

}  // namespace

ContentCheck::ContentCheck(void (*check)(Mistakes&)) {
    Checks().push_back(check);
}

void ContentCheck::RunAll(Mistakes& mistakes) {
    const LogListener listener([&](const LogLine& line) { AddLogged(line, mistakes); });
    for (const auto check : Checks()) check(mistakes);
}

}  // namespace hearth
