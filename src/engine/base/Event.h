#pragma once

#include <algorithm>
#include <memory>
#include <source_location>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Guard.h"

namespace hearth {

// Something that others want to hear about. Raising it calls the listeners at once, in the order in which they came, as
// the list stood when the raise began. Each is guarded on its own: what fails in one is logged with the function that
// raised, and neither the others nor the one who raised notice. Listeners whose owner's memory is gone are skipped and
// forgotten.
template <class... Args>
class Event {
public:
    using Listener = Callback<void(Args...)>;

    // A listener added twice is called twice.
    void Add(Listener listener) { Writable().push_back(std::move(listener)); }
    template <class Owner, class Function>
    void Add(Owner* owner, Function function) {
        Add(Listener(owner, function));
    }

    void AddOnce(Listener listener) {
        if (!Has(listener)) Add(std::move(listener));
    }
    template <class Owner, class Function>
    void AddOnce(Owner* owner, Function function) {
        AddOnce(Listener(owner, function));
    }

    // Takes away the first equal listener, if there is one.
    void Remove(const Listener& listener) {
        if (!Has(listener)) return;
        std::vector<Listener>& list = Writable();
        list.erase(std::find(list.begin(), list.end(), listener));
    }
    template <class Owner, class Function>
    void Remove(Owner* owner, Function function) {
        Remove(Listener(owner, function));
    }

    void Clear() { listeners_ = nullptr; }

    bool Has(const Listener& listener) const {
        return listeners_ && std::find(listeners_->begin(), listeners_->end(), listener) != listeners_->end();
    }
    bool IsEmpty() const { return !listeners_ || listeners_->empty(); }

    void Raise(Args... args, std::source_location from = std::source_location::current()) {
        CallAll([&](const Listener& listener) {
            Guard([&] { listener(args...); }, [&] { return std::string(from.function_name()); });
        });
    }

    // The same, with a name of its own for the log.
    void RaiseAs(const char* name, Args... args) {
        CallAll(
            [&](const Listener& listener) { Guard([&] { listener(args...); }, [&] { return std::string(name); }); });
    }

    // For the few who must know of a failure: the first one ends the raise and reaches the caller.
    void RaiseStrict(Args... args) {
        CallAll([&](const Listener& listener) { listener(args...); });
    }

private:
    template <class Call>
    void CallAll(Call&& call) {
        if (IsEmpty()) return;
        const std::shared_ptr<std::vector<Listener>> now = listeners_;
        bool anyGone = false;
        for (const Listener& listener : *now) {
            if (listener.IsOwnerGone())
                anyGone = true;
            else
                call(listener);
        }
        if (anyGone) std::erase_if(Writable(), [](const Listener& listener) { return listener.IsOwnerGone(); });
    }

    // A raise that is under way holds the list too; then the change goes into a copy.
    std::vector<Listener>& Writable() {
        if (!listeners_)
            listeners_ = std::make_shared<std::vector<Listener>>();
        else if (listeners_.use_count() > 1)
            listeners_ = std::make_shared<std::vector<Listener>>(*listeners_);
        return *listeners_;
    }

    std::shared_ptr<std::vector<Listener>> listeners_;
};

}  // namespace hearth
