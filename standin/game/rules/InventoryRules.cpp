// Selling from the bag and the dress room, and buying more slots for them.
#include "data/rules/ItemGrade.h"
#include "data/rules/ItemSelling.h"
#include "generated/data/DBC_DressroomExpandData.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/Rules.h"

namespace {

// Sells stacks and clothes for money, and sells further slots for the bag and the dress room.
// SellItem works in two passes: the first checks every entry and lets CreditSale add its price to
// a copy of the wallet, and the second stores the wallet and removes the items. A refusal in the
// first pass therefore leaves money and items as they were. Both expansions share BuyStep and
// differ only in their table, their counter and their refusal code.
void CreditSale(UserGameData& wallet, int32_t itemId, int32_t count) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    Require(item && IsSellable(*item));
    // The cast makes the product 64 bits wide: 3,000 items at 1,000,000 each would overflow 32
    // bits.
    Earn(wallet, item->SellPriceType, int64_t(count) * GradedSellPrice(item->SellPriceValue, itemId));
}

SellItemRes SellItem(RequestContext& context, const SellItemReq& req) {
    UserInfo& info = InfoOf(context);
    Require(!req.sellStackItems.empty() || !req.sellUniqItems.empty());
    UserGameData wallet = *info.gameData;  // written back after the whole sale has been checked
    for (const auto& [itemId, count] : req.sellStackItems) {
        // A negative count would pass the stock check below and then enlarge the stack.
        Require(count > 0);
        const UserStackItem* stack = info.stackItemInventory.Find(itemId);
        if (!stack || stack->count < count) throw Refusal{Ref_CmdResult::NOT_ENOUGH_ITEM};
        CreditSale(wallet, itemId, count);
    }
    for (const int64_t key : req.sellUniqItems) {
        // A key that is listed twice would be paid twice for one piece of clothing.
        Require(std::ranges::count(req.sellUniqItems, key) == 1);
        const UserDressroomItem* clothing = info.dressroomItems.Find(key);
        if (!clothing) throw Refusal{Ref_CmdResult::NOT_ENOUGH_ITEM};
        if (clothing->isEquip || clothing->avatarId != 0) throw Refusal{Ref_CmdResult::MARKET_DRESSROOMITEM_EQUIPED};
        CreditSale(wallet, clothing->itemId, 1);
    }

    *info.gameData = wallet;
    for (const auto& [itemId, count] : req.sellStackItems) {
        // Selling 5 of 5 removes the entry, so no empty stack stays behind.
        if ((info.stackItemInventory[itemId].count -= count) == 0) info.stackItemInventory.Remove(itemId);
        Note(context, Ref_StepType::SELL_ITEM, itemId, count);
    }
    for (const int64_t key : req.sellUniqItems) {
        // The goal needs the item id, which must be read before the entry is removed.
        Note(context, Ref_StepType::SELL_ITEM, info.dressroomItems[key].itemId);
        info.dressroomItems.Remove(key);
    }
    SellItemRes res;
    res.money = GetMoney(wallet);
    res.sellStackItems = req.sellStackItems;
    res.sellUniqItems = req.sellUniqItems;
    return res;
}

// Enlarges the bag or the dress room by one step, which is a row of the table `Steps`. Returns the new number of slots.
template <class Steps>
int32_t BuyStep(UserGameData& data, int32_t& present, int32_t wanted, Ref_CmdResult noNeed) {
    // A step that the player already has, or one without a row, gets the caller's own refusal
    // code.
    const Row<Steps> step = wanted > present ? Steps::GetData(wanted, false) : nullptr;
    if (!step) throw Refusal{noNeed};
    // Steps can't be skipped: from step 2, only step 3 is accepted. Otherwise the player would pay
    // for the last step alone.
    Require(wanted == present + 1);
    Charge(data, step->BuyPriceType, step->BuyPriceValue);
    present = wanted;
    // MaxCnt is the new total, not an increase, so the callers assign it.
    return step->MaxCnt;
}

ExpandStackItemInventoryRes ExpandInventory(RequestContext& context, const ExpandStackItemInventoryReq& req) {
    UserInfo& info = InfoOf(context);
    UserGameData& data = *info.gameData;
    // BuyStep also advances data.inventoryId through its reference, so the response below reports
    // the new step.
    info.currentSlotCountOfStackItemInventory = BuyStep<DBC_InventoryExpandData>(
        data, data.inventoryId, req.stackItemInventoryId, Ref_CmdResult::NO_NEEDS_EXPAND_INVENTORY);
    ExpandStackItemInventoryRes res;
    res.money = GetMoney(data);
    res.stackItemInventoryId = data.inventoryId;
    return res;
}

ExpandDressroomRes ExpandDressroom(RequestContext& context, const ExpandDressroomReq& req) {
    UserInfo& info = InfoOf(context);
    UserGameData& data = *info.gameData;
    info.currentSlotCountOfDressroom = BuyStep<DBC_DressroomExpandData>(data, data.dressroomId, req.dressroomId,
                                                                        Ref_CmdResult::NO_NEEDS_EXPAND_DRESSROOM);
    ExpandDressroomRes res;
    res.money = GetMoney(data);
    res.dressroomId = data.dressroomId;
    return res;
}

const Rules rules{SellItem, ExpandInventory, ExpandDressroom};

}  // namespace
