#pragma once

#include <string>

#include "ui/popups/PopupWindow.h"

namespace hearth {

class Button;
class GraphicsPanel;
class LanguagePanel;
class SoundPanel;
class Text;

// The settings: one window with three panels, of which one is seen. The main one has all switches, the others are for
// the language and for the consent to advertisements that know the player; when they close, the main one comes back.
class SettingsMenu : public PopupWindow {
    BOOST_DESCRIBE_CLASS(SettingsMenu, (PopupWindow),
                         (Show, ShowLanguages, ShowGDRP, HidePopup, HandleCancelClick, HandleClickOutside,
                          OnWipeBtnClick, OpenTermsOfUse, OpenPrivacyPolicy, OpenCommunity, OpenPictures,
                          OpenRussianCommunity, AllowTracking, RefuseTracking),
                         (),
                         (langPopup_, GDRPPopup_, sound_, graphics_, languages_, communityBtn_, picturesBtn_,
                          russianCommunityBtn_, wipeLimitText_, uID_, debugInfo_))

public:
    // At the start and with every new configuration.
    void Init();
    Ref<SoundPanel> Sound() const { return sound_; }
    Ref<GraphicsPanel> Graphics() const { return graphics_; }

    void Show();
    void ShowLanguages();
    void ShowGDRP();
    void HidePopup();          // back to the main panel
    void HandleCancelClick();  // closes the window, whatever is seen of it
    void HandleClickOutside();

    // Who the player is, for letters to those who help. On a test server the linked account is shown too; empty for
    // none.
    void InitId(const std::string& id, const std::string& linkedAccountId);
    // How often the player may still begin anew today.
    void UpdateWipeLimit();
    void OnWipeBtnClick();

    void OpenTermsOfUse();
    void OpenPrivacyPolicy();
    void OpenCommunity();
    void OpenPictures();
    void OpenRussianCommunity();
    void AllowTracking();
    void RefuseTracking();

    Ref<RectTransform> GetPopupTransform() override;
    Ref<Image> GetBackground() override;

protected:
    void OnBack() override { HandleCancelClick(); }

private:
    enum class Panel { Main, Languages, Consent };

    void ShowPanel(Panel panel);
    void OnLanguageChosen();
    void OnProfileUpdated(bool, bool);
    void UpdateCommunityButtons();

    Ref<RectTransform> langPopup_, GDRPPopup_;
    Ref<SoundPanel> sound_;
    Ref<GraphicsPanel> graphics_;
    Ref<LanguagePanel> languages_;
    Ref<Button> communityBtn_, picturesBtn_, russianCommunityBtn_;
    Ref<Text> wipeLimitText_, uID_, debugInfo_;

    Panel panel_ = Panel::Main;
    bool isChangingPanels_ = false;  // the screen stays dark meanwhile
};

}  // namespace hearth
