#pragma once

#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace hearth {

class GiftMarathonStepPanel;
class Image;
class Term;
class Text;
struct GiftMarathonStructure;

// The presents of a gift marathon that are seen at this moment, joined by a track: three in a row, or six in two. Each
// moves on to the place of the one before it when that was taken. The places that are left stand in the middle.
class GiftMarathonStepsContent : public Component {
    BOOST_DESCRIBE_CLASS(GiftMarathonStepsContent, (Component), (stepPanels, path, row, places, title, picture, timer),
                         (), ())

public:
    std::vector<Ref<GiftMarathonStepPanel>> stepPanels;  // along the track
    std::vector<Ref<Image>> path;                        // each from one panel to the next
    Ref<RectTransform> row;                              // all of these
    std::vector<Ref<SceneObject>> places;                // what each panel lies on
    Ref<Term> title;
    Ref<Image> picture;
    Ref<Text> timer;

    void Init(const GiftMarathonStructure& marathon, bool isThreeStepLayout);

protected:
    void OnBuilt() override;
    void OnFrame() override;

private:
    std::vector<Ref<GiftMarathonStepPanel>> PanelsInOrder() const;  // the next present first
    void OnStepDone();
    void PopIn(bool isThreeStepLayout);
    void ShortenPath(std::size_t steps);
    Vector2 MiddleFor(std::size_t steps) const;
    Routine Advance();

    std::vector<Vector3> homes_;  // of the panels
    Vector2 rowHome_;
};

}  // namespace hearth
