#include "game/server/VtDisplayResultInfo.h"

#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/farming.h"
#include "generated/net/items.h"
#include "generated/net/localhome.h"
#include "generated/net/packets.h"
#include "generated/net/player.h"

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
void VtDisplayResultInfo::SetReward(const RES_PUTAWAYPLATE& reply) {
    const CDUser* me = CDUser::Mine();
    Set(me && reply.Profile ? me->Profile->GetAdjustValue(*reply.Profile) : UserMoney(), reply.InventoryModifiedInfo);
}
void VtDisplayResultInfo::SetReward(const RES_INVITENPCFOOD& reply) { Set(UserMoney(), reply.m_modifiedInfo); }

void VtDisplayResultInfo::Set(const UserMoney& gained, const Box<VtPacketInventoryModifiedInfo>& items) {
    gains = RewardFlight();
    gains.Add(gained);
    if (!items) return;
    for (const auto& [itemId, stack] : items->UpdateStackList)
        gains.Add(
            {.rewardType = Ref_RewardType::ITEM, .itemid = itemId, .itemAmount = stack.NewStack - stack.PrevStack});
}

// The records hold what the player has after the reply. Gold that no icon can show is held, but doesn't fly.
void VtDisplayResultInfo::Set(const Box<UserMoney>& money, const Box<ModifiedInfo<int32_t, UserStackItem>>& items) {
    gains = RewardFlight();
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    gains.Add(me->Profile->GetAdjustValue(money));
    std::erase_if(gains.rewards, [](const RewardActionInfo& reward) {
        return reward.rewardType == Ref_RewardType::GOLD && reward.itemAmount >= INT32_MAX;
    });
    if (!items) return;
    const auto add = [&](const UserStackItem& item, int32_t before) {
        const Row<DBC_ItemData> row = DBC_ItemData::GetData(item.itemId, false);
        if (!row || row->IconId.empty()) return;
        gains.Add({.rewardType = Ref_RewardType::ITEM, .itemid = item.itemId, .itemAmount = item.count - before});
    };
    for (const auto& [key, item] : items->added) add(item, 0);
    for (const auto& [key, item] : items->updated) add(item, me->Inventory->GetMyStackItemCount(item.itemId));
}

void VtDisplayResultInfo::SetRewards(const Dict<int32_t, int32_t>& rewards) {
    for (const auto& [key, count] : rewards)
        gains.Add({.rewardType = key == HEART_KEY ? Ref_RewardType::HEART : Ref_RewardType::ITEM,
                   .itemid = key,
                   .itemAmount = count});
}

void VtDisplayResultInfo::Play(bool isFieldWorldPos, const glm::vec3& worldPos) {
    if (isFieldWorldPos)
        gains.FlyFromField(worldPos);
    else
        gains.Fly(worldPos);
}
