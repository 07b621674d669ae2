#pragma once

#include <memory>
#include <optional>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/world/IsoBox.h"
#include "location/walking/MovementControls.h"

namespace hearth {

// Sends somebody to where the ground is tapped. A press that begins over the interface or drags the view is no tap.
class PointerControls : public Component {
    BOOST_DESCRIBE_CLASS(PointerControls, (Component), (), (), (holdToMove_, ground_))

public:
    // Until then nothing happens.
    void Init(std::shared_ptr<IMovementControls> controls) { controls_ = std::move(controls); }

protected:
    void OnFrame() override;

    virtual bool IsPointerOverUi() const;
    // Where the pointer shows the ground; none beside it.
    virtual std::optional<Vector3> TryGetGroundPoint();
    // The same for the floor of one box.
    static std::optional<Vector3> PointOn(const IsoBox& ground);

private:
    void HandleRelease();
    void MoveToPointer();

    // The walker follows a finger that is held, and stands when it is lifted.
    bool holdToMove_ = false;
    Ref<IsoBox> ground_;

    std::shared_ptr<IMovementControls> controls_;
    bool startedOverUi_ = false;
    Vector2 pressPlace_;
    bool wasDragged_ = false;
};

}  // namespace hearth
