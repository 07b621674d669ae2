/*
 * Shows one named layout or sprite on a plain page, or hands over to the sample board. Look picks
 * the branch: a layout wins over a sprite of the same name, and a name that fits neither throws. A
 * sprite is drawn once and then stays, whereas a layout gets a LayoutView, which builds it and
 * afterwards asks twice a second for changed templates. The page from Paper is the parent of what
 * is shown, except for layouts of a world and those with a Canvas of their own.
 */
#include "app/Look.h"

#include <algorithm>

#include "app/LookAtBoard.h"
#include "app/LookAtDialogs.h"
#include "app/LookAtPeople.h"
#include "app/LookAtQuests.h"
#include "app/WorldStage.h"
#include "engine/base/Clock.h"
#include "engine/base/ContentFolder.h"
#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Sprites.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/system/Localization.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace hearth {

namespace {

constexpr Color Cream{0.99f, 0.94f, 0.82f}, Brown{0.42f, 0.24f, 0.12f}, Shade{0.93f, 0.84f, 0.68f};

SceneObject& Paper() {
    SceneObject& paper = Scene::Get().MakeRect("Look");
    paper.Add<Canvas>();
    SceneObject& ground = Scene::Get().MakeRect("Ground", &paper);
    ground.Rect().Stretch();
    ground.Add<Image>().SetColor(Cream);
    return paper;
}

Image& AddImage(SceneObject& parent, Vector2 place, Vector2 size) {
    SceneObject& object = Scene::Get().MakeRect("Image", &parent);
    object.Rect().SetAnchoredPosition(place);
    object.Rect().SetSize(size);
    return object.Add<Image>();
}

void LookAtSprite(const Sprite& sprite) {
    SceneObject& paper = Paper();
    // The longer side fills the room and the other keeps its proportion: a sprite of 300 x 150
    // with room for 900 gets the scale 3 and becomes 900 x 450.
    const auto show = [&](Vector2 place, float room) {
        const float scale = room / std::max(sprite.Size().x, sprite.Size().y);
        AddImage(paper, place, sprite.Size() * scale).SetSprite(sprite.Name());
    };
    show({0, 200}, 900);
    // On both kinds of ground, in the sizes that the player mostly sees.
    AddImage(paper, {270, -510}, {540, 270}).SetColor(Shade);
    // Each ground is 540 wide, so it reaches 270 to both sides of its middle. The three pictures
    // take at most -253 to 3, 15 to 155 and 168 to 232 from there, and so neither overlap nor
    // leave their ground.
    for (const float middle : {-270.0f, 270.0f}) {
        show({middle - 125, -510}, 256);
        show({middle + 85, -510}, 140);
        show({middle + 200, -510}, 64);
    }
    SceneObject& caption = Scene::Get().MakeRect("Caption", &paper);
    caption.Rect().SetAnchoredPosition({0, -760});
    caption.Rect().SetSize({1000, 60});
    Text& text = caption.Add<Text>();
    text.SetColor(Brown);
    text.SetText(Format("{0}  {1} x {2}", sprite.Name(), sprite.Size().x, sprite.Size().y));
}

// A layout, shown anew whenever a file in content/layouts was saved.
class LayoutView final : public Component {
public:
    void Show(const std::string& name) {
        const Ref<SceneObject> layout = Templates::Get().Find(name);
        // A layout that can't be read leaves the former one standing. On the first call there is
        // none, and IsShowing lets Look throw.
        if (!layout) return;
        if (shown_) shown_->Destroy();
        const bool isOfWorld = IsOfWorld(*layout);
        Object().Find("Ground")->SetActive(!isOfWorld);
        // A layout of a world gets its stage, one with a Canvas at its root stands by itself, and
        // any other goes below the page, whose Canvas it needs.
        shown_ = isOfWorld ? &ShowInWorld(*layout) : &Instantiate(*layout, layout->Get<Canvas>() ? nullptr : &Object());
        shown_->SetActive(true);  // windows are closed from the start
        // These add their components to the shown object, so they go when it is destroyed and have
        // to be added again for each new one.
        LookAtQuests(*shown_);
        LookAtPeople(*shown_);
        LookAtDialogs(*shown_);
        name_ = name;
    }
    bool IsShowing() const { return bool(shown_); }

private:
    // An effect that has ended begins anew.
    void Replay() {
        // Waits until no effect is alive, so that a short one doesn't restart beside a longer one.
        // Without any effects the loop has nothing to do.
        const std::vector<Ref<ParticleSystem>> effects = shown_->GetAllBelow<ParticleSystem>();
        if (std::none_of(effects.begin(), effects.end(), [](const auto& effect) { return effect->IsAlive(); }))
            for (const Ref<ParticleSystem>& effect : effects) effect->Play(false);
    }

    void OnFrame() override {
        if (Clock::Get().RealTime() < lookAgainAt_) return;
        lookAgainAt_ = Clock::Get().RealTime() + 0.5;
        if (Templates::Get().Changed().empty()) return Replay();
        // Forget comes before Show, which has to find the layout as it was saved last.
        Templates::Get().Forget();
        Show(name_);
    }

    std::string name_;
    Ref<SceneObject> shown_;
    double lookAgainAt_ = 0;
};

}  // namespace

void Look(const std::string& name) {
    // LookAtBoard loads the texts itself, so it can leave before the line below.
    if (name == "board") return LookAtBoard();
    Localization::Get().Load(ContentFolder() / "texts");
    if (Templates::Get().Has(name)) {
        LayoutView& view = Paper().Add<LayoutView>();
        view.Show(name);
        if (!view.IsShowing()) throw Error("the layout " + name + " can't be read");
    } else if (Sprites::Get().Has(name)) {
        const Ref<Sprite> sprite = Sprites::Get().Find(name);
        if (!sprite) throw Error("the sprite " + name + " can't be read");
        LookAtSprite(*sprite);
    } else {
        throw Error("there is no layout, sprite or effect " + name);
    }
}

}  // namespace hearth
