#pragma once

#include "core/GameRegister.h"
#include "ui/helpers/EventSkinsConfig.h"
#include "ui/helpers/GridIconSettingsConfig.h"
#include "ui/helpers/SpriteStore.h"
#include "ui/helpers/Vfx.h"

namespace hearth {

// What the interface knows from the content rather than from the server: pictures by name, how icons sit in the cells
// of the board, effects, looks of events.
class GuiConfigsInfo {
public:
    static GuiConfigsInfo& Instance() { return GameRegister::Get<GuiConfigsInfo>(); }

    hearth::SpriteStore SpriteStore;
    hearth::GridIconSettingsConfig GridIconSettingsConfig = hearth::GridIconSettingsConfig::Load();
    hearth::EventSkinsConfig EventSkinsConfig = hearth::EventSkinsConfig::Load();
    hearth::Vfx Vfx;
};

}  // namespace hearth
