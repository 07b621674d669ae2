#pragma once

#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "engine/base/Error.h"
#include "engine/base/TypeName.h"

namespace hearth {

// A value that several places hold and may change, or nothing. A shared_ptr in every respect but one: using an empty
// one throws NullReferenceError instead of ending the program, since much of what is held this way came from a server.
template <class T>
class Shared : public std::shared_ptr<T> {
public:
    using std::shared_ptr<T>::shared_ptr;
    Shared() = default;
    Shared(std::shared_ptr<T> other) : std::shared_ptr<T>(std::move(other)) {}

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!this->get()) throw NullReferenceError("there is no " + TypeName(typeid(T)));
        return *this->get();
    }
};

// MakeShared<T>(a, b) takes constructor arguments or, for a plain record, its fields in order;
// MakeShared(PriceStructure{.count = 5}) takes the value itself.
template <class T, class... Args>
Shared<T> MakeShared(Args&&... args) {
    if constexpr (std::is_constructible_v<T, Args...>)
        return std::make_shared<T>(std::forward<Args>(args)...);
    else
        return std::make_shared<T>(T{std::forward<Args>(args)...});
}

template <class T>
Shared<std::remove_cvref_t<T>> MakeShared(T&& value)
    requires(!std::is_pointer_v<std::remove_cvref_t<T>>)
{
    return std::make_shared<std::remove_cvref_t<T>>(std::forward<T>(value));
}

}  // namespace hearth
