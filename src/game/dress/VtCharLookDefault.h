// A fixed look, for characters without a CDChar: NPCs, pets and figures that only play an animation.
#pragma once

#include "game/dress/ICharLook.h"

class VtCharLookDefault final : public ICharLook {
public:
    // A look without skins or dyes.
    VtCharLookDefault(eVtCharKind kind, int32_t charid, int64_t charuniquekey, int32_t CharEolutionLv);
    // A snapshot of another look.
    explicit VtCharLookDefault(const ICharLook& otherLook);

    eVtCharKind GetCharKind() const override { return Char_Kind; }
    int32_t GetCharID() const override { return Char_ID; }
    int64_t GetCharUniqueKey() const override { return Char_UniqueKey; }
    int32_t GetCharEolutionLv() const override { return Char_EolutionLv; }
    Text GetSkinName(SkeletonRenderer_eParts parts) const override;
    int32_t GetSkinItemID(SkeletonRenderer_eParts) const override { return 0; }
    const VtDyeingPartsInfos& GetDyeingPartsInfos() const override { return m_DyeingPartsInfos; }
    bool UseDyeingColor() const override { return isDyeingColor; }
    bool UsePartsSkin() const override { return isPartsSkin; }

    eVtCharKind Char_Kind;
    int32_t Char_ID;
    int64_t Char_UniqueKey;
    int32_t Char_EolutionLv;
    Dict<SkeletonRenderer_eParts, Text> SkinNameDic;
    bool isDyeingColor = false;
    bool isPartsSkin = false;

private:
    VtDyeingPartsInfos m_DyeingPartsInfos{};
};
