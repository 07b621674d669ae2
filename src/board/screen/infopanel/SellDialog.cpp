/*
 * Asks before a sale: Show fills in the item's picture, name, price and contents, and confirming
 * hands its uid to the callback given to Init, while cancelling or going back just closes the
 * dialog.
 */
#include "board/screen/infopanel/SellDialog.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/resources/ResourceManager.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Text.h"
#include "ui/popups/BackActionRegistry.h"

namespace hearth {

HEARTHFOLD_COMPONENT(SellDialog);

void SellDialog::Init(Callback<void(int uid)> onConfirm) {
    confirm->Clicked.Add({this, [this, onConfirm = std::move(onConfirm)] {
                              onConfirm.CallIfAlive(uid_);
                              Close();
                          }});
    cancel->Clicked.Add(this, &SellDialog::Close);
}

void SellDialog::Show(const GridItem& item) {
    // The uid is kept, not the item, until the player has answered.
    uid_ = item.uid;
    const ItemResource& kind = *item.ItemRes;
    image->SetSprite(kind.IconSprite());
    title->SetText(LocalizedText::Localize("SellQuestion") + " " + LocalizedText::Localize(kind.nameKey) + "?");
    sellPrice->SetText(std::to_string(kind.sellPrice));
    std::string inside;
    // Names are joined with commas; a content that the ResourceManager doesn't find is skipped,
    // and with no names the line stays empty.
    for (const int content : item.BenchContents())
        if (const auto& thing = GameRegister::Get<ResourceManager>().GetItem(content))
            inside += (inside.empty() ? "" : ", ") + LocalizedText::Localize(thing->nameKey);
    contents->SetText(inside.empty() ? "" : LocalizedText::Localize("SellContents", inside));
    Object().SetActive(true);
}

// Back means no.
void SellDialog::OnEnabled() {
    Pointers::Get().ForgiveHaste(Object());
    GameRegister::Get<BackActionRegistry>().Register({this, &SellDialog::Close});
}

void SellDialog::OnDisabled() {
    // Names the same object and method as OnEnabled did, so that a closed dialog no longer answers
    // the back action.
    GameRegister::Get<BackActionRegistry>().Unregister({this, &SellDialog::Close});
}

void SellDialog::Close() {
    Object().SetActive(false);
}

}  // namespace hearth
