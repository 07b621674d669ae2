#pragma once

#include <optional>
#include <string>
#include <vector>

#include "economy/screen/bank/BankMenu.h"
#include "economy/screen/bank/sections/BaseBankSection.h"
#include "engine/base/Text.h"
#include "engine/system/outside/LocalAdMediation.h"
#include "engine/system/outside/OutsideServices.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Interface.h"
#include "tests/app/WholeGame.h"
#include "ui/popups/BackActionRegistry.h"

namespace hearth {

// Follows a way through the game with taps: of its buttons that can be reached the last one is next. Whatever asks on
// the way is answered, and what is in the way closed. A button is named by its window or any object above it, and what
// is below that: "WheelPopup/Panel/Take"; a number counts children: "Crystals/Cells/0".
class Finger {
public:
    Finger(WholeGame& game, std::vector<std::string> way) : game_(game), way_(std::move(way)) {}

    void Go(double seconds = 0.5) {
        static const std::vector<std::string> answers{"MessageBox/Panel/Buttons/Ok", "AdScreen/Ad/CloseAd",
                                                      "DialogBox/All/Cloud/Next", "Rewards/Panel/Take",
                                                      "Letter/Panel/Thanks"};
        if (OutsideServices::Local<LocalAdMediation>().SecondsLeft() > 0) {
            // A video is watched to its end.
        } else if (TapAny(answers) || TapAny(way_)) {
            idle_ = 0;
        } else if (++idle_ > 10 && !GameRegister::Get<BackActionRegistry>().IsEmpty()) {
            Input::Get().PressKey(Key::Back);
            idle_ = 0;
        }
        game_.Run(seconds);
    }

private:
    static Ref<SceneObject> Find(const std::string& button) {
        const std::size_t slash = button.find('/'), number = button.rfind('/') + 1;
        const Ref<SceneObject> window = Scene::Get().Find(button.substr(0, slash));
        if (!window || slash == button.npos) return window;
        const std::optional<int> ix = ParseInt(button.substr(number));
        const Ref<SceneObject> found = window->Find(button.substr(slash + 1, ix ? number - slash - 2 : button.npos));
        if (!found || !ix) return found;
        return static_cast<std::size_t>(*ix) < found->Children().size()
                   ? Ref<SceneObject>(found->Children()[static_cast<std::size_t>(*ix)].get())
                   : nullptr;
    }
    bool TapAny(const std::vector<std::string>& buttons) {
        for (auto button = buttons.rbegin(); button != buttons.rend(); ++button) {
            const Ref<SceneObject> target = Find(*button);
            if (!target || !target->IsActive()) continue;
            if (const auto section = target->GetAbove<BaseBankSection>())
                Windows::Find<BankMenu>()->ScrollToSection(*section);
            const Vector2 place = target->Rect().ToWorld(target->Rect().LocalBox().Center());
            const Ref<Graphic> hit = Interface::Get().GraphicAt(place);
            if (!hit) continue;
            // A price is no button itself, but seen on one.
            const bool isOnButton = hit->Object().Get<Button>() && target->IsBelow(hit->Object());
            if (!isOnButton && !hit->Object().Path().starts_with(target->Path())) continue;
            game_.Tap(place);
            return true;
        }
        return false;
    }

    WholeGame& game_;
    const std::vector<std::string> way_;
    int idle_ = 0;
};

}  // namespace hearth
