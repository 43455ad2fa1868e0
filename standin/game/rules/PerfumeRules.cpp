// Perfumes. A player can use three perfumes at a time, but only one of each group. The server keeps an expired perfume
// until the game has told the player about it.
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "net/ModifiedInfo.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

constexpr int32_t mostPerfumes = 3;

using Perfumes = Dict<int32_t, UserItemConsumingBuff>;  // by item id

// Returns the player's perfumes, and marks those that have run out.
Perfumes& GetPerfumes(RequestContext& context) {
    Perfumes& perfumes = InfoOf(context).itemConsumingBuffs;
    // Puts an empty dictionary in place of a missing one, so that callers can loop over it and
    // store into it.
    if (perfumes.IsNone()) perfumes = Perfumes::Empty();
    for (auto& [itemId, perfume] : perfumes) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
        // An unlimited perfume is stored with endTime 0, so the time alone would mark it as
        // expired at once. An item without a row counts as limited.
        const bool isUnlimited = item && item->BuffTime < 0;
        perfume.isDisplayExpired = !isUnlimited && perfume.endTime <= context.now.ToUnixMilliseconds();
    }
    return perfumes;
}

UseItemBuffRes UsePerfume(RequestContext& context, const UseItemBuffReq& req) {
    Perfumes& perfumes = GetPerfumes(context);
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(req.itemId, false);
    if (!item || item->ItemType != Ref_ItemType::USEITEM || item->UseAloneType != Type_ItemUseAloneType::USETOME)
        throw Refusal{Ref_CmdResult::INVALID_BUFFTYPE_ITEM};
    Dict<int32_t, UserStackItem>& bag = context.player.info->stackItemInventory;
    UserStackItem* stack = bag.Find(req.itemId);
    if (!stack || stack->count < 1) throw Refusal{Ref_CmdResult::NOT_ENOUGH_ITEM};
    Require(req.removeItemId == 0 || perfumes.Contains(req.removeItemId));
    // Counts the perfumes that stay beside the new one. Two pass as 1 and 2; a third makes the
    // count 3 and is refused. The replaced perfume and expired ones are skipped, so the dictionary
    // can hold more than three entries.
    int32_t staying = 0;
    for (const auto& [itemId, perfume] : perfumes) {
        if (itemId == req.removeItemId || perfume.isDisplayExpired) continue;
        Require(perfume.itemGroupId != item->BuffItemGroupId && ++staying < mostPerfumes);
    }

    UseItemBuffRes res;
    ModifiedInfo<int32_t, UserStackItem>& changes = res.stackItemInfo.Make();
    // The bag changes only after all checks have passed, so a refusal costs no item.
    if (--stack->count > 0) {
        changes.updated.Set(req.itemId, *stack);
    } else {
        changes.removed.push_back(req.itemId);
        bag.Remove(req.itemId);
    }
    UserItemConsumingBuff perfume;
    perfume.MAX_ITEM_CONSUMING_BUFF_COUNT = mostPerfumes;
    perfume.playerId = context.player.playerId;
    perfume.itemId = req.itemId;
    perfume.itemGroupId = item->BuffItemGroupId;
    perfume.startTime = perfume.regTime = perfume.modTime = context.now.ToUnixMilliseconds();
    // BuffTime is in seconds. It is widened before the multiplication because 30 days are
    // 2,592,000,000 milliseconds, more than an int32_t holds.
    perfume.endTime = item->BuffTime < 0 ? 0 : perfume.startTime + int64_t(item->BuffTime) * 1000;
    // Removes before it stores. If the player replaces a perfume with the same one, the other
    // order would delete the new perfume.
    perfumes.Remove(req.removeItemId);
    perfumes.Set(req.itemId, perfume);
    Note(context, Ref_StepType::USE_ITEM, req.itemId);
    res.itemConsumingBuffInfo = perfumes;
    return res;
}

RemoveItemBuffRes RemovePerfume(RequestContext& context, const RemoveItemBuffReq& req) {
    Perfumes& perfumes = GetPerfumes(context);
    Require(perfumes.Contains(req.itemId));
    // The item that was used isn't put back into the bag.
    perfumes.Remove(req.itemId);
    RemoveItemBuffRes res;
    res.itemConsumingBuffInfo = perfumes;
    return res;
}

DisplayItemBuffExpiredRes DropExpiredPerfumes(RequestContext& context, const DisplayItemBuffExpiredReq&) {
    DisplayItemBuffExpiredRes res;
    res.itemConsumingBuffInfo = Perfumes::Empty();
    // GetPerfumes brings the marks up to date first. The perfumes that remain go into a new
    // dictionary, so nothing is removed from the one being looped over.
    for (const auto& [itemId, perfume] : GetPerfumes(context))
        if (!perfume.isDisplayExpired) res.itemConsumingBuffInfo.Set(itemId, perfume);
    context.player.info->itemConsumingBuffs = res.itemConsumingBuffInfo;
    return res;
}

const Rules rules{UsePerfume, RemovePerfume, DropExpiredPerfumes};

}  // namespace
