// Operations of components that can be called by name: by messages such as "OnSpawned", and by the event lists that
// layouts fill. A class lists them in one source file, beside its description; nothing else can be called.
//
//     HANDLERS(VtUIWindowMainMenu, HANDLER(OnClickMailBox), HANDLER(OnClickShop))
#pragma once

#include "engine/scene/Component.h"

struct Handler {
    const char* name;
    void (*call)(Component& component);
    Callback<> (*bind)(Component& component);  // equal to Callback<>(component, &Class::Method)
};

namespace Messages {

// Calls an operation of every component of an object that has one of that name, or of all below it too. Objects that
// are inactive in the scene hear nothing; nobody needs to have the operation.
void Send(Node& node, std::string_view name);
void SendBelow(Node& node, std::string_view name);
// The operation of a class or of the nearest class above it, or null.
const Handler* Find(const Type& componentType, std::string_view name);
// What a class lists itself, without the classes above it.
std::span<const Handler> GetOwn(const Type& componentType);

struct Registration {
    Registration(const Type& type, std::span<const Handler> handlers);
};

template <class Self, auto Method>
constexpr Handler Make(const char* name) {
    return {name, [](Component& component) { (static_cast<Self&>(component).*Method)(); },
            [](Component& component) { return Callback<>(static_cast<Self*>(&component), Method); }};
}

}  // namespace Messages

#define HANDLERS(NAME, ...)                           \
    static constexpr auto NAME##_handlers = [] {      \
        using Self = NAME;                            \
        return std::to_array<Handler>({__VA_ARGS__}); \
    }();                                              \
    static const Messages::Registration NAME##_handlerRegistration(NAME::type, NAME##_handlers);
#define HANDLER(METHOD) Messages::Make<Self, &Self::METHOD>(#METHOD)

// Listeners of which a layout can name the first: "onClick VtUIWindowMainMenu.OnClickMailBox". A copy of the object
// tells the same parts of the copy. What code adds as it runs is not copied.
class EventList : public Event<> {
public:
    void Wire(Component& target, const Handler& handler);

    struct Wired {
        Ref<Component> target;
        const Handler* handler;
    };
    // Those that were wired and not removed since.
    std::vector<Wired> GetWired() const;

private:
    std::vector<Wired> wired;
};

template <>
struct describe::Builtin<EventList> {
    static constexpr Type type = Plain<EventList>("EventList", Kind::Other);
};
