/*
 * Moves and turns the letters of a text so that they stand on an ellipse. Each late frame compares
 * the last letter's corner with the one left by the last bending, and bends again only if they
 * differ.
 */
#include "ui/widgets/WarpText.h"

#include <algorithm>
#include <cmath>

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

HEARTHFOLD_COMPONENT(WarpText);

void WarpText::OnBuilt() {
    if (!tmpText) tmpText = Object().Get<Text>();
}

void WarpText::OnLateFrame() {
    const std::span<TextLetter> letters = tmpText->Letters();
    if (!letters.empty() && !(letters.back().corners[0] == bentCorner_)) WarpCharacters();
}

void WarpText::WarpCharacters() {
    // Starts from straight letters, or a second call would bend the bent ones further.
    tmpText->RebuildLetters();
    const std::span<TextLetter> letters = tmpText->Letters();
    if (letters.empty()) return;
    // Beyond the ellipse's ends, and without an ellipse, the line stays straight.
    const auto heightAt = [&](float x) {
        // With a = 100 and b = 50, x = 60 gives the root of 2500 * 0.64, which is 40.
        return a == 0 ? 0 : std::sqrt(std::max(0.0f, b * b * (1 - x * x / (a * a))));
    };
    for (TextLetter& letter : letters) {
        const Vector2 foot{(letter.corners[0].x + letter.corners[2].x) / 2, letter.baseline};
        // The slope is taken over one unit to the right and turns the letter about its foot.
        const float height = heightAt(foot.x), rise = heightAt(foot.x + 1) - height;
        const float length = std::sqrt(1 + rise * rise), cosine = 1 / length, sine = rise / length;
        for (Vector2& corner : letter.corners) {
            const Vector2 way = corner - foot;
            corner = foot + Vector2{way.x * cosine - way.y * sine, way.x * sine + way.y * cosine + height};
        }
    }
    bentCorner_ = letters.back().corners[0];
}

}  // namespace hearth
