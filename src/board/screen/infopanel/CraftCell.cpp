/*
 * Draws one place of a bench and reacts to taps on it. SetItem first draws the empty place, then
 * covers it if there is an item; ShowWanted can afterwards turn the family icon into a silhouette.
 * itemId_ is -1 while nothing lies there, and OnClick reads it to choose between showing the
 * family and taking the item out.
 */
#include "board/screen/infopanel/CraftCell.h"

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "engine/content/ComponentType.h"
#include "ui/hud/Hud.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CraftCell);

namespace {

constexpr Color Faint{1, 1, 1, 0.55f}, Silhouette{0.35f, 0.22f, 0.14f, 0.5f};

}  // namespace

void CraftCell::Init() {
    SetListener({this, &CraftCell::OnClick});
    infoBtn->Clicked.Add(this, &CraftCell::ShowFamily);
}

void CraftCell::SetItem(const Shared<const ItemResource>& item, const std::string& family) {
    slotFamily_ = family;
    familyIcon->SetSprite(family.empty() ? nullptr : Sprites::Get().Find(family + "_family_icon"));
    familyIcon->SetColor(Faint);
    ShowEmpty();
    if (!item) return;
    itemId_ = item->id;
    Icon->Object().SetActive(true);
    Icon->SetSprite(item->IconSprite());
    familyIcon->Object().SetActive(false);
    plusIcon->SetActive(false);
    deleteIcon->SetActive(true);
    infoBtn->Object().SetActive(true);
}

// Has to follow SetItem, which sets the sprite and colour of the same icon anew.
void CraftCell::ShowWanted(const ItemResource& item) {
    familyIcon->SetSprite(item.IconSprite());
    familyIcon->SetColor(Silhouette);
}

void CraftCell::ResetItem() {
    itemId_ = -1;
    for (SceneObject* part : {&Icon->Object(), &familyIcon->Object(), plusIcon.Get(), deleteIcon.Get()})
        part->SetActive(false);
}

// Keeps slotFamily_, so a place that has just been emptied shows its family again, or a plus if
// any may go there.
void CraftCell::ShowEmpty() {
    ResetItem();
    const bool hasFamily = !slotFamily_.empty();
    familyIcon->Object().SetActive(hasFamily);
    infoBtn->Object().SetActive(hasFamily);
    plusIcon->SetActive(!hasFamily);
}

void CraftCell::OnClick() {
    if (itemId_ == -1)
        ShowFamily();
    else if (MergeMenu::Get().DropFromBench(itemId_))
        ShowEmpty();
}

// Of the item in it, or of the first one that belongs there.
void CraftCell::ShowFamily() {
    const ResourceManager& resources = GameRegister::Get<ResourceManager>();
    const auto& item = itemId_ != -1 ? resources.GetItem(itemId_) : resources.GetItemByKey(slotFamily_ + "_1");
    if (item) Hud::Get().ShowMergeOrRewardsBox(item);
}

}  // namespace hearth
