// Callbacks, and events that call them. Two callbacks are equal if they have the same receiver and the same method. To
// remove a listener from an event, pass an equal callback. Callbacks whose receiver is a destroyed Object do nothing.
#pragma once

#include <array>
#include <functional>

#include "engine/scene/Object.h"

template <class... Args>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    Callback(void (*function)(Args...)) {
        if (!function) return;
        Remember(function);
        call = Make(function);
    }
    template <class T, class C>
    Callback(T* receiver, void (C::*function)(Args...)) : target(receiver) {
        Remember(function);
        if constexpr (std::is_base_of_v<Object, T>) Watch(receiver);
        call = Make([receiver, function](Args... args) { (receiver->*function)(std::forward<Args>(args)...); });
    }
    // Makes a callback from any function object. Only copies of this callback are equal to it.
    template <class F>
        requires std::is_class_v<F> && std::is_invocable_v<F, Args...> && (!std::is_same_v<F, Callback>)
    Callback(F function) : call(Make(std::move(function))) {
        target = call.get();
    }
    // Any function. It only runs while `owner` exists.
    template <class F>
        requires std::is_invocable_v<F, Args...>
    Callback(Object* owner, F function) : call(Make(std::move(function))) {
        target = call.get();
        Watch(owner);
    }

    // Whether a call does anything.
    explicit operator bool() const { return call && (!watched || owner); }
    void operator()(Args... args) const {
        if (!*this) return;
        auto held = call;  // the callback may replace itself while it runs
        (*held)(std::forward<Args>(args)...);
    }
    // Also compares the owners, because a new receiver may have the same address as a destroyed receiver.
    bool operator==(const Callback& other) const {
        return target == other.target && method == other.method && owner == other.owner;
    }

private:
    static auto Make(std::function<void(Args...)> function) {
        return std::make_shared<std::function<void(Args...)>>(std::move(function));
    }
    template <class M>
    void Remember(M function) {
        static_assert(sizeof(M) <= sizeof(method));
        std::memcpy(method.data(), &function, sizeof(M));
    }
    void Watch(Object* object) {
        watched = true;
        owner = object;
    }

    std::shared_ptr<std::function<void(Args...)>> call;
    const void* target = nullptr;
    std::array<uintptr_t, 2> method{};
    Ref<Object> owner;
    bool watched = false;
};

// A list of listeners, called in the order in which they were added. While a listener runs, it may remove itself or
// destroy the event. If a listener was added twice, Remove only removes the first one.
template <class... Args>
class Event {
public:
    void Add(Callback<Args...> listener) {
        if (listener) Change().push_back(std::move(listener));
    }
    // Adds the listener unless it is in the list already.
    void AddOnce(Callback<Args...> listener) {
        if (!Has(listener)) Add(std::move(listener));
    }
    bool Remove(const Callback<Args...>& listener) {
        if (!Has(listener)) return false;
        auto& list = Change();
        list.erase(std::find(list.begin(), list.end(), listener));
        return true;
    }
    bool Has(const Callback<Args...>& listener) const {
        return listeners && std::find(listeners->begin(), listeners->end(), listener) != listeners->end();
    }
    void Clear() { listeners.reset(); }
    bool IsEmpty() const {
        return !listeners || std::none_of(listeners->begin(), listeners->end(), [](auto& l) { return bool(l); });
    }
    void operator()(Args... args) const {
        auto told = listeners;
        if (!told) return;
        for (auto& listener : *told) listener(args...);
    }

private:
    // Returns the list of listeners, so that Add and Remove can change it. If operator() is going through the list now,
    // it keeps the old list, and the event gets a copy.
    std::vector<Callback<Args...>>& Change() {
        if (!listeners)
            listeners = std::make_shared<std::vector<Callback<Args...>>>();
        else if (listeners.use_count() > 1)
            listeners = std::make_shared<std::vector<Callback<Args...>>>(*listeners);
        return *listeners;
    }

    std::shared_ptr<std::vector<Callback<Args...>>> listeners;
};
