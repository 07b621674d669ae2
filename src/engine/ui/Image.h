#pragma once

#include "engine/draw/Sprites.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutWish.h"

namespace hearth {

// What part of an image a fill share below 1 shows: from the left, from the bottom, or clockwise from the top.
enum class ImageFill { Whole, Horizontal, Vertical, Radial };
BOOST_DESCRIBE_ENUM(ImageFill, Whole, Horizontal, Vertical, Radial)

// A picture, stretched over its rectangle; a sprite with nine slices keeps its edges. Without a sprite it is a plain
// rectangle of its colour. One whose sprite was set to none by code (there is no such picture) shows nothing.
class Image : public Graphic, public ILayoutWish {
    BOOST_DESCRIBE_CLASS(Image, (Graphic), (), (),
                         (sprite_, keepsAspect_, repeats_, detail_, fill_, fillShare_, isFillReversed_))

public:
    Ref<Sprite> GetSprite() const { return sprite_; }
    void SetSprite(Ref<Sprite> sprite);
    // By its name in the sprite store.
    void SetSprite(std::string_view name);

    // Gives the rectangle the size in which the picture was drawn.
    void SetNativeSize();

    float FillShare() const { return fillShare_; }
    void SetFillShare(float share);
    void SetFill(ImageFill fill, bool isReversed = false);

    // Where the picture lies, in the object's own units.
    Box PictureBox() const;

    void BuildMesh(Mesh& mesh, float fineness) override;
    // The size in which the picture was drawn.
    LayoutWish WishFor(Axis axis) const override;

private:
    void BuildRepeated(Mesh& mesh, const Box& box, const TextureRegion& region);
    void BuildSlices(Mesh& mesh, const Box& box, const TextureRegion& region);
    void BuildRadial(Mesh& mesh, const Box& box, const TextureRegion& region);

    Ref<Sprite> sprite_;
    bool isMissing_ = false;
    bool keepsAspect_ = false;  // as large as fits into the rectangle, centred
    bool repeats_ = false;      // side by side from the upper left, each as large as it was drawn
    float detail_ = 1;          // below 1 the picture is coarser than the screen: a calm background is ready sooner so
    ImageFill fill_ = ImageFill::Whole;
    float fillShare_ = 1;
    bool isFillReversed_ = false;
};

}  // namespace hearth
