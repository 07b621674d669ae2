#pragma once

#include <string_view>
#include <type_traits>
#include <typeinfo>

#include "engine/base/Ref.h"

namespace hearth {

class Component;

// Something that a component can do and a layout may ask for by name: a described member function with at most one
// parameter. Made by HEARTHFOLD_COMPONENT.
struct Operation {
    std::string_view name;
    const std::type_info* parameter;  // without const and &; none when it takes nothing
    void (*call)(Component& owner, void* argument);
};

// What happens by the layout's will. A control has one as a described field and calls it beside its event:
//
//     Handler<> onClick_;            // <Button onClick="#MainMenu.OnPlay"/>
//     Handler<bool> onChange_;       // the operation takes the bool, or nothing
//
// It does nothing when the layout named none or the component is destroyed. Errors reach the caller.
template <class... Argument>
class Handler {
    static_assert(sizeof...(Argument) <= 1);

public:
    Handler() = default;
    Handler(Ref<Component> owner, const Operation& operation) : owner_(owner), operation_(&operation) {}

    explicit operator bool() const { return operation_ && owner_; }
    void operator()(Argument... argument) const {
        if (!*this) return;
        if constexpr (sizeof...(Argument) == 0)
            operation_->call(*owner_, nullptr);
        else
            operation_->call(*owner_, (const_cast<std::remove_cvref_t<Argument>*>(&argument), ...));
    }

private:
    friend class CopiedTree;

    Ref<Component> owner_;
    const Operation* operation_ = nullptr;
};

}  // namespace hearth
