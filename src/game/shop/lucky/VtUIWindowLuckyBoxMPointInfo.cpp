/*
 * Keeps the lucky box whose goods are listed and shares it through luckyBoxData with the window
 * that makes the exchange. ShowMPointInfo must store the box before ShowWindow, since OnShowAfter
 * fills the scroll view from it. Hiding clears the list but keeps the box.
 */
#include "game/shop/lucky/VtUIWindowLuckyBoxMPointInfo.h"

#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/lucky/VtUILayoutLuckyBoxItemSlot.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowLuckyBoxMPointInfo, VtUIWindow, FIELD(m_itemScrollView), FIELD(m_luckyBoxNameLabel),
         FIELD(m_userMPointLabel))

void VtUIWindowLuckyBoxMPointInfo::ShowMPointInfo(LuckyBoxPtr box) {
    if (!box || !CDUser::Mine()) return;
    // From here on, only m_luckyBoxData may be used, because the move leaves `box` empty.
    m_luckyBoxData = std::move(box);
    VtUtil::SetLabelText(m_luckyBoxNameLabel.Get(), m_luckyBoxData->title());
    VtUtil::SetLabelText(m_userMPointLabel.Get(), VtUtil::GetComma(CDUser::Mine()->Profile->MPoint()));
    ShowWindow();
}

void VtUIWindowLuckyBoxMPointInfo::OnShowAfter() {
    VtUILayoutLuckyBoxItemSlot::ShowGoods(m_itemScrollView.Get(), m_luckyBoxData);
}

void VtUIWindowLuckyBoxMPointInfo::OnHideAfter() { m_itemScrollView->ClearLayout(); }
