/*
 * Runs the form in which the player sets the count and price of a request and pays for it.
 * ShowRequestReadyWindow stores the item in the shared CDRequestReady, and the other steps depend
 * on it being there. Item changes and count changes lead to new limits: UpdateUIByItemChange sets
 * the highest count, and SetPriceSlider fits the price range to count and gold. UpdatePriceInfo
 * derives the reward, the fee and the total, and OnButton_Request_Signup posts these terms after a
 * balance check and a confirmation.
 */
#include "game/quest/board/VtUIWindowRequestReady.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/rules/RequestTerms.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Label.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/ItemsChanged.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/board/VtRequestBoard.h"
#include "game/shop/market/RecentPrice.h"
#include "game/shop/VtUtilPrice.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/ClickSound.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDRequestReady, CDOffer, OBSERVED(CommissionValue), OBSERVED(AllPriceValue), OBSERVED(IsEnableRequestButton),
         OBSERVED(RecentRequestPriceText), OBSERVED(RecentRequestPrice))
DESCRIBE_EMPTY(VtUIWindowRequestReady, VtUIWindowOffer)
HANDLERS(VtUIWindowRequestReady, HANDLER(OnButton_SetRecentPrice), HANDLER(OnButton_ShowItemInfo),
         HANDLER(OnButton_Request_Signup))

static CDRequestReady& Form() { return *CDRequestReady::Get(); }

// Gives 0 while there is no player data, so a request that costs something stays disabled.
static int64_t MyGold() { return CDUser::Mine() ? CDUser::Mine()->Profile->Gold() : 0; }

// The total is what the player must own: 3 items at 200 gold give a reward of 600, and with a fee
// of 30 the total is 630, so 629 gold is not enough. The cast makes the product 64 bits wide,
// since 50,000 times 50,000 would not fit in 32 bits.
void CDRequestReady::UpdatePriceInfo() {
    if (!ItemData) return;
    SetRewardValue(int64_t(CountValue()) * PriceValue());
    SetCommissionValue(RequestTerms::GetFee(*ItemData, CountValue(), PriceValue()));
    SetAllPriceValue(RewardValue() + CommissionValue());
    SetIsEnableRequestButton(MyGold() >= AllPriceValue());
}

// Keeps the number and its displayed text in step, so set the price through here rather than
// through the property.
void CDRequestReady::SetRecentRequestPrice(const int32_t& value) {
    RecentRequestPriceProperty.Set(value);
    SetRecentRequestPriceText(GetRecentPriceText(value));
}

void VtUIWindowRequestReady::OnAwakeUI() {
    VtUIWindowOffer::OnAwakeUI();
    // Listens in the Request_Select mode, because this form opens on top of the item selection.
    ListenToItems(eVtUIMode::Request_Select, {this, &VtUIWindowRequestReady::UpdateUIByItemChange});
}

void VtUIWindowRequestReady::ShowRequestReadyWindow(Row<DBC_ItemData> ItemData) {
    const CDUser* me = CDUser::Mine();
    if (!ItemData || !me) return;
    const int32_t limit = me->GetItemLimitCount(ItemData->LimitCntLevelArray, ItemData->LimitCntArray);
    // Tests for room for one more item, since a request for an item the player cannot hold would
    // be pointless.
    if (!me->IsEnoughLimitCount(ItemData->ItemId, 1)) {
        VtString::MsgBox(Ref_MessageBox::Request_Failed_Possession_Limit, {}, limit);
        return;
    }
    if (VtTutorialManager* tutorials = VtTutorialManager::GET()) tutorials->CheckTutorial_OpenUI("Request_Ready");
    CDRequestReady& form = Form();
    // Has to precede UpdateUIByItemChange, which returns early without an item. That call in turn
    // precedes SetCount below, so the starting count meets the new item's maximum and not the
    // previous one's.
    form.ItemData = ItemData;
    VtUtil::SetItemInfo(m_ItemObjectHandler.Get(), m_BaseItemInfo.Get(), ItemData);
    VtUtil::SetLabelText(m_ItemCountLabel.Get(), me->GetItemCountText(ItemData, 0));
    UpdateUIByItemChange();
    form.SetPriceValue(0);                                        // clears the previous item's price
    SetCount(VtServerConstants::Get().REQUEST_MY_LIMIT_COUNT());  // the window starts with this item count
    OnButton_PriceChangeUnit_One();
    SetContext(CDRequestReady::Get());
    ShowWindow();
    EventExecuteUpdateInfo();
    RequestRecentRequestSaleSummary();
}

void VtUIWindowRequestReady::UpdateUIByItemChange() {
    CDRequestReady& form = Form();
    const CDUser* me = CDUser::Mine();
    if (!form.ItemData || !me) return;
    const DBC_ItemData& item = *form.ItemData;
    const int32_t held = me->GetItemCurrentCount(item.ItemId), most = VtServerConstants::Get().REQUEST_MAX_COUNT();
    const int32_t limit = me->GetItemLimitCount(item.LimitCntLevelArray, item.LimitCntArray);
    form.SetHaveItemCount(ItemTexts::GetShortCount(me->GetItemCurrentCount(item.ItemId, true)));
    // A limited item allows what still fits, up to the general maximum. With a limit of 50, 47
    // held and a maximum of 10, the result is 3; with 20 held it is 10.
    form.SetCountMaxValue(item.IsLimit ? std::min(limit - held, most) : most);
    // Sets the same count again, because the maximum may just have changed.
    SetCount(form.CountValue());
}

// Needs form.ItemData to be set. The current price is set again at the end, because the range
// around it may have moved.
void VtUIWindowRequestReady::SetPriceSlider() {
    CDRequestReady& form = Form();
    const RequestTerms::Range range = RequestTerms::GetPriceRange(*form.ItemData, form.CountValue(), MyGold());
    form.PriceMinValue = range.minimum;
    form.PriceMaxValue = range.maximum;
    SetPrice(form.PriceValue());
}

void VtUIWindowRequestReady::RequestRecentRequestSaleSummary() {
    // Clears the previous item's price before asking for the new one. Until an answer arrives, the
    // value stays 0, which OnButton_SetRecentPrice ignores.
    Form().SetRecentRequestPrice(0);
    if (Form().ItemData) VtTask::Request(VtRequest::_Get_RecentRequestSaleSummary(Form().ItemData->ItemId));
}

void VtUIWindowRequestReady::OnButton_SetRecentPrice() {
    if (Form().RecentRequestPrice() != 0) SetPrice(Form().RecentRequestPrice());
}

void VtUIWindowRequestReady::OnButton_ShowItemInfo() {
    VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo();
    const CDUser* me = CDUser::Mine();
    if (!Form().ItemData || !info || !me) return;
    const int32_t itemId = Form().ItemData->ItemId;
    info->SetShowItemInfo({.Item_ID = itemId, .Item_Count = me->GetItemCurrentCount(itemId, true, true)});
}

void VtUIWindowRequestReady::OnButton_Request_Signup() {
    const CDRequestReady& form = Form();
    if (!form.ItemData || !VtUtil::CheckBalance(Ref_PriceType::GOLD, form.AllPriceValue())) return;
    // Copies the terms when the question is asked, so a yes posts the count, price and fee that
    // the player agreed to, even if the form changes in the meantime.
    const auto post = [itemId = form.ItemData->ItemId, count = form.CountValue(), price = form.PriceValue(),
                       fee = form.CommissionValue()] {
        ClickSound::SayPaid();
        VtTask::Request(VtRequest::_Signup_Request(itemId, count, price, fee));
    };
    VtString::MsgBox(Ref_MessageBox::Request_Add_Ask, OnOkYes(this, post), form.AllPriceValue(),
                     VtUtil::GetPriceName(Ref_PriceType::GOLD));
}
