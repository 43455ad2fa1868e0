/*
 * Turns rewards into changes to the player, one prize at a time. GivePrize picks the path by
 * reward type: currencies go to the wallet, while experience, items, affection and zones each have
 * their own step. Items split once more into pets, stacks and unique clothes. The record that it
 * returns collects the results for the reply. The bag and the clothes changes belong to the
 * caller, so several prizes can share them.
 */
#include "standin/game/goals/Prizes.h"

#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"
#include "net/RewardColumns.h"
#include "standin/game/homes/HomeFields.h"
#include "standin/game/player/Belongings.h"
#include "standin/game/player/Levels.h"
#include "standin/game/player/Overflow.h"
#include "standin/game/player/Pets.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"

namespace {

// Gives an item. The answer lists only what the player has received, not what was sent by mail.
void GiveItem(RequestContext& context, const Reward& reward, Bag& bag, ClothesChanges& clothes, GivenReward& given) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(reward.itemId, false);
    if (!item) throw Refusal{Ref_CmdResult::UNKNOWN_ITEM};
    if (item->GetPetId > 0) {
        // One item gives one pet, whatever itemCnt says, and adds no entry to
        // addingUserItemResult.
        given.addedUserPetInfo = GivePet(context, item->GetPetId);
        return;
    }
    AddingUserItemResult& added = given.addingUserItemResult.Make();
    added.itemId = reward.itemId;
    if (!item->IsUnique) {
        const bool isInBag = GiveStack(context, bag, reward.itemId, reward.itemCnt);
        added.itemCnt = isInBag ? reward.itemCnt : 0;
        return;
    }
    // Each piece of clothing has its own id. A piece for which GiveCloth returns null isn't
    // counted: if that happens to one of 3, itemCnt is 2 and ids has two entries.
    for (int32_t i = 0; i < reward.itemCnt; ++i)
        if (const UserDressroomItem* clothing = GiveCloth(context, reward.itemId)) {
            clothes.added.Set(clothing->id, *clothing);
            added.ids.push_back(clothing->id);
            ++added.itemCnt;
        }
}

// Opens the zone that the reward names. A zone that is already open stays as it is.
void GiveZone(RequestContext& context, GivenReward& given) {
    UserFieldData& home = HomeOf(context);
    const Row<DBC_ZoneList> row = DBC_ZoneList::GetData(given.reward->zoneId, false);
    const auto field = std::ranges::find(home.fields, row ? row->FieldId : 0, &UserField::fieldId);
    if (field == home.fields.end()) throw Refusal{Ref_CmdResult::UNKNOWN_ZONE};
    // The search goes by zone group, so another open zone of the same group also counts as open.
    // userZoneEx then stays unset.
    if (FindZone(home, field->fieldSeq, row->ZoneGroupId)) return;
    given.userZoneEx = OpenZone(context, field->fieldSeq, *row);
    given.reward->zoneSeq = given.userZoneEx->zoneSeq;
}

}  // namespace

Reward ToReward(int32_t itemId, int32_t count) {
    const Reward reward = MakeItemReward(itemId, count);
    if (reward.rewardType == 0) throw Refusal{Ref_CmdResult::UNKNOWN_ITEM};
    return reward;
}

GivenReward GivePrize(RequestContext& context, const Reward& reward, Bag& bag, ClothesChanges& clothes) {
    using enum Ref_RewardType;
    GivenReward given;
    given.reward = reward;
    UserInfo& info = *context.player.info;
    static const std::map<Ref_RewardType, Ref_PriceType> currencies{
        {GOLD, Ref_PriceType::GOLD},     {HEART, Ref_PriceType::HEART},   {CASH, Ref_PriceType::CASH},
        {MPOINT, Ref_PriceType::MPOINT}, {DBADGE, Ref_PriceType::DBADGE}, {STARJEWEL, Ref_PriceType::STARJEWEL}};
    const auto type = Ref_RewardType(reward.rewardType);
    // The bonus is added to the basic amount: 100 with a buffedValue of 20 gives 120. Affection
    // below uses gfValue instead.
    const int64_t amount = int64_t(reward.statusValue) + reward.buffedValue;
    if (const auto currency = currencies.find(type); currency != currencies.end())
        Earn(info.gameData.Make(), currency->second, amount);
    if (type == EXP) GiveExp(context, amount);
    if (type == ITEM) GiveItem(context, reward, bag, clothes, given);
    if (type == GOODFEELING) AffectionOf(info, reward.gfNpcId).gfExp += reward.gfValue;
    if (type == ZONE) GiveZone(context, given);
    return given;
}
