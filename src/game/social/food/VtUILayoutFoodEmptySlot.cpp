/*
 * Fills one row of the empty-plate list from its SlotData, and gives the plate's model back when
 * the row leaves the list. The click handlers read the draw data at the moment of the click, so
 * they act on the plate that the row holds then. When rewards are played, each is matched to the
 * bonus slot that showed it and starts from there.
 */
#include "game/social/food/VtUILayoutFoodEmptySlot.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/server/VtDisplayResultInfo.h"
#include "game/shop/VtUtilPrice.h"
#include "game/social/food/VtRequestFood.h"
#include "game/social/food/VtUIWindowFoodEatFriendList.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_RewardType.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutFoodEmptySlot, VtUILayoutDrawItem, FIELD(m_objEmptyFood), FIELD(m_emptyBonusSlots))
HANDLERS(VtUILayoutFoodEmptySlot, HANDLER(OnClick_ShowEatingUserInfo), HANDLER(OnClick_Clean))

static bool IsSameReward(const CDFoodEmptyBonusSlot& bonus, const RewardActionInfo& reward) {
    // Items are compared by id. Other rewards are compared by price type, which first has to be
    // derived from the reward type.
    if (reward.rewardType == Ref_RewardType::ITEM) return bonus.ItemID == reward.itemid;
    return bonus.PriceType == VtUtil::GetPriceTypeByRewardType(reward.rewardType);
}

eVtLayoutSpawnResult VtUILayoutFoodEmptySlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    const CDFoodEmptySlot& plate = data->m_emptySlot;
    // Runs over the widgets and not the bonuses, so that widgets without a bonus are cleared. With
    // three widgets and two bonuses, the third is cleared; a fourth bonus would not be shown.
    for (size_t i = 0; i < m_emptyBonusSlots.size(); ++i) {
        if (!m_emptyBonusSlots[i]) continue;
        if (i < plate.bonusSlotList.size())
            m_emptyBonusSlots[i]->SettingSlot(plate.bonusSlotList[i]);
        else
            m_emptyBonusSlots[i]->ClearSlot();
    }
    if (!m_objEmptyFood) return eVtLayoutSpawnResult::None;
    m_objEmptyFood->SetClippingRect(GetListRect(*this));
    m_objEmptyFood->SpawnFieldObjectInUI(plate.cdFieldObject->Item_ID(), 0);
    if (m_objEmptyFood->mFieldObject)
        m_objEmptyFood->mFieldObject->SetCurrentDrawKind(eVtFieldObjectDrawKind::FoodEmpty);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutFoodEmptySlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (!m_objEmptyFood) return;
    // Has to come before DespawnObject, while the handler still holds the object on which the
    // spawn set FoodEmpty.
    if (m_objEmptyFood->mFieldObject) m_objEmptyFood->mFieldObject->SetCurrentDrawKind(eVtFieldObjectDrawKind::Normal);
    m_objEmptyFood->DespawnObject();
}

void VtUILayoutFoodEmptySlot::OnClick_ShowEatingUserInfo() {
    const SlotData* data = GetDrawData<SlotData>();
    if (VtUIWindowFoodEatFriendList* window = data ? VtUIMode::WindowFoodEatFriendList().Get() : nullptr)
        window->ShowFoodEatFriendList(data->m_emptySlot.cdFieldObject->EatingUserSlotList);
}

void VtUILayoutFoodEmptySlot::OnClick_Clean() {
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return;
    // A misplaced plate gets a message and no request is sent. RequestAllClear in the list window
    // leaves out such plates too.
    if (data->m_emptySlot.cdFieldObject->IsWrongPosition())
        VtString::MsgBox(Ref_MessageBox::Room_Edit_Pos_Failed_Food);
    else
        VtRequest::_PutAwayEmptyPlate(data->m_emptySlot.fieldObjectUniqueKey);
}

void VtUILayoutFoodEmptySlot::PlayRewardAction(VtDisplayResultInfo& rewards) const {
    const SlotData* data = GetDrawData<SlotData>();
    // The smaller size keeps the index inside both lists: three bonuses on two widgets give 2.
    // Without draw data it is 0, so nothing is matched and the rewards still play from the row.
    const size_t shown = data ? std::min(data->m_emptySlot.bonusSlotList.size(), m_emptyBonusSlots.size()) : 0;
    for (size_t i = 0; i < shown; ++i)
        for (RewardActionInfo& reward : rewards.GetRewards())
            if (m_emptyBonusSlots[i] && IsSameReward(data->m_emptySlot.bonusSlotList[i], reward))
                reward.Obj_position = m_emptyBonusSlots[i]->GetNode();
    rewards.Play(false, GetNode().GetPosition());
}
