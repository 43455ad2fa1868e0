/*
 * Fills one line of a condition list from its result, its text and, if given, the data row of the
 * condition. The row decides the icon: the condition's type supplies a general atlas and sprite
 * name, and the two item types also set Item_ID, from which the line's widget draws the item
 * itself.
 */
#include "game/hud/CDUIOpenConditionRoot.h"

#include "data/indexes/VtNetGameData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_OpenData.h"
#include "generated/data/DBC_OpenType.h"
#include "generated/enums/Ref_OpenType.h"

DESCRIBE(CDUIOpenConditionItem, Context, OBSERVED(IsConditionOk), FIELD(DescriptionProperty), OBSERVED(IconAtlas),
         OBSERVED(IconName), OBSERVED(IsShowIconSprite), OBSERVED(Item_ID))
DESCRIBE(CDUIOpenConditionRoot, Context, OBSERVED(IsOpenConditionOk), OBSERVED(IconName), OBSERVED(AtlasType),
         OBSERVED(OpenDesc), FIELD(OpenConditionItemCollection))

CDUIOpenConditionItem::CDUIOpenConditionItem(bool isOk, const Text& description, Row<DBC_OpenData> openData,
                                             int32_t openValue) {
    SetIsConditionOk(isOk);
    DescriptionProperty.Set(description);
    if (!openData) return;
    const Row<DBC_OpenType> kind = DBC_OpenType::GetData(openData->OpenType, true);
    SetIconAtlas(kind ? kind->AtlasType : Type_AtlasType::Max);
    if (kind) SetIconName(kind->MediumIcon);
    if (openData->OpenType == Ref_OpenType::HAVEITEM) SetItem_ID(openData->ItemId);
    if (openData->OpenType == Ref_OpenType::HAVEITEMGRADE) {
        const int32_t gradedId = VtNetGameData::Get().GetNextGradeItemID(openData->ItemGroupId, openValue);
        // The grade lookup can give an ID that has no item row. Item_ID then stays 0, which the
        // line's widget treats as no item.
        if (DBC_ItemData::GetData(gradedId, false)) SetItem_ID(gradedId);
    }
}
