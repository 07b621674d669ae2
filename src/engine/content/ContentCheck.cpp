/*
 * Gathers checks from static ContentCheck objects and runs them in the order in which they were
 * registered. While they run, a log listener turns what is logged, except plain messages, into
 * mistakes, so readers that only log are covered too.
 */
#include "engine/content/ContentCheck.h"

#include "engine/base/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprites.h"

namespace hearth {

namespace {

// A local static, so the list exists before the first ContentCheck constructor pushes into it.
std::vector<void (*)(Mistakes&)>& Checks() {
    static std::vector<void (*)(Mistakes&)> checks;
    return checks;
}

// Some readers only log what is wrong, as "file:line: text" where they know the place.
void AddLogged(const LogLine& line, Mistakes& mistakes) {
    if (line.kind == LogKind::Message) return;
    const std::string content = ContentFolder().filename().string();
    const std::string text = Replace(line.message, ContentFolder().parent_path().string() + '/', "");
    const std::size_t afterFile = text.find(':'), afterLine = text.find(':', afterFile + 1);
    if (afterFile == text.npos || !text.starts_with(content + '/')) return mistakes.Add(content, 0, text);
    const auto number = afterLine == text.npos
                            ? std::nullopt
                            : ParseInt(std::string_view(text).substr(afterFile + 1, afterLine - afterFile - 1));
    mistakes.Add(text.substr(0, afterFile), number.value_or(0),
                 std::string(Trim(std::string_view(text).substr((number ? afterLine : afterFile) + 1))));
}

const ContentCheck checksPictures([](Mistakes&) {
    // Find is called for what it logs; its result is not needed.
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
