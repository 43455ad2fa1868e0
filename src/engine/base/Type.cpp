/*
 * Keeps a registry of described types by name and answers questions about a type by walking its
 * chain of bases. Registration objects fill the registry while static variables are initialized,
 * so a lookup made that early may miss types. The integer helpers at the end move numbers between
 * int64_t and storage of the type's size.
 */
#include "engine/base/Type.h"

#include <map>

namespace {

std::map<std::string_view, const Type*>& Registry() {
    // Local to the function, so that it exists as soon as the first Registration, in whichever
    // source file, needs it.
    static std::map<std::string_view, const Type*> types;
    return types;
}

}  // namespace

describe::Registration::Registration(const Type& type) { Registry().emplace(type.name, &type); }

describe::Registration::Registration(std::span<const Type* const> types) {
    // emplace keeps the existing entry, so the first type registered under a name wins.
    for (const Type* type : types) Registry().emplace(type->name, type);
}

bool Type::Is(const Type& other) const {
    for (const Type* type = this; type; type = type->base)
        if (type == &other) return true;
    return false;
}

const Member* Type::Find(std::string_view name, void*& object) const {
    // `object` changes only on success. It may be null if only the member is wanted.
    void* owner = object;
    for (const Type* type = this; type; type = type->base) {
        for (const Member& member : type->members) {
            if (member.name != name) continue;
            object = owner;
            return &member;
        }
        if (type->base && owner) owner = type->toBase(owner);
    }
    return nullptr;
}

const Type* Type::ByName(std::string_view name) {
    auto found = Registry().find(name);
    return found == Registry().end() ? nullptr : found->second;
}

std::vector<const Type*> Type::AllOf(const Type& base) {
    std::vector<const Type*> types;
    for (auto& [name, type] : Registry())
        if (type->Is(base)) types.push_back(type);
    return types;
}

const char* Type::NameOf(int64_t value) const {
    for (const EnumValue& entry : values)
        if (entry.value == value) return entry.name;
    return nullptr;
}

std::optional<int64_t> Type::ValueOf(std::string_view name) const {
    for (const EnumValue& entry : values)
        if (entry.name == name) return entry.value;
    return std::nullopt;
}

int64_t ReadInteger(const Type& type, const void* value) {
    bool isSigned = type.kind != Kind::UInt8 && type.kind != Kind::UInt16 && type.kind != Kind::UInt32;
    switch (type.size) {
        case 1:
            return isSigned ? *static_cast<const int8_t*>(value) : *static_cast<const uint8_t*>(value);
        case 2:
            return isSigned ? *static_cast<const int16_t*>(value) : *static_cast<const uint16_t*>(value);
        case 4:
            // Without the cast, both branches would become uint32_t, and an int32 of -1 would be
            // read as 4294967295.
            return isSigned ? int64_t(*static_cast<const int32_t*>(value)) : *static_cast<const uint32_t*>(value);
        default:
            return *static_cast<const int64_t*>(value);
    }
}

void WriteInteger(const Type& type, void* value, int64_t number) {
    // Only the low bytes are kept, and signed and unsigned types share them: 200 is stored as
    // 0xC8, which reads back as 200 for UInt8.
    switch (type.size) {
        case 1:
            *static_cast<int8_t*>(value) = int8_t(number);
            break;
        case 2:
            *static_cast<int16_t*>(value) = int16_t(number);
            break;
        case 4:
            *static_cast<int32_t*>(value) = int32_t(number);
            break;
        default:
            *static_cast<int64_t*>(value) = number;
            break;
    }
}
