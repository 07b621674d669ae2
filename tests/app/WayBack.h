#pragma once

#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "tests/app/WholeGame.h"
#include "ui/hud/Hud.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/popups/BackActionRegistry.h"

namespace hearth {

// From wherever the player is back to the board, as anybody would try: by closing what is there and answering what
// asks. False when there is no way out.
inline bool ReturnToBoard(WholeGame& game) {
    const auto tapIfThere = [&](const char* window, const char* button) {
        const Ref<SceneObject> shown = Scene::Get().Find(window);
        const Ref<SceneObject> target = shown ? shown->Find(button) : nullptr;
        if (!target || !target->IsActive()) return false;
        game.Tap(*target);
        return true;
    };
    const ScreenStateQuery screen;
    for (int tries = 0; tries < 100; ++tries, game.Run(1)) {
        if (tapIfThere("AdScreen", "Ad/CloseAd")) continue;  // which lies over everything
        if (screen.IsBoardFree(BoardScope::Main)) return true;
        if (screen.IsHomeFree() && GameRegister::Get<BackActionRegistry>().IsEmpty())
            game.Tap(*Hud::Get().mergeMenuButton);
        else if (!tapIfThere("MessageBox", "Panel/Buttons/Ok") && !tapIfThere("DialogBox", "All/Cloud/Next"))
            Input::Get().PressKey(Key::Back);
    }
    return false;
}

}  // namespace hearth
