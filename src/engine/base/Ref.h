#pragma once

#include <concepts>
#include <cstdint>
#include <type_traits>
#include <typeinfo>

namespace hearth {

// Whatever a Ref can point to: scene objects, components, assets. It is "alive" until its destruction is asked for,
// and "exists" until its memory is freed.
class Tracked {
public:
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;

    bool IsDestroyed() const { return retired_; }

protected:
    Tracked();
    virtual ~Tracked();

    // From here on every reference to this tests false. The memory stays until the owner frees it.
    void Retire();

private:
    friend class Handle;

    std::uint32_t slot_;
    bool retired_ = false;
};

// The untyped half of a Ref: which object was meant, without keeping it alive. Copying it costs nothing, and it may
// outlive everything.
class Handle {
public:
    Handle() = default;
    explicit Handle(const Tracked* target);

    bool IsNone() const { return slot_ == 0; }
    bool IsAlive() const;
    bool Exists() const;

    bool operator==(const Handle&) const = default;

private:
    std::uint32_t slot_ = 0;
    std::uint32_t generation_ = 0;
};

[[noreturn]] void ThrowDeadReference(const std::type_info& type, bool wasSet);

// Points weakly at something that can be destroyed. Tests false once that has happened, and throws when it is used
// then. Game code holds these and no raw pointers. T may be an interface that the target implements.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}

    template <class U>
        requires std::derived_from<U, Tracked> && std::convertible_to<U*, T*>
    Ref(U* target) : target_(target), handle_(target) {}

    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : target_(other.target_), handle_(other.handle_) {}

    explicit operator bool() const { return handle_.IsAlive(); }

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!handle_.IsAlive()) ThrowDeadReference(typeid(T), !handle_.IsNone());
        return *target_;
    }

    // The plain pointer for use within one call; none when the target is gone.
    T* Get() const { return handle_.IsAlive() ? target_ : nullptr; }

    // The target seen as another of its types, or none when it is not one.
    template <class U>
    Ref<U> As() const {
        Ref<U> result;
        if (U* other = dynamic_cast<U*>(Get())) {
            result.target_ = other;
            result.handle_ = handle_;
        }
        return result;
    }

    const Handle& Id() const { return handle_; }

    // Two references are equal when they mean the same living thing; all dead ones equal none.
    friend bool operator==(const Ref& a, const Ref& b) {
        return a.handle_.IsAlive() ? a.handle_ == b.handle_ : !b.handle_.IsAlive();
    }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a.handle_.IsAlive(); }

private:
    template <class U>
    friend class Ref;

    T* target_ = nullptr;
    Handle handle_;
};

template <class U>
Ref(U*) -> Ref<U>;

}  // namespace hearth
