// The local server's answers about the bag and the dress room: sales and further slots.
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localserver/LocalRules.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "generated/data/DBC_DressroomExpandData.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/localitems.h"
#include "generated/net/mailbox.h"
#include "generated/net/packets.h"

using namespace LocalDB;

namespace {

VtCmdResult SellItems(const Req_ItemSell& req) {
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    const VtDBProfile before = *user->Profile;
    for (const auto& [itemId, count] : req.sellStackItems)
        if (!SellStackItem(*user, itemId, count)) return VtCmdResult(Ref_CmdResult::NOT_ENOUGH_ITEM);
    for (const auto& [key, itemId] : req.sellUniqItems)
        if (!SellUniqItem(*user, key)) return VtCmdResult(Ref_CmdResult::NOT_ENOUGH_ITEM);
    Res_ItemSell res;
    res.addGold = user->Profile->Gold - before.Gold;
    res.addFreeCash = user->Profile->Cash_Free - before.Cash_Free;
    res.addHeart = user->Profile->Heart - before.Heart;
    res.sellStackItems = req.sellStackItems;
    res.sellUniqItems = req.sellUniqItems;
    VtNetFunction::SaveUserInfo(*user, true);
    return VtCmdResult(std::move(res));
}

// The row of a further step; null unless it is the next one.
template <class Expansion>
Row<Expansion> NextStep(int32_t current, int32_t wanted) {
    return wanted == current + 1 ? Expansion::GetData(wanted, false) : nullptr;
}

template <class RES, class Expansion>
RES MakeReply(const Expansion& step, int32_t expandId) {
    RES res;
    res.priceType = step.BuyPriceType;
    res.priceValue = step.BuyPriceValue;
    res.expandId = expandId;
    return res;
}

VtCmdResult ExpandBag(const Req_InvenExpand& req) {
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    const auto step = NextStep<DBC_InventoryExpandData>(user->Inventory->InventorySlotExpandID, req.expandId);
    if (!step) return VtCmdResult(Ref_CmdResult::NO_NEEDS_EXPAND_INVENTORY);
    if (!VtNetFunction::InventoryExpandPayment(*user, *step)) return VtCmdResult(Ref_CmdResult::NOT_ENOUGH_PRICE);
    SetInventoryExpandId(*user->Inventory, req.expandId);
    auto res = MakeReply<Res_InvenExpand>(*step, req.expandId);
    res.inventoryCount = user->Inventory->InventorySlotCount;
    VtNetFunction::SaveUserInfo(*user, true);
    return VtCmdResult(std::move(res));
}

VtCmdResult ExpandDressRoom(const Req_DressroomInvenExpand& req) {
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    const auto step = NextStep<DBC_DressroomExpandData>(user->Inventory->DressRoomExpandDataID, req.expandId);
    if (!step) return VtCmdResult(Ref_CmdResult::NO_NEEDS_EXPAND_DRESSROOM);
    if (!VtNetFunction::Payment(*user, step->BuyPriceType, step->BuyPriceValue))
        return VtCmdResult(Ref_CmdResult::NOT_ENOUGH_PRICE);
    SetDressRoomExpandId(*user->Inventory, req.expandId);
    auto res = MakeReply<Res_DressroomInvenExpand>(*step, req.expandId);
    res.dressroomCount = user->Inventory->DressRoomSlotCount;
    VtNetFunction::SaveUserInfo(*user, true);
    return VtCmdResult(std::move(res));
}

const LocalRules rules{SellItems, ExpandBag, ExpandDressRoom};

}  // namespace
