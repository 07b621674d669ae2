#include "location/people/FacingBody.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/animation/Animator.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FacingBody);

void FacingBody::OnBuilt() {
    animator_ = Object().GetBelow<Animator>(true);
    for (const Ref<Image>& image : Object().GetAllBelow<Image>(true)) {
        const Ref<Sprite> front = image->GetSprite();
        const std::string back = front ? front->Name() + "_back" : "";
        if (Sprites::Get().Has(back)) pictures_.push_back({image, front, Sprites::Get().Find(back)});
    }
    Show();
}

void FacingBody::SetHeading(float degrees) {
    heading_ = degrees;
    Show();
}

void FacingBody::Show() {
    // In steps of the world: a cell along x leads to the right and away, one along y to the left and away.
    const float radians = heading_ * std::numbers::pi_v<float> / 180;
    const float side = std::cos(radians) * std::numbers::sqrt2_v<float>;
    const float away = std::sin(radians) * std::numbers::sqrt2_v<float>;
    const bool wasBack = isBack_;
    // On the border they stay as they were, or they would flicker there.
    if (std::abs(away) > 0.1f) isBack_ = away > 0;
    if (std::abs(side) > 0.1f) isRight_ = side > 0;
    if (isBack_ != wasBack)
        for (const TwoSided& picture : pictures_) picture.image->SetSprite(isBack_ ? picture.back : picture.front);
    // Fronts are drawn looking to the lower right, backs to the upper left.
    GetTransform().SetLocalScale({isRight_ != isBack_ ? 1.f : -1.f, 1, 1});
    if (!animator_) return;
    const float across = std::max(0.01f, std::abs(side));  // never 0: its sign says front or back
    animator_->SetNumber("Side", isBack_ ? -across : across);
    animator_->SetNumber("Away", away);
}

}  // namespace hearth
