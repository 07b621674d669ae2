/*
 * Fills a dialog with an item's picture, name and price, and runs the handler given to Init only
 * when the confirm button is pressed; either button then closes it.
 */
#include "board/screen/SellDialog.h"

#include "core/LocalizedText.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(SellDialog);

// Listeners are added and not replaced, so a second Init would run both handlers on one press.
void SellDialog::Init(Action onConfirm) {
    confirm->Clicked.Add({this, [this, onConfirm = std::move(onConfirm)] {
                              onConfirm.CallIfAlive();
                              Close();
                          }});
    cancel->Clicked.Add(this, &SellDialog::Close);
}

void SellDialog::Show(const ItemResource& item) {
    image->SetSprite(item.IconSprite());
    title->SetText(LocalizedText::Localize("SellQuestion") + " " + LocalizedText::Localize(item.nameKey) + "?");
    sellPrice->SetText(std::to_string(item.sellPrice));
    Object().SetActive(true);
}

void SellDialog::Close() {
    Object().SetActive(false);
}

}  // namespace hearth
