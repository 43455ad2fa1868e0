/*
 * Runs the placing of shop goods on the field, from the first copy to purchase or cancel.
 * ShowCircleUI opens the edit session, has the bottom bar place the first copies, and then sets up
 * the buttons and hides what would be in the way. While IsShopEdit is true, OnUpdateUI keeps the
 * ring on the held object and decides whether buying is allowed. A purchase goes from
 * OnButton_Purchase through the payment dialog to OnPurchaseProcess. HideCircleUI undoes the edit
 * session, and EndPlacing also restores the rest of the field.
 */
#include "game/shop/placing/VtUIWindowShopEditCircle.h"

#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Touch.h"
#include "game/dress/FieldAvatars.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeField.h"
#include "game/edit/EditAreaCtrl.h"
#include "game/edit/EditRing.h"
#include "game/edit/VtUIWindowRoomEditDecoPenalty.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/objects/HeldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/setting/QueueSettingField.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/goods/VtUIShopSlotInfo.h"
#include "game/shop/placing/CDShopEditBottom.h"
#include "game/shop/placing/VtUIWindowShopEditBottom.h"
#include "game/shop/VtUIWindowShop.h"
#include "game/shop/VtUtilPrice.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/net/shop.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowShopEditCircle, VtUIWindow, FIELD(Ring), FIELD(FlipButton), FIELD(InfoButton), FIELD(ConfirmButton),
         FIELD(CancelButton))
HANDLERS(VtUIWindowShopEditCircle, HANDLER(OnButton_ShowItemInfo), HANDLER(OnButton_Flip), HANDLER(OnButton_Cancel),
         HANDLER(OnButton_Purchase))

namespace {

void LockWanderingWhilePlacing(bool isLocked) {
    if (ObjectManager::instance) ObjectManager::instance->SetWanderingLock(eVtWanderingLock::ShopEdit, isLocked);
}

// Reaching the maximum already counts: with a maximum of 30, a rate of 30 returns true and 29
// returns false. Without a user the result is false, so the purchase isn't held back.
bool IsCheckDecoPenaltyRateMax() {
    const CDUser* me = CDUser::Mine();
    return me && me->Profile->DecoPenaltyRate() >= me->Profile->DecoPenaltyRateMax();
}

}  // namespace

void VtUIWindowShopEditCircle::ShowCircleUI(Row<DBC_ShopGoods> goods, Goods_BuyPlaceType buyPlace,
                                            bool isFirstSetting) {
    const CDUser* me = CDUser::Mine();
    VtUIWindowShopEditBottom* bar = VtUIMode::WindowShopEditBottom();
    // A placing that is already running is left alone. To place again after a purchase, IsShopEdit
    // must first have been reset by HideCircleUI.
    if (!goods || !me || !bar || IsShopEdit) return;
    CDEditMode::Get()->Init(*me, CDEditMode::eKind::ShopEdit);
    ShopGoodsData = goods;
    BuyPlaceType = buyPlace;
    // Has to be set before SetShopEditBottom is called. If that fails, HideCircleUI has to undo
    // the Init above, and it does nothing while IsShopEdit is false.
    IsShopEdit = true;
    // On the first setting, the mode Shop_Edit hasn't been begun by this method yet, so undoing
    // the edit session is enough. After a purchase the mode is still open, and OnButton_Cancel
    // closes it too.
    if (!bar->SetShopEditBottom(goods, isFirstSetting)) return isFirstSetting ? HideCircleUI() : OnButton_Cancel();

    // During the tutorial, all buttons start disabled. The tutorial then enables the button that the player should tap.
    for (const Ref<Button>& button : {FlipButton, InfoButton, ConfirmButton, CancelButton})
        VtUtil::SetEnable(button.Get(), !Constants::IsStartTutorial);
    // Goods that hang on a wall can't be flipped. This comes after the loop, which would otherwise
    // enable the button again.
    if (const VtPlacementObject* held = HeldObject(); held && held->ObjectKind == eVtFieldObjectKind::Furniture_Wall)
        VtUtil::SetEnable(FlipButton.Get(), false);
    ShowFieldAvatars(false);
    VtUIPanelFieldBalloon::ShowOverlay(false);  // it would cover what is being placed
    LockWanderingWhilePlacing(true);
    // When the placing goes on after a purchase, the mode is already current and must not be begun
    // a second time.
    if (VtUIMode::Current() != eVtUIMode::Shop_Edit) VtUIMode::Begin(eVtUIMode::Shop_Edit, VtUIMode::useWindowTask);
}

void VtUIWindowShopEditCircle::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    // A placing can outlast the hiding of this window (see OnHideAfter), so the characters are
    // hidden again when the window returns.
    if (IsShopEdit) ShowFieldAvatars(false);
}

void VtUIWindowShopEditCircle::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (!IsShopEdit) return;
    // Puts the ring in place at once, without waiting for the next OnUpdateUI.
    Follow();
    if (VtUIWindowRoomEditDecoPenalty* guide = VtUIMode::WindowRoomEditDecoPenalty()) guide->ShowTalk(false);
}

void VtUIWindowShopEditCircle::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (!IsShopEdit || !HeldObject()) return;
    Follow();
    const bool isBlocked = EditAreaCtrl::instance && EditAreaCtrl::instance->isItemOnImpossible;
    // During the tutorial, the tutorial itself enables this button, except in the step BUY_FARM.
    const VtTutorialManager* tutorial = VtTutorialManager::Running();
    // Checked again on each update, because both the tile under the object and the penalty rate
    // can change while the player is placing.
    if (!tutorial || tutorial->CurrentCompleteType == TCompleteType::BUY_FARM)
        VtUtil::SetEnable(ConfirmButton.Get(), !isBlocked && !IsCheckDecoPenaltyRateMax());
}

// Moves the ring to the object. The whole ring stays on the screen and above the bottom bar, so that every button can
// be tapped.
void VtUIWindowShopEditCircle::Follow() {
    if (!Ring || !ObjectManager::instance) return;
    // The order matters, since each step corrects the position left by the one before. Lifting
    // comes last, so the bar's edge has the final say on the height.
    ObjectManager::instance->MoveCircleUI(*Ring);
    SetRestrictInCamera(*Ring, false);
    const VtUIWindowShopEditBottom* bar = VtUIMode::WindowShopEditBottom();
    constexpr float BarTop = 80;  // the bar's upper edge, measured from the middle of m_ShopSlotInfo
    if (bar && bar->m_ShopSlotInfo) LiftAbovePanel(*Ring, bar->m_ShopSlotInfo->GetNode(), BarTop);
}

void VtUIWindowShopEditCircle::OnButton_ShowItemInfo() {
    const VtPlacementObject* held = HeldObject();
    if (VtUIWindowItemInfo* info = held ? VtUIMode::WindowItemInfo().Get() : nullptr)
        info->ShowItemInfo(CDEditMode::Get()->EditField->GetFieldObjectByClientKey(held->FieldObject_ClientKey()),
                           true);
}

void VtUIWindowShopEditCircle::OnButton_Flip() {
    if (ObjectManager::instance) ObjectManager::instance->FlipAttatchObject();
}

void VtUIWindowShopEditCircle::OnButton_Cancel() {
    // Resets IsShopEdit before the mode ends. When the window is then hidden, OnHideAfter sees
    // that the placing is over and calls EndPlacing, even if the current mode is Shop_Cash.
    HideCircleUI();
    if (VtUIWindowShop* shop = VtUIMode::WindowShop()) shop->IsUpdateTab = false;
    VtUIMode::End(eVtUIMode::Shop_Edit, VtUIMode::useWindowTask);
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::Field);
}

// The server rounds the price of each copy, and then adds up the rounded prices. This function does the same.
void VtUIWindowShopEditCircle::OnButton_Purchase() {
    if (Touch::Current().isSecond) return;  // the second tap of a double tap would buy one more
    const int32_t count = CDShopEditBottom::Get()->GetContinuousBuyGoodsCount();
    if (!IsShopEdit || count == 0) return;
    // Asks for the price of a single copy and multiplies it. For example, if 10.6 is rounded to
    // 11, three copies cost 33, whereas rounding the sum of 31.8 would give 32. The product is
    // computed in 64 bits so that a high price times many copies doesn't overflow. Without a
    // price, nothing is bought.
    if (const std::optional<int32_t> price = VtRequest::GetTotalPriceByItemBuy(ShopGoodsData->ShopID, 0, 1))
        VtUtil::ConfirmPayment(DBC_ItemData::GetData(ShopGoodsData->ItemId, true)->BuyPriceType,
                               int64_t(*price) * count, {this, &VtUIWindowShopEditCircle::OnPurchaseProcess});
}

void VtUIWindowShopEditCircle::OnPurchaseProcess() {
    // The payment dialog lies between the tap and this call, so the state is checked anew. If the
    // position can't be saved, no request is sent.
    if (!IsShopEdit || !ObjectManager::instance || !ObjectManager::instance->SaveEditPosition(false)) return;
    const List<ContinuousBuyGoods> copies = CDShopEditBottom::Get()->GetContinuousBuyGoods(*ShopGoodsData);
    if (copies.empty() || !VtTask::Request(VtRequest::_Continuorus_Buy_Goods(ShopGoodsData, copies))) return;

    VtTutorialManager* tutorial = VtTutorialManager::Running();
    // The tutorial's farm data changes only after Request has returned true, and only for the farm
    // item.
    if (!tutorial || ShopGoodsData->ItemId != Constants::Farm_Id) return;
    tutorial->BuyFarmCount += int32_t(copies.size());
    if (const VtPlacementObject* held = HeldObject()) tutorial->Field_FarmCoords.push_back(held->MyCoord());
}

void VtUIWindowShopEditCircle::HideCircleUI() {
    // Several paths lead here, sometimes twice for one placing. This check makes the second call
    // harmless, so that the edit session isn't ended twice.
    if (!IsShopEdit) return;
    if (ObjectManager* objects = ObjectManager::instance.Get()) {
        objects->EditCancel();
        objects->AllEditComplete();
    }
    IsShopEdit = false;
    LockWanderingWhilePlacing(false);
    CDShopEditBottom::Get()->ClearAllBuyItem();
    CDEditMode::Get()->End(CDEditMode::eKind::ShopEdit);
}

void VtUIWindowShopEditCircle::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    CloseWindow(VtUIMode::WindowRoomEditDecoPenalty().IfShown());
    // If the player is buying currency for the goods, the unpaid copies stay on the field.
    if (VtUIMode::Current() != eVtUIMode::Shop_Cash || !IsShopEdit) EndPlacing();
}

void VtUIWindowShopEditCircle::EndPlacing() {
    // Does nothing if OnButton_Cancel has already ended the placing. The steps below don't depend
    // on IsShopEdit and run in either case.
    HideCircleUI();
    if (ObjectManager::instance) ObjectManager::instance->HideGuides();
    ShowFieldAvatars(true);
    VtUIPanelFieldBalloon::ShowOverlay(true);
    // Sets up the field again to show crops that have ripened meanwhile.
    if (const std::shared_ptr<CDField> field = MyField()) QueueSettingField(field, nullptr, nullptr);
}
