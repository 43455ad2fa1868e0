// Component methods that can be called by name, from messages such as "OnSpawned" and from the event lists in layouts.
// A class lists them in one source file, beside its DESCRIBE. Other methods can't be called by name.
//
//     HANDLERS(VtUIWindowMainMenu, HANDLER(OnButton_OpenInventory), HANDLER(OnButton_Square))
#pragma once

#include "engine/scene/Component.h"

struct Handler {
    const char* name;
    void (*call)(Component& component);
    Callback<> (*bind)(Component& component);  // returns Callback<>(component, &Class::Method)
};

namespace Messages {

// Calls the named handler of every component of a node; SendBelow includes the node's descendants. Inactive nodes are
// skipped, and a missing handler is not an error.
void Send(Node& node, std::string_view name);
void SendBelow(Node& node, std::string_view name);
// Finds the handler with this name in the class or its base classes. Null if there is no handler.
const Handler* Find(const Type& componentType, std::string_view name);

struct Registration {
    template <size_t N>
    Registration(const Type& type, const Handler (&handlers)[N]) : Registration(type, handlers, N) {}
    Registration(const Type& type, const Handler* handlers, size_t count);
};

template <class Self, auto Method>
constexpr Handler Make(const char* name) {
    return {name, [](Component& component) { (static_cast<Self&>(component).*Method)(); },
            [](Component& component) { return Callback<>(static_cast<Self*>(&component), Method); }};
}

}  // namespace Messages

#define HANDLERS(NAME, ...)                             \
    struct NAME##_handlers {                            \
        using Self = NAME;                              \
        static constexpr Handler all[] = {__VA_ARGS__}; \
    };                                                  \
    static const Messages::Registration NAME##_handlerRegistration(NAME::type, NAME##_handlers::all);
#define HANDLER(METHOD) Messages::Make<Self, &Self::METHOD>(#METHOD)

// An event to which a layout can add listeners, as in "onClick VtUIWindowMainMenu.OnButton_Square". A copied node has
// only the layout's listeners.
class EventList : public Event<> {
public:
    void Wire(Component& target, const Handler& handler);

    struct Wired {
        Ref<Component> target;
        const Handler* handler;
    };
    // The listeners that Wire has added, without those that have been removed since.
    std::vector<Wired> GetWired() const;

private:
    std::vector<Wired> wired;
};

template <>
struct describe::Builtin<EventList> {
    static constexpr Type type = Plain<EventList>("EventList", Kind::Other);
};
