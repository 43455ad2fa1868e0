/*
 * Copies a node with its subtree and components in two passes. The first builds the new nodes and
 * components and records which copy belongs to which original. The second fills in the component
 * members and turns references within the tree towards the copies, for which the record must be
 * complete; references to outside objects are kept. Which members to copy, and whether they can
 * hold references, is worked out once per type and cached. The new root stays inactive until its
 * members are filled and the caller's prepare function has run.
 */
#include "engine/asset/References.h"
#include "engine/asset/Template.h"
#include "engine/base/Log.h"
#include "engine/scene/Engine.h"

namespace {

// A member that is copied.
struct Copied {
    const Member* member;
    uint32_t offset;  // the field's offset in the object; for a property, the offset of the class that declares it
    bool holdsReferences;
};

using Plan = std::vector<Copied>;

// Lists a derived class's members before those of its base. The returned reference stays valid,
// because an unordered_map doesn't move its elements when others are added.
const Plan& PlanOf(const Type& type) {
    static std::unordered_map<const Type*, Plan> plans;
    if (auto found = plans.find(&type); found != plans.end()) return found->second;
    Plan plan;
    // `room` stands in for an object, to measure where each base class begins. Its content is never read.
    std::vector<std::max_align_t> room(type.size / sizeof(std::max_align_t) + 1);
    void* owner = room.data();
    // The step must call toBase on the current type before `at` moves on to the base.
    for (const Type* at = &type; at; owner = at->base ? at->toBase(owner) : owner, at = at->base)
        for (const Member& member : at->members) {
            if (!member.type->assign || member.kind == MemberKind::ReadOnlyProperty) continue;
            // If a base class begins 16 bytes into the object, its field at offset 8 gets 24, but
            // its property gets 16, since accessors need the address of the class itself.
            const auto distance = uint32_t(static_cast<char*>(owner) - reinterpret_cast<char*>(room.data()));
            const bool isField = member.kind == MemberKind::Field;
            plan.push_back({&member, distance + (isField ? member.offset : 0), References::CanHold(*member.type)});
        }
    return plans.emplace(&type, std::move(plan)).first->second;
}

class Copier {
public:
    Node& CopyTree(const Node& source, std::string name, Node* parent, bool active) {
        Node& copy = active ? Node::Create(std::move(name), parent) : Node::CreateInactive(std::move(name), parent);
        // Only the first call finds the record empty, so `root` is the top of the copy and
        // recursive calls leave it alone.
        if (copies.empty()) root = &copy;
        copies.emplace(&source, &copy);
        copy.tag = source.tag;
        copy.SetLayer(source.GetLayer());
        copy.SetLocalPosition(source.GetLocalPosition());
        copy.SetLocalRotation(source.GetLocalRotation());
        copy.SetLocalScale(source.GetLocalScale());
        for (const Component* component : source.GetComponents()) {
            Component* made = copy.Add(component->GetType());
            if (!made) {
                LogError(std::string(component->GetType().name) + " can't be copied with \"" + source.name + "\"",
                         component);
                // Without an entry in `copies`, references to this component keep pointing at the
                // original.
                continue;
            }
            components.push_back({component, made});
            copies.emplace(component, made);
        }
        for (const Node* child : source.GetChildren())
            if (child != root)  // leaves out the new copy, which may be inside the source
                CopyTree(*child, child->name, &copy, child->IsActive());
        return copy;
    }

    void CopyMembers() {
        for (auto& [from, to] : components) {
            // Casting to void* gives the start of the complete object, from which the plan's
            // offsets count. A Component pointer may point elsewhere inside it.
            const void* source = dynamic_cast<const void*>(from);
            void* target = dynamic_cast<void*>(to);
            Engine::Guard(from->GetType().name, [&, from = from] {
                for (const Copied& copied : PlanOf(from->GetType())) CopyMember(copied, source, target);
            });
            to->SetEnabled(from->IsEnabled());
        }
    }

private:
    void CopyMember(const Copied& copied, const void* source, void* target) {
        const Type& type = *copied.member->type;
        const void* from = static_cast<const char*>(source) + copied.offset;
        void* to = static_cast<char*>(target) + copied.offset;
        if (copied.member->kind == MemberKind::Field) {
            type.assign(to, from);
            if (copied.holdsReferences) RedirectReferences(type, to);
            return;
        }
        // A property has no storage to assign to, so its value goes through a temporary.
        // References are redirected there first, so that the setter already receives the copies.
        std::vector<std::max_align_t> room(type.size / sizeof(std::max_align_t) + 1);
        type.construct(room.data());
        copied.member->read(from, room.data());
        if (copied.holdsReferences) RedirectReferences(type, room.data());
        copied.member->write(to, room.data());
        type.destroy(room.data());
    }

    // Replaces references to the original's objects and components by references to their copies.
    void RedirectReferences(const Type& type, void* value) {
        References::ForEach(type, value, [this](const Type& found, void* place) {
            if (const RefType* ref = RefType::From(found)) {
                // A target without an entry is null or outside the copied tree, and the Ref keeps
                // it.
                if (auto copy = copies.find(ref->get(place)); copy != copies.end()) ref->set(place, copy->second);
                return;
            }
            EventList& events = *static_cast<EventList*>(place);
            // This must be a copy of the list, because the original is emptied before its entries
            // are wired again.
            const std::vector<EventList::Wired> wired = events.GetWired();
            events = EventList();
            for (const EventList::Wired& wire : wired) {
                auto copy = copies.find(wire.target.Get());
                events.Wire(copy == copies.end() ? *wire.target : static_cast<Component&>(*copy->second),
                            *wire.handler);
            }
        });
    }

    const Node* root = nullptr;
    std::vector<std::pair<const Component*, Component*>> components;
    std::unordered_map<const Object*, Object*> copies;
};

}  // namespace

// Searches elements, base classes and fields for a Ref or an EventList. A Ref counts at once,
// whatever it points to.
bool References::CanHold(const Type& type) {
    static std::unordered_map<const Type*, bool> known;
    if (auto found = known.find(&type); found != known.end()) return found->second;
    std::vector<const Type*> seen;  // a type can contain itself, for example in a list
    auto holds = [&seen](auto& self, const Type* at) -> bool {
        // A record with a list of itself leads from record to list and back to the record. The
        // second visit adds nothing, so it answers false and the first visit goes on with the
        // other fields.
        if (!at || std::find(seen.begin(), seen.end(), at) != seen.end()) return false;
        if (RefType::From(*at) || at == &TypeOf<EventList>()) return true;
        seen.push_back(at);
        if (at->kind != Kind::Record) return self(self, at->element);
        if (self(self, at->base)) return true;
        return std::any_of(at->members.begin(), at->members.end(), [&](const Member& member) {
            return member.kind == MemberKind::Field && self(self, member.type);
        });
    };
    // Only the outermost answer is stored. An inner false may just mean that the search was cut
    // short at a type already seen.
    return known[&type] = holds(holds, &type);
}

// A node "Chair" becomes "Chair(Clone)", while its descendants keep their names.
Node& CopyNode(const Node& source, Node* parent, const PrepareCopy& prepare) {
    Copier copier;
    Node& copy = copier.CopyTree(source, source.name + "(Clone)", parent, false);
    copier.CopyMembers();
    if (prepare) prepare(copy);
    // This comes last, so it overrides any active state that `prepare` gave to the root.
    copy.SetActive(source.IsActive());
    return copy;
}

// Returns null for null and for objects that are neither a Template nor a Node, such as a single
// component.
Node* CopyObject(Object* source, Node* parent, const PrepareCopy& prepare) {
    if (!source) return nullptr;
    if (source->GetType().Is(Template::type)) return &static_cast<Template*>(source)->Copy(parent, prepare);
    if (source->GetType().Is(Node::type)) return &CopyNode(*static_cast<Node*>(source), parent, prepare);
    return nullptr;
}
