#pragma once

#include <string>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// Writes into the text beside it what a term reads like in the player's language, and again when that changes. Without
// a term it leaves the text to others.
class Term : public Component {
    BOOST_DESCRIBE_CLASS(Term, (Component), (), (), (term_))

public:
    const std::string& Name() const { return term_; }
    void SetTerm(std::string term);
    // What stands for its "{0}".
    void SetValue(std::string value);

protected:
    void OnFirstActive() override;

private:
    void Show();

    std::string term_, value_;
};

}  // namespace hearth
