#pragma once

#include <gtest/gtest.h>

#include "core/GameRegister.h"
#include "core/Ticker.h"
#include "engine/base/ContentFolder.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/system/Localization.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "hub/GuiInfo.h"
#include "hub/MainMenu.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "notices/PopupMessage.h"
#include "notices/PopupMessageBehaviour.h"
#include "tests/core/KeptSettings.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/engine/ui/TestInterface.h"
#include "ui/hud/AppMenu.h"
#include "ui/popups/BackActionRegistry.h"
#include "ui/popups/MessageBoxBehaviour.h"
#include "ui/popups/Windows.h"

namespace hearth {

// The interface as players get it, with its services bound as the start of the game does.
struct TestShell : KeptSettings, TestFolder, TestInterface {
    explicit TestShell(Vector2 screen = {1080, 1920}) : TestInterface(screen) {
        Localization::Get().Load(ContentFolder() / "texts");
        root = &Instantiate(*Templates::Get().Find("interface"));
        const GuiInfo& info = *root->Get<GuiInfo>();
        menu = info.mainMenu;
        GameRegister::Get<AppMenu>().Hud = menu;
        GameRegister::Get<MessageBoxService>().Bind(info.msgBox);
        GameRegister::Get<LoadingOverlay>().Bind(info.loadingPopup);
        PopupMessage& toasts = GameRegister::Get<PopupMessage>();
        toasts.Init(menu->popupMessage);
        GameRegister::Get<Ticker>().Add(toasts);
        Run(0.1);
    }

    void Run(double seconds) { engine.RunFor(seconds, 0.05); }
    void Back() { GameRegister::Get<BackActionRegistry>().RunBackAction(); }

    // The first active object of that name, or one below it: "Sound/Switch".
    static Ref<SceneObject> Find(const std::string& path) {
        const std::size_t slash = path.find('/');
        const Ref<SceneObject> first = Scene::Get().Find(path.substr(0, slash));
        return first && slash != std::string::npos ? first->Find(path.substr(slash + 1)) : first;
    }
    void TapOn(const std::string& name) {
        const Ref<SceneObject> target = Find(name);
        ASSERT_TRUE(target) << name << " isn't there";
        Tap(target->Rect().ToWorld(target->Rect().LocalBox().Center()));
    }
    // What a label below an active object says.
    std::string TextOf(const std::string& name) const {
        const Ref<SceneObject> object = Find(name);
        const Ref<Text> text = object ? object->GetBelow<Text>() : nullptr;
        return text ? text->GetText() : "(not there)";
    }

    SceneObject* root;
    Ref<MainMenu> menu;
};

}  // namespace hearth
