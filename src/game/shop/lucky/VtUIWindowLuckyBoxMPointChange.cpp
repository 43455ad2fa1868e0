/*
 * Holds one prize and its price while the player decides on the exchange. ShowMPointChange stores
 * both and fills the labels, then OnShowAfter puts the prize on display and OnHideAfter takes it
 * away. OnButton_Change takes the box from the list window and not from its own fields, so that
 * window must still hold the box to which the prize belongs.
 */
#include "game/shop/lucky/VtUIWindowLuckyBoxMPointChange.h"

#include "core/text/VtUtilText.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/items/rewards/VtUILayoutLBResult.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/lucky/VtUIWindowLuckyBoxMPointInfo.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/enums/Ref_GameString.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowLuckyBoxMPointChange, VtUIWindow, FIELD(m_LBResult), FIELD(m_userMPointLabel),
         FIELD(m_itemNameLabel), FIELD(m_itemChangeDescLabel))
HANDLERS(VtUIWindowLuckyBoxMPointChange, HANDLER(OnButton_Change))

void VtUIWindowLuckyBoxMPointChange::ShowMPointChange(Row<DBC_LBGoods> goods, int32_t mPoint) {
    const Row<DBC_ItemData> item = goods ? DBC_ItemData::GetData(goods->ItemId, true) : nullptr;
    // Checked before anything is stored, so a rejected call leaves the earlier prize, price and
    // labels as they were.
    if (!item || mPoint <= 0) return;
    m_dbcGoods = goods;
    m_MPoint = mPoint;
    VtUtil::SetLabelText(m_userMPointLabel.Get(), VtUtil::GetComma(mPoint));
    VtUtil::SetLabelText(m_itemNameLabel.Get(), item->GetName());
    VtUtil::SetLabelText(m_itemChangeDescLabel.Get(), VtString::Get(Ref_GameString::LuckyBox_ItemChange_Desc, mPoint));
    ShowWindow();
}

void VtUIWindowLuckyBoxMPointChange::OnShowAfter() { m_LBResult->SetLBResult(m_dbcGoods, nullptr); }

void VtUIWindowLuckyBoxMPointChange::OnHideAfter() { m_LBResult->DespawnObject(); }

void VtUIWindowLuckyBoxMPointChange::OnButton_Change() {
    const CDUser* me = CDUser::Mine();
    const VtUIWindowLuckyBoxMPointInfo* list = VtUIMode::WindowLuckyBoxMPointInfo();
    // Compares the points again, because the balance can change while the popup is open. A balance
    // equal to the price is enough: 300 points pay a price of 300, but 299 don't.
    if (!IsShowWindow() || !me || !list || !m_dbcGoods || me->Profile->MPoint() < m_MPoint) return;
    VtLuckyBoxMgr::Get()->ChangeMPointToItem(list->luckyBoxData(), *m_dbcGoods);
}
