#include "game/server/VtDisplayResultInfo.h"

#include "game/hud/CDHudDisplay.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/farming.h"
#include "generated/net/items.h"
#include "generated/net/player.h"

void VtDisplayResultInfo::SetReward(const HarvestHeartRes& reply) {
    Clear();
    SetMoney(reply.money);
    SetItemModified(reply.stackItemInventory);
}
void VtDisplayResultInfo::SetReward(const EatFoodRes& reply) {
    Clear();
    SetMoney(reply.money);
    SetItemModified(reply.modifiedInventoryStackItems);
}
void VtDisplayResultInfo::SetReward(const PutAwayPlateRes& reply) {
    Clear();
    SetMoney(reply.money);
    SetItemModified(reply.stackItemInventory);
}
void VtDisplayResultInfo::SetReward(const PutAwayEmptyPlateRes& reply) {
    Clear();
    SetMoney(reply.money);
    SetItemModified(reply.stackItemInventory);
}
void VtDisplayResultInfo::SetReward(const PutAwayRemainedFoodRes& reply) {
    Clear();
    SetMoney(reply.money);
}
void VtDisplayResultInfo::SetReward(const InviteNpcFoodRes& reply) {
    Clear();
    SetMoney(reply.money);
    SetItemModified(reply.modifiedInventoryStackItems);
}

void VtDisplayResultInfo::Clear() {
    Gold = StarJewel = 0;
    Cash_Free = Cash_Pay = Heart = 0;
    ItemDic.clear();
}

void VtDisplayResultInfo::SetMoney(const Box<UserMoney>& money) {
    if (const CDUser* me = CDUser::Mine(); money && me) {
        const CDProfile* profile = me->Profile.get();
        TotalGold = money->gold;
        TotalHeart = money->heart;
        TotalCash_Free = money->cashFree;
        TotalCash_Pay = money->cashPay;
        TotalStarJewel = money->starJewel;
        Gold = TotalGold - profile->Gold();
        Heart = TotalHeart - profile->Heart();
        Cash_Free = TotalCash_Free - profile->Cash_Free();
        Cash_Pay = TotalCash_Pay - profile->Cash_Pay();
        StarJewel = TotalStarJewel - profile->StarJewel();
    }
    CheckHudDisplay();
}

void VtDisplayResultInfo::CheckHudDisplay() const {
    const CDHudDisplay* hud = CDHudDisplay::Get();
    if (!hud) return;
    if (Gold > 0) hud->Gold->SetStatus(eVtHudStatus::HaveResultObj);
    if (Cash_Free > 0 || Cash_Pay > 0) hud->Cash->SetStatus(eVtHudStatus::HaveResultObj);
    if (Heart > 0) hud->Heart->SetStatus(eVtHudStatus::HaveResultObj);
    if (StarJewel > 0) hud->StarJewel->SetStatus(eVtHudStatus::HaveResultObj);
}

void VtDisplayResultInfo::SetItemModified(const Box<ModifiedInfo<int32_t, UserStackItem>>& modifiedInfo) {
    if (!modifiedInfo) return;
    for (const auto& [key, item] : modifiedInfo->added) ItemDic[item.itemId] += item.count;
    const CDUser* me = CDUser::Mine();
    for (const auto& [key, item] : modifiedInfo->updated) {
        const int32_t more = item.count - (me ? me->Inventory->GetStackItemCount(item.itemId) : 0);
        if (more > 0) ItemDic[item.itemId] += more;
    }
}

void VtDisplayResultInfo::SetRewards(const Dict<int32_t, int32_t>& rewards) {
    for (const auto& [key, count] : rewards) {
        if (key == HEART_KEY)
            Heart += count;
        else
            ItemDic[key] = count;
    }
}

void VtDisplayResultInfo::Play(bool isFieldWorldPos, const glm::vec3& worldPos) const {
    VtUIPanelResultObjMgr* icons = VtUIPanelResultObjMgr::Get();
    if (!icons) return;
    int32_t index = 0;
    const auto add = [&](Ref_PriceType type, int64_t gain, int64_t total) {
        icons->AddPrice(type, gain, total, index, isFieldWorldPos, worldPos);
    };
    const auto canShow = [](int64_t gain) { return gain > 0 && gain < INT32_MAX; };
    if (canShow(Gold)) add(Ref_PriceType::GOLD, Gold, TotalGold);
    if (Heart > 0) add(Ref_PriceType::HEART, Heart, TotalHeart);
    if (Cash_Free > 0 || Cash_Pay > 0)
        add(Ref_PriceType::CASH, int64_t(Cash_Free) + Cash_Pay, int64_t(TotalCash_Free) + TotalCash_Pay);
    if (canShow(StarJewel)) add(Ref_PriceType::STARJEWEL, StarJewel, TotalStarJewel);
    for (const auto& [itemId, count] : ItemDic)
        if (Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false); item && !item->IconId.empty())
            icons->AddItem(itemId, count, index, isFieldWorldPos, worldPos);
}
