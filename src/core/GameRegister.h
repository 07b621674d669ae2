#pragma once

#include <functional>
#include <memory>
#include <typeinfo>
#include <vector>

#include "engine/base/Ref.h"

namespace hearth {

// Finds the game's services: one instance of each type, made when it is first asked for and kept for the whole run. A
// service's constructor may ask for others, which are then made first; asking in a ring is an error that names the
// ring.
//
//     GameRegister::Get<BubbleService>().TrySpawn();
class GameRegister {
public:
    ~GameRegister();

    // The service, made by its factory or its default constructor at the first call.
    template <class T>
    static T& Get() {
        Slot& slot = SlotOf<T>();
        if (!slot.instance) {
            const Construction construction(typeid(T));
            std::shared_ptr<T> made =
                slot.factory ? std::static_pointer_cast<T>(slot.factory()) : std::shared_ptr<T>(MakeDefault<T>());
            if (!made) ThrowMissing(typeid(T));
            // Only now: the constructor may have made other services, and so moved the slots.
            Keep(SlotOf<T>(), std::move(made));
        }
        return *static_cast<T*>(SlotOf<T>().instance.get());
    }

    // Only when it is there already; for what a scene brings along.
    template <class T>
    static T* Find() {
        return static_cast<T*>(SlotOf<T>().instance.get());
    }

    // Puts a service in, in place of any earlier one: a stand-in of a test, or a component of the scene, which the
    // register does not own.
    template <class T>
    static void Set(std::shared_ptr<T> service) {
        Keep(SlotOf<T>(), std::move(service));
    }
    template <class T>
    static void SetUnowned(T& service) {
        Keep(SlotOf<T>(), std::shared_ptr<T>(std::shared_ptr<void>(), &service));
    }

    // How to make a service that has no default constructor. Counts only until the service is made.
    template <class T>
    static void RegisterFactory(std::function<std::shared_ptr<T>()> factory) {
        SlotOf<T>().factory = std::move(factory);
    }

private:
    struct Slot {
        std::shared_ptr<void> instance;
        std::function<std::shared_ptr<void>()> factory;
    };
    // Marks a type as being made, to find rings.
    struct Construction {
        explicit Construction(const std::type_info& type);
        ~Construction();
    };

    template <class T>
    static T* MakeDefault() {
        if constexpr (std::is_default_constructible_v<T>)
            return new T();
        else
            return nullptr;
    }
    template <class T>
    static Slot& SlotOf() {
        static const std::size_t id = NextId();
        return SlotAt(id);
    }
    static std::size_t NextId();
    static Slot& SlotAt(std::size_t id);
    static void Keep(Slot& slot, std::shared_ptr<void> instance);
    [[noreturn]] static void ThrowMissing(const std::type_info& type);

    std::vector<Slot> slots_;
    std::vector<std::shared_ptr<void>> inOrderOfMaking_;
    std::vector<const std::type_info*> underConstruction_;
};

}  // namespace hearth
