/*
 * Answers separate questions about dyeing from the columns of item rows: whether a piece has a
 * colour area, whether its kind can be dyed, and whether a dye fits that kind. No function here
 * checks all three.
 */
#include "data/rules/DyeRules.h"

#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_ItemCharSkinType.h"

bool IsDyeableSkinItem(Row<DBC_ItemData> skinItemData) {
    return skinItemData && (skinItemData->IsSkinColorA || skinItemData->IsSkinColorB);
}

bool IsDyedKind(Row<DBC_ItemData> skinItemData) {
    using enum Type_ItemCharSkinType;
    return skinItemData &&
           (skinItemData->SkinType == EYE || skinItemData->SkinType == HAIR || skinItemData->SkinType == CLOTHES);
}

bool IsUsableDyeToSkinItem(Row<DBC_ItemData> skinItemData, Row<DBC_ItemData> dyeItemData) {
    if (!skinItemData || !dyeItemData) return false;
    const Type_ItemCharSkinType kind = skinItemData->SkinType;
    // The dye has one flag for each kind, so one dye can fit several kinds.
    return (kind == Type_ItemCharSkinType::EYE && dyeItemData->IsDyeingEye) ||
           (kind == Type_ItemCharSkinType::HAIR && dyeItemData->IsDyeingHair) ||
           (kind == Type_ItemCharSkinType::CLOTHES && dyeItemData->IsDyeingCloth);
}
