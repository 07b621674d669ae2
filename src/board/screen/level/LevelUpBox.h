#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/frame/Routine.h"
#include "protocol/ServerResultCode.h"
#include "ui/popups/PopupWindow.h"
#include "ui/widgets/IRequirementListItem.h"

namespace hearth {

class CanvasGroup;
class MergeButton;
class Term;
class Text;
struct LevelUpResponse;
struct NetworkStateEventArgs;

// The player's level: how far it is to the next one, and what that brings. Once there is enough experience, its button
// asks the server for the new level. Then the gifts fly to the board, and those of the level after that appear.
class LevelUpBox : public PopupWindow {
    BOOST_DESCRIBE_CLASS(LevelUpBox, (PopupWindow),
                         (userLevel, userExpr, experienceProgressbar, levelUpButton, closeButtons, userLevelIcon,
                          elements, giftsGroup, title, caption, celebration, HandleCancelClick, HandleLevelUpClick),
                         (), ())

public:
    Ref<Text> userLevel;
    Ref<Text> userExpr;  // "40 %"
    Ref<Image> experienceProgressbar;
    Ref<MergeButton> levelUpButton;
    std::vector<Ref<SceneObject>> closeButtons;  // seen while they work
    Ref<SceneObject> userLevelIcon;
    Ref<Term> title, caption;      // what the box shows, and above the gifts
    Ref<SceneObject> celebration;  // seen while the gifts of a new level are handed over
    std::vector<Ref<IRequirementListItem>> elements;
    Ref<CanvasGroup> giftsGroup;  // all of them; a layout group there keeps those that are shown in line

    // With `autoLevelUp` the player needn't tap the button.
    void Show(bool autoLevelUp = false);
    void Hide() { Close(); }
    Event<> LevelUp;

    void HandleCancelClick();
    void HandleLevelUpClick();

protected:
    void OnBack() override { HandleCancelClick(); }
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Refresh();
    void OnProfileUpdated(bool, bool) { Refresh(); }
    void OnNetworkStateChanged(NetworkStateEventArgs state);
    float ExperienceShare() const;  // of what the next level needs; 1 when there is none
    void UpdateLevelTexts();
    void UpdateButton();
    void UpdateCaptions();
    void Celebrate();
    std::vector<Ref<SceneObject>> ShowNextAwards();

    void OnLevelUpResponse(const LevelUpResponse& response);
    void Fail(ServerResultCode code);
    Routine PlayLevelUp();

    bool isBusy_ = false;  // from the request until the next level's gifts are there
};

}  // namespace hearth
