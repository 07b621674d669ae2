/*
 * Opens the page about ways to pay at a click. The handler is cleared on disabling, so a row that
 * is enabled again does not open it twice.
 */
#include "economy/screen/bank/sections/PaymentsMethodHintItem.h"

#include "engine/content/ComponentType.h"
#include "engine/ui/Button.h"
#include "ui/settings/WebPages.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PaymentsMethodHintItem);

void PaymentsMethodHintItem::OnEnabled() {
    findOutButton->Clicked.Add([] { WebPages::Open(&WebPages::waysToPay); });
}

void PaymentsMethodHintItem::OnDisabled() {
    findOutButton->Clicked.Clear();
}

}  // namespace hearth
