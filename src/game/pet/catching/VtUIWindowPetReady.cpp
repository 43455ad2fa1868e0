/*
 * Begins the catching mode and turns a drag of food from the list into a request to the server.
 * OnLayoutEvent remembers the dragged item, OnSlotDragging selects the food once the pointer is
 * over the food place, and PutFood sends it when the drag ends or OnUpdateUI finds that the time
 * is up. m_selectFoodItemId ties these steps together: it is 0 until food has touched the ground,
 * and PutFood clears it, so a selection is sent once at most.
 */
#include "game/pet/catching/VtUIWindowPetReady.h"

#include "core/scene/VtCamera.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/DragItem.h"
#include "engine/ui/Label.h"
#include "game/farm/CDFarmData.h"
#include "game/farm/VtUIWindowFarmingInfo.h"
#include "game/pet/catching/VtUIWindowPetAction.h"
#include "game/pet/catching/VtUIWindowPetTamBg.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/player/Me.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowPetReady, VtUIWindow, FIELD(m_petFeedLayoutScroll), FIELD(m_feedScrollViewWidget),
         FIELD(m_feednoneWidget), FIELD(m_shopButton), FIELD(m_shopLabel))
HANDLERS(VtUIWindowPetReady, HANDLER(OnButton_Shop))

namespace {

constexpr float MOST_SECONDS_ON_THE_GROUND = 5;

bool IsPointerOverFoodPlace(const VtUIWindowPetTamBg& scene) {
    // Looks at all hits under the pointer, not just the nearest, so other colliders in front of
    // the food place don't hide it. Without a camera the answer is no.
    const Camera* camera = VtCamera::mHudCamera.Get();
    return camera && std::ranges::any_of(Physics::CastAllFlat(camera->ScreenRay(Touch::LastPosition())),
                                         [&](const Physics::Hit& hit) {
                                             return hit.collider && scene.EqualFoodPosition(&hit.collider->GetNode());
                                         });
}

}  // namespace

void VtUIWindowPetReady::ShowPetReady() {
    VtUIMode::Begin(eVtUIMode::Pet_Taming, VtUIMode::useWindowTask);
    ShowWindow(VtUIMode::WindowPetTamBg());
    ShowWindow();
}

void VtUIWindowPetReady::UpdateSlotInfo() {
    std::vector<std::shared_ptr<ItemSlotData>> rows;
    for (const Row<DBC_ItemData> food : GetPetFoods(ePetFoodUse::OnlyCatch))
        rows.push_back(std::make_shared<ItemSlotData>(
            food, ItemSlotData::OnDragging(this, &VtUIWindowPetReady::OnSlotDragging), eVtIndicatorOption::None));
    VtUtil::SetActive(m_feedScrollViewWidget.Get(), !rows.empty());
    VtUtil::SetActive(m_feednoneWidget.Get(), rows.empty());
    if (rows.empty()) UpdateShopButton();
    if (m_petFeedLayoutScroll) m_petFeedLayoutScroll->AutoSettingLayout(true, int(rows.size()), rows);
}

// Disables the shop button until the player's level unlocks the food for catching pets. New players may open this
// window before that level.
void VtUIWindowPetReady::UpdateShopButton() {
    const int32_t level = GetPetFoodsLevel(ePetFoodUse::OnlyCatch);
    // Reaching the level is enough: if the food needs level 12, the button works at 12, whereas at
    // 11 it is disabled and its label names level 12.
    const bool isOpen = MyLevel() >= level;
    VtUtil::SetEnable(m_shopButton.Get(), isOpen);
    VtUtil::SetLabelText(m_shopLabel.Get(), isOpen ? VtString::Get(Ref_UIString::Btn_Shortcut_Shop)
                                                   : VtString::Get(Ref_GameString::Shop_Limit_Level, level));
}

void VtUIWindowPetReady::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    if (m_petFeedLayoutScroll) m_petFeedLayoutScroll->onLayoutEvent = {this, &VtUIWindowPetReady::OnLayoutEvent};
}

void VtUIWindowPetReady::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    UpdateSlotInfo();
}

void VtUIWindowPetReady::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    m_selectFoodItemId = 0;
    // The catching window closes this one when it has finished appearing, but only if this one is
    // shown by then. This line covers the case where this window appears later.
    if (VtUIMode::WindowPetAction().IsShown()) CloseWindow();
}

void VtUIWindowPetReady::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (m_petFeedLayoutScroll) m_petFeedLayoutScroll->ClearLayout();
}

void VtUIWindowPetReady::OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem*, VtUILayoutDrawItem* drawItem) {
    // Handled before the cast, since the end of a drag must send the food whatever draw item comes
    // with it.
    if (layoutEvent == eVtLayoutEvent::DraggingEnd) return PutFood();
    const auto* slot = dynamic_cast<VtUILayoutPetFoodListSlot*>(drawItem);
    if (!slot) return;
    if (layoutEvent == eVtLayoutEvent::DraggingStart) m_currentDragDropItem = slot->Get<DragItem>();
    if (layoutEvent != eVtLayoutEvent::ClickDrawItem) return;
    const VtUIWindowPetTamBg* scene = VtUIMode::WindowPetTamBg();
    VtUIWindowFarmingDragGuide* guide = VtUIMode::WindowFarmingDragGuide();
    const ItemSlotData* row = slot->GetDrawData<ItemSlotData>();
    // A tap without a drag shows the player the way from the slot to the food place.
    if (scene && guide && row)
        guide->ShowItemDragGuide(row->itemData, slot->GetNode().GetPosition(), scene->GetFoodPosition());
}

void VtUIWindowPetReady::OnSlotDragging(VtUILayoutDrawItem&, const ItemSlotData& itemSlotData) {
    VtUIWindowPetTamBg* scene = VtUIMode::WindowPetTamBg().IfShown();
    // Only the first contact with the ground counts. Without the test for a selected food, further
    // calls in the same drag would restart the five seconds.
    if (m_selectFoodItemId > 0 || !itemSlotData.itemData || !scene || !IsPointerOverFoodPlace(*scene)) return;
    m_selectElapsedSeconds = 0;
    m_selectFoodItemId = itemSlotData.itemData->ItemId;
    // Shows one less at once, before any request is sent: with 3 owned, the slot drops to 2. The
    // real stock isn't touched here, and PutFood counts it afresh.
    const int32_t left = CountMine(m_selectFoodItemId, true) - 1;
    SetLayoutItemCount(m_selectFoodItemId, left);
    CDFarmData::Get()->SetGetItemHaveCount(left);
    scene->SetFoodSprite(m_selectFoodItemId);
}

void VtUIWindowPetReady::SetLayoutItemCount(int32_t itemId, int32_t count) {
    for (auto* slot : m_petFeedLayoutScroll->FindDrawItems<VtUILayoutPetFoodListSlot>(true, true))
        if (slot->FoodItemId() == itemId) slot->SetItemCount(count);
}

void VtUIWindowPetReady::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (m_selectFoodItemId == 0) return;
    m_selectElapsedSeconds += Clock::UnscaledFrameTime();
    if (m_selectElapsedSeconds <= MOST_SECONDS_ON_THE_GROUND) return;
    // The local copy is needed because StopDragging leads to PutFood, which clears the field.
    if (const Ref<DragItem> dragged = m_currentDragDropItem) dragged->StopDragging();
    PutFood();  // StopDragging calls PutFood, too, but only if the dragged item still exists
}

void VtUIWindowPetReady::PutFood() {
    m_currentDragDropItem = nullptr;
    // Takes the food and clears the selection in one step, before any return. A second call for
    // the same drag then finds 0 and sends nothing, and so does a drag that never reached the
    // ground.
    const int32_t foodId = std::exchange(m_selectFoodItemId, 0);
    if (foodId == 0 || !IsShowState()) return;
    VtRequest::_PutPetFood(foodId, CountMine(foodId, true));
    if (VtUIWindowPetTamBg* scene = VtUIMode::WindowPetTamBg().IfShown()) scene->PlaySearchDown();
}
