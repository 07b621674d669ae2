#pragma once

#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <optional>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/content/Handler.h"

namespace hearth {

// Knows of each object and component of a tree the one that stands in its place in the copy, and turns references
// inside the tree into references inside the copy. What points out of the tree stays as it is.
class CopiedTree {
public:
    // `original` is the address of the whole thing, as dynamic_cast<const void*> gives it.
    void Add(const void* original, Tracked& copy) { copies_.emplace(original, &copy); }

    template <class T>
    void Repoint(T& value) const {
        using boost::describe::has_describe_members;
        if constexpr (has_describe_members<T>::value && !std::is_polymorphic_v<T>) {
            boost::mp11::mp_for_each<
                boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_inherited>>(
                [&](auto member) { Repoint(value.*member.pointer); });
        }
    }
    template <class T>
    void Repoint(Ref<T>& reference) const {
        if constexpr (std::is_polymorphic_v<T>) {
            T* target = reference.Get();
            const auto copy = target ? copies_.find(dynamic_cast<const void*>(target)) : copies_.end();
            if (copy != copies_.end()) reference = Ref<Tracked>(copy->second).template As<T>();
        }
    }
    template <class... Argument>
    void Repoint(Handler<Argument...>& handler) const {
        Repoint(handler.owner_);
    }
    template <class T>
    void Repoint(std::vector<T>& list) const {
        if constexpr (!std::is_arithmetic_v<T>)
            for (T& element : list) Repoint(element);
    }
    template <class T>
    void Repoint(std::optional<T>& value) const {
        if (value) Repoint(*value);
    }

private:
    std::unordered_map<const void*, Tracked*> copies_;
};

}  // namespace hearth
