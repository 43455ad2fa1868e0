/*
 * Runs the form that offers one inventory entry for sale. ShowMarketReadyWindow fills the form,
 * opens the window and requests the recent price, which ShowRecentSalePrice later shows and, while
 * isPriceOpen is true, also enters. The entry, count and price are held in the shared
 * CDMarketReady, so the window with others' offers can read them after this one has closed.
 * OnButton_Market_Signup sends what the form holds at that moment.
 */
#include "game/shop/market/VtUIWindowMarketReady.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/rules/MarketPrices.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/CDInventory.h"
#include "game/items/ItemsChanged.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/shop/market/MarketSteps.h"
#include "game/shop/market/RecentPrice.h"
#include "game/shop/market/VtRequestMarket.h"
#include "game/shop/market/VtUIWindowMarketSearch.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eEtcDataType.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_GameString.h"
#include "net/VtNetConstants.h"
#include "net/VtUtilMoney.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDMarketReady, CDOffer, OBSERVED(RecentSalePriceText), OBSERVED(RecentSalePrice), OBSERVED(IsMarketSearchItem))
DESCRIBE(VtUIWindowMarketReady, VtUIWindowOffer, FIELD(m_CommisionRateMessageLabel), FIELD(m_CurrentSalePriceWidget))
HANDLERS(VtUIWindowMarketReady, HANDLER(OnButton_SetRecentPrice), HANDLER(OnButton_MarketSearch),
         HANDLER(OnButton_ShowItemInfo), HANDLER(OnButton_Market_Signup))

namespace {

CDMarketReady& Form() { return *CDMarketReady::Get(); }

}  // namespace

// Works out the total: 20 pieces at 150 give 3000. The count is widened before the multiplication,
// because 1000 pieces at 3,000,000 would no longer fit into 32 bits. Without an entry the total
// stays as it was.
void CDMarketReady::UpdatePriceInfo() {
    if (CurrentInventoryItem) SetRewardValue(int64_t(CountValue()) * PriceValue());
}

// Sets the number and its text together, so that the label can't show a price other than the one
// the button enters.
void CDMarketReady::SetRecentSalePrice(const int32_t& value) {
    RecentSalePriceProperty.Set(value);
    SetRecentSalePriceText(GetRecentPriceText(value));
}

// The item is set before the window opens, because OnShowAfter counts it by CurrentItemId and
// closes the window at 0. An entry without item data is refused here, and SetPriceSlider relies on
// that when it dereferences the data.
void VtUIWindowMarketReady::ShowMarketReadyWindow(std::shared_ptr<CDInventoryItem> entry) {
    if (!entry || !entry->ItemData()) return;
    SetItemInfo(entry);
    SetContext(CDMarketReady::Get());
    ShowWindow();
    EventExecuteUpdateInfo();
    RequestRecentMarketSaleSummary();
}

// Call this after ShowMarketReadyWindow, which resets the count and the price. Clearing
// isPriceOpen keeps a recent price that arrives later from replacing the one given here.
void VtUIWindowMarketReady::Choose(int32_t count, int32_t price) {
    SetCount(count);
    SetPrice(price);
    isPriceOpen = false;
}

void VtUIWindowMarketReady::SetItemInfo(const std::shared_ptr<CDInventoryItem>& entry) {
    CurrentItemId = entry->Item_ID;
    MarketSale::Of(*entry).ShowItem(m_BaseItemInfo.Get(), m_ItemObjectHandler.Get());
    VtUtil::SetLabelText(m_ItemCountLabel.Get(), std::to_string(entry->Item_Count()));
    // The form needs its entry before the sliders are set: SetPriceSlider takes the price range
    // from it, and UpdatePriceInfo skips the total while there is none.
    Form().CurrentInventoryItem = entry;
    Form().SetIsMarketSearchItem(true);
    SetCountSlider(entry->Item_Count());
    // A result of 0 means that the player has no earlier price for the item, so the recent price
    // may be entered when it arrives. With 500, the form starts with 500, the note about the last
    // price appears, and the recent price is only shown.
    const int32_t currentSalePrice = VtUtil::GetEtcCurrentPrice(eEtcDataType::MarketKeyword, CurrentItemId);
    SetPriceSlider(currentSalePrice);
    isPriceOpen = currentSalePrice == 0;
    SetActiveCurrentSalePriceWidget(currentSalePrice > 0);
    CheckSalesCount();
    OnButton_PriceChangeUnit_One();
}

// Sets the range of the count's slider. Clothes are sold one piece at a time.
void VtUIWindowMarketReady::SetCountSlider(int32_t owned) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(CurrentItemId, true);
    if (!item) return;
    // A stack size below Market_SignUp_MinCount is raised to that number.
    const int32_t limit =
        item->IsUnique ? 1 : std::max(VtUtil::GetItemMaxStack(item), VtNetConstants::Market_SignUp_MinCount);
    // The maximum stays at 1 even if the player owns none, so the range can't turn round. With a
    // limit of 99, owning 40 gives 1 to 40 and owning 250 gives 1 to 99. The limit must be at
    // least 1 for the clamp to be valid.
    Form().SetCountInfo(1, std::clamp(owned, 1, limit));
    // The count also returns to 1 when UpdateUIByItemChange sets the range again.
    SetCount(1);
}

void VtUIWindowMarketReady::SetPriceSlider(int32_t currentSalePrice) {
    const MarketPrices::Range range = MarketPrices::GetRange(*Form().CurrentInventoryItem->ItemData());
    Form().SetPriceInfo(range.minimum, range.minimum, range.maximum);
    SetPrice(currentSalePrice);
}

void VtUIWindowMarketReady::SetActiveCurrentSalePriceWidget(bool active) {
    VtUtil::SetActiveWithTweenPlayer(m_CurrentSalePriceWidget.Get(), active);
}

// Updates the shown number and returns it in full, since the text is shortened: OnShowAfter
// compares it with 0, and UpdateUIByItemChange uses it as the slider's new limit.
int32_t VtUIWindowMarketReady::CheckSalesCount() {
    const int32_t owned = CountMine(CurrentItemId, true);
    Form().SetHaveItemCount(ItemTexts::GetShortCount(owned));
    return owned;
}

void VtUIWindowMarketReady::RequestRecentMarketSaleSummary() {
    // Clears the price of the previous item, so that it can be neither shown nor entered while the
    // new one is on its way.
    Form().SetRecentSalePrice(0);
    if (CurrentItemId != 0) VtTask::Request(VtRequest::_Get_RecentMarketSaleSummary(CurrentItemId));
}

// Stores the price first, because OnButton_SetRecentPrice reads it from the form.
void VtUIWindowMarketReady::ShowRecentSalePrice(int32_t price) {
    Form().SetRecentSalePrice(price);
    if (isPriceOpen) OnButton_SetRecentPrice();
}

// After a change of price, a recent price that arrives late is only shown. The note about the last
// price goes, as it no longer describes the price in the form.
void VtUIWindowMarketReady::OnPriceChanged() {
    isPriceOpen = false;
    SetActiveCurrentSalePriceWidget(false);
}

void VtUIWindowMarketReady::UpdateUIByItemChange() {
    if (CurrentItemId != 0) SetCountSlider(CheckSalesCount());
}

void VtUIWindowMarketReady::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    ListenToItems(eVtUIMode::Market_Select, {this, &VtUIWindowMarketReady::UpdateUIByItemChange});
    const float percent = VtServerConstants::Get().MARKET_COMMISION_RATE() * 100;
    VtUtil::SetLabelText(m_CommisionRateMessageLabel.Get(),
                         VtString::Get(Ref_GameString::Market_Sell_Item_Adjust, percent));
}

void VtUIWindowMarketReady::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (CheckSalesCount() == 0) CloseWindow();  // the player has used up the item meanwhile, for example by crafting
}

void VtUIWindowMarketReady::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    SetActiveCurrentSalePriceWidget(false);
    VtUIWindowMarketSearch* offers = VtUIMode::WindowMarketSearch();
    // The flag is set when this window was opened from the offers. It is read and cleared in one
    // step, so the selection ends once for each such visit.
    if (offers && std::exchange(offers->IsMoveMarketReady, false)) MarketSteps::EndSelection();
}

void VtUIWindowMarketReady::OnButton_SetRecentPrice() {
    // While the recent price is unknown, the button leaves the entered price alone.
    if (Form().RecentSalePrice() != 0) SetPrice(Form().RecentSalePrice());
}

void VtUIWindowMarketReady::OnButton_MarketSearch() {
    // Starts from a minimum of 1, so that a higher number left from an earlier search doesn't
    // leave out small offers.
    CDMarketSearch::Get()->InitMinSearchCount(1);
    VtTask::Request(VtRequest::_Market_Product_Detail_Direct(CurrentItemId));
}

void VtUIWindowMarketReady::OnButton_ShowItemInfo() {
    VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo();
    const CDUser* player = CDUser::Mine();
    if (CurrentItemId == 0 || !info || !player) return;
    // A piece of clothing is passed as the entry itself, so that the info is about this very
    // piece. Other items are described by their ID and the number owned.
    if (const auto clothes = std::dynamic_pointer_cast<CDInventoryUniqItem>(Form().CurrentInventoryItem))
        info->ShowItemInfo(clothes, false);
    else
        info->SetShowItemInfo(
            {.Item_ID = CurrentItemId, .Item_Count = player->GetItemCurrentCount(CurrentItemId, true, true)});
}

void VtUIWindowMarketReady::OnButton_Market_Signup() {
    const CDMarketReady& form = Form();
    if (!IsShowState() || !form.CurrentInventoryItem) return;
    const MarketSale item = MarketSale::Of(*form.CurrentInventoryItem);
    // Clothes are sent with the key of the chosen piece, because two pieces can share an item ID.
    // Other items send 0 as the key.
    const auto* clothes = dynamic_cast<const CDInventoryUniqItem*>(form.CurrentInventoryItem.get());
    VtTask::Request(VtRequest::_Market_SignUp(item.ItemId, form.CountValue(), form.PriceValue(),
                                              clothes ? clothes->Item_UniqueKey : 0, item.SkinColorIdA,
                                              item.SkinColorIdB));
}
