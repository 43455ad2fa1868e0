/*
 * Builds live copies from a flattened template tree and owns the parsed values they are filled
 * from. Making a copy first creates all nodes and components, then assigns settings, so a link can
 * point to a part that comes later in the tree. The stored values are shared by all copies, so
 * links are resolved in the copy's own field or in a temporary value.
 */
#include "engine/asset/TemplateRecipe.h"

#include "engine/asset/References.h"
#include "engine/base/Log.h"

namespace {

std::align_val_t AlignOf(const Type& type) {
    // The same alignment must be passed to operator new and operator delete, so both get it here.
    return std::align_val_t(std::max<size_t>(type.align, __STDCPP_DEFAULT_NEW_ALIGNMENT__));
}

// Stores an object in a reference. If the reference is to an interface, stores the object's component that implements
// the interface.
void Set(const RefType& type, void* place, Object& target) {
    // If the target itself doesn't fit, it must be a node, because the cast below isn't checked.
    // If no component fits either, the reference keeps its value.
    if (type.set(place, &target)) return;
    for (Component* component : static_cast<Node&>(target).GetComponents())
        if (type.set(place, component)) return;
}

}  // namespace

TemplateRecipe::~TemplateRecipe() {
    for (auto& [type, memory] : values) {
        type->destroy(memory);
        ::operator delete(memory, AlignOf(*type));
    }
}

void* TemplateRecipe::NewValue(const Type& type) {
    void* memory = ::operator new(type.size, AlignOf(type));
    type.construct(memory);
    // Growing this list moves only the pointers, so addresses already handed out stay valid.
    values.push_back({&type, memory});
    return memory;
}

Node& TemplateRecipe::Make(std::string name, Node* parent, const PrepareCopy& prepare) const {
    // Numbered like Link::target: with 3 objects and 4 components, nodes take 0 to 2 and
    // components 3 to 6.
    std::vector<Object*> made(objects.size() + components.size());
    size_t next = objects.size();
    for (size_t i = 0; i < objects.size(); ++i) {
        const ObjectPart& part = objects[i];
        // The root starts inactive even if the template's root is active, and is activated only
        // after all settings and `prepare` are done.
        Node& node = i == 0        ? Node::CreateInactive(std::move(name), parent)
                     : part.active ? Node::Create(part.name, static_cast<Node*>(made[part.parent]))
                                   : Node::CreateInactive(part.name, static_cast<Node*>(made[part.parent]));
        made[i] = &node;
        if (part.layer) node.SetLayer(*part.layer);
        if (!part.tag.empty()) node.tag = part.tag;
        node.SetLocalPosition(part.position);
        node.SetLocalRotation(part.rotation);
        node.SetLocalScale(part.scale);
        for (uint32_t c = 0; c < part.componentCount; ++c)
            made[next++] = node.Add(*components[part.firstComponent + c].type);
    }
    for (size_t c = 0; c < components.size(); ++c) {
        const ComponentPart& part = components[c];
        Component& component = static_cast<Component&>(*made[objects.size() + c]);
        try {
            // Offsets count from the start of the complete object, which can differ from the
            // address of its Component base.
            char* memory = static_cast<char*>(dynamic_cast<void*>(&component));
            for (uint32_t s = 0; s < part.settingCount; ++s) Apply(settings[part.firstSetting + s], memory, made);
        } catch (const std::exception& error) {
            // A failed setting skips the rest of this component's settings, but the other
            // components are still filled.
            WriteLog(LogLevel::Exception, std::string(part.type->name) + ": " + error.what(), &component);
        }
        if (!part.enabled) component.SetEnabled(false);
    }
    Node& root = static_cast<Node&>(*made[0]);
    if (prepare) prepare(root);
    if (objects[0].active) root.SetActive(true);
    return root;
}

void TemplateRecipe::Apply(const Setting& setting, char* memory, const std::vector<Object*>& made) const {
    void* place = memory + setting.offset;
    if (setting.plainSize) {
        std::memcpy(place, setting.value, setting.plainSize);
        return;
    }
    if (!setting.write) {
        setting.type->assign(place, setting.value);
        // Must follow the assignment, which would overwrite the connected references.
        if (setting.linkCount) Connect(setting, place, made);
    } else if (!setting.linkCount) {
        setting.write(place, setting.value);
    } else {
        // A property is written as a whole, so its links are set in a temporary first. The
        // division plus one rounds up: 40 bytes with 16-byte units gives 3 units.
        std::vector<std::max_align_t> room(setting.type->size / sizeof(std::max_align_t) + 1);
        setting.type->construct(room.data());
        setting.type->assign(room.data(), setting.value);
        Connect(setting, room.data(), made);
        setting.write(place, room.data());
        setting.type->destroy(room.data());
    }
}

void TemplateRecipe::Connect(const Setting& setting, void* value, const std::vector<Object*>& made) const {
    const Link* link = &links[setting.firstLink];
    const Link* end = link + setting.linkCount;
    uint32_t leaf = 0;
    References::ForEach(*setting.type, value, [&](const Type& type, void* place) {
        // Links must be sorted by leaf, as this only moves forward. With leaves 0, 2, 2, the first
        // visit uses one link, the second none and the third two.
        for (; link != end && link->leaf == leaf; ++link) {
            if (link->handler)
                static_cast<EventList*>(place)->Wire(static_cast<Component&>(*made[link->target]), *link->handler);
            else
                Set(static_cast<const RefType&>(type), place, *made[link->target]);
        }
        ++leaf;
    });
}
