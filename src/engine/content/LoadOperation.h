#pragma once

#include <exception>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Error.h"
#include "engine/base/Guard.h"

namespace hearth {

// Why something could not be loaded, and from where: a file, or an address on the net.
class LoadError : public Error {
public:
    LoadError(std::string message, std::string source, std::source_location where = std::source_location::current())
        : Error("LoadError", std::move(message), where), source_(std::move(source)) {}

    const std::string& Source() const { return source_; }

private:
    std::string source_;
};

// Something that was begun and ends in a later frame, with a value or with an error. Copies mean the same operation. A
// routine waits for it with  co_await Until([=] { return load.IsDone(); });
template <class T>
class LoadOperation {
public:
    using Action = Callback<void(const LoadOperation&)>;

    // Refers to nothing until another one is assigned.
    LoadOperation() = default;
    static LoadOperation Begin() {
        LoadOperation operation;
        operation.state_ = std::make_shared<State>();
        return operation;
    }

    // False before it was begun and once it was released.
    bool IsValid() const { return state_ != nullptr; }
    bool IsDone() const { return state_ && (state_->result || state_->error); }
    bool HasSucceeded() const { return state_ && state_->result; }

    // Throws what went wrong, and also when it is not done.
    const T& Result() const {
        if (!state_) throw NullReferenceError("this operation was released or never begun");
        if (state_->error) std::rethrow_exception(state_->error);
        if (!state_->result) throw Error("this operation is not done yet");
        return *state_->result;
    }
    // None unless it failed.
    std::exception_ptr Failure() const { return state_ ? state_->error : nullptr; }

    // When it is done already, the action runs inside this call. Any number may be added.
    void OnDone(Action action) const {
        if (!state_) return;
        if (IsDone())
            Call(action);
        else
            state_->actions.push_back(std::move(action));
    }

    // This copy no longer refers to it.
    void Release() { state_ = nullptr; }

    // For those who carry it out, once.
    void Succeed(T result) const {
        Finish([&] { state_->result = std::move(result); });
    }
    void Fail(std::exception_ptr error) const {
        Finish([&] { state_->error = error; });
    }

private:
    struct State {
        std::optional<T> result;
        std::exception_ptr error;
        std::vector<Action> actions;
    };

    void Call(const Action& action) const {
        Guard([&] { action.CallIfAlive(*this); }, [] { return std::string("the end of a load operation"); });
    }
    template <class Write>
    void Finish(Write write) const {
        const LoadOperation self = *this;  // an action may let go of the last other one
        write();
        for (const Action& action : std::exchange(state_->actions, {})) self.Call(action);
    }

    std::shared_ptr<State> state_;
};

}  // namespace hearth
