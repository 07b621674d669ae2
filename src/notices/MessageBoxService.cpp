/*
 * Makes requests out of the usual cases and hands them to the bound box, which does the queueing.
 * The shorthand methods all end in Show(), so that is where a request is lost while no box is
 * bound. The box is kept twice: as MessageBoxView it takes orders, as Component it tells whether
 * it is on the screen, which the view's interface doesn't offer.
 */
#include "notices/MessageBoxService.h"

#include "core/LocalizedText.h"
#include "engine/base/Files.h"
#include "engine/scene/SceneObject.h"
#include "notices/MessageBoxView.h"

namespace hearth {

void MessageBoxService::Bind(Ref<MessageBoxView> box) {
    box_ = box;
    window_ = box.As<Component>();
    if (window_) window_->Object().SetActive(false);
}

void MessageBoxService::Show(MessageBoxRequest request) {
    if (box_) box_->Enqueue(std::move(request));
}

void MessageBoxService::ShowMessage(const std::string& title, const std::string& text, bool closeOnAnyTap) {
    // Fields left out keep their defaults: without onResult there is no second button, and without
    // a topic nothing to withdraw it by.
    Show({.title = title, .text = text, .closeOnAnyTap = closeOnAnyTap});
}

void MessageBoxService::ShowWithAction(const std::string& title, const std::string& text, Action onOk,
                                       const std::string& okText) {
    Show({.title = title, .text = text, .onOk = std::move(onOk), .okText = okText});
}

void MessageBoxService::ShowChoice(const std::string& title, const std::string& text, Callback<void(bool)> onResult,
                                   const std::string& okText, const std::string& cancelText,
                                   bool doNotCloseByBackground) {
    Show({.title = title,
          .text = text,
          .onResult = std::move(onResult),
          .okText = okText,
          .cancelText = cancelText,
          .doNotCloseByBackground = doNotCloseByBackground});
}

void MessageBoxService::ShowServerProblem(ServerResultCode code) {
    if (code == ServerResultCode::ALREADY_WIPED) return;  // the game is about to say so
    // The order counts: a wipe stays silent even on a full disk, and a full disk is named in place
    // of the code.
    if (IsDiskFull(DataFolder())) return ShowDiskFull();
    ShowMessage(LocalizedText::Localize("ServerProblemTryAgainLaterTitle"),
                LocalizedText::Localize("ServerProblemTryAgainLater", std::to_string(static_cast<int>(code))));
}

void MessageBoxService::ShowDiskFull() {
    Show({.title = LocalizedText::Localize("Attention"),
          .text = LocalizedText::Localize("DiskFull"),
          .topic = DiskFull});
}

void MessageBoxService::DisableCloseByBackground() {
    if (box_) box_->DisableCloseByBackground();
}

void MessageBoxService::Hide() {
    if (box_) box_->Hide();
}

void MessageBoxService::Withdraw(std::string_view topic) {
    if (box_) box_->Withdraw(topic);
}

bool MessageBoxService::IsShown() const {
    return window_ && window_->Object().IsActive();
}

bool MessageBoxService::IsOpen() const {
    // Asks the component, where IsShown() asks its object, so one can't simply replace the other.
    return window_ && window_->IsActiveAndEnabled();
}

}  // namespace hearth
