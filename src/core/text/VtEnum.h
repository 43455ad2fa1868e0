// Conversions for enumerations whose member names are also asset names: animations, bundles, scenes, sounds, motions.
//
//     eVtSceneType scene = VtEnum::eVtSceneType_GetValue("MainRoom");
//     std::string bundle = VtEnum::eBundleNameType_GetName(eBundleNameType::Sound);
//
// Names are compared exactly. An unknown name gives the enumeration's null member (None, Max or Default). An unknown
// value is a programming error and throws std::out_of_range.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/gfx/Renderer.h"

using eVtSortingLayer = SortingLayer;
enum class eVtDebug : uint64_t;

#define VT_NAMED_ENUMS(NAMED)      \
    NAMED(Ref_AnimationLists, Max) \
    NAMED(eBundleNameType, None)   \
    NAMED(Ref_MessageBox, Max)     \
    NAMED(eWidgetRectKind, Max)    \
    NAMED(eVtSceneType, None)      \
    NAMED(eVtUISound, None)        \
    NAMED(eVtUITweenButton, None)  \
    NAMED(eVtUITweenWidget, None)  \
    NAMED(eVtUITweenSelf, None)    \
    NAMED(Ref_PushData, Max)       \
    NAMED(Ref_GameString, Max)     \
    NAMED(SkeletonRenderer_eParts, None)

#define VT_DECLARE_ENUM(NAME, NOTHING) enum class NAME : int32_t;
VT_NAMED_ENUMS(VT_DECLARE_ENUM)
#undef VT_DECLARE_ENUM

namespace VtEnum {

#define VT_DECLARE_NAMES(NAME, NOTHING)          \
    NAME NAME##_GetValue(std::string_view name); \
    const std::string& NAME##_GetName(NAME value);
VT_NAMED_ENUMS(VT_DECLARE_NAMES)
VT_DECLARE_NAMES(eVtSortingLayer, Default)
VT_DECLARE_NAMES(eVtDebug, 0)
#undef VT_DECLARE_NAMES

// All parts of a character or pet, in the order of their values.
std::vector<SkeletonRenderer_eParts> GetAllSkeletonRendererParts();

}  // namespace VtEnum
