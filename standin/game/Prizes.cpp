/*
 * Turns an item id and a count into a Reward and hands it to the player. ToReward refuses
 * unsuitable items and picks the kind of reward. GivePrize then sends things to GiveItem and
 * everything else to GiveAmount, and relies on the checks made by ToReward. Stacks go into the
 * caller's bag, and clothing is also entered in the caller's ClothesChanges for the reply.
 */
#include "standin/game/Prizes.h"

#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "standin/game/Levels.h"
#include "standin/game/Overflow.h"
#include "standin/game/PlayerState.h"
#include "standin/game/Wallet.h"

namespace {

// Returns the new key, or 0 for a piece that went by mail.
int64_t GiveClothing(Visit& visit, int32_t itemId, ClothesChanges& changes) {
    const UserDressroomItem* clothing = GiveCloth(visit, itemId, Ref_MailBox::Box_Inven_Fail);
    return clothing ? changes.added.Set(clothing->id, *clothing).id : 0;
}

AddingUserItemResult GiveItem(Visit& visit, const Reward& reward, Bag& bag, ClothesChanges& clothes) {
    AddingUserItemResult added;
    added.itemId = reward.itemId;
    added.itemCnt = reward.itemCnt;
    // The row is read without a test because ToReward has refused ids that have none.
    if (DBC_ItemData::GetData(reward.itemId, false)->IsUnique) {
        // Each piece is given by itself and has its own key, so a count of 3 puts three entries
        // into ids, with 0 for each piece that was mailed.
        for (int32_t i = 0; i < reward.itemCnt; ++i) added.ids.push_back(GiveClothing(visit, reward.itemId, clothes));
        return added;
    }
    GiveStack(visit, bag, reward.itemId, reward.itemCnt, Ref_MailBox::Box_Inven_Fail);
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
        // Written each time, since the lookup may have just made the entry for this npc.
        feeling.npcId = reward.gfNpcId;
        feeling.gfExp += reward.gfValue;
    }
}

}  // namespace

Reward ToReward(int32_t itemId, int32_t count) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    if (!item || count < 1) throw Refusal{Ref_CmdResult::UNKNOWN_ITEM};
    static const std::map<Ref_ItemType, int32_t> amounts{{Ref_ItemType::GETGOLDITEM, Reward::REWARD_TYPE_GOLD},
                                                         {Ref_ItemType::GETCASHITEM, Reward::REWARD_TYPE_CASH},
                                                         {Ref_ItemType::GETHEARTITEM, Reward::REWARD_TYPE_HEART},
                                                         {Ref_ItemType::GETEXPITEM, Reward::REWARD_TYPE_EXP}};
    Reward reward;
    reward.itemId = itemId;
    if (const auto amount = amounts.find(item->ItemType); amount != amounts.end()) {
        reward.rewardType = amount->second;
        // For these kinds the count is the amount: 500 of a GETGOLDITEM becomes a statusValue of
        // 500, and itemCnt is not set.
        reward.statusValue = count;
    } else if (item->ItemType == Ref_ItemType::GETGFITEM) {
        reward.rewardType = Reward::REWARD_TYPE_GF;
        reward.gfNpcId = item->GFTargetNpcId;
        reward.gfValue = count;
    } else if (item->ItemType <= Ref_ItemType::CLOTHITEM) {
        // Reached by the order of the enum: types up to CLOTHITEM are things to keep. The amounts
        // and GETGFITEM are sorted out before, so their place in the enum doesn't matter, but that
        // of a new type does.
        reward.rewardType = Reward::REWARD_TYPE_ITEM;
        reward.itemCnt = count;
    } else {
        // A type without a branch here is refused, so GivePrize doesn't get a reward without a
        // kind.
        throw Refusal{Ref_CmdResult::UNKNOWN_ITEM};
    }
    return reward;
}

GivenReward GivePrize(Visit& visit, const Reward& reward, Bag& bag, ClothesChanges& clothes) {
    GivenReward given;
    given.reward = reward;
    if (reward.rewardType == Reward::REWARD_TYPE_ITEM)
        given.addingUserItemResult = GiveItem(visit, reward, bag, clothes);
    else
        GiveAmount(visit, reward);
    return given;
}
