#pragma once

#include "engine/ui/LayoutController.h"

namespace hearth {

enum class SizeFit { Free, Min, Preferred };
BOOST_DESCRIBE_ENUM(SizeFit, Free, Min, Preferred)

// Gives its rectangle the size that its text, picture or layout group wishes. Switched off and on it fits anew.
class ContentSizeFitter final : public LayoutController {
    BOOST_DESCRIBE_CLASS(ContentSizeFitter, (LayoutController), (), (), (width_, height_))

public:
    void SetFit(SizeFit width, SizeFit height) { width_ = width, height_ = height, Changed(); }

    void Measure(Axis axis) override;
    void Arrange(Axis) override {}

protected:
    std::uint64_t Inputs() const override;

private:
    SizeFit width_ = SizeFit::Free, height_ = SizeFit::Free;
};

}  // namespace hearth
