// The interface from which the character renderer gets the look of an avatar, an NPC or a pet.
#pragma once

#include <array>

#include "engine/base/Geometry.h"
#include "game/dress/VtCharColorTable.h"
#include "generated/enums/eVtCharKind.h"
#include "generated/enums/SkeletonRenderer_eDyeingPartKind.h"
#include "generated/enums/SkeletonRenderer_eParts.h"

// The colour of one part of a character, such as the hair. VtCharColorTable makes six layer colours from it.
struct VtDyeingPartsInfo {
    bool isDirty = false;  // the colour may have changed since GetDyeingPartsInfos was last called
    Type_ColorKindType colorKind{};
    Color compareColor{0};
    VtCharColorTable::eApplyKind applyKind = VtCharColorTable::eApplyKind::Default;
    int32_t customIndex = 0;  // the custom palette, or 0
};

// Indexed by SkeletonRenderer_eDyeingPartKind.
using VtDyeingPartsInfos = std::array<VtDyeingPartsInfo, size_t(SkeletonRenderer_eDyeingPartKind::Max)>;

class ICharLook {
public:
    virtual ~ICharLook() = default;

    virtual eVtCharKind GetCharKind() const = 0;
    // The key of a row: in CharData for an avatar, in NpcData for an NPC, in PetData for a pet.
    virtual int32_t GetCharID() const = 0;
    virtual int64_t GetCharUniqueKey() const = 0;
    // The evolution level of a pet.
    virtual int32_t GetCharEolutionLv() const = 0;
    // The skin of a part; empty if the part wears nothing, null if the look has no such part.
    virtual Text GetSkinName(SkeletonRenderer_eParts parts) const = 0;
    // The item worn on a part, or 0.
    virtual int32_t GetSkinItemID(SkeletonRenderer_eParts parts) const = 0;
    virtual const VtDyeingPartsInfos& GetDyeingPartsInfos() const = 0;
    virtual bool UseDyeingColor() const = 0;  // whether GetDyeingPartsInfos applies
    virtual bool UsePartsSkin() const = 0;    // whether the character wears the skins from GetSkinName
};
