#pragma once

#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Animator;
class Image;
class Sprite;

// The drawn body of a person or an animal, with its animator below it. It shows which way they face: it is mirrored,
// `katy_head_back` takes the place of `katy_head` wherever there is such a picture, and the animator knows it as `Side`
// (to the right, or to the left from behind) and `Away`.
//
// The direction is an angle on the ground as we see it: 0 is to our right, 90 away from us, -90 towards us.
class FacingBody final : public Component {
    BOOST_DESCRIBE_CLASS(FacingBody, (Component), (), (), (heading_))

public:
    float Heading() const { return heading_; }
    void SetHeading(float degrees);

protected:
    void OnBuilt() override;

private:
    struct TwoSided {
        Ref<Image> image;
        Ref<Sprite> front, back;
    };

    void Show();

    float heading_ = -45;
    bool isBack_ = false, isRight_ = true;
    std::vector<TwoSided> pictures_;
    Ref<Animator> animator_;
};

}  // namespace hearth
