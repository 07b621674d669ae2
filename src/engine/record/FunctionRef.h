#pragma once

#include <memory>
#include <type_traits>
#include <utility>

namespace hearth {

// A function handed down for the length of one call. Unlike std::function it never allocates, and it must not be kept.
template <class Signature>
class FunctionRef;

template <class Result, class... Args>
class FunctionRef<Result(Args...)> {
public:
    template <class Function>
        requires(!std::is_same_v<std::remove_cvref_t<Function>, FunctionRef>)
    FunctionRef(Function&& function)
        : function_(const_cast<void*>(static_cast<const void*>(std::addressof(function)))),
          call_([](void* target, Args... args) -> Result {
              return (*static_cast<std::remove_reference_t<Function>*>(target))(std::forward<Args>(args)...);
          }) {}

    Result operator()(Args... args) const { return call_(function_, std::forward<Args>(args)...); }

private:
    void* function_;
    Result (*call_)(void*, Args...);
};

}  // namespace hearth
