#pragma once

#include <bit>
#include <cstdint>

#include "engine/scene/Component.h"
#include "engine/ui/LayoutWish.h"

namespace hearth {

// A component that sets the sizes or places of rectangles: layout groups and size fitters.
//
// It works in two rounds, first for the widths, then for the heights. In each it measures what it needs, after those
// below it, and then arranges, before them. That happens before a frame is drawn when something that it looks at has
// changed, and whenever RebuildLayout is called. Children that code has moved meanwhile stay where they are.
class LayoutController : public Component {
    BOOST_DESCRIBE_CLASS(LayoutController, (Component), (), (), ())

public:
    virtual void Measure(Axis axis) = 0;
    virtual void Arrange(Axis axis) = 0;

protected:
    // Before the first round: looks up whom it has to do with.
    virtual void Gather() {}
    // Everything that decides the result, as one number.
    virtual std::uint64_t Inputs() const = 0;
    // Adds one more of them.
    static std::uint64_t Mix(std::uint64_t inputs, std::uint64_t next) { return (inputs ^ next) * 0x9E3779B97F4A7C15u; }
    static std::uint64_t Mix(std::uint64_t inputs, float next) {
        return Mix(inputs, std::uint64_t{std::bit_cast<std::uint32_t>(next)});
    }
    static std::uint64_t Mix(std::uint64_t inputs, const LayoutWish& next) {
        return Mix(Mix(Mix(inputs, next.min), next.preferred), next.flexible);
    }
    // For setters: something about it is different now.
    void Changed() { ++revision_; }
    std::uint32_t Revision() const { return revision_; }

    // Switched off and on it arranges everything anew. A derived class that has its own calls this too.
    void OnEnabled() override { Changed(); }

private:
    friend class Layout;
    std::uint32_t revision_ = 0;
    std::uint64_t arranged_ = 0;  // the inputs as they were after the last time
};

// Lays out this object and everything below it now, also when it is inactive. What is switched off by itself below it
// takes no room. The groups around it follow in the next frame, or when they are rebuilt after it.
void RebuildLayout(SceneObject& object);

}  // namespace hearth
