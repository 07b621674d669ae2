#pragma once

#include "tools/content/Tables.h"

// What is wrong with what designers wrote, by subject. Each function is a list: whoever learns of another mistake that
// people make adds a line there. What keeps players from playing is refused by the server too, and has its lists in
// server/core/TableRules.cpp and TableCheck.cpp.
namespace hearth {

class Mistakes;

void CheckItems(Tables& tables);
void CheckOrders(Tables& tables);
void CheckRepairs(Tables& tables);
void CheckActs(Tables& tables);
void CheckScenes(Tables& tables);
void CheckEvents(Tables& tables);
void CheckShop(Tables& tables);
void CheckGifts(Tables& tables);
void CheckLastLevel(Tables& tables);
void CheckParameters(Tables& tables);

// Whether one repair leads to the next. If not, that is told, and nobody can say who lives in the home when.
bool IsStoryWhole();

// Of these the tables know nothing.
void CheckTexts(Mistakes& mistakes);
void CheckPictures(Mistakes& mistakes);
void CheckHome(Mistakes& mistakes);
void CheckCode(Mistakes& mistakes);  // what it asks for by name

}  // namespace hearth
