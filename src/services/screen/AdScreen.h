#pragma once

#include <string>
#include <vector>

#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"

namespace hearth {

class LocalAdMediation;
class Term;
class Text;

// What somebody in the village has to say about their goods.
struct AdPoster {
    Ref<Sprite> goods, portrait;
    Color color;
    std::string title, text;  // terms
};
BOOST_DESCRIBE_STRUCT(AdPoster, (), (goods, portrait, color, title, text))

// Shows the advertisements of the local ad service, which has no advertisers: the villagers take turns. It counts down,
// says what for it is watched, and can be closed at any time. With another ad service nothing is ever seen of it.
class AdScreen : public Component {
    BOOST_DESCRIBE_CLASS(AdScreen, (Component), (OnCloseClick, OnPosterClick), (),
                         (posters_, ad_, background_, goods_, portrait_, title_, text_, placement_, promise_,
                          countdown_, ring_, seconds_, banner_))

public:
    void OnCloseClick();
    void OnPosterClick();

protected:
    void OnFirstActive() override;
    void OnFrame() override;

private:
    void Open();
    LocalAdMediation& Ads() const;

    std::vector<AdPoster> posters_;
    Ref<SceneObject> ad_, countdown_, banner_;
    Ref<Image> background_, goods_, portrait_, ring_;
    Ref<Term> title_, text_, promise_;
    Ref<Text> placement_, seconds_;
    std::size_t next_ = 0;
};

}  // namespace hearth
