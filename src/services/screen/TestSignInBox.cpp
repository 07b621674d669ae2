/*
 * Lets the local sign-in service ask for an account name through a window. The callback is kept
 * from Show() until the player confirms, cancels or goes back.
 */
#include "services/screen/TestSignInBox.h"

#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/system/outside/LocalServices.h"
#include "engine/system/outside/OutsideServices.h"
#include "engine/ui/TextField.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TestSignInBox);

void TestSignInBox::AskForTestAccounts() {
    if (auto* const service = dynamic_cast<LocalAccountSignIn*>(OutsideServices::Get().signIn.get()))
        service->ask = [](Callback<void(const std::string&)> answer) {
            Windows::Find<TestSignInBox>()->Show(std::move(answer));
        };
}

void TestSignInBox::Show(Callback<void(const std::string&)> onAnswer) {
    // A second question while the box is in use is answered with no name at once, which leaves the
    // first one's callback in place.
    if (IsActiveAndEnabled() || IsAnimating()) return onAnswer("");
    onAnswer_ = std::move(onAnswer);
    account_->SetText("");
    Open();
}

void TestSignInBox::OnOkClick() {
    Answer(std::string(Trim(account_->GetText())));
}

void TestSignInBox::Answer(const std::string& name) {
    if (IsAnimating()) return;
    Close();
    // The callback is taken out before it runs, so it is called once and may set a new one.
    std::exchange(onAnswer_, nullptr)(name);
}

}  // namespace hearth
