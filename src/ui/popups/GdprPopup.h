#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Text;

// Asks at the first start whether advertisements may know the player. It wants an answer: neither the back key nor a
// tap beside it closes it.
class GdprPopup : public Component {
    BOOST_DESCRIBE_CLASS(GdprPopup, (Component), (Accept, Decline, OpenTermsOfUse, OpenPrivacyPolicy), (),
                         (description_))

public:
    void Show(Action onClosed);
    void Accept() { Answer(true); }
    void Decline() { Answer(false); }
    void OpenTermsOfUse();
    void OpenPrivacyPolicy();

protected:
    void OnBuilt() override;

private:
    void Answer(bool isAllowed);

    Ref<Text> description_;
    Action onClosed_;
};

}  // namespace hearth
