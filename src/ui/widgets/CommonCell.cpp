/*
 * Replaces all click listeners of the cell's button, so a cell used again doesn't keep its former
 * action.
 */
#include "ui/widgets/CommonCell.h"

#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CommonCell);

void CommonCell::SetListener(Action onClick) {
    if (!Button) return;
    Button->Clicked.Clear();
    Button->Clicked.Add(std::move(onClick));
}

}  // namespace hearth
