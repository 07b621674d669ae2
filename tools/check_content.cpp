#include <cstdio>

#include "engine/base/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/content/ContentCheck.h"
#include "engine/frame/Engine.h"
#include "server/core/MissingNames.h"

using namespace hearth;

// Reads everything in content/ and names every mistake as a compiler does, so that editors jump to it.
int main() {
    PrintLog(false);
    Engine engine;
    Mistakes mistakes;
    ContentCheck::RunAll(mistakes);
    try {
        const server::Content tables(ContentFolder() / "server");
        for (const server::MissingName& missing : server::FindMissingNames(tables, ContentFolder()))
            mistakes.Add("content/" + missing.file, missing.line, missing.what);
    } catch (const Error& error) {
        mistakes.Add("content/server", 0, error.Message());
    }
    for (const Mistakes::Mistake& mistake : mistakes.All()) std::fprintf(stderr, "%s\n", mistake.ToText().c_str());
    return mistakes.IsEmpty() ? 0 : 1;
}
