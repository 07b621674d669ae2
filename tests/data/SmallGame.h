/*
 * Sets up an engine whose ResourceManager is filled from code with a few items, two recipes and
 * one buff. The constructor registers them and then marks the resources as loaded; Kind finds an
 * item by its key, and Make creates a GridItem of that kind and has the profile give it a uid.
 * Both resources and profile are the objects of GameRegister, so a test and the code that asks the
 * register work on the same ones.
 */
#pragma once

#include "../engine/frame/TestEngine.h"
#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"

namespace hearth {

// An engine with the smallest configuration in which every kind of item can be played with. Items are found by key.
struct SmallGame : TestEngine {
    SmallGame() : resources(GameRegister::Get<ResourceManager>()), profile(GameRegister::Get<PlayerProfile>()) {
        resources.RegisterItems(Items());
        resources.RegisterBenchRecipes({
            {.id = 1,
             .requireItemsStr = "mug_1,flower_1",
             .resultItemsStr = "mug_3:2",
             .craftTimeSec = 60,
             .speedUpPrice = 7},
            {.id = 2, .requireItemsStr = "mug_2,flower_1", .resultItemsStr = "flower_2", .craftTimeSec = 90},
        });
        resources.RegisterBuffs({{.id = 6002, .name = "SuspendEnergyUse"}});
        resources.MarkLoaded();
    }

    static std::vector<ItemConfigRecord> Items() {
        std::vector<ItemConfigRecord> rows;
        const auto add = [&](int id, const char* family, int level) -> ItemConfigRecord& {
            // The iconKey joins family and level with no sign between them: level 3 of mug gives
            // "mug3", while the item lists below write mug_3.
            rows.push_back({.id = id, .level = level, .family = family, .iconKey = family + std::to_string(level)});
            // The reference points into rows, and the next push_back may move them, so a caller
            // has to fill its row before it calls add again.
            return rows.back();
        };
        for (int level = 1; level <= 6; ++level)
            add(10000 + level, "mug", level).applicableBoostersStr = "SPLIT_BOOSTER, CLONE_ITEM_BOOSTER";
        for (int level = 1; level <= 3; ++level) add(10100 + level, "flower", level);

        // Two levels of parts, then two generators.
        for (int level = 1; level <= 4; ++level) {
            ItemConfigRecord& cupboard = add(11000 + level, "cupboard", level);
            // Levels 1 and 2 (11001 and 11002) stop here without drops; 11003 and 11004 get the
            // same drops, recharge times and boosters.
            if (level < 3) continue;
            cupboard.generatedItemsStr = "mug_1:75, mug_2:25";
            cupboard.dropsPerRecharge = 4;
            cupboard.rechargeTimeArray = {30, 60};
            cupboard.useEnergy = true;
            cupboard.applicableBoostersStr = "TIER_UP_BOOSTER,ADD_ITEM_BOOSTER,ENERGY_BOOSTER";
        }
        ItemConfigRecord& shelf = add(11101, "shelf", 1);  // always the same sequence
        // One mug_1 and two mug_2 make up the 3 of dropsPerRecharge, just as flower_1:3 does for
        // the chest.
        shelf.guaranteedItemsStr = "mug_1,mug_2:2";
        shelf.dropsPerRecharge = 3;
        ItemConfigRecord& sack = add(11201, "sack", 1);  // each has its own sequence
        sack.guaranteedItemsStr = "mug_1,mug_2,mug_3,flower_1,flower_2,flower_3";
        sack.isRandomOrder = true;
        sack.disposable = true;
        sack.rechargeTimeArray = {10};
        ItemConfigRecord& chest = add(11301, "chest", 1);
        chest.guaranteedItemsStr = "flower_1:3";
        chest.needUnlock = true;
        chest.dropsPerRecharge = 3;
        chest.rechargeTimeMin = 2.5f;
        ItemConfigRecord& bench = add(11401, "bench", 1);
        bench.benchCapacity = 2;
        bench.benchRecipes = {1, 2};

        add(3001, "REWARD_BOX", 1).guaranteedItemsStr = "mug_2";
        ItemConfigRecord& choice = add(4001, "choice", 1);
        choice.iconKey = "choice_box_1";
        choice.dropsPerRecharge = 1;
        ItemConfigRecord& coins = add(5001, "CRYSTALS", 1);
        coins.guaranteedItemsStr = "credits:5";
        coins.dropsPerRecharge = 1;
        add(7001, "SPLIT_BOOSTER", 1).effect = 4;
        add(7002, "TIER_UP_BOOSTER", 1).effect = 1;
        add(7003, "MAGIC_WAND", 1);
        return rows;
    }

    const Shared<const ItemResource>& Kind(std::string_view key) const { return resources.GetItemByKey(key); }
    // A new item of the player's.
    Shared<GridItem> Make(std::string_view key, const GridItemOptions& options = {}) const {
        return profile.AssignUid(GridItem::Create(Kind(key), options));
    }

    ResourceManager& resources;
    PlayerProfile& profile;
};

}  // namespace hearth
