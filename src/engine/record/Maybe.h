#pragma once

#include <optional>
#include <string>
#include <typeinfo>
#include <utility>

#include "engine/base/Error.h"
#include "engine/base/TypeName.h"

namespace hearth {

// A value, or none where that means something else than empty. A std::optional in every respect but one: using none
// throws NullReferenceError.
template <class T>
class Maybe : public std::optional<T> {
public:
    using std::optional<T>::optional;

    T* operator->() { return &**this; }
    const T* operator->() const { return &**this; }
    T& operator*() { return const_cast<T&>(*std::as_const(*this)); }
    const T& operator*() const {
        if (!this->has_value()) throw NullReferenceError("there is no " + TypeName(typeid(T)));
        return std::optional<T>::operator*();
    }
};

}  // namespace hearth
