/*
 * Registers the observable members of the dye windows, and fills those for a dye's icon from its
 * item data. Both contexts show the icon as a base picture with up to two tinted layers. CDDye
 * stores complete icon names and takes both tints from the dye's colour A. CDDyePreview stores the
 * atlas and the sprite names separately, and leaves the tints and the visibility of the layers to
 * VtUtil.
 */
#include "game/dress/dye/CDDye.h"

#include "data/indexes/VtUtilColorList.h"
#include "game/items/slots/ItemTexts.h"
#include "generated/data/DBC_ItemData.h"
#include "ui/widgets/VtUtilItemDisplay.h"

DESCRIBE(CDDye, Context, OBSERVED(DyeItemName), OBSERVED(DyeItemIcon), OBSERVED(DyeItemIconA), OBSERVED(DyeItemIconB),
         OBSERVED(DyeItemIconColor), OBSERVED(DyeItemIconColorB), OBSERVED(IsShowDyeReadyIconB),
         OBSERVED(TargetItemName), OBSERVED(MsgWarning), OBSERVED(IsTargetItemNull), OBSERVED(ColorA), OBSERVED(ColorB),
         OBSERVED(IsColorPartIVisible), OBSERVED(IsColorSurprise), OBSERVED(IsColorA), OBSERVED(IsColorB),
         OBSERVED(IsDyeItemNull), OBSERVED(DyeablePartColor), OBSERVED(DyeColor), OBSERVED(IsResultColorChange),
         OBSERVED(ReadyColorA), OBSERVED(ReadyColorB), OBSERVED(ResultItemName), OBSERVED(ResultColorName),
         OBSERVED(ResultColor), OBSERVED(IsCustomColor), OBSERVED(IsBtnShare), OBSERVED(IsEquipItem))
DESCRIBE(CDDyePreview, Context, OBSERVED(DyeItemName), OBSERVED(HairColor01), OBSERVED(HairColor02),
         OBSERVED(HairAccColor), OBSERVED(IsTwoToneHair), OBSERVED(Cloth01Color), OBSERVED(Cloth02Color),
         OBSERVED(IsDyeingHair), OBSERVED(IsDyeingHairAcc), OBSERVED(IsDyeingCloth_01), OBSERVED(IsDyeingCloth_02),
         OBSERVED(IsSelectHair), OBSERVED(IsSelectHairAcc), OBSERVED(IsSelectCloth_01), OBSERVED(IsSelectCloth_02),
         OBSERVED(ItemIconName), OBSERVED(ItemSkinColorA), OBSERVED(ItemSkinA_AtlasType),
         OBSERVED(ItemSkinA_SpriteName), OBSERVED(ItemSkinA_IsShow), OBSERVED(ItemSkinColorB),
         OBSERVED(ItemSkinB_AtlasType), OBSERVED(ItemSkinB_SpriteName), OBSERVED(ItemSkinB_IsShow))

void CDDye::SetDye(const DBC_ItemData& dye) {
    SetDyeItemName(dye.GetName());
    SetDyeItemIcon(ItemTexts::GetIconName(dye.AtlasType, dye.IconId));
    SetDyeItemIconA(ItemTexts::GetIconName(dye.AtlasType, dye.IconId_ColorA));
    SetDyeItemIconColor(VtUtil::GetColorById(dye.SkinColorAId, 0));
    // Layer B is only for a custom colour, which has more than one tone. Its tint is tone 1 of the
    // same colour id whose tone 0 tints layer A.
    SetIsShowDyeReadyIconB(VtUtil::IsCustomColorId(dye.SkinColorAId));
    // For other colours, the icon and tint of layer B keep the values of an earlier dye. They mean
    // something only while IsShowDyeReadyIconB is true.
    if (!IsShowDyeReadyIconB()) return;
    SetDyeItemIconB(ItemTexts::GetIconName(dye.AtlasType, dye.IconId_ColorB));
    SetDyeItemIconColorB(VtUtil::GetColorById(dye.SkinColorAId, 1));
}

void CDDyePreview::SetDyeSkinItem(const DBC_ItemData& dye) {
    SetItemIconName(ItemTexts::GetIconName(dye.AtlasType, dye.IconId));
    // Both layers share the base icon's atlas and differ only in the sprite.
    SetItemSkinA_AtlasType(dye.AtlasType);
    SetItemSkinB_AtlasType(dye.AtlasType);
    SetItemSkinA_SpriteName(dye.IconId_ColorA);
    SetItemSkinB_SpriteName(dye.IconId_ColorB);
    // Both flags are written each time, so a layer that an earlier dye needed is hidden again if
    // this one doesn't need it. The sprite names above are set even for a hidden layer.
    const VtUtil::SkinColorLayers layers = VtUtil::SetIconSkinColorBGLayer(&dye, dye.SkinColorAId, dye.SkinColorBId);
    SetItemSkinA_IsShow(layers.showA);
    SetItemSkinB_IsShow(layers.showB);
    SetItemSkinColorA(layers.colorA);
    SetItemSkinColorB(layers.colorB);
}
