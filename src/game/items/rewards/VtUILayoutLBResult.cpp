/*
 * Shows one prize in a slot and answers taps on it. A prize comes either from a goods row, with or
 * without a price in points, or from a server reward; all of these pass through SetGoods, which
 * resets the stored state, and ShowPrize, which resets the visuals. The tap handlers work only
 * from the stored goods row, sold-out flag and price, so those must match what is on display.
 */
#include "game/items/rewards/VtUILayoutLBResult.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/UIRect.h"
#include "engine/ui/UIWidget.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/lucky/VtUIWindowLuckyBoxMPointChange.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/enums/eItemState.h"
#include "generated/enums/Ref_LBCapsuleType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/reward.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutLBResult, VtUIItemAmount, FIELD(m_ItemRootObj), FIELD(m_RareEffect), FIELD(m_SuperRareEffect),
         FIELD(m_item))
HANDLERS(VtUILayoutLBResult, HANDLER(OnButton_ShowResultInfo), HANDLER(OnButton_ShowItemName),
         HANDLER(OnButton_ShowMPointChangePopup))

void VtUILayoutLBResult::SetLBResult(Row<DBC_LBGoods> goods, UIRect* clippingRect, bool isSoldOut) {
    if (SetGoods(goods, clippingRect, isSoldOut)) SetAmount(goods->ItemId, goods->ItemValue);
}

// Stores the state before testing the row, so a null row also forgets the previous prize and turns
// the tap handlers off. The result tells the caller whether there is a row to read an amount from.
bool VtUILayoutLBResult::SetGoods(Row<DBC_LBGoods> goods, UIRect* clippingRect, bool isSoldOut) {
    m_dbcGoods = goods;
    m_ParentClippingRc = clippingRect;
    m_bSoldOut = isSoldOut;
    m_MPoint = 0;
    if (!goods) return false;
    // Must follow the assignment of m_ParentClippingRc, which ShowPrize reads, and precede the
    // choice of effect, because ShowPrize switches both effects off.
    ShowPrize(goods->ItemId);

    // Any other grade gives null, and both effects stay off.
    Node* effect = goods->LBItemGrade == Ref_LBCapsuleType::SuperRareCapsule ? m_SuperRareEffect.Get()
                   : goods->LBItemGrade == Ref_LBCapsuleType::RareCapsule    ? m_RareEffect.Get()
                                                                             : nullptr;
    VtUtil::SetActive(effect, true);
    VtUtil::SetActiveWithTweenPlayerInChildren(effect, true, false);
    return true;
}

void VtUILayoutLBResult::SetMPointLBResult(Row<DBC_LBGoods> goods, int32_t mPoint, UIRect* clippingRect) {
    if (!SetGoods(goods, clippingRect, false)) return;
    // The price is always shown here, while the amount appears only above 1: a prize with
    // ItemValue 1 shows just its price.
    ShowNumber(m_PriceRootObj.Get(), m_PriceLabel.Get(), true, mPoint);
    ShowNumber(m_AmountRootObj.Get(), m_AmountLabel.Get(), goods->ItemValue > 1, goods->ItemValue);
    // Set after SetGoods, which resets the price to 0.
    m_MPoint = mPoint;
}

void VtUILayoutLBResult::SetGivenReward(const Reward* reward, UIRect* clippingRect, bool isSoldOut) {
    // The null row makes taps do nothing, while the clipping area and the sold-out flag are still
    // stored. The false result is expected, so it is ignored.
    SetGoods(nullptr, clippingRect, isSoldOut);
    if (!reward) return;
    ShowPrize(reward->itemId);
    // The server's number is cast only if it lies between the EXP and ITEM types, ends included.
    // Anything outside becomes NONE. The cast relies on both enums using the same numbers in that
    // range.
    const bool isKnown =
        reward->rewardType >= Reward::REWARD_TYPE_EXP && reward->rewardType <= Reward::REWARD_TYPE_ITEM;
    SetAmount(isKnown ? Ref_RewardType(reward->rewardType) : Ref_RewardType::NONE, reward->statusValue);
}

// Makes the slot visible again after DespawnObject and clears both effects, so a common prize
// doesn't inherit the glow of the one before it.
void VtUILayoutLBResult::ShowPrize(int32_t itemId) {
    GetNode().SetActive(true);
    VtUtil::SetActive(m_ItemRootObj.Get(), true);
    VtUtil::SetActive(m_RareEffect.Get(), false);
    VtUtil::SetActive(m_SuperRareEffect.Get(), false);
    if (m_item) m_item->SetItem(itemId, m_ParentClippingRc.Get());
}

void VtUILayoutLBResult::DespawnObject() {
    if (m_item) m_item->EmptySlot();
    for (const Ref<Node>& part : {m_RareEffect, m_SuperRareEffect, m_PriceRootObj, m_AmountRootObj})
        VtUtil::SetActive(part.Get(), false);
    GetNode().SetActive(false);
}

void VtUILayoutLBResult::OnButton_ShowResultInfo() {
    if (!m_dbcGoods) return;
    // Money is recognised by the reward type that belongs to the item id, and gets a tooltip
    // instead of the window.
    if (IsMoney(VtUtil::GetRewardTypeByItemID(m_dbcGoods->ItemId))) return OnButton_ShowItemName();
    if (VtUIWindowItemInfo* window = VtUIMode::WindowItemInfo())
        window->SetShowItemInfo({.Item_ID = m_dbcGoods->ItemId,
                                 .Item_State = m_bSoldOut ? eItemState::IsSoldOut_LuckyBox : eItemState::None});
}

void VtUILayoutLBResult::OnButton_ShowItemName() {
    const Row<DBC_ItemData> item = m_dbcGoods ? DBC_ItemData::GetData(m_dbcGoods->ItemId, true) : nullptr;
    // The tooltip is placed at the icon's node, so without an icon there is nowhere to show it.
    if (!item || !m_item || !m_item->Icon) return;
    if (VtUIWindowTooltipString* tooltip = VtUIMode::WindowTooltipString())
        tooltip->ShowTooltip(item->GetName(), m_item->Icon->GetNode(), Pivot::Center, true, false);
}

void VtUILayoutLBResult::OnButton_ShowMPointChangePopup() {
    const CDUser* player = CDUser::Mine();
    if (!player || !m_dbcGoods) return;
    // Having exactly the price is enough: at a price of 300, a player with 299 points gets the
    // notice and one with 300 gets the popup.
    if (player->Profile->MPoint() < m_MPoint)
        VtString::Notice(VtString::Get(Ref_MessageBox::LuckyBox_MpointUse_PointShortage));
    else if (VtUIWindowLuckyBoxMPointChange* popup = VtUIMode::WindowLuckyBoxMPointChange())
        popup->ShowMPointChange(m_dbcGoods, m_MPoint);
}
