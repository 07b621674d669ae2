/*
 * One window with three panels, of which ShowPanel switches on exactly one: the main one, the
 * languages or the consent. panel_ and isChangingPanels_ tell GetPopupTransform and GetBackground
 * what to hand out, so both have to be right before Open or Close is called. Methods that move a
 * panel do nothing while another movement runs. The rest fills in the player's id, reacts to a new
 * language and opens web pages.
 */
#include "ui/settings/SettingsMenu.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/LocalizedText.h"
#include "data/model/PlayerProfile.h"
#include "data/platform/PlatformServices.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/Session.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/system/Device.h"
#include "engine/system/Localization.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "services/rules/ads/TrackingConsent.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/Hud.h"
#include "ui/settings/GraphicsPanel.h"
#include "ui/settings/LanguagePanel.h"
#include "ui/settings/ProgressWipeService.h"
#include "ui/settings/SoundPanel.h"
#include "ui/settings/WebPages.h"

namespace hearth {

HEARTHFOLD_COMPONENT(SettingsMenu);

void SettingsMenu::Init() {
    sound_->Init();
    languages_->Init();
    languages_->Chosen.AddOnce(this, &SettingsMenu::OnLanguageChosen);
    graphics_->Init();
    GameRegister::Get<Session>().ProfileUpdated.AddOnce(this, &SettingsMenu::OnProfileUpdated);
    // The profile may have been there before this menu began to listen, so a known id is shown at
    // once. The two arguments have no effect, as the handler ignores them.
    if (GameRegister::Get<PlayerProfile>().Id() > 0) OnProfileUpdated(true, true);
    UpdateCommunityButtons();
}

// --- Panels ---

Ref<RectTransform> SettingsMenu::GetPopupTransform() {
    return panel_ == Panel::Main ? popupTransform_ : panel_ == Panel::Languages ? langPopup_ : GDRPPopup_;
}

Ref<Image> SettingsMenu::GetBackground() {
    // While one panel gives way to another the window as a whole stays open, so no dimmer is
    // handed out to be faded along with the panel.
    return isChangingPanels_ ? nullptr : PopupWindow::GetBackground();
}

void SettingsMenu::ShowPanel(Panel panel) {
    // Set before Open, which has to get the transform of the new panel and not that of the last
    // one.
    panel_ = panel;
    popupTransform_->Object().SetActive(panel == Panel::Main);
    langPopup_->Object().SetActive(panel == Panel::Languages);
    GDRPPopup_->Object().SetActive(panel == Panel::Consent);
    Open();
}

void SettingsMenu::Show() {
    if (IsAnimating()) return;
    // Here the window itself appears, so the dimmer belongs to the movement. HidePopup may have
    // left the flag on.
    isChangingPanels_ = false;
    ShowPanel(Panel::Main);
}

void SettingsMenu::ShowLanguages() {
    if (IsAnimating()) return;
    // The list is put in order before its panel is switched on, so the current language is on top
    // when it appears.
    languages_->SortRows();
    isChangingPanels_ = true;
    ShowPanel(Panel::Languages);
}

void SettingsMenu::ShowGDRP() {
    if (IsAnimating()) return;
    isChangingPanels_ = true;
    ShowPanel(Panel::Consent);
}

void SettingsMenu::HidePopup() {
    if (IsAnimating()) return;
    isChangingPanels_ = true;
    // The main panel comes only when the other has closed. Until then panel_ still names the old
    // one; changing it earlier would give the closing movement the wrong transform.
    Close({this, [this] { ShowPanel(Panel::Main); }});
}

void SettingsMenu::HandleCancelClick() {
    if (IsAnimating()) return;
    // The whole window goes now, so its dimmer has to go with it, even if the last step was a
    // change of panels.
    isChangingPanels_ = false;
    Close();
}

// From the main panel a tap outside closes the window; from the other two it leads one step back
// to the main one.
void SettingsMenu::HandleClickOutside() {
    if (panel_ == Panel::Main)
        HandleCancelClick();
    else
        HidePopup();
}

// --- The player ---

void SettingsMenu::OnProfileUpdated(bool, bool) {
    InitId(std::to_string(GameRegister::Get<PlayerProfile>().Id()),
           GameRegister::Get<PlatformServices>().ShownAccountId());
}

void SettingsMenu::InitId(const std::string& id, const std::string& linkedAccountId) {
    uID_->SetText("ID: " + id);
    Device& device = Device::Get();
    // The line with the technical details is visible only on a test server, though its text is
    // filled in either way.
    debugInfo_->Object().SetActive(GameSettings::MainServer.IsTest());
    // Without a linked account it begins "LINK: NO". The processor's name is cut to eight
    // characters, so "arm64-v8a" becomes "arm64-v8"; a shorter one stays whole.
    debugInfo_->SetText("LINK: " + (linkedAccountId.empty() ? "NO" : linkedAccountId) + ";  U#" +
                        device.ApplicationVersion() + ";  ARCH: " + device.Processor().substr(0, 8));
}

void SettingsMenu::UpdateWipeLimit() {
    wipeLimitText_->SetText(LocalizedText::Localize("WipeAttemptsLeftPerDay",
                                                    std::to_string(GameRegister::Get<PlayerProfile>().wipesRemaining)));
}

void SettingsMenu::OnWipeBtnClick() {
    GameRegister::Get<ProgressWipeService>().StartWipe();
}

void SettingsMenu::OnLanguageChosen() {
    // There may be no Hud at this moment; the other steps are done all the same.
    if (const Ref<Hud>& hud = GameRegister::Get<AppMenu>().Hud) hud->UpdateAllParameters(true, true, true);
    // The click is heard only while this menu's object is switched on.
    if (Object().IsActive()) Sounds::Get().Play("Click");
    GameRegister::Get<ProgressSyncService>().SendProfileName();
    UpdateCommunityButtons();
    // This text is put together in code with a number in it, so it has to be written anew in the
    // language just chosen.
    UpdateWipeLimit();
}

// --- The web ---

void SettingsMenu::UpdateCommunityButtons() {
    // Russian players get their own community button, all others the general one and the pictures.
    // With the setting off all three are hidden.
    const bool isRussian = Localization::Get().Current() == "Russian";
    const bool areShown = GameSettings::IsSocialNetworkButtonsEnabled;
    russianCommunityBtn_->Object().SetActive(areShown && isRussian);
    communityBtn_->Object().SetActive(areShown && !isRussian);
    picturesBtn_->Object().SetActive(areShown && !isRussian);
}

void SettingsMenu::OpenTermsOfUse() {
    WebPages::Open(&WebPages::terms);
}
void SettingsMenu::OpenPrivacyPolicy() {
    WebPages::Open(&WebPages::privacy);
}
void SettingsMenu::OpenCommunity() {
    WebPages::Open(&WebPages::community);
}
void SettingsMenu::OpenPictures() {
    WebPages::Open(&WebPages::pictures);
}
void SettingsMenu::OpenRussianCommunity() {
    WebPages::Open(&WebPages::russianCommunity);
}

void SettingsMenu::AllowTracking() {
    // The answer is recorded before anything moves. HidePopup then returns to the main panel
    // instead of closing the window.
    GameRegister::Get<TrackingConsent>().Decide(true);
    HidePopup();
}
void SettingsMenu::RefuseTracking() {
    GameRegister::Get<TrackingConsent>().Decide(false);
    HidePopup();
}

}  // namespace hearth
