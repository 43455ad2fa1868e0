// JsonMapper's cached view of a type, built from its description on first use. Internal to the mapper.
#pragma once

#include "engine/base/JsonMapper.h"

struct JsonShape;

// What JsonMapper caches about one member of a type.
struct JsonSlot {
    std::string_view name;
    std::string quoted;  // the name in quotes, followed by a colon
    const JsonShape* shape;
    const Member* member;
    size_t offset;          // a field's own offset; for a property, the offset of the class that declares it
    bool isByName = false;  // whether enumerations are written by name

    bool IsField() const { return member->kind == MemberKind::Field; }
};

struct JsonShape {
    const Type* type = nullptr;
    Kind kind = Kind::Other;
    bool isValue = false;
    bool isDate = false;
    const JsonShape* element = nullptr;
    const JsonShape* key = nullptr;
    std::vector<JsonSlot> slots;         // properties, then fields; in each group, own members before inherited ones
    std::vector<JsonSlot> requestSlots;  // fields, then properties, read-only ones included
    std::string_view repeatedName;       // a name that two members share; such a type can't be read from JSON
    JsonMapper::Exporter exporter;
    std::vector<std::pair<JsonToken, JsonMapper::Importer>> importers;

    // The shape of a type, cached for the whole run.
    static JsonShape& Of(const Type& type);
    static void ForEach(void (*change)(JsonShape&));

    // The slot of the member with this name, or null. Tries `next` first, because JSON members are mostly in order.
    const JsonSlot* Find(std::string_view name, size_t& next) const {
        if (next < slots.size() && slots[next].name == name) return &slots[next++];
        return Search(name, next);
    }

private:
    friend class JsonShapes;
    const JsonSlot* Search(std::string_view name, size_t& next) const;
    void Index();

    std::vector<uint16_t> places;  // hash table by name: slot index + 1, or 0 if empty
};

// A type's name for messages, including its element types.
std::string JsonTypeName(const Type& type);
