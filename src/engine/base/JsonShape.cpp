/*
 * Builds a JsonShape for a type on first request and keeps it for the whole run. JsonShape::Of
 * takes the lock and calls Make, which works recursively through elements, keys and members and
 * sorts the members into slots. Index then builds a hash table of the slot names, in which Search
 * looks them up. Threads share the map of shapes, so Of and ForEach hold the same mutex while they
 * use it.
 */
#include "engine/base/JsonShape.h"

#include <bit>
#include <cstring>
#include <mutex>

#include "engine/base/Date.h"
#include "engine/base/Members.h"

namespace {

// Uses only the first and last four bytes and the size, so long names that differ in the middle
// collide, and Search has to compare names. For up to three characters, the first, middle and last
// byte cover the whole name.
uint32_t Hash(std::string_view name) {
    uint32_t head = 0, tail = 0;
    size_t size = name.size();
    if (size >= 4) {
        std::memcpy(&head, name.data(), 4);
        std::memcpy(&tail, name.data() + size - 4, 4);
    } else if (size > 0) {
        head = uint8_t(name[0]);
        tail = uint32_t(uint8_t(name[size / 2])) << 8 | uint8_t(name[size - 1]);
    }
    uint64_t mixed = (uint64_t(head) << 32 | tail) * 0x9E3779B97F4A7C15 + size * 0xC2B2AE3D27D4EB4F;
    return uint32_t(mixed >> 40);
}

}  // namespace

// All JsonShapes made so far. Making a type's shape also makes the shapes of its members and elements.
class JsonShapes {
public:
    JsonShape& Make(const Type& type) {
        // The entry is made before the recursion below, so a type that contains itself finds its
        // own shape, perhaps unfinished, instead of recursing forever. References to it stay
        // valid, since unordered_map doesn't move its elements.
        auto [found, isNew] = shapes.try_emplace(&type);
        JsonShape& shape = found->second;
        if (!isNew) return shape;
        shape.type = &type;
        shape.kind = type.kind;
        shape.isValue = &type == &TypeOf<Value>();
        shape.isDate = &type == &TypeOf<Date>();
        if (type.element) shape.element = &Make(*type.element);
        if (type.key) shape.key = &Make(*type.key);
        if (type.kind != Kind::Record) return shape;

        // This memory stands in for an object, to find out where each base class starts.
        std::vector<std::max_align_t> memory(type.size / sizeof(std::max_align_t) + 1);
        void* start = memory.data();
        std::vector<JsonSlot> fields, properties, readOnly;
        ForEachMember(type, start, [&](const Member& member, void* owner) {
            if (std::string_view(member.name) == "Item" && member.kind != MemberKind::Field) return;
            if (member.type->observable) return;  // an Observable's value is listed as a property
            const size_t offset = size_t(static_cast<char*>(owner) - static_cast<char*>(start));
            JsonSlot slot{member.name, '"' + std::string(member.name) + "\":", &Make(*member.type), &member, offset};
            if (slot.IsField()) slot.offset += member.offset;
            auto& kind = slot.IsField() ? fields : member.kind == MemberKind::Property ? properties : readOnly;
            kind.push_back(std::move(slot));
        });
        // Read-only members go into requestSlots but not into slots, so Search doesn't find them.
        shape.slots = properties;
        shape.slots.insert(shape.slots.end(), fields.begin(), fields.end());
        shape.requestSlots = std::move(fields);
        shape.requestSlots.insert(shape.requestSlots.end(), properties.begin(), properties.end());
        shape.requestSlots.insert(shape.requestSlots.end(), readOnly.begin(), readOnly.end());
        shape.Index();
        return shape;
    }

    std::mutex mutex;
    std::unordered_map<const Type*, JsonShape> shapes;
};

static JsonShapes& All() {
    static JsonShapes all;
    return all;
}

JsonShape& JsonShape::Of(const Type& type) {
    std::lock_guard lock(All().mutex);
    return All().Make(type);
}

// change must not call Of or ForEach, because the mutex isn't recursive.
void JsonShape::ForEach(void (*change)(JsonShape&)) {
    std::lock_guard lock(All().mutex);
    for (auto& [type, shape] : All().shapes) change(shape);
}

const JsonSlot* JsonShape::Search(std::string_view name, size_t& next) const {
    for (size_t at = Hash(name); uint16_t place = places[at & (places.size() - 1)]; ++at) {
        if (slots[place - 1u].name != name) continue;
        // place is the index plus one, so next now points to the slot after the match, where Find
        // looks first.
        next = place;
        return &slots[place - 1u];
    }
    return nullptr;
}

void JsonShape::Index() {
    // More than half of the places stay empty, so probing ends at a 0, and the power of two lets a
    // mask wrap the index. Three slots get 8 places.
    places.assign(std::bit_ceil(slots.size() * 2 + 2), 0);
    for (size_t i = 0; i < slots.size(); ++i) {
        size_t at = Hash(slots[i].name);
        while (uint16_t place = places[at & (places.size() - 1)]) {
            if (slots[place - 1u].name == slots[i].name) repeatedName = slots[i].name;
            ++at;
        }
        places[at & (places.size() - 1)] = uint16_t(i + 1);
    }
}

std::string JsonTypeName(const Type& type) {
    switch (type.kind) {
        case Kind::List:
            return "List<" + JsonTypeName(*type.element) + ">";
        case Kind::Dict:
            return "Dict<" + JsonTypeName(*type.key) + ", " + JsonTypeName(*type.element) + ">";
        case Kind::Box:
            return JsonTypeName(*type.element);
        default:
            return type.name;
    }
}
