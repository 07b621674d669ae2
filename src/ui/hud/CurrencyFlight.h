#pragma once

#include <functional>

#include "engine/base/Callback.h"
#include "engine/base/Vector.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

class SceneObject;

// Something that the player got, on its way to the counter that shows it: little pictures burst out where it came from,
// scatter, and fly one after another to their target. Most callers want TopMenu::DropCurrency. All places are pixels of
// the screen.
struct CurrencyFlight {
    AssetKind kind{};
    Vector3 start;
    int amount = 0;                   // may be negative
    std::function<Vector3()> target;  // asked when a picture sets out
    Callback<void(int)> onLanded;     // with the picture's share of the amount; all shares together are the amount
    Action onFinish;                  // a moment after the last one has landed, also when there was none

    // False, and nothing happens, for a kind that has no pictures.
    bool Start() const;

    // So many pictures that stand for no amount; the first sets out after `firstAfter` seconds.
    static void SendPictures(AssetKind kind, Vector3 start, int count, double firstAfter,
                             const std::function<Vector3()>& target);

    // The sound of something coming, "CreditsDrop" for credits.
    static void PlayDropSound(AssetKind kind);

    // Along a curve: at first it drifts to one side, then it swings into the end.
    static void FlyCurrency(SceneObject& moved, Vector3 start, Vector3 end, double duration, Action onArrive = nullptr);
};

}  // namespace hearth
