// Boxes: the random ones, and those to choose from. What doesn't fit into the bag or the dress room comes by mail.
#include <set>

#include "core/VtKeyGenerator.h"
#include "data/BoxGroups.h"
#include "generated/data/DBC_BoxData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "standin/game/Bag.h"
#include "standin/game/Draw.h"
#include "standin/game/Levels.h"
#include "standin/game/Mails.h"
#include "standin/game/PlayerState.h"
#include "standin/game/Wallet.h"

namespace {

using ClothesChanges = ModifiedInfo<int64_t, UserDressroomItem>;

// Both kinds of opening start here, so the code after it may use visit.player.info without a
// check. `isSelect` must match the kind of box: a random box can't be opened with a request that
// chooses its contents.
const DBC_BoxData& GetBox(Visit& visit, int32_t itemId, bool isSelect) {
    if (!visit.player.info) throw Refusal{Ref_CmdResult::UNKNOWN_USER};
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    const Row<DBC_BoxData> box = item ? DBC_BoxData::GetData(item->BoxId, false) : nullptr;
    // If there is no item, `box` is null too, so the test of `box` must stay in front of the use
    // of `item`.
    if (!box || item->UseAloneType != Type_ItemUseAloneType::BOXITEM || IsSelectBox(*box) != isSelect)
        throw Refusal{Ref_CmdResult::INVALID_BOX_TYPE};
    return *box;
}

// Refuses what the game's reward window could not hand over.
Reward ToReward(const BoxEntry& entry) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(entry.itemId, false);
    if (!item || entry.count < 1) throw Refusal{Ref_CmdResult::UNKNOWN_ITEM};
    static const std::map<Ref_ItemType, int32_t> amounts{{Ref_ItemType::GETGOLDITEM, Reward::REWARD_TYPE_GOLD},
                                                         {Ref_ItemType::GETCASHITEM, Reward::REWARD_TYPE_CASH},
                                                         {Ref_ItemType::GETHEARTITEM, Reward::REWARD_TYPE_HEART},
                                                         {Ref_ItemType::GETEXPITEM, Reward::REWARD_TYPE_EXP}};
    Reward reward;
    reward.itemId = entry.itemId;
    // These item types stand for an amount, so the entry's count becomes the amount and no item is
    // handed over. 500 of a gold item is a reward of 500 gold.
    if (const auto amount = amounts.find(item->ItemType); amount != amounts.end()) {
        reward.rewardType = amount->second;
        reward.statusValue = entry.count;
    } else if (item->ItemType == Ref_ItemType::GETGFITEM) {
        reward.rewardType = Reward::REWARD_TYPE_GF;
        reward.gfNpcId = item->GFTargetNpcId;
        reward.gfValue = entry.count;
    } else if (item->ItemType <= Ref_ItemType::CLOTHITEM) {
        // This depends on the order of Ref_ItemType: whatever comes after CLOTHITEM is refused
        // unless a branch above has handled it. A new type needs its value, or a branch of its
        // own, chosen accordingly.
        reward.rewardType = Reward::REWARD_TYPE_ITEM;
        reward.itemCnt = entry.count;
    } else {
        throw Refusal{Ref_CmdResult::UNKNOWN_ITEM};
    }
    return reward;
}

void SendOverflow(Visit& visit, int32_t itemId, int32_t count) {
    SendMail(visit, {.itemId = itemId, .quantity = count, .about = AboutKind(Ref_MailBox::Box_Inven_Fail)});
}

// Returns the new key, or 0 for a piece that went by mail.
int64_t GiveClothing(Visit& visit, int32_t itemId, ClothesChanges& changes) {
    UserInfo& info = *visit.player.info;
    int32_t used = 0;
    for (const auto& [key, clothing] : info.dressroomItems) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(clothing.itemId, false);
        // Adds 1 or 0. Only a piece with avatarId 0 whose item uses a slot counts. The count is
        // made afresh for each new piece, so it includes those that the same box has just given.
        used += clothing.avatarId == 0 && item && item->UseSlot;
    }
    // With 50 slots and 49 of them used, a piece that needs a slot is still kept, and the next one
    // goes by mail.
    if (used >= info.currentSlotCountOfDressroom) return SendOverflow(visit, itemId, 1), 0;
    UserDressroomItem clothing;
    clothing.id = VtKeyGenerator::Instance().NewKey();
    clothing.itemId = itemId;
    info.dressroomItems.Set(clothing.id, clothing);
    // The reply must carry the same piece under the same key as the player's record, so it is
    // stored in both.
    return changes.added.Set(clothing.id, clothing).id;
}

AddingUserItemResult GiveItem(Visit& visit, const Reward& reward, Bag& bag, ClothesChanges& clothes) {
    AddingUserItemResult added;
    added.itemId = reward.itemId;
    added.itemCnt = reward.itemCnt;
    // ToReward has already refused unknown items, so the row exists here.
    if (DBC_ItemData::GetData(reward.itemId, false)->IsUnique) {
        // Unique items don't stack: each piece gets its own key. Three pieces with room for two
        // give two keys and then a 0.
        for (int32_t i = 0; i < reward.itemCnt; ++i) added.ids.push_back(GiveClothing(visit, reward.itemId, clothes));
        return added;
    }
    bag.Add(reward.itemId, reward.itemCnt);
    // The bag can only judge its space with the items already in it. If they are too many, the
    // whole count is taken out again and mailed, not just the part that doesn't fit. The result
    // still reports the full count.
    if (!bag.HasSpace()) {
        bag.Take(reward.itemId, reward.itemCnt);
        SendOverflow(visit, reward.itemId, reward.itemCnt);
    }
    return added;
}

void GiveAmount(Visit& visit, const Reward& reward) {
    UserInfo& info = *visit.player.info;
    UserGameData& wallet = info.gameData.Make();
    if (reward.rewardType == Reward::REWARD_TYPE_GOLD) Earn(wallet, Ref_PriceType::GOLD, reward.statusValue);
    if (reward.rewardType == Reward::REWARD_TYPE_CASH) Earn(wallet, Ref_PriceType::CASH, reward.statusValue);
    if (reward.rewardType == Reward::REWARD_TYPE_HEART) Earn(wallet, Ref_PriceType::HEART, reward.statusValue);
    if (reward.rewardType == Reward::REWARD_TYPE_EXP) GiveExp(visit, reward.statusValue);
    if (reward.rewardType == Reward::REWARD_TYPE_GF) {
        UserGFInfo& feeling = info.npcGoodFeelExps[reward.gfNpcId];
        // The entry may be new, so its id is written each time.
        feeling.npcId = reward.gfNpcId;
        feeling.gfExp += reward.gfValue;
    }
}

template <class RES>
RES Open(Visit& visit, int32_t boxItemId, const std::vector<BoxEntry>& contents) {
    RES res;
    // All rewards are converted before the box is taken. If one entry is refused, the box is still
    // unopened and nothing has been given.
    for (const BoxEntry& entry : contents) res.givenRewards.emplace_back().reward = ToReward(entry);
    Bag bag(*visit.player.info);
    // The box leaves the bag first, so that it no longer counts when GiveItem asks whether the
    // contents fit.
    bag.Take(boxItemId, 1);
    ClothesChanges& clothes = res.modifiedUserDressroomItems.Make();
    for (GivenReward& given : res.givenRewards) {
        if (given.reward->rewardType == Reward::REWARD_TYPE_ITEM)
            given.addingUserItemResult = GiveItem(visit, *given.reward, bag, clothes);
        else
            GiveAmount(visit, *given.reward);
    }
    // Committing once at the end puts the used box and all stacked contents into one set of
    // changes for the reply.
    res.modifiedStackItems = bag.Commit();
    return res;
}

OpenRandomBoxRes OpenRandomBox(Visit& visit, const OpenRandomBoxReq& req) {
    std::vector<BoxEntry> contents;
    for (const BoxGroup& group : GetRandomGroups(GetBox(visit, req.boxItemId, false))) {
        // `rates` has the same order as the group's entries, so the index that Draw returns also
        // picks the entry. Each group gives exactly one: a box with three groups gives three
        // rewards.
        std::vector<int32_t> rates;
        for (const BoxEntry& entry : group.entries) rates.push_back(entry.rate);
        contents.push_back(group.entries[Draw(rates)]);
    }
    // A box without groups is refused here, before Open would use it up for nothing.
    if (contents.empty()) throw Refusal{Ref_CmdResult::NOT_EQUAL_RANDOM_BOX_SIZE};
    return Open<OpenRandomBoxRes>(visit, req.boxItemId, contents);
}

SelectBoxRes OpenSelectBox(Visit& visit, const SelectBoxReq& req) {
    const DBC_BoxData& box = GetBox(visit, req.boxItemId, true);
    // The player must choose exactly as many items as the box allows. The separate test for an
    // empty list also refuses a box whose choice count is 0.
    if (req.selectItemIdList.empty() || std::ssize(req.selectItemIdList) != GetChoiceCount(box))
        throw Refusal{Ref_CmdResult::NOT_EQUAL_SELECT_BOX_SIZE};
    const std::vector<BoxEntry> offered = GetChoices(box);
    std::vector<BoxEntry> contents;
    std::set<int32_t> chosen;
    for (const int32_t itemId : req.selectItemIdList) {
        const auto entry = std::ranges::find(offered, itemId, &BoxEntry::itemId);
        // Each item may be chosen once. For a box with two choices, the list 7, 7 passes the test
        // of the size, but the second insert fails here. What is given, including its count, comes
        // from the offered entry and not from the request.
        Require(entry != offered.end() && chosen.insert(itemId).second);
        contents.push_back(*entry);
    }
    return Open<SelectBoxRes>(visit, req.boxItemId, contents);
}

const Rules rules{OpenRandomBox, OpenSelectBox};

}  // namespace
