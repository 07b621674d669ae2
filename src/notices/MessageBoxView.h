#pragma once

#include <string_view>

#include "notices/MessageBoxRequest.h"

namespace hearth {

// The box on the screen, as MessageBoxService knows it. It is a component.
class MessageBoxView {
public:
    // Shows it as soon as those before it are answered.
    virtual void Enqueue(MessageBoxRequest request) = 0;
    virtual void DisableCloseByBackground() = 0;
    virtual void Hide() = 0;  // without sound and answer
    virtual void Withdraw(std::string_view topic) = 0;

protected:
    ~MessageBoxView() = default;
};

}  // namespace hearth
