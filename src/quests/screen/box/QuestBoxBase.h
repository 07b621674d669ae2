#pragma once

#include "core/Holds.h"
#include "engine/frame/Routine.h"
#include "quests/screen/QuestPopup.h"
#include "ui/hud/IQuestBox.h"

namespace hearth {

class CanvasGroup;
class QuestRequirementListItem;
class Text;

// The window of one quest, beside its place in the home. Its one button completes the quest, or leads to the board for
// the stars that are missing. What it looks like, and how the rewards fly away, is said by those derived from it.
class QuestBoxBase : public QuestPopup, public IQuestBox {
    BOOST_DESCRIBE_CLASS(QuestBoxBase, (QuestPopup),
                         (HandleComplete, title, btnText, description, rewards, completeButton, questIdDebug,
                          canvasGroup, itemsGroup, content, btnImageSprites, contentSprites, cellsSprites),
                         (), ())

public:
    Ref<Text> title;  // may be left out
    Ref<Text> btnText, description, questIdDebug;
    Ref<RectTransform> rewards;  // the rows of what it gives
    Ref<Button> completeButton;
    Ref<CanvasGroup> canvasGroup, itemsGroup;  // all of the panel but the rewards; what is written on it
    // How it looks when the quest can be completed, and when it can't.
    Ref<Image> content;
    std::vector<Ref<Sprite>> btnImageSprites, contentSprites, cellsSprites;

    bool IsAnimating() const override { return PopupWindow::IsAnimating(); }
    bool CanClose() const override { return isClosable_ && !isCompleting_; }
    bool IsShow() const override { return isClosable_ && hasPoppedIn_; }
    Ref<Button> CompleteButton() const override { return completeButton; }
    void Show(const Shared<QuestResource>& quest, bool hideHud, Action onShown, bool isCompact) override;
    void HandleComplete() override;

protected:
    // Shows the quest as it stands now.
    virtual void Fill(const QuestResource& quest, bool canComplete) = 0;
    // Lets the rewards fly to where they belong, and closes the window.
    virtual Routine FlyRewards(std::vector<Ref<QuestRequirementListItem>> rows) = 0;
    virtual void SetCompact(bool isCompact) {}

    void Hide(Action onHidden) override;
    void OnFirstActive() override;
    void OnDisabled() override;
    // The rewards have arrived: the home shows what has changed.
    void Finish();

private:
    void Refill();
    void SetLook(std::size_t look);

    void AskForAdvertisement();
    void AskServer();
    void OnAnswer(bool isCompleted);
    void LeaveIfDone();
    // While the server is asked, energy doesn't come back; until the rewards have arrived, the counters keep still.
    void SetWaiting(bool isWaiting);
    void SetCountersStill(bool areStill);

    Holds::Hold animation_;
    bool isCompleting_ = false, isWaiting_ = false, areCountersStill_ = false;
    bool isClosable_ = false, hasPoppedIn_ = false;
};

}  // namespace hearth
