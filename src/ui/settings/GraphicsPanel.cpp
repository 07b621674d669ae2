/*
 * Links three toggles to the frame rate, the particle density and a stored preference. Init turns
 * the stored word into a toggle, and ReInitGraphicsSettings reads the toggles back to apply and
 * store the choice, so a toggle has to be set before it runs.
 */
#include "ui/settings/GraphicsPanel.h"

#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Screen.h"
#include "engine/sound/Sounds.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Toggle.h"

namespace hearth {

HEARTHFOLD_COMPONENT(GraphicsPanel);

namespace {

constexpr const char *GRAPHIC_OPTION = "GraphicsSettings", *GRAPHIC_HIGH = "high", *GRAPHIC_MEDIUM = "medium",
                     *GRAPHIC_LOW = "low";

}  // namespace

bool GraphicsPanel::High() const {
    return highGraphicsBtn_->IsOn();
}
bool GraphicsPanel::Medium() const {
    return mediumGraphicsBtn_->IsOn();
}
bool GraphicsPanel::Low() const {
    return lowGraphicsBtn_->IsOn();
}

void GraphicsPanel::Init() {
    const std::string preference = Preferences::Get().Text(GRAPHIC_OPTION);
    // The view looks into preference, which therefore needs a name of its own and has to live as
    // long.
    const std::string_view stored = Trim(preference);
    // Medium is also the answer to an empty or unknown word.
    const Ref<Toggle> chosen = stored == GRAPHIC_HIGH  ? highGraphicsBtn_
                               : stored == GRAPHIC_LOW ? lowGraphicsBtn_
                                                       : mediumGraphicsBtn_;
    // Quietly, so that handlers left from an earlier Init don't click and save; the settings are
    // applied by the direct call below.
    chosen->SetOnQuietly(true);
    ReInitGraphicsSettings();
    for (const Ref<Toggle>& toggle : {highGraphicsBtn_, mediumGraphicsBtn_, lowGraphicsBtn_}) {
        // Init may run repeatedly, and without this each run would add one more handler.
        toggle->Switched.Clear();
        toggle->Switched.Add(this, [this](bool isOn) {
            if (!isOn) return;  // the one that goes off for it tells too
            Sounds::Get().Play("Click");
            ReInitGraphicsSettings();
            Preferences::Get().Save();
        });
    }
}

void GraphicsPanel::ReInitGraphicsSettings() {
    Screen::Get().SetFrameRate(Low() ? 30 : 60);
    // High gives 60 frames and 1.6 times the particles, medium 60 and 1, low 30 and 0.6.
    ParticleSystems::Get().SetDensity(High() ? 1.6f : Low() ? 0.6f : 1);
    Preferences::Get().SetText(GRAPHIC_OPTION, High() ? GRAPHIC_HIGH : Low() ? GRAPHIC_LOW : GRAPHIC_MEDIUM);
    GraphicsSettingsChanged.Raise();
}

}  // namespace hearth
