/*
 * Keeps one table for the whole program, from a handler's name to the classes that have it, and
 * calls handlers through it. Registrations fill the table, and Send, SendBelow and Find search it
 * by class and then by base class. A send first collects its receivers and only then calls them,
 * so a handler may change the tree meanwhile.
 */
#include "engine/asset/Messages.h"

#include "engine/base/Log.h"
#include "engine/scene/Node.h"

namespace {

struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
};
using ByClass = std::unordered_map<const Type*, const Handler*>;

// A static inside a function is made at its first use. Registrations are static objects in many
// source files, so the table must exist whichever of them is constructed first.
std::unordered_map<std::string, ByClass, Hash, std::equal_to<>>& Registered() {
    static std::unordered_map<std::string, ByClass, Hash, std::equal_to<>> handlers;
    return handlers;
}

// Finds the handler of a class or of its base classes. Caches the result for the class, so the next search is fast.
const Handler* FindIn(ByClass& handlers, const Type& type) {
    if (auto found = handlers.find(&type); found != handlers.end()) return found->second;
    // A null result is cached as well, so a class without the handler is searched only once. A
    // base class's handler registered after this search would not reach the cached entry.
    return handlers[&type] = type.base ? FindIn(handlers, *type.base) : nullptr;
}

struct Receiver {
    Component* component;
    const Handler* handler;
};

void Collect(const Node& node, ByClass& handlers, bool below, std::vector<Receiver>& receivers) {
    if (!node.IsActiveInScene()) return;
    for (Component* component : node.GetComponents())
        if (const Handler* handler = FindIn(handlers, component->GetType())) receivers.push_back({component, handler});
    if (!below) return;
    for (const Node* child : node.GetChildren()) Collect(*child, handlers, true, receivers);
}

void Send(const Node& node, std::string_view name, bool below) {
    auto handlers = Registered().find(name);
    if (handlers == Registered().end()) return;
    std::vector<Receiver> receivers;
    Collect(node, handlers->second, below, receivers);
    // Components that a handler adds are not in this list and miss the current message. An
    // exception ends only its own handler; the remaining receivers are still called.
    for (const Receiver& receiver : receivers) {
        // An earlier handler may have destroyed this component; its memory lasts until the frame ends.
        const std::vector<Component*>& there = receiver.component->GetNode().GetComponents();
        if (std::find(there.begin(), there.end(), receiver.component) == there.end()) continue;
        try {
            receiver.handler->call(*receiver.component);
        } catch (const std::exception& error) {
            WriteLog(
                LogLevel::Exception,
                std::string(receiver.component->GetType().name) + "." + receiver.handler->name + ": " + error.what(),
                receiver.component);
        } catch (...) {
            WriteLog(LogLevel::Exception,
                     std::string(receiver.component->GetType().name) + "." + receiver.handler->name + ": unknown error",
                     receiver.component);
        }
    }
}

}  // namespace

// The table keeps the handlers' addresses, so the array must outlive it. HANDLERS meets this with
// a static array.
Messages::Registration::Registration(const Type& type, const Handler* handlers, size_t count) {
    for (const Handler& handler : std::span(handlers, count)) Registered()[handler.name][&type] = &handler;
}

void Messages::Send(Node& node, std::string_view name) { ::Send(node, name, false); }
void Messages::SendBelow(Node& node, std::string_view name) { ::Send(node, name, true); }

const Handler* Messages::Find(const Type& componentType, std::string_view name) {
    auto handlers = Registered().find(name);
    return handlers == Registered().end() ? nullptr : FindIn(handlers->second, componentType);
}

void EventList::Wire(Component& target, const Handler& handler) {
    Add(handler.bind(target));
    wired.push_back({target, &handler});
}

// Binds each handler again and looks for an equal callback among the current listeners. Entries
// whose target is gone are left out.
std::vector<EventList::Wired> EventList::GetWired() const {
    std::vector<Wired> left;
    for (const Wired& wire : wired)
        if (wire.target && Has(wire.handler->bind(*wire.target))) left.push_back(wire);
    return left;
}
