#pragma once

#include "engine/frame/Tween.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"

namespace hearth {

class PlayerProfile;
struct QuestResource;

// The bubble over a place of the home where a quest waits: with the quest's picture, or with a lock while the player's
// level is too low. A tap opens the quest.
class QuestMarker final : public Component {
    BOOST_DESCRIBE_CLASS(QuestMarker, (Component),
                         (fingerPoint, bubleImage, starImage, lockImage, canBeCompletedImage, defaultBack,
                          completedBack),
                         (), ())

public:
    Ref<Transform> fingerPoint;  // where a tutorial's finger points
    Ref<Image> bubleImage;       // the others are parts of it
    Ref<Image> starImage, lockImage;
    Ref<Image> canBeCompletedImage;
    Ref<Sprite> defaultBack, completedBack;

    int QuestId() const { return questId_; }
    // `highlighted` is for a quest that can be completed, or is.
    void Initialize(const QuestResource& quest, const PlayerProfile& profile, bool highlighted);
    void Reset() { questId_ = 0; }

    // Hidden, it cannot be tapped.
    void Hide();
    void HideAtOnce();
    void Show();
    bool IsHidden() const { return isHidden_; }
    // Grows out of nothing, in half a second.
    void Appear();

    // `needTweenBtn` when the player comes from the home itself: then the edges of the screen are cleared.
    void HandleClick(bool needTweenBtn);

protected:
    void OnBuilt() override;

private:
    Tween ScaleBubble(float share) const;

    int questId_ = 0;
    bool isHidden_ = false;
    Vector3 restingScale_;
};

}  // namespace hearth
