/*
 * Ordinary items leave the bag at once, while unique ones stay in the dressroom until TakeClothes
 * removes them.
 */
#include "standin/game/trade/Surrender.h"

#include "data/rules/ExchangeTerms.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "standin/game/Checks.h"

void RequireSurrender(RequestContext& context, Bag& bag, ClothesChanges& clothes, int32_t itemId, int64_t clothId,
                      int32_t count) {
    if (!RequireItem(itemId).IsUnique) {
        Require(clothId == 0 && count > 0 && count <= ExchangeTerms::MostOfAStack);
        return bag.Take(itemId, count);
    }
    const UserDressroomItem* cloth = InfoOf(context).dressroomItems.Find(clothId);
    // The piece is still in the dressroom after it was accepted, so only the look into `removed`
    // stops a request from giving the same piece twice.
    Require(count == 1 && cloth && cloth->itemId == itemId && !clothes.removed.Contains(clothId));
    RefuseUnless(cloth->avatarId == 0, Ref_CmdResult::EXCHANGE_DRESSROOMITEM_EQUIPED);
    clothes.removed.push_back(clothId);
}

void TakeClothes(RequestContext& context, const ClothesChanges& clothes) {
    for (const int64_t clothId : clothes.removed) InfoOf(context).dressroomItems.Remove(clothId);
}
