#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/world/Box3.h"

namespace hearth {

class IsoWorld;

// Something that stands in an IsoWorld: a person, a chair, a wall, a point to walk to. It fills a box, given by its
// lowest corner and its size. Its transform is the middle of the ground that it covers, and follows when it is placed.
// A picture of its own needs no pivot: it is drawn centred over that ground, its lower edge 4 units below the nearest
// corner.
//
//     <IsoObject.Image name="Table" corner="4,12,0" box="3,2,1.6" sprite="table"/>
class IsoObject final : public Component {
    BOOST_DESCRIBE_CLASS(IsoObject, (Component), (), (), (corner_, box_, order_, isSorted_))

public:
    // The world that it stands in; none when it is looked at alone.
    Ref<IsoWorld> World() const;

    Vector3 Corner() const { return corner_; }
    // Its picture moves at once, also while it is switched off.
    void SetCorner(Vector3 place);
    Vector3 Size() const { return box_; }
    void SetSize(Vector3 size);
    Box3 Bounds() const { return {corner_, box_}; }
    // Of the ground that it covers.
    Vector3 Middle() const { return corner_ + Vector3(box_.x / 2, box_.y / 2, 0); }

    // A higher one is drawn above all lower ones, wherever they stand.
    int Order() const { return order_; }
    void SetOrder(int order) { order_ = order; }

    // Off: it keeps its turn among the others, and its transform belongs to whoever moves or scales it. On again, it
    // is back in its place.
    bool IsSorted() const { return isSorted_; }
    void SetSorted(bool isSorted);

protected:
    void OnBuilt() override { PutInPlace(); }

private:
    void PutInPlace();

    Vector3 corner_, box_{1, 1, 0};
    int order_ = 0;
    bool isSorted_ = true;

    friend class IsoWorld;
    int turn_ = -1;  // its number among those that the world sorts
};

}  // namespace hearth
