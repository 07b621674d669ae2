#pragma once

#include <string>

#include "engine/content/Mistakes.h"

namespace hearth {

// Reads everything that a designer wrote and tells what is wrong with it. Whoever reads a kind of file of content/ adds
// its check beside its reader:
//
//     static const ContentCheck checksStyles([](Mistakes& mistakes) { TextStyles::Get().Read(mistakes); });
class ContentCheck {
public:
    explicit ContentCheck(void (*check)(Mistakes&));

    // What is logged meanwhile counts as a mistake too.
    static void RunAll(Mistakes& mistakes);
};

}  // namespace hearth
