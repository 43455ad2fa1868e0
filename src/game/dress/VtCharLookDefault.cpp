/*
 * Holds a character's identity, skin names and dye settings as its own members, filled by hand or
 * read once through another look's getters.
 */
#include "game/dress/VtCharLookDefault.h"

#include "core/text/VtEnum.h"

VtCharLookDefault::VtCharLookDefault(eVtCharKind kind, int32_t charid, int64_t charuniquekey, int32_t CharEolutionLv)
    : Char_Kind(kind), Char_ID(charid), Char_UniqueKey(charuniquekey), Char_EolutionLv(CharEolutionLv) {}

VtCharLookDefault::VtCharLookDefault(const ICharLook& otherLook)
    : VtCharLookDefault(otherLook.GetCharKind(), otherLook.GetCharID(), otherLook.GetCharUniqueKey(),
                        otherLook.GetCharEolutionLv()) {
    // Stores an entry for each part, even if its name is empty.
    for (SkeletonRenderer_eParts parts : VtEnum::GetAllSkeletonRendererParts())
        SkinNameDic.Set(parts, otherLook.GetSkinName(parts));
    m_DyeingPartsInfos = otherLook.GetDyeingPartsInfos();
    isDyeingColor = otherLook.UseDyeingColor();
    isPartsSkin = otherLook.UsePartsSkin();
}

// A part without an entry has an empty name, as all parts do after the first constructor.
Text VtCharLookDefault::GetSkinName(SkeletonRenderer_eParts parts) const {
    const Text* name = SkinNameDic.Find(parts);
    return name ? *name : Text();
}
