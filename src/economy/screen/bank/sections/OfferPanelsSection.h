#pragma once

#include <string>
#include <vector>

#include "economy/screen/bank/sections/BaseBankSection.h"

namespace hearth {

class OfferCard;
class SnapScrollView;

// The cards of the offers, of which the player sees one and swipes to the others. Dots below say which one it is.
class OfferPanelsSection : public BaseBankSection {
    BOOST_DESCRIBE_CLASS(OfferPanelsSection, (BaseBankSection), (scrollRect, indicatorsContainer, indicatorsPool), (),
                         ())

public:
    Ref<SnapScrollView> scrollRect;
    Ref<SceneObject> indicatorsContainer;
    Ref<ObjectPool> indicatorsPool;

    // At once. Nothing happens when there is no such offer.
    void InstantScrollTo(const std::string& key);

protected:
    bool Fill() override;
    void OnFirstActive() override;

private:
    void ShowIndicators();
    void OnSelected(int index);

    std::vector<Ref<OfferCard>> cards_;
};

}  // namespace hearth
