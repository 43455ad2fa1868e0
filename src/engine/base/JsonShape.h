// What JsonMapper knows of a type, worked out from its description when it is first met. Only the mapper's own
// source files need it.
#pragma once

#include "engine/base/JsonMapper.h"

struct JsonShape;

// A member that JSON knows.
struct JsonSlot {
    std::string_view name;
    std::string quoted;  // the name as JSON texts have it, with its colon
    const JsonShape* shape;
    const Member* member;
    size_t offset;  // of a field in the record; of a property, where the class that has it starts

    bool IsField() const { return member->kind == MemberKind::Field; }
};

struct JsonShape {
    const Type* type = nullptr;
    Kind kind = Kind::Other;
    bool isValue = false;
    bool isDate = false;
    const JsonShape* element = nullptr;
    const JsonShape* key = nullptr;
    std::vector<JsonSlot> slots;         // properties, then fields; each the type's own before its base's
    std::vector<JsonSlot> requestSlots;  // fields, then properties, also those that can only be read
    std::string_view repeatedName;       // of two members, so that the type cannot be read
    JsonMapper::Exporter exporter;
    std::vector<std::pair<JsonToken, JsonMapper::Importer>> importers;

    // The shape of a type; it stays for good.
    static JsonShape& Of(const Type& type);
    static void ForEach(void (*change)(JsonShape&));

    // The slot of a name, or null. Texts mostly list members in their order, so the one after the last is
    // tried first.
    const JsonSlot* Find(std::string_view name, size_t& next) const {
        if (next < slots.size() && slots[next].name == name) return &slots[next++];
        return Search(name, next);
    }

private:
    friend class JsonShapes;
    const JsonSlot* Search(std::string_view name, size_t& next) const;
    void Index();

    std::vector<uint16_t> places;  // slots by the hash of their names, 0 for none and else one more
};

// A type's name for messages, with what it holds.
std::string JsonTypeName(const Type& type);
