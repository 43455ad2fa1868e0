/*
 * Converts between enumeration values and their names with a pair of tables per enumeration,
 * filled from TypeOf<E>().values. Unknown names and values fall back to None instead of failing.
 */
#include <unordered_map>

#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/eVtWindowGroup.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/render/VtUIUtils.h"

namespace {

// The members of an enumeration by name and by value, read on first use. The values run from 0, which is "None".
template <class E>
struct Names {
    // The keys are views that don't own their text, so the type's member names must outlive this
    // table.
    std::unordered_map<std::string_view, E> StringToEnum;
    std::vector<std::string> EnumToString;

    Names() {
        for (const EnumValue& member : TypeOf<E>().values) {
            StringToEnum.emplace(member.name, E(member.value));
            EnumToString.emplace_back(member.name);
        }
    }
    static const Names& Get() {
        static const Names names;
        return names;
    }
    static E GetValue(std::string_view name) {
        const auto found = Get().StringToEnum.find(name);
        return found == Get().StringToEnum.end() ? E::None : found->second;
    }
    static const std::string& GetName(E value) {
        const std::vector<std::string>& names = Get().EnumToString;
        // The value serves as the index, so the members must be listed in order of value, without
        // gaps. A negative value turns into a huge size_t and so gives the first name.
        return names[size_t(value) < names.size() ? size_t(value) : 0];
    }
};

}  // namespace

#define VT_NAMES(ENUM)                                                                             \
    ENUM VtUIUtils::ENUM##_GetValue(std::string_view name) { return Names<ENUM>::GetValue(name); } \
    const std::string& VtUIUtils::ENUM##_GetName(ENUM value) { return Names<ENUM>::GetName(value); }
VT_NAMES(eVtWindowType)
VT_NAMES(eVtWindowGroup)
VT_NAMES(eVtUIMode)
VT_NAMES(eVtUISubState)
