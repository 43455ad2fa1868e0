/*
 * IsSell decides only for placeable items and for use items of the ticket type; a false value
 * doesn't block other items.
 */
#include "data/rules/ItemSelling.h"

#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_ItemUseAloneType.h"

bool IsSellable(const DBC_ItemData& item) {
    const bool isTicket = item.ItemType == Ref_ItemType::USEITEM && item.UseAloneType == Type_ItemUseAloneType::TICKET;
    return item.IsSell || !(isTicket || item.ItemType == Ref_ItemType::PLACEITEM);
}
