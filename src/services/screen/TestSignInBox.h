#pragma once

#include <string>

#include "ui/popups/PopupWindow.h"

namespace hearth {

class TextField;

// Where no sign-in service stands behind the game, the player is asked who signs in, and reads that it is only
// pretended. Any name will do: the same name is the same account.
class TestSignInBox : public PopupWindow {
    BOOST_DESCRIBE_CLASS(TestSignInBox, (PopupWindow), (OnOkClick, OnCancelClick), (), (account_))

public:
    // Without a name nobody signs in.
    void Show(Callback<void(const std::string& name)> onAnswer);
    void OnOkClick();
    void OnCancelClick() { Answer(""); }

    // From now on the pretended service asks here.
    static void AskForTestAccounts();

protected:
    void OnBack() override { OnCancelClick(); }

private:
    void Answer(const std::string& name);

    Ref<TextField> account_;
    Callback<void(const std::string&)> onAnswer_;
};

}  // namespace hearth
