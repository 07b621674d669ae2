#pragma once

#include <boost/describe/enum.hpp>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class LimitedOffer;
class Text;

enum class LimitedOfferKind { Season, Discount };
BOOST_DESCRIBE_ENUM(LimitedOfferKind, Season, Discount)

// Around the home, while there is something for a time: counts down, and opens its window.
class LimitedOfferButton : public Component {
    BOOST_DESCRIBE_CLASS(LimitedOfferButton, (Component), (kind, timer, OnClick), (), ())

public:
    LimitedOfferKind kind{};
    Ref<Text> timer;

    // After the log-in. Until then it isn't seen.
    void Init();
    void OnClick();

protected:
    void OnEnabled() override;

private:
    const LimitedOffer& Offer() const;
    void Refresh();
    void OnProfileUpdated(bool, bool) { Refresh(); }
};

}  // namespace hearth
