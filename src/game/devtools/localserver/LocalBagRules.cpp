// The local server's answers about the bag and the dress room: adding, selling, using and dyeing items, buying slots.
#include "data/rules/DyeRules.h"
#include "engine/base/Flags.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "generated/data/DBC_DressroomExpandData.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eItemState.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/localitems.h"

using namespace LocalDB;

namespace {

using enum Ref_CmdResult;

VtCmdResult AddItems(const REQ_ITEM_ADD& req) {
    return AnswerPlayer<RES_ITEM_ADD>(req, [&](VtDBUser& user, RES_ITEM_ADD&) {
        for (const auto& [itemId, count] : req.AddItemDict) {
            // One bad entry refuses the whole request. Items added earlier in the loop are dropped
            // with the unsaved record, so nothing has to be undone.
            if (!DBC_ItemData::GetData(itemId, false) || count < 1) return INVALID_ITEM;
            AddItemToInventory(user, itemId, count);
        }
        return SUCCESS;
    });
}

VtCmdResult SellItems(const Req_ItemSell& req) {
    return AnswerPlayer<Res_ItemSell>(req, [&](VtDBUser& user, Res_ItemSell& res) {
        // A copy rather than a reference, as the sales below change the profile. The reply gets
        // the differences: 10 free cash before and 14 after give an addFreeCash of 4.
        const VtDBProfile before = *user.Profile;
        // Stacks and clothes are sold all or nothing: the first sale that fails returns an error,
        // and AnswerPlayer then doesn't save the earlier ones.
        for (const auto& [itemId, count] : req.sellStackItems)
            if (!SellStack(user, res, itemId, count)) return NOT_ENOUGH_ITEM;
        for (const auto& [key, count] : req.sellUniqItems)
            if (!SellCloth(user, res, key)) return NOT_ENOUGH_ITEM;
        res.addGold = user.Profile->Gold - before.Gold;
        res.addFreeCash = user.Profile->Cash_Free - before.Cash_Free;
        res.addHeart = user.Profile->Heart - before.Heart;
        res.sellStackItems = req.sellStackItems;
        res.sellUniqItems = req.sellUniqItems;
        return SUCCESS;
    });
}

VtCmdResult UseItems(const REQ_ITEM_USE& req) {
    return AnswerPlayer<RES_ITEM_USE>(req, [&](VtDBUser& user, RES_ITEM_USE& res) {
        for (const auto& [itemId, count] : req.UseItemDict) {
            // The items are taken before the deed is noted, so quests only count what the player
            // really had. Using 3 of an item counts as 3.
            if (!SubtractItem(*user.Inventory, itemId, count)) return NOT_ENOUGH_ITEM;
            NoteDeed(user, res, Ref_StepType::USE_ITEM, itemId, count);
        }
        for (const auto& [key, itemId] : req.UseUniqItemDict) {
            VtDBUniqItem* cloth = user.Inventory->m_InventoryBuffItemDict.Find(key);
            // The row is null both for a piece that isn't in the bag and for an item the table
            // doesn't know. The test of item below therefore also protects the use of cloth.
            const Row<DBC_ItemData> item = cloth ? DBC_ItemData::GetData(cloth->Item_ID, false) : nullptr;
            // A piece already marked IsUseItem is refused, so using it again can't set a new end
            // time. Unlike the stacked items above, clothes note no USE_ITEM deed.
            if (!item || HasFlag(cloth->ItemState, eItemState::IsUseItem)) return NOT_ENOUGH_ITEM;
            SetBuffEndTime(*cloth, item->BuffTime);
        }
        res.UseItemDict = req.UseItemDict;
        res.UseUniqItemDict = req.UseUniqItemDict;
        return SUCCESS;
    });
}

// Dyes a piece of clothing. The client has picked the colour at random, and names it in the request.
VtCmdResult DyeCloth(const Req_ItemColorChange& req) {
    return AnswerPlayer<Res_ItemColorChange>(req, [&](VtDBUser& user, Res_ItemColorChange& res) {
        VtDBUniqItem* cloth = user.Inventory->m_InventoryBuffItemDict.Find(req.uniqItemId);
        const Row<DBC_ItemData> target = cloth ? DBC_ItemData::GetData(cloth->Item_ID, false) : nullptr;
        const Row<DBC_ItemData> dye = DBC_ItemData::GetData(req.dyeItemId, false);
        // Either row can be null, so IsUsableDyeToSkinItem has to stay first, ahead of the parts
        // that dereference them. The chosen side of the cloth must accept a colour, and the
        // client's colour must be in the dye's own list.
        if (!IsUsableDyeToSkinItem(target, dye) || !(req.isDyeColorA ? target->IsSkinColorA : target->IsSkinColorB) ||
            std::ranges::count(dye->DyeColorIdListArray, req.colorId) == 0)
            return INVALID_ITEM;
        // One dye is used up, and only after the checks, so an unsuitable dye or colour is
        // answered with INVALID_ITEM even if the player has none of that dye.
        if (!SubtractItem(*user.Inventory, req.dyeItemId)) return NOT_ENOUGH_ITEM;
        // The conditional expression yields the field itself, not its value, so the assignment
        // writes to side A or side B of the item.
        const auto paint = [&](VtDBUniqItem& item) {
            (req.isDyeColorA ? item.SkinColorIdA : item.SkinColorIdB) = req.colorId;
        };
        paint(*cloth);
        // The character holds its own copies of the clothes it wears. Without this loop, a worn
        // piece would be dyed in the bag but keep its old colour on the character.
        for (auto& [slot, worn] : user.Char->EquipItemDic)
            if (worn.Item_UniqueKey == req.uniqItemId) paint(worn);
        res.dyeItemId = req.dyeItemId;
        res.uniqItemId = req.uniqItemId;
        res.isDyeColorA = req.isDyeColorA;
        res.colorId = req.colorId;
        NoteDeed(user, res, Ref_StepType::USE_ITEM, req.dyeItemId);
        return SUCCESS;
    });
}

// Returns the wanted expansion, or null if the player has to buy another expansion first.
template <class Expansion>
Row<Expansion> NextStep(int32_t current, int32_t wanted) {
    // Expansions are bought one at a time: from 2, only 3 is accepted, while 2 and 4 give null.
    // After the last expansion the table has no row, which gives null as well.
    return wanted == current + 1 ? Expansion::GetData(wanted, false) : nullptr;
}

// Serves both expansion tables, which name their price fields alike, and both replies.
template <class RES, class Expansion>
void Show(RES& res, const Expansion& step, int32_t expandId) {
    res.priceType = step.BuyPriceType;
    res.priceValue = step.BuyPriceValue;
    res.expandId = expandId;
}

VtCmdResult ExpandBag(const Req_InvenExpand& req) {
    return AnswerPlayer<Res_InvenExpand>(req, [&](VtDBUser& user, Res_InvenExpand& res) {
        VtDBInventory& inventory = *user.Inventory;
        const auto step = NextStep<DBC_InventoryExpandData>(inventory.InventorySlotExpandID, req.expandId);
        if (!step) return NO_NEEDS_EXPAND_INVENTORY;
        // Payment comes before the expansion. A refusal leaves the slots as they were.
        if (!VtNetFunction::InventoryExpandPayment(user, *step)) return NOT_ENOUGH_PRICE;
        SetInventoryExpandId(inventory, req.expandId);
        Show(res, *step, req.expandId);
        // Read after SetInventoryExpandId, so that the client gets the new number of slots and not
        // the old one.
        res.inventoryCount = inventory.InventorySlotCount;
        return SUCCESS;
    });
}

VtCmdResult ExpandDressRoom(const Req_DressroomInvenExpand& req) {
    return AnswerPlayer<Res_DressroomInvenExpand>(req, [&](VtDBUser& user, Res_DressroomInvenExpand& res) {
        VtDBInventory& inventory = *user.Inventory;
        const auto step = NextStep<DBC_DressroomExpandData>(inventory.DressRoomExpandDataID, req.expandId);
        if (!step) return NO_NEEDS_EXPAND_DRESSROOM;
        if (!VtNetFunction::Payment(user, step->BuyPriceType, step->BuyPriceValue)) return NOT_ENOUGH_PRICE;
        // InventorySlotExpandID and DressRoomExpandDataID advance separately, so buying bag slots
        // doesn't count as a step for the dress room.
        SetDressRoomExpandId(inventory, req.expandId);
        Show(res, *step, req.expandId);
        res.dressroomCount = inventory.DressRoomSlotCount;
        return SUCCESS;
    });
}

const LocalRules rules{AddItems, SellItems, UseItems, DyeCloth, ExpandBag, ExpandDressRoom};

}  // namespace
