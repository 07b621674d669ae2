#pragma once

#include <string>
#include <vector>

#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

struct SpriteSkinInfo {
    Ref<Sprite> skinSprite;
    std::string skinId;
};
BOOST_DESCRIBE_STRUCT(SpriteSkinInfo, (), (skinSprite, skinId))

// Stands beside an Image that exists in several looks.
class SpriteSkin final : public Component {
    BOOST_DESCRIBE_CLASS(SpriteSkin, (Component), (), (), (skins_))

public:
    std::vector<std::string> GetSkinsId() const;
    bool SkinExist(std::string_view skinId) const { return Find(skinId) != nullptr; }
    void ChangeSkin(std::string_view skinId);

private:
    const SpriteSkinInfo* Find(std::string_view skinId) const;

    std::vector<SpriteSkinInfo> skins_;
};

// Things that always look alike: the curtains of a room.
struct SkinEntity {
    std::string id;
    std::vector<Ref<SpriteSkin>> items;
    std::string skinId;  // the look that was given last
};
BOOST_DESCRIBE_STRUCT(SkinEntity, (), (id, items, skinId))

// Gives groups of things another look. A group changes only when all that is in it has that look.
//
//     <SkinManager><entities><curtains id="curtains" items="#Left #Right"/></entities></SkinManager>
class SkinManager final : public Component {
    BOOST_DESCRIBE_CLASS(SkinManager, (Component), (), (), (entities_))

public:
    bool TryChangeSkin(std::string_view entityId, std::string_view skinId);
    bool ExistSkin(std::string_view entityId, std::string_view skinId) const;
    bool ExistObject(std::string_view entityId) const { return Find(entityId) != nullptr; }
    // Empty before the first change.
    std::string GetCurrentSkin(std::string_view entityId) const;

private:
    const SkinEntity* Find(std::string_view entityId) const;

    std::vector<SkinEntity> entities_;
};

}  // namespace hearth
