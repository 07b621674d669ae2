#include "app/Look.h"

#include <algorithm>

#include "engine/base/Error.h"
#include "engine/draw/Font.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sprites.h"
#include "engine/frame/Engine.h"

namespace hearth {

namespace {

constexpr Color Cream{0.99f, 0.94f, 0.82f}, Brown{0.42f, 0.24f, 0.12f}, Shade{0.93f, 0.84f, 0.68f};

void PaintSprite(Painter& painter, const Sprite& sprite, Vector2 center, float room) {
    const float scale = room / std::max(sprite.Size().x, sprite.Size().y);
    const Vector2 corner = center - sprite.Size() * scale * 0.5f;
    painter.Quad(sprite.Texture(painter.Fineness() * scale), {scale, 0, 0, scale, corner.x, corner.y},
                 {{}, sprite.Size()}, White);
}

void PaintCaption(Painter& painter, const std::string& text, Vector2 center) {
    const Font& font = *Font::Find();
    constexpr float size = 40;
    float width = 0;
    for (const char letter : text) width += font.Advance(static_cast<unsigned char>(letter), size);
    float pen = center.x - width / 2;
    for (const char letter : text) {
        const Font::Glyph& glyph = font.Picture(static_cast<unsigned char>(letter), size, 0, painter.Fineness());
        if (glyph.box.size.x > 0) painter.Quad(glyph.region, {1, 0, 0, 1, pen, center.y}, glyph.box, Brown);
        pen += font.Advance(static_cast<unsigned char>(letter), size);
    }
}

}  // namespace

void Look(const std::string& name) {
    if (!Sprites::Get().Has(name)) throw Error("there is no layout, sprite or effect " + name);
    Screen::Get().PaintingInterface.Add([name](Painter& painter) {
        const Ref<Sprite> sprite = Sprites::Get().Find(name);
        if (!sprite) return;
        const Vector2 screen = Screen::Get().Size(), center = screen * 0.5f;
        const float unit = Screen::Get().CanvasScale();
        painter.Quad({}, {}, {{}, screen}, Cream);
        PaintSprite(painter, *sprite, center + Vector2{0, 200 * unit}, 900 * unit);
        // On both kinds of ground, in the sizes that the player mostly sees.
        painter.Quad({}, {}, {{center.x, center.y - 640 * unit}, {540 * unit, 260 * unit}}, Shade);
        float x = center.x - 520 * unit;
        for (const float size : {256, 140, 64, 256, 140, 64}) {
            PaintSprite(painter, *sprite, {x + size * unit / 2, center.y - 510 * unit}, size * unit);
            x += (size + 26) * unit;
        }
        PaintCaption(painter,
                     name + "  " + std::to_string(static_cast<int>(sprite->Size().x)) + " x " +
                         std::to_string(static_cast<int>(sprite->Size().y)),
                     {center.x, center.y - 760 * unit});
    });
}

}  // namespace hearth
