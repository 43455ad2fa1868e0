/*
 * Fills popup lists with one entry per table row. The colour list reads the whole table that its
 * template names, and the accessory list takes the rows that the caller passes. Both clear the
 * list first, so filling it again makes no duplicates.
 */
#include "game/dress/CDEnumCharLists.h"

#include "generated/data/DBC_AccPartType.h"
#include "generated/data/DBC_CharBodyColorSet.h"
#include "generated/data/DBC_CharEyeColorSet.h"
#include "generated/data/DBC_CharHairColorSet.h"

DESCRIBE(CDEnumCharColorData, CDUIPopupListItem, OBSERVED(ColorKindType))
DESCRIBE_EMPTY(CDEnumCharAccData, CDUIPopupListItem)
DESCRIBE(CDEnumCharAccList, CDUIPopupList, OBSERVED(CurrSelectName))

template <class Table>
void CDEnumCharColor<Table>::ColorSetting(Type_ColorKindType ColorKindType) {
    ItemCollection.Clear();
    for (const Row<Table> row : Table::GetAll()) {
        auto item = std::make_shared<CDEnumCharColorData>();
        item->SetName(row->GetColorName());
        item->SetItemColor(
            Color32{uint8_t(row->ColorR), uint8_t(row->ColorG), uint8_t(row->ColorB), uint8_t(row->ColorA)});
        item->SetColorKindType(ColorKindType);
        ItemCollection.Add(std::move(item));
    }
    ItemCollection.Select(0);
}

// ColorSetting is defined in this source file, so each table used elsewhere needs an instantiation
// here. Without it, the linker finds no definition.
template class CDEnumCharColor<DBC_CharEyeColorSet>;
template class CDEnumCharColor<DBC_CharHairColorSet>;
template class CDEnumCharColor<DBC_CharBodyColorSet>;

void CDEnumCharAccList::SetAccPartTypes(Rows<DBC_AccPartType> accPartTypes) {
    SetCurrSelectName("Acc Parts");
    ItemCollection.Clear();
    for (const Row<DBC_AccPartType> row : accPartTypes) {
        auto item = std::make_shared<CDEnumCharAccData>();
        // The entry keeps its row, so a choice leads back to the table data without a second
        // lookup.
        item->dbcAccPartType = row;
        item->SetName(row->GetName());
        ItemCollection.Add(std::move(item));
    }
}
