#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Button;

// A row of the shop that says how one can pay, with a button to the page that tells more.
class PaymentsMethodHintItem : public Component {
    BOOST_DESCRIBE_CLASS(PaymentsMethodHintItem, (Component), (findOutButton), (), ())

public:
    Ref<Button> findOutButton;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace hearth
