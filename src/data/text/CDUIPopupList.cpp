/*
 * Fills the popup list of item types in its constructor, with one entry per DBC_ItemType row. The
 * table must therefore be readable when a CDEnumItemType is made.
 */
#include "data/text/CDUIPopupList.h"

#include "generated/data/DBC_ItemType.h"

DESCRIBE(CDUIPopupListItem, Context, OBSERVED(Value), OBSERVED(IconName), OBSERVED(Name), OBSERVED(IsSelected),
         OBSERVED(ItemColor))
DESCRIBE(CDUIPopupList, Context, FIELD(ItemCollection))
DESCRIBE(CDEnumItemTypeData, CDUIPopupListItem, OBSERVED(ItemType))
DESCRIBE_EMPTY(CDEnumItemType, CDUIPopupList)

CDEnumItemType::CDEnumItemType() {
    for (const Row<DBC_ItemType> row : DBC_ItemType::GetAll()) {
        auto item = std::make_shared<CDEnumItemTypeData>();
        item->SetValue(row->Value);
        item->SetName(row->GetName());
        item->SetIconName(row->MediumIcon);
        // The row's number is stored twice: as the plain Value of the base class and as the typed
        // enum.
        item->SetItemType(Ref_ItemType(row->Value));
        ItemCollection.Add(std::move(item));
    }
    ItemCollection.Select(0);
}
