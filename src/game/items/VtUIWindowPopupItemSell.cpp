/*
 * Keeps the slider, the count in the shared CDPopupItemSell and the total price in step while the
 * player chooses how much to sell. The popup opens at one unit. Dragging the slider copies its
 * count into the context, while the plus and minus buttons compute a count and move the slider to
 * it. The forms of ShowItemSellWindow that take a key or a sell type bind it into a plain callback
 * and lead into the main one.
 */
#include "game/items/VtUIWindowPopupItemSell.h"

#include "core/settings/Constants.h"
#include "data/rules/ItemGrade.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/edit/CDEditMode.h"
#include "game/hud/RewardFlight.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PriceType.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/player.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/SliderCount.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDPopupItemSell, Context, OBSERVED(ItemCount), OBSERVED(ItemMaxCount), OBSERVED(PriceValue),
         OBSERVED(IsEnableAddCountButton), OBSERVED(IsEnableMinusCountButton))
DESCRIBE(VtUIWindowPopupItemSell, VtUIWindow, FIELD(m_BaseItemInfo), FIELD(m_ItemObjectHandler), FIELD(m_CountSlider),
         FIELD(m_SliderWidget), FIELD(m_QuestionLabel), FIELD(m_PriceTypeIconSprite))
HANDLERS(VtUIWindowPopupItemSell, HANDLER(OnCharge_ItemCount), HANDLER(OnButton_AddCountValue),
         HANDLER(OnButton_MinusCountValue), HANDLER(OnButton_ItemSell))

void CDPopupItemSell::SetItemSellWindow(int32_t maxCount, int32_t unitPrice) {
    // The unit price and the maximum must be set before UpdatePrice reads them. With a maximum of
    // 5 and a price of 20, the popup starts at a total of 20, with only the plus button enabled.
    ItemPrice = unitPrice;
    SetItemMaxCount(maxCount);
    UpdatePrice(1);
}

void CDPopupItemSell::UpdatePrice(int32_t count) {
    SetItemCount(count);
    // Widened before multiplying: 100000 units at 30000 make 3000000000, which doesn't fit into
    // int32_t.
    SetPriceValue(int64_t(count) * ItemPrice);
    // The buttons switch off at the ends of the range. With a maximum of 1, both are off.
    SetIsEnableAddCountButton(count < ItemMaxCount());
    SetIsEnableMinusCountButton(count > 1);
}

void VtUIWindowPopupItemSell::ShowItemSellWindow(_OnButtonSell onSell, int32_t itemId, int32_t count) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    const Row<DBC_PriceType> currency = item ? DBC_PriceType::GetData(item->SellPriceType, true) : nullptr;
    // Covers an unknown item too, since `currency` is null then. Nothing has been changed yet, so
    // the popup keeps its state.
    if (!currency) return;
    m_dbcItemData = item;
    // `onSell` is moved from here on, so the test for a callback below has to read the member.
    onButtonSell = std::move(onSell);

    MoveSlider(m_CountSlider.Get(), 1, 1, count);
    VtUtil::SetActive(m_SliderWidget.Get(), count > 1);
    // If there is a callback, or the field is being edited, the sale is only made when the player saves the changes.
    // Until then, the player can undo it.
    const bool isFinal = !onButtonSell && CDEditMode::Get()->CurrentEditKind() != CDEditMode::eKind::FieldEdit;
    VtUtil::SetLabelText(m_QuestionLabel.Get(), isFinal ? VtString::Get(Ref_UIString::Dsc_Item_Sell_Single)
                                                        : VtString::Get(Ref_MessageBox::Item_Sell_Ask));
    VtUtil::SetAtlasSprite(m_PriceTypeIconSprite.Get(), currency->AtlasType, currency->SmallIcon);
    SetItemInfo(ItemTexts::FindReformData(itemId));
    // Comes after the slider is set up, so the context ends at one unit with the new price even if
    // moving the slider has called OnCharge_ItemCount.
    CDPopupItemSell::Get()->SetItemSellWindow(count, GradedSellPrice(item->SellPriceValue, itemId));
    SetContext(CDPopupItemSell::Get());
    ShowWindow();
    EventExecuteUpdateInfo();
}

void VtUIWindowPopupItemSell::ShowItemSellWindow(_OnButtonSellByKey onSell, int64_t itemKey, int32_t itemId,
                                                 int32_t count) {
    // A null callback is passed on as null. A wrapper around it would count as a callback, so the
    // question would change and SellSubject would not be reached.
    ShowItemSellWindow(onSell ? _OnButtonSell([=] { onSell(itemKey); }) : nullptr, itemId, count);
}

void VtUIWindowPopupItemSell::ShowItemSellWindow(_OnButtonSellByType onSell, SELL_TYPE sellType, int32_t itemId,
                                                 int32_t count) {
    ShowItemSellWindow(onSell ? _OnButtonSell([=] { onSell(sellType); }) : nullptr, itemId, count);
}

void VtUIWindowPopupItemSell::SetItemInfo(Row<DBC_ReformItemData> reformData) {
    if (!m_BaseItemInfo) return;
    // Reads m_dbcItemData, so ShowItemSellWindow has to store the row before it calls this method.
    m_BaseItemInfo->SetItemSlot(m_dbcItemData, 1, {.reformData = reformData});
    m_BaseItemInfo->ShowObject(m_ItemObjectHandler.Get(), m_dbcItemData, nullptr);
}

void VtUIWindowPopupItemSell::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // Decided anew at each showing, so the thumb can be dragged again once IsStartTutorial is
    // cleared. The plus and minus buttons aren't affected.
    if (Collider* thumb = m_CountSlider && m_CountSlider->thumb ? m_CountSlider->thumb->Get<Collider>() : nullptr)
        thumb->SetEnabled(!Constants::IsStartTutorial);
}

void VtUIWindowPopupItemSell::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    onButtonSell = nullptr;
}

int32_t VtUIWindowPopupItemSell::GetCurrentSellCount() const { return ReadSlider(m_CountSlider.Get()); }

void VtUIWindowPopupItemSell::OnCharge_ItemCount() { CDPopupItemSell::Get()->UpdatePrice(GetCurrentSellCount()); }

void VtUIWindowPopupItemSell::StepCount(int32_t step) {
    CDPopupItemSell& sale = *CDPopupItemSell::Get();
    // Also protects the clamp below, whose lower bound of 1 must not exceed the maximum.
    if (!m_CountSlider || sale.ItemMaxCount() <= 1) return;
    // The sum is made in 64 bits so that it can't overflow. With a maximum of 5, a step up from 5
    // gives 6 and is clamped to 5, and a step down from 1 stays at 1.
    const int32_t count = int32_t(std::clamp<int64_t>(int64_t(sale.ItemCount()) + step, 1, sale.ItemMaxCount()));
    MoveSlider(m_CountSlider.Get(), count, 1, sale.ItemMaxCount());
    // Updates the context directly, so the price doesn't depend on the slider reporting its move.
    sale.UpdatePrice(count);
}

void VtUIWindowPopupItemSell::OnButton_ItemSell() {
    // Must come before the callback test. OnHideBefore has emptied onButtonSell by then, so a late
    // tap would fall through to SellSubject.
    if (!IsShowState()) return;  // a second tap, while the popup closes
    if (onButtonSell) return onButtonSell();
    if (const VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo())
        info->SellSubject(CDPopupItemSell::Get()->ItemCount());
}

void VtUIWindowPopupItemSell::DisplayResultObj(RewardFlight proceeds) const {
    // Starts at the currency icon, or at the window's own node if the layout has no icon.
    proceeds.Fly((m_PriceTypeIconSprite ? m_PriceTypeIconSprite->GetNode() : GetNode()).GetPosition());
}
