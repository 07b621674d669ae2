#pragma once

#include <set>

#include "engine/frame/Routine.h"
#include "protocol/ServerResultCode.h"
#include "protocol/record/AwardRecords.h"
#include "ui/popups/PopupWindow.h"
#include "ui/widgets/TooltipGroup.h"

namespace hearth {

class CanvasGroup;
class DailyQuestItem;
struct DailyQuestTask;
struct PurchaseResponse;
class Text;

// What there is to do today. To open it is to take what is ready: one reward after another flies to the player, and
// the day's own one last.
class DailyQuestPopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(DailyQuestPopup, (PopupWindow),
                         (Show, Hide, timerText, mainProgressText, mainReward, items, maxWidth, mainProgressRect,
                          starIcon, starGroup),
                         (), ())

public:
    Ref<Text> timerText, mainProgressText, mainReward;
    std::vector<Ref<DailyQuestItem>> items;  // a row for each task
    float maxWidth = 0;
    Ref<RectTransform> mainProgressRect;
    Ref<Image> starIcon;  // from where the main reward flies
    Ref<CanvasGroup> starGroup;

    void Show();
    // While it hands something out, it closes as soon as that is over.
    void Hide();

protected:
    void OnBack() override { Hide(); }
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OpenNow();
    void Fill();
    void UpdateTimer();
    void SetMainProgress(double seconds);

    // Taking what is ready.
    void CollectNext();
    void Claim(const DailyQuestTask& task, Callback<void(const PurchaseResponse&)> onSuccess);
    void ClaimFailed(ServerResultCode code);
    void PlayAndThen(Routine animation, Action next);
    Routine AdvanceMain();
    Routine GiveMainReward(GenericAwardStructure award);
    void SetCollecting(bool isCollecting);

    TooltipGroup tooltips_;
    std::set<std::string> claimed_;  // since it opened: an answer may come without the catalogue that says so
    bool isBusy_ = false, isCollecting_ = false, isLeaving_ = false;
};

}  // namespace hearth
