/*
 * Puts a message box before purchases in the local store, by way of that store's ask callback; the
 * player's choice goes back through decide.
 */
#include "economy/screen/TestPurchaseBox.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/resources/ResourceManager.h"
#include "economy/screen/StorePrices.h"
#include "engine/base/Text.h"
#include "engine/system/outside/LocalServices.h"
#include "engine/system/outside/OutsideServices.h"
#include "notices/MessageBoxService.h"

namespace hearth {

void AskBeforeTestPurchases() {
    auto* const store = dynamic_cast<LocalStoreGateway*>(OutsideServices::Get().store.get());
    // Another kind of store fails the cast and keeps its own way of buying. The store has to be in
    // place before this is called.
    if (!store) return;
    store->ask = [](const std::string& product, const std::string& name, Callback<void(bool)> decide) {
        // Looked up at each purchase. A product without a payment is still asked about, with an
        // empty price.
        const auto payment = GameRegister::Get<ResourceManager>().GetPayment(product);
        GameRegister::Get<MessageBoxService>().Show(
            {.title = LocalizedText::Localize("TestPurchaseTitle"),
             .text = FormatOrPlain(LocalizedText::Localize("TestPurchaseText"), name,
                                   payment ? StorePrices::TextOf(*payment) : ""),
             .onResult = std::move(decide),
             .okText = LocalizedText::Localize("TestPurchaseBuy"),
             .doNotCloseByBackground = true});
    };
}

}  // namespace hearth
