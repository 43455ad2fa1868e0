/*
 * Finds out from a type's reflection data which members layouts can bind to, and under which
 * names. GetContextInfo keeps one result per type and calls MakeContextInfo on the first request,
 * which walks the class and its bases and collects the names through AddMember.
 */
#include "game/player/ContextUtills.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/bind/Context.h"

namespace {

constexpr std::string_view PropertyEnding = "Property";

std::string WithoutProperty(std::string name) {
    // Removes every occurrence, not only the ending: "PropertyTaxProperty" becomes "Tax". The
    // search goes on from the same position, because the rest of the name has moved there.
    for (size_t at = 0; (at = name.find(PropertyEnding, at)) != std::string::npos;)
        name.erase(at, PropertyEnding.size());
    return name;
}

}  // namespace

void ContextClassInfo::AddMember(const std::string& name, const Type& memberType) {
    if (!MemberDic.Add(name, &memberType))
        LogError(Format("ContextClassInfo.AddMember Failed!!!  Type = {0} Member Name = {1}", myType->name, name));
}

std::vector<std::string> ContextClassInfo::MemberNames() const {
    std::vector<std::string> names;
    for (const auto& [name, type] : MemberDic) names.push_back(name);
    return names;
}

std::vector<const Type*> ContextClassInfo::MemberTypes() const {
    std::vector<const Type*> types;
    for (const auto& [name, type] : MemberDic) types.push_back(type);
    return types;
}

const ContextClassInfo* ContextUtills::GetContextInfo(const Type& type) {
    // References to the elements of an unordered_map survive later insertions, so the returned
    // pointers stay valid.
    static std::unordered_map<const Type*, ContextClassInfo> TypeToContextInfo;
    if (!type.Is(Context::type)) return nullptr;
    auto found = TypeToContextInfo.find(&type);
    if (found == TypeToContextInfo.end()) found = TypeToContextInfo.emplace(&type, MakeContextInfo(type)).first;
    return &found->second;
}

ContextClassInfo ContextUtills::MakeContextInfo(const Type& type) {
    ContextClassInfo info(type);
    // Goes from the class to its bases, so if a name occurs twice, the derived class's member is
    // kept and AddMember logs the other.
    for (const Type* part = &type; part; part = part->base) {
        for (const Member& member : part->members) {
            // A boxed member is judged and listed by the type inside the box.
            const Type& held = member.type->kind == Kind::Box ? *member.type->element : *member.type;
            if (held.Is(Context::type))
                info.AddMember(member.name, held);
            else if (held.observable && std::string_view(member.name).ends_with(PropertyEnding))
                info.AddMember(WithoutProperty(member.name), held);
        }
    }
    return info;
}
