#pragma once

#include <string>

namespace hearth {

// The window of something that isn't always to be had. While it is, a PromotionButton around the home leads there.
class IPromotion {
public:
    virtual ~IPromotion() = default;

    virtual bool IsOffered() const = 0;
    virtual std::string ButtonText() const = 0;  // what it brings, or how long it is still there
    virtual void Show() = 0;
};

}  // namespace hearth
