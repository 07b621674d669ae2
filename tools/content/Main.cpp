#include <cstdio>

#include "data/sync/ApplyConfiguration.h"
#include "engine/base/Log.h"
#include "engine/content/ContentCheck.h"
#include "engine/frame/Engine.h"
#include "server/core/TablePlaces.h"
#include "tools/content/Rules.h"

namespace hearth {

namespace {

void Add(const server::TableMistake& mistake, Mistakes& mistakes) {
    mistakes.Add("content/server/" + mistake.file, mistake.line, mistake.what);
}

// What the game can't read it asks for again at every start.
void ReadAsTheGame(const ConfigsPush& configs, Mistakes& mistakes) {
    const LogListener complaints([&](const LogLine& line) {
        if (line.kind != LogKind::Message) mistakes.Add("content/server/configs", 0, line.message);
    });
    ApplyConfiguration(configs);
}

// A check that stumbles over a broken layout leaves the rest to the others: what is wrong with that is told already.
template <class Subject>
void Run(void (*check)(Subject&), Subject& subject, Mistakes& mistakes) {
    try {
        check(subject);
    } catch (const std::exception& error) {
        if (mistakes.IsEmpty()) mistakes.Add("content", 0, error.what());
    }
}

void CheckTables(Mistakes& mistakes) {
    Tables tables;
    ReadAsTheGame(tables.configs, mistakes);
    for (const auto check : {CheckItems, CheckOrders, CheckRepairs, CheckActs, CheckScenes, CheckEvents, CheckShop,
                             CheckGifts, CheckLastLevel, CheckParameters})
        Run(check, tables, mistakes);
    const server::TablePlaces places(ContentFolder() / "server");
    for (const server::Slip& slip : tables.slips) Add(places.Mistake(slip.place, slip.what), mistakes);
    for (const server::TableMistake& field : places.UnknownFields()) Add(field, mistakes);
}

}  // namespace

}  // namespace hearth

// Reads everything in content/ and names every mistake as a compiler does, so that editors jump to it.
int main() {
    using namespace hearth;
    PrintLog(false);
    Engine engine;
    Mistakes mistakes;
    ContentCheck::RunAll(mistakes);
    for (const auto check : {CheckTexts, CheckPictures, CheckHome, CheckCode}) Run(check, mistakes, mistakes);
    try {
        CheckTables(mistakes);
    } catch (const server::TableError& error) {
        for (const server::TableMistake& mistake : error.mistakes) Add(mistake, mistakes);
    }
    for (const Mistakes::Mistake& mistake : mistakes.All()) std::fprintf(stderr, "%s\n", mistake.ToText().c_str());
    return mistakes.IsEmpty() ? 0 : 1;
}
