/*
 * Works out what a reply gives the player, and later sends it to the HUD as icons. Each SetReward
 * passes the reply's money or profile and its items to a Set overload, which starts with an empty
 * RewardFlight and fills it through AddMoney and AddItem. The gains depend on what CDUser holds at
 * that moment: once the reply has been applied, the differences would come out as 0.
 */
#include "game/server/VtDisplayResultInfo.h"

#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/farming.h"
#include "generated/net/items.h"
#include "generated/net/localaccount.h"
#include "generated/net/localhome.h"
#include "generated/net/packets.h"
#include "generated/net/player.h"
#include "net/VtNetConstants.h"

void VtDisplayResultInfo::SetReward(const HarvestHeartRes& reply) { Set(reply.money, reply.stackItemInventory); }
void VtDisplayResultInfo::SetReward(const EatFoodRes& reply) { Set(reply.money, reply.modifiedInventoryStackItems); }
void VtDisplayResultInfo::SetReward(const PutAwayPlateRes& reply) { Set(reply.money, reply.stackItemInventory); }
void VtDisplayResultInfo::SetReward(const PutAwayEmptyPlateRes& reply) { Set(reply.money, reply.stackItemInventory); }
void VtDisplayResultInfo::SetReward(const PutAwayEmptyPlateListRes& reply) {
    Set(reply.money, reply.stackItemInventory);
}
void VtDisplayResultInfo::SetReward(const PutAwayRemainedFoodRes& reply) { Set(reply.money); }
void VtDisplayResultInfo::SetReward(const InviteNpcFoodRes& reply) {
    Set(reply.money, reply.modifiedInventoryStackItems);
}
void VtDisplayResultInfo::SetReward(const RES_VISIT_HEART_ACQUIRE& reply) { Set(reply.Profile, reply.RewHeartDic); }
void VtDisplayResultInfo::SetReward(const RES_EATFOOD& reply) { Set(reply.Profile, reply.RewardDic); }
void VtDisplayResultInfo::SetReward(const RES_PUTAWAYPLATE& reply) { Set(reply.Profile, reply.InventoryModifiedInfo); }
// No profile is passed, so only items can be gained. The type of the second argument picks the
// overload, because nullptr alone would fit more than one.
void VtDisplayResultInfo::SetReward(const RES_INVITENPCFOOD& reply) { Set(nullptr, reply.m_modifiedInfo); }

// The reply contains the player's new totals. This function subtracts the old totals to get the gains.
void VtDisplayResultInfo::Set(const Box<UserMoney>& money, const Box<ModifiedInfo<int32_t, UserStackItem>>& items) {
    gains = RewardFlight();
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    AddMoney(me->Profile->GetAdjustValue(money));
    if (!items) return;
    // An added stack is new, so its whole count is a gain. An updated stack carries its new total:
    // 12 in the reply and 9 in the inventory give 3.
    for (const auto& [key, item] : items->added) AddItem(item.itemId, item.count);
    for (const auto& [key, item] : items->updated)
        AddItem(item.itemId, item.count - me->Inventory->GetMyStackItemCount(item.itemId));
}

void VtDisplayResultInfo::Set(const Box<VtDBProfile>& profile, const Box<VtPacketInventoryModifiedInfo>& items) {
    // Passes no rewards, just to clear the old gains and add the money.
    Set(profile, Dict<int32_t, int32_t>());
    const CDUser* me = CDUser::Mine();
    if (!me || !items) return;
    for (const VtDBItem& item : items->AddItemList) AddItem(item.Item_ID, item.ItemStackCount);
    // NewStack is a total as well, so the count still in the inventory is subtracted. The items in
    // AddItemList above count in full.
    for (const auto& [itemId, stack] : items->UpdateStackList)
        AddItem(itemId, stack.NewStack - me->Inventory->GetMyStackItemCount(itemId));
}

// Unlike the stacks in the other overloads, the counts in `rewards` are gains already, so nothing
// is subtracted from them.
void VtDisplayResultInfo::Set(const Box<VtDBProfile>& profile, const Dict<int32_t, int32_t>& rewards) {
    gains = RewardFlight();
    const CDUser* me = CDUser::Mine();
    if (me && profile) AddMoney(me->Profile->GetAdjustValue(*profile));
    for (const auto& [key, count] : rewards) {
        if (key != VtNetConstants::FRIEND_VISIT_REW_HEARTID)
            AddItem(key, count);
        else if (!profile)  // if the reply has a profile, AddMoney has already added the hearts
            gains.Add({.rewardType = Ref_RewardType::HEART, .itemAmount = count});
    }
}

// Adds an icon for each currency that the player has gained. If the gold doesn't fit into int32_t, it gets no icon.
void VtDisplayResultInfo::AddMoney(const UserMoney& gained) {
    gains.Add(gained);
    // The limit itself is dropped too: 2,147,483,646 gold keeps its icon, and 2,147,483,647 loses
    // it.
    std::erase_if(gains.rewards, [](const RewardActionInfo& reward) {
        return reward.rewardType == Ref_RewardType::GOLD && reward.itemAmount >= INT32_MAX;
    });
}

// An item without a row or an icon is left out, because there is no picture that could fly.
void VtDisplayResultInfo::AddItem(int32_t itemId, int64_t count) {
    const Row<DBC_ItemData> row = DBC_ItemData::GetData(itemId, false);
    if (row && !row->IconId.empty())
        gains.Add({.rewardType = Ref_RewardType::ITEM, .itemid = itemId, .itemAmount = count});
}

// Hands worldPos on unchanged. The flag only tells whether it is a position in the field.
void VtDisplayResultInfo::Play(bool isFieldWorldPos, const glm::vec3& worldPos) {
    if (isFieldWorldPos)
        gains.FlyFromField(worldPos);
    else
        gains.Fly(worldPos);
}
