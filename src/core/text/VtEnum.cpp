/*
 * Converts between enumeration members and their names. The macro list in the header produces a
 * pair of functions for each enumeration, and both look into one Names object per enumeration,
 * built from the type's description. Lookups by name fall back to a null member, while lookups by
 * value throw.
 */
#include "core/text/VtEnum.h"

#include <stdexcept>

#include "core/diagnostics/VtDebug.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtSceneType.h"
#include "generated/enums/eVtUISound.h"
#include "generated/enums/eVtUITweenButton.h"
#include "generated/enums/eVtUITweenSelf.h"
#include "generated/enums/eVtUITweenWidget.h"
#include "generated/enums/eWidgetRectKind.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/enums/SkeletonRenderer_eParts.h"

namespace {

// Finds an enumeration's members by name or by value. Each enumeration's maps are filled on first use.
class Names {
public:
    template <class E>
    static const Names& Of() {
        // Each E has its own static object. It is built once and not changed afterwards, so the
        // references that GetName returns stay valid.
        static const Names names(TypeOf<E>());
        return names;
    }
    int64_t GetValue(std::string_view name, int64_t nothing) const {
        auto found = byName.find(name);
        return found == byName.end() ? nothing : found->second;
    }
    const std::string& GetName(int64_t value) const {
        auto found = byValue.find(value);
        if (found == byValue.end())
            throw std::out_of_range(std::string(type.name) + " has no member " + std::to_string(value));
        return found->second;
    }

private:
    // emplace keeps the first entry for a key. If A and B both have the value 1, either name gives
    // 1, but GetName(1) gives "A".
    explicit Names(const Type& type) : type(type) {
        for (const EnumValue& member : type.values) {
            byName.emplace(member.name, member.value);
            byValue.emplace(member.value, member.name);
        }
    }
    const Type& type;
    // The keys are views of the names in the type's description, which must therefore outlive this
    // map.
    std::unordered_map<std::string_view, int64_t> byName;
    std::unordered_map<int64_t, std::string> byValue;
};

}  // namespace

namespace VtEnum {

// NOTHING is pasted as a member of NAME, so it must be one of its enumerators.
#define VT_DEFINE_NAMES(NAME, NOTHING)                                         \
    NAME NAME##_GetValue(std::string_view name) {                              \
        return NAME(Names::Of<NAME>().GetValue(name, int64_t(NAME::NOTHING))); \
    }                                                                          \
    const std::string& NAME##_GetName(NAME value) { return Names::Of<NAME>().GetName(int64_t(value)); }
VT_NAMED_ENUMS(VT_DEFINE_NAMES)
VT_DEFINE_NAMES(eVtSortingLayer, Default)
#undef VT_DEFINE_NAMES
eVtDebug eVtDebug_GetValue(std::string_view name) { return eVtDebug(Names::Of<eVtDebug>().GetValue(name, 0)); }
// eVtDebug is written out by hand because its fallback is the number 0, not a named member. Its
// values are unsigned 64-bit, and the cast to int64_t keeps their bits.
const std::string& eVtDebug_GetName(eVtDebug value) { return Names::Of<eVtDebug>().GetName(int64_t(value)); }

std::vector<SkeletonRenderer_eParts> GetAllSkeletonRendererParts() {
    std::vector<SkeletonRenderer_eParts> parts;
    for (const EnumValue& part : TypeOf<SkeletonRenderer_eParts>().values)
        parts.push_back(SkeletonRenderer_eParts(part.value));
    return parts;
}

}  // namespace VtEnum
