#pragma once

#include <concepts>
#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/base/Ref.h"

namespace hearth {

// A function to call later that knows whose it is and which one it is. Two callbacks are equal when they name the same
// member function of the same owner, or when one is a copy of the other: so a listener can be removed by naming it
// again. A lambda that captures a component's `this` is always given together with that component as its owner.
//
//     Callback<void(int)> a{this, &Menu::OnLevel};          // equal to any other {this, &Menu::OnLevel}
//     Callback<void(int)> b{this, [this](int) { ... }};     // owned; equal to its copies only
//     Callback<void(int)> c{[](int) { ... }};               // nobody's; equal to its copies only
template <class Signature>
class Callback;

template <class Result, class... Args>
class Callback<Result(Args...)> {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class Function>
        requires(!std::same_as<std::remove_cvref_t<Function>, Callback> &&
                 std::is_invocable_r_v<Result, Function&, Args...>)
    Callback(Function function) : call_(std::make_shared<std::function<Result(Args...)>>(std::move(function))) {}

    template <class Owner, class Function>
        requires(!std::is_member_function_pointer_v<Function> && std::is_invocable_r_v<Result, Function&, Args...>)
    Callback(Owner* owner, Function function) : Callback(std::move(function)) {
        SetOwner(owner);
    }

    template <class Owner, class Base, class... Parameters>
        requires std::derived_from<Owner, Base>
    Callback(Owner* owner, Result (Base::*method)(Parameters...))
        : Callback([owner, method](Args... args) -> Result { return (owner->*method)(std::forward<Args>(args)...); }) {
        static_assert(sizeof(method) <= sizeof(method_));
        SetOwner(owner);
        std::memcpy(method_, &method, sizeof(method));
    }

    // Does nothing when it is empty or when its owner's memory is gone.
    Result operator()(Args... args) const {
        if (!call_ || (isTracked_ && !handle_.Exists())) return Result();
        const auto keptAlive = call_;  // the call may replace or clear this very callback
        return (*keptAlive)(std::forward<Args>(args)...);
    }

    // Does nothing either from the moment on at which its owner's destruction was asked for.
    Result CallIfAlive(Args... args) const { return IsOwnerAlive() ? (*this)(std::forward<Args>(args)...) : Result(); }

    explicit operator bool() const { return call_ != nullptr; }
    bool IsOwnerAlive() const { return !isTracked_ || handle_.IsAlive(); }
    bool IsOwnerGone() const { return isTracked_ && !handle_.Exists(); }

    friend bool operator==(const Callback& a, const Callback& b) {
        if (a.call_ == b.call_) return true;
        static constexpr char none[sizeof(a.method_)] = {};
        return a.owner_ == b.owner_ && a.handle_ == b.handle_ && std::memcmp(a.method_, none, sizeof(none)) != 0 &&
               std::memcmp(a.method_, b.method_, sizeof(none)) == 0;
    }

private:
    template <class Owner>
    void SetOwner(Owner* owner) {
        owner_ = owner;
        if constexpr (std::derived_from<Owner, Tracked>) {
            handle_ = Handle(owner);
            isTracked_ = owner != nullptr;
        }
    }

    std::shared_ptr<std::function<Result(Args...)>> call_;
    const void* owner_ = nullptr;
    Handle handle_;
    bool isTracked_ = false;
    char method_[2 * sizeof(void*)] = {};
};

using Action = Callback<void()>;

}  // namespace hearth
