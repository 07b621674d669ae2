#pragma once

#include <optional>
#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "story/diary/rules/DiaryService.h"
#include "story/diary/screen/IDiaryTab.h"

namespace hearth {

class CanvasGroup;
class DiarySmallPhoto;
class Image;
class ScrollView;
class Text;

// The photos of the story: a large one with its words, and a strip of all. A new one pays an award as soon as the
// player looks at it; as long as that is under way, no other can be chosen.
class DiaryTabPanel final : public Component, public IDiaryTab {
    BOOST_DESCRIBE_CLASS(DiaryTabPanel, (Component),
                         (OnClickLeft, OnClickRight, paper, mainPhoto, mainBorder, arrows, ribbon, ribbonText,
                          description, scrollContentCanvasGroup, scrollRect, arrowActiveLeft, arrowDisLeft,
                          arrowActiveRight, arrowDisRight, debugId, photoPrefab),
                         (), ())

public:
    Ref<Image> paper, mainPhoto, mainBorder, ribbon;
    Ref<Text> ribbonText, description;
    Ref<CanvasGroup> arrows, scrollContentCanvasGroup;
    Ref<ScrollView> scrollRect;
    Ref<SceneObject> arrowActiveLeft, arrowDisLeft, arrowActiveRight, arrowDisRight;
    Ref<Text> debugId;  // which one it is and since when, for testers
    Ref<SceneObject> photoPrefab;

    bool ContentAnimating() const override { return isReading_ || isRewarding_; }
    void Prepare() override;
    bool IsValid() const override;
    // Next time, in place of the photo that was seen last.
    void OpenAt(const DiaryKey& photo);

    void OnClickLeft() { SelectByUser(selectedIndex_ - 1); }
    void OnClickRight() { SelectByUser(selectedIndex_ + 1); }

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    using Award = std::optional<GenericAwardStructure>;

    void RebuildPhotos();
    void RefreshPhotos();
    void UpdateMainPhoto();
    void UpdateArrows();

    void SelectByUser(int index);
    void Select(int index);
    const DiaryKey* Selected() const;
    float ScrollTargetX() const;

    void ReadSelected();
    void OnReadSuccess(const Award& award);
    void OnReadFail();
    Routine FlyReward(GenericAwardStructure award);
    void OnRewardFlown();
    void HoldCounters(bool areHeld) const;

    void ResetAppearance();
    Routine ShowAlbum();

    std::vector<Ref<DiarySmallPhoto>> photos_;
    std::vector<DiaryKey> entries_;
    int selectedIndex_ = 0;
    bool isReading_ = false, isRewarding_ = false;
};

}  // namespace hearth
