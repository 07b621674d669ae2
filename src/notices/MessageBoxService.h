#pragma once

#include <string>
#include <string_view>

#include "engine/base/Ref.h"
#include "notices/MessageBoxRequest.h"
#include "protocol/ServerResultCode.h"

namespace hearth {

class Component;
class MessageBoxView;

// The game's one box for news, warnings and questions. Whoever has something to say gives it here; the boxes come one
// after another. All texts stand as they are, so translate them first. Until the start has bound the box, what is said
// is lost.
class MessageBoxService {
public:
    void Bind(Ref<MessageBoxView> box);

    void Show(MessageBoxRequest request);
    // With an OK button, or without any and closed by a tap anywhere.
    void ShowMessage(const std::string& title, const std::string& text, bool closeOnAnyTap = false);
    // The back key closes the box without the action. Where the action is the only way on, Show it with mustBeAnswered.
    void ShowWithAction(const std::string& title, const std::string& text, Action onOk, const std::string& okText = {});
    // Yes or no. A tap beside the box answers neither way, unless that is forbidden.
    void ShowChoice(const std::string& title, const std::string& text, Callback<void(bool)> onResult,
                    const std::string& okText = {}, const std::string& cancelText = {},
                    bool doNotCloseByBackground = false);
    // A full disk is named instead: the server within the game saves there too, and can do nothing then.
    void ShowServerProblem(ServerResultCode code);
    void ShowDiskFull();
    static constexpr const char* DiskFull = "disk full";  // its topic

    // For the box that is on the screen, whoever asked for it.
    void DisableCloseByBackground();
    void Hide();  // without an answer
    // What was said about it no longer holds, on the screen or still waiting.
    void Withdraw(std::string_view topic);

    bool IsShown() const;
    bool IsOpen() const;

private:
    Ref<MessageBoxView> box_;
    Ref<Component> window_;  // the same
};

}  // namespace hearth
