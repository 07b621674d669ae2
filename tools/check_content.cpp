#include <cstdio>

#include "engine/base/Log.h"
#include "engine/content/ContentCheck.h"
#include "engine/frame/Engine.h"

// Reads everything in content/ and names every mistake as a compiler does, so that editors jump to it.
int main() {
    hearth::PrintLog(false);
    hearth::Engine engine;
    hearth::Mistakes mistakes;
    hearth::ContentCheck::RunAll(mistakes);
    for (const hearth::Mistakes::Mistake& mistake : mistakes.All())
        std::fprintf(stderr, "%s\n", mistake.ToText().c_str());
    return mistakes.IsEmpty() ? 0 : 1;
}
