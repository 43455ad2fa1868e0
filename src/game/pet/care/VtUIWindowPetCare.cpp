/*
 * Runs pet care in two forms that share one window and the data in CDPetCare: a mode on the field,
 * where food is dragged onto the equipped pet, and a popup, where a tap asks before feeding.
 * m_isShowPopupWindow tells them apart and must be set before Fill, which builds the food rows to
 * suit. On the field, the pet eats as soon as the food touches it, but the request goes out when
 * the drag ends, times out or the window hides. mGiveFoodItemId holds the food in between and is
 * cleared as it is sent, so one drag sends one request at most.
 */
#include "game/pet/care/VtUIWindowPetCare.h"

#include "core/scene/VtCamera.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "engine/ui/DragItem.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/farm/CDFarmData.h"
#include "game/farm/VtUIWindowFarmingInfo.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/effects/VtUIEffectHandler.h"
#include "game/pet/care/CDPetCare.h"
#include "game/pet/care/VtUIWindowPetPopupInfo.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/field/VtPetManager.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/pet/house/VtUIWindowPetProgress.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetDefaultAction.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowPetCare, VtUIWindow, FIELD(LayoutScroll), FIELD(m_SubState), FIELD(PetHolder), FIELD(m_shadowBG))
HANDLERS(VtUIWindowPetCare, HANDLER(OnButton_PetInfo), HANDLER(OnButton_DoDefaultAction),
         HANDLER(OnButton_PassPetFoodCoolTime), HANDLER(OnButton_Shop), HANDLER(OnButton_CloseUI))

namespace {

constexpr int32_t StrokeId = 1;      // stroking is the default action
constexpr float ReachOfPointer = 2;  // world units
constexpr float SecondsToPet = 0.4f;
constexpr float MostSecondsHeld = 5;  // how long a drag can go on after the food has touched the pet

std::shared_ptr<CDPet> GetEquipPet() { return CDUser::Mine() ? CDUser::Mine()->PetHouse->GetEquipPet() : nullptr; }

VtObjectChar* FindPetFigure() {
    const VtPetAICtrl* pet = VtPetManager::MyPetAICtrl.Get();
    return pet && pet->PetHandler ? pet->PetHandler->mCharObject.Get() : nullptr;
}

bool IsPointerOverPet() {
    const Camera* camera = VtCamera::FieldCamera.Get();
    const VtObjectChar* pet = FindPetFigure();
    if (!camera || !pet) return false;
    const Ray ray = camera->ScreenRay(Touch::LastPosition());
    // Tests each hit, not just the nearest, so an object in front of the pet doesn't block the
    // food.
    return std::ranges::any_of(Physics::CastAll(ray, 1e8f, Physics::AllLayers, ReachOfPointer),
                               [&](const Physics::Hit& hit) { return hit.collider->GetAbove<VtObjectChar>() == pet; });
}

}  // namespace

// Only resets the state and enters the mode. The rows are filled in OnShowAfter, once the window
// is shown.
void VtUIWindowPetCare::BeginMode() {
    mGiveFoodItemId = 0;
    m_isShowPopupWindow = false;
    if (VtPetAICtrl* pet = VtPetManager::MyPetAICtrl.Get()) pet->StopBoth();
    VtUIMode::Begin(eVtUIMode::Pet_Care, VtUIMode::useWindowTask);
}

void VtUIWindowPetCare::ShowPopupFromAirBalloon(const Pet& cdPet) {
    if (!cdPet) return;
    // Has to come before the fill: otherwise the rows could get drag handlers and the window would
    // look as it does on the field.
    m_isShowPopupWindow = true;
    ShowPetCareList(cdPet);
    ShowWindow();
}

void VtUIWindowPetCare::ShowWindowFromPetHouse(std::vector<Pet> cdPetList) {
    m_isShowPopupWindow = true;
    m_FeedingPetList = std::move(cdPetList);
    // Null stands for several pets. It switches CDPetCare to multi care, and a tap on food then
    // leads to AskToFeedAll.
    Fill(nullptr);
    ShowWindow();
}

void VtUIWindowPetCare::ShowPetCareList(const Pet& cdPet) { Fill(cdPet); }

// Rebuilds everything the window shows from the player's present food. The rows are made here and
// nowhere else; the later refreshes redraw the same rows.
void VtUIWindowPetCare::Fill(const Pet& cdPet) {
    CDPetCare& care = *CDPetCare::Get();
    care.InitPetData(cdPet, StrokeId);
    care.SetIsMultiPetCare(!cdPet);
    SetContext(CDPetCare::Get());
    if (PetHolder) PetHolder->SetContext(cdPet);

    mGiveFoodItemId = 0;
    mPetCareSlotDatas.clear();
    // Popup rows get no drag callback, so food can't be dragged out of the popup onto the field.
    const ItemSlotData::OnDragging drag =
        m_isShowPopupWindow ? nullptr : ItemSlotData::OnDragging(this, &VtUIWindowPetCare::OnSlotDragging);
    for (const Row<DBC_ItemData> food : GetPetFoods(ePetFoodUse::OnlyFood))
        mPetCareSlotDatas.push_back(std::make_shared<ItemSlotData>(food, drag, eVtIndicatorOption::None));
    care.SetIsEmptyFood(mPetCareSlotDatas.empty());
    care.SetIsShowPetActionIcon(!m_isShowPopupWindow);
    care.SetIsShowPetCareIcon(!m_isShowPopupWindow);
    VtUtil::SetActive(m_shadowBG.Get(), m_isShowPopupWindow);
    UpdateSubState();
    // Keeps the scroll position on the field only; a popup doesn't ask for it to be kept.
    UpdateLayoutScrollView(VtUIMode::Current() == eVtUIMode::Pet_Care);
}

void VtUIWindowPetCare::UpdateSubState() {
    if (m_SubState)
        m_SubState->SetState(CDPetCare::Get()->IsCoolTimeFood() ? eVtUISubState::Window_Hide
                                                                : eVtUISubState::Window_Show);
    EventExecuteUpdateInfo();
}

void VtUIWindowPetCare::UpdateLayoutScrollView(bool bShowPosSave) {
    if (!LayoutScroll) return;
    const auto items = LayoutScroll->AutoSettingLayout(bShowPosSave, int(mPetCareSlotDatas.size()), mPetCareSlotDatas);
    LayoutItemList.assign(items.begin(), items.end());
    LayoutScroll->RefreshScrollView(true);
    SettingIndicator();
}

void VtUIWindowPetCare::SettingIndicator() {
    // Takes the focus and clears it in one step, so a highlight is used for one fill only. It is
    // used up even if the pet can't eat yet and nothing is highlighted.
    const int32_t focusId = std::exchange(mFocusItemId, 0);
    if (focusId == 0 || CDPetCare::Get()->IsCoolTimeFood()) return;
    for (const auto& item : LayoutItemList) {
        // The option is written to the data of each row, including those scrolled out of view, and
        // also removes an older highlight. Only slots that are drawn need the refresh after the
        // loop.
        ItemSlotData& row = *item->GetDrawData<ItemSlotData>();
        const bool isFocus = row.itemData->ItemId == focusId;
        row.IndicatorOption = isFocus ? eVtIndicatorOption::DespawnByTouch : eVtIndicatorOption::None;
        if (isFocus) LayoutScroll->FocusLayoutRect(item.get(), eVtLayoutAlign::Left, 0);
    }
    for (Slot* slot : DrawnSlots()) slot->UpdateIndicator();
}

std::vector<VtUILayoutPetFoodListSlot*> VtUIWindowPetCare::DrawnSlots() const {
    if (!LayoutScroll) return {};
    return LayoutScroll->FindDrawItems<Slot>(true, true);
}

void VtUIWindowPetCare::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    if (LayoutScroll) LayoutScroll->onLayoutEvent = {this, &VtUIWindowPetCare::OnLayoutEvent};
}

void VtUIWindowPetCare::OnEnabled() {
    VtUIWindow::OnEnabled();
    // OnDisabled removes both handlers, so touches and zooming on the field reach the window only
    // while it is enabled.
    VtInputManager::OnInputEvent.AddOnce({this, &VtUIWindowPetCare::OnInputEvent});
    CameraCtrl::OnZoomEvent.AddOnce({this, &VtUIWindowPetCare::EndMode});
}

void VtUIWindowPetCare::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // The mode wins over a flag left by an earlier popup. Otherwise the field window would take
    // the popup's path here and skip the equipped pet.
    if (VtUIMode::Current() == eVtUIMode::Pet_Care) m_isShowPopupWindow = false;
    if (m_isShowPopupWindow) {
        // OnHideAfter leaves the popup's data in CDPetCare, so its pet is still known here. For
        // several pets it is null, which fills the window for several again.
        if (WindowReturn::IsNow()) Fill(CDPetCare::Get()->Pet());  // back from the shop, maybe with new food
        return;
    }
    const Pet pet = GetEquipPet();
    // Without an equipped pet there is nothing to care for on the field, so the mode ends at once.
    if (!pet) return EndMode();
    Fill(pet);
    // If the player returns from the shop, the camera may be elsewhere. Move it back to the pet.
    const Ref<VtPetAICtrl> onField = VtPetManager::MyPetAICtrl;
    if (WindowReturn::IsNow() && onField && CameraCtrl::instance)
        CameraCtrl::instance->MoveTweenToTarget(onField->GetNode(), SecondsToPet);
    VtUIPanelFieldBalloon::ShowOverlay(false);  // the balloons above objects would cover the pet
    ShowWindow(VtUIMode::WindowPetProgress());
}

void VtUIWindowPetCare::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    CDPetCare::Get()->UpdateTimeText();
    // The clock runs only after the food has touched the pet. A drag that hasn't reached the pet
    // can go on without limit.
    if (mGiveFoodItemId == 0) return;
    SelectElapsedSeconds += Clock::UnscaledFrameTime();
    if (SelectElapsedSeconds <= MostSecondsHeld) return;
    // Holds its own reference, because stopping the drag can lead to GiveDraggedFood, which clears
    // CurrentDragDropItem.
    if (const Ref<DragItem> dragged = CurrentDragDropItem) dragged->StopDragging();
    GiveDraggedFood();  // does nothing if StopDragging has already given the food
}

void VtUIWindowPetCare::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    // If the window closes in the middle of a drag, the pet may already have eaten. Sending the
    // request now keeps that food from being lost.
    if (!m_isShowPopupWindow) GiveDraggedFood();
    CloseWindow(VtUIMode::WindowPetProgress().IfShown());
}

void VtUIWindowPetCare::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (LayoutScroll) LayoutScroll->ClearLayout();
    LayoutItemList.clear();
    // The popup keeps its pet for a return from the shop, and it never hid the balloons, so it has
    // nothing to restore.
    if (m_isShowPopupWindow) return;
    CDPetCare::Get()->InitPetData(nullptr, StrokeId);
    VtUIPanelFieldBalloon::ShowOverlay(true);
}

void VtUIWindowPetCare::OnDisabled() {
    VtInputManager::OnInputEvent.Remove({this, &VtUIWindowPetCare::OnInputEvent});
    CameraCtrl::OnZoomEvent.Remove({this, &VtUIWindowPetCare::EndMode});
    VtUIWindow::OnDisabled();
}

void VtUIWindowPetCare::OnInputEvent(eVtInputEvent event, VtFieldDepthChecker* touched) {
    const bool isPress = event == eVtInputEvent::OnDown_Ground || event == eVtInputEvent::OnDown_FieldDepthChecker;
    // The null test matters when the pet has no figure on the field: without it, a press on empty
    // ground would equal the missing figure and count as a touch on the pet.
    if (isPress && (!touched || touched != FindPetFigure())) EndMode();
}

void VtUIWindowPetCare::EndMode() {
    // Zooming, presses and the close button can all lead here, also while another mode is current.
    // The test keeps them from ending a mode that isn't running.
    if (VtUIMode::Current() == eVtUIMode::Pet_Care) VtUIMode::End(eVtUIMode::Pet_Care, VtUIMode::useWindowTask);
}

void VtUIWindowPetCare::OnEndDefaultAction() {
    CDPetCare::Get()->UpdateTimeText();
    CDPetCare::Get()->UpdateGFPoint();
    EventExecuteUpdateInfo();
}

// The pet may be unable to eat now, so the sub state is read again. The list is laid out again at
// the same scroll position, without building new rows.
void VtUIWindowPetCare::OnEndGiveFood() {
    mGiveFoodItemId = 0;
    UpdateSubState();
    UpdateLayoutScrollView(true);
}

void VtUIWindowPetCare::OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem*, VtUILayoutDrawItem* drawItem) {
    // Handled before the slot is looked at, since food that the pet has eaten must be sent
    // whatever item the event carries.
    if (layoutEvent == eVtLayoutEvent::DraggingEnd) return GiveDraggedFood();
    const auto* slot = dynamic_cast<const Slot*>(drawItem);
    const ItemSlotData* row = slot ? slot->GetDrawData<ItemSlotData>() : nullptr;
    if (!row || !row->itemData) return;
    // Remembered so that OnUpdateUI can stop the drag when it lasts too long.
    if (layoutEvent == eVtLayoutEvent::DraggingStart) CurrentDragDropItem = slot->Get<DragItem>();
    if (layoutEvent == eVtLayoutEvent::ClickDrawItem) OnSlotClicked(*slot, *row->itemData);
}

// In the popup a tap feeds, after a question. On the field it feeds nothing and only shows how to
// drag, from the tapped slot to the pet.
void VtUIWindowPetCare::OnSlotClicked(const Slot& slot, const DBC_ItemData& food) {
    if (m_isShowPopupWindow) {
        const Pet pet = CDPetCare::Get()->Pet();
        return pet ? AskToFeed(pet, food) : AskToFeedAll(food);
    }
    VtUIWindowFarmingDragGuide* guide = VtUIMode::WindowFarmingDragGuide();
    if (const VtObjectChar* pet = guide ? FindPetFigure() : nullptr)
        guide->ShowItemDragGuide(&food, slot.GetNode().GetPosition(),
                                 VtCamera::FieldPos_To_UIPos(pet->GridCenterPosition(), true));
}

void VtUIWindowPetCare::AskToFeed(const Pet& pet, const DBC_ItemData& food) {
    // Runs when the player answers, so it holds ids instead of the food row, and counts the food
    // at that moment rather than when the question was asked.
    const auto feed = [petUid = pet->PetUid, foodId = food.ItemId] {
        VtTask::Request(VtRequest::_GiveFood(petUid, foodId, CountMine(foodId, true)));
    };
    VtString::MsgBox(Ref_MessageBox::Eat_Petfood_Confirm, OnOkYes(this, feed), pet->PetName(), food.GetName());
}

void VtUIWindowPetCare::AskToFeedAll(const DBC_ItemData& food) {
    const auto feed = [this, foodId = food.ItemId] {
        const int32_t owned = CountMine(foodId, true);
        // Each pet needs one piece. With 3 pets and 2 pieces, the player gets a notice and the
        // popup stays open; with 3 pieces, the request is sent and the popup closes.
        if (owned < std::ssize(m_FeedingPetList)) {
            VtString::Notice(VtString::Get(Ref_MessageBox::Request_Failed_Not_Enough));
            return;
        }
        VtTask::Request(VtRequest::_GiveFoods(m_FeedingPetList, foodId, owned));
        OnButton_CloseUI();
    };
    VtString::MsgBox(Ref_MessageBox::Pet_Multi_Feeding_Ask, OnOkYes(this, feed), food.GetName(),
                     int32_t(m_FeedingPetList.size()));
}

void VtUIWindowPetCare::OnSlotDragging(VtUILayoutDrawItem& drawItem, const ItemSlotData& row) {
    // Called repeatedly during a drag. Once the pet has eaten, mGiveFoodItemId isn't 0, and the
    // rest of the drag is ignored.
    if (mGiveFoodItemId != 0 || m_isShowPopupWindow || !row.itemData || !IsPointerOverPet()) return;
    SelectElapsedSeconds = 0;
    mGiveFoodItemId = row.itemData->ItemId;
    // The request hasn't been sent yet, so the piece just eaten is still in the count. A player
    // with 5 pieces sees 4.
    const int32_t left = CountMine(mGiveFoodItemId, true) - 1;
    for (Slot* slot : DrawnSlots())
        if (slot->FoodItemId() == mGiveFoodItemId) slot->SetItemCount(left);
    CDFarmData::Get()->SetGetItemHaveCount(left);
    // Needs no null test: IsPointerOverPet is true only if the pet's controller and figure exist.
    VtPetManager::MyPetAICtrl->GiveFoodAnimation();
    if (VtUIEffectHandler* effect = drawItem.Get<VtUIEffectHandler>()) effect->Effect_Spawn();
}

void VtUIWindowPetCare::GiveDraggedFood() {
    CurrentDragDropItem = nullptr;
    // Reads and clears the food in one step. The end of the drag, the time limit and hiding the
    // window can all call this for one drag, and only the first call finds a food to send.
    const int32_t foodId = std::exchange(mGiveFoodItemId, 0);
    const Pet pet = foodId != 0 ? GetEquipPet() : nullptr;
    if (pet) VtTask::Request(VtRequest::_GiveFood(pet->PetUid, foodId, CountMine(foodId, true)));
}

void VtUIWindowPetCare::OnButton_PetInfo() {
    const Pet pet = CDPetCare::Get()->Pet();
    if (VtUIWindowPetPopupInfo* info = pet ? VtUIMode::WindowPetPopupInfo().Get() : nullptr) info->SetInfo(pet);
}

void VtUIWindowPetCare::OnButton_DoDefaultAction() {
    const CDPetCare& care = *CDPetCare::Get();
    const Row<DBC_PetDefaultAction> stroke = care.PetDefaultAction();
    // The pet is null when the popup is open for several pets. A pet that was stroked too recently
    // is left alone, so neither the animation nor the request starts.
    if (!care.Pet() || care.Pet()->IsCoolTimeDefaultAct() || !stroke) return;
    if (VtPetAICtrl* onField = VtPetManager::MyPetAICtrl.Get()) onField->GiveFoodAnimation();
    VtTask::Request(VtRequest::_DoDefaultAction(care.Pet()->PetUid, stroke->PDAFoodId));
}

void VtUIWindowPetCare::OnButton_PassPetFoodCoolTime() {
    const Pet pet = CDPetCare::Get()->Pet();
    if (!pet) return;
    // Holds the pet itself, so it stays alive until the payment is answered, even if CDPetCare
    // shows another pet by then.
    const auto pass = [pet] { VtTask::Request(VtRequest::_PassPetFoodCoolTime(pet->PetUid)); };
    VtUtil::ConfirmPayment(Ref_PriceType::CASH, CDPetCare::Get()->ResetFoodCoolTimePrice(), {this, pass},
                           [pet] { return pet->IsCoolTimeFood(); });
}

void VtUIWindowPetCare::OnButton_CloseUI() {
    // The field window belongs to a mode, so closing it means ending that mode. The popup has no
    // mode of its own and just closes.
    if (!m_isShowPopupWindow) return EndMode();
    mGiveFoodItemId = 0;
    CloseWindow();
}
