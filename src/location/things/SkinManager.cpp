/*
 * Changes the sprite of one object by a skin's id, or of a whole named group in one go. A group is
 * first checked as a whole and then changed item by item, so a skin that one item lacks leaves the
 * others as they were. The id is noted as the group's current skin once its items have been
 * changed.
 */
#include "location/things/SkinManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/world/Tiles.h"

namespace hearth {

HEARTHFOLD_COMPONENT(SpriteSkin);
HEARTHFOLD_COMPONENT(SkinManager);
IMPLEMENT_RECORD(SpriteSkinInfo)
IMPLEMENT_RECORD(SkinEntity)

namespace {

// A null item counts as one that lacks the skin. A list without items passes, since all_of is true
// for nothing.
bool HaveAll(const SkinEntity& entity, std::string_view skinId) {
    return std::ranges::all_of(entity.items,
                               [skinId](const Ref<SpriteSkin>& item) { return item && item->SkinExist(skinId); });
}

}  // namespace

const SpriteSkinInfo* SpriteSkin::Find(std::string_view skinId) const {
    const auto skin = std::ranges::find(skins_, skinId, &SpriteSkinInfo::skinId);
    return skin == skins_.end() ? nullptr : &*skin;
}

std::vector<std::string> SpriteSkin::GetSkinsId() const {
    std::vector<std::string> ids;
    for (const SpriteSkinInfo& skin : skins_) ids.push_back(skin.skinId);
    return ids;
}

void SpriteSkin::ChangeSkin(std::string_view skinId) {
    const SpriteSkinInfo* skin = Find(skinId);
    if (!skin) return LogError(" Skin with id " + std::string(skinId) + " not found in object " + Object().Name());
    // An object that has both an Image and Tiles changes only its Image.
    if (const Ref<Image> image = Object().Get<Image>())
        image->SetSprite(skin->skinSprite);
    else if (const Ref<Tiles> tiles = Object().Get<Tiles>())
        tiles->SetSprite(skin->skinSprite);
    else
        LogError("Object " + Object().Name() + " doesn't have an Image!");
}

const SkinEntity* SkinManager::Find(std::string_view entityId) const {
    const auto entity = std::ranges::find(entities_, entityId, &SkinEntity::id);
    return entity == entities_.end() ? nullptr : &*entity;
}

bool SkinManager::TryChangeSkin(std::string_view entityId, std::string_view skinId) {
    const auto entity = std::ranges::find(entities_, entityId, &SkinEntity::id);
    if (entity == entities_.end() || !HaveAll(*entity, skinId)) return false;
    for (const Ref<SpriteSkin>& item : entity->items) item->ChangeSkin(skinId);
    entity->skinId = skinId;
    return true;
}

bool SkinManager::ExistSkin(std::string_view entityId, std::string_view skinId) const {
    const SkinEntity* entity = Find(entityId);
    // HaveAll is true for a group without items, so that case is ruled out first.
    return entity && !entity->items.empty() && HaveAll(*entity, skinId);
}

std::string SkinManager::GetCurrentSkin(std::string_view entityId) const {
    const SkinEntity* entity = Find(entityId);
    // An unknown group gives an empty string as well; ExistObject tells the two cases apart.
    return entity ? entity->skinId : "";
}

}  // namespace hearth
