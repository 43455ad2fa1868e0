/*
 * Shows one growing order and sells its immediate completion. ShoWFarmingInfo makes the order the
 * context of the layout, and OnUpdateUI keeps it current and closes the window when it is
 * complete. The button asks first, and OnImmediate checks everything again before it sends the
 * request.
 */
#include "game/farm/mine/VtUIWindowReserveFarmingProgress.h"

#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "game/farm/mine/VtUIPanelMineSlot.h"
#include "game/farm/VtRequestFarm.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/player/CDUser.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_FarmData.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowReserveFarmingProgress, VtUIWindow, FIELD(m_ampouleEffect))
HANDLERS(VtUIWindowReserveFarmingProgress, HANDLER(OnButton_Immediate))

void VtUIWindowReserveFarmingProgress::ShoWFarmingInfo(VtPlacementObject& placementObj,
                                                       const VtUIPanelMineSlot& mineSlot, const glm::vec3& position) {
    if (!placementObj.contextData || !mineSlot.farm() || !mineSlot.farm()->IsGrowing()) return;
    // Comes before the new object is stored, because hiding clears m_ownerObject.
    if (GetNode().IsActive()) ForceCloseWindow();
    m_ownerObject = &placementObj;
    m_currFarm = mineSlot.farm();
    // Brings the price up to date before the layout is bound to the order.
    m_currFarm->UpdatePassValue(true);
    SetContext(m_currFarm);
    VtUtil::SetActive(m_ampouleEffect.Get(), m_currFarm->IsAmpouleItem());
    // Moves the window to the slot but keeps its own depth.
    GetNode().SetPosition({position.x, position.y, GetNode().GetPosition().z});
    ShowWindow();
}

void VtUIWindowReserveFarmingProgress::OnEnabled() {
    VtUIWindow::OnEnabled();
    parts.ListenToTouches(true);
}

void VtUIWindowReserveFarmingProgress::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetRestrictInCamera(GetNode(), true);
}

void VtUIWindowReserveFarmingProgress::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (!m_ownerObject || !m_currFarm) return;
    m_currFarm->UpdatePassValue(false);
    if (m_currFarm->CurrentStatus() == CDFarm::eStatus::Complete && IsShowWindow()) CloseWindow();
}

void VtUIWindowReserveFarmingProgress::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    // Stops the updates and blocks OnImmediate. m_currFarm stays set until the next opening, so
    // currFarm alone doesn't show that the window is open.
    m_ownerObject = nullptr;
    parts.CloseQuestion();
}

void VtUIWindowReserveFarmingProgress::OnDisabled() {
    parts.ListenToTouches(false);
    VtUIWindow::OnDisabled();
}

void VtUIWindowReserveFarmingProgress::OnButton_Immediate() {
    parts.AskToFinish(m_currFarm.get(), {this, &VtUIWindowReserveFarmingProgress::OnImmediate});
}

void VtUIWindowReserveFarmingProgress::OnImmediate() {
    if (Constants::IsStartTutorial) return CloseWindow();
    const Row<DBC_FarmData> order = m_ownerObject && m_currFarm ? m_currFarm->FarmData() : nullptr;
    // The order may have finished while the question was open, and then there is nothing left to
    // pay for.
    if (!order || !CDUser::Mine() || m_currFarm->CurrentStatus() == CDFarm::eStatus::Complete) return;
    // Uses the price at this moment, which OnUpdateUI may have changed since the question was
    // asked.
    if (!VtUtil::CheckBalance(order->PassPriceType, m_currFarm->CurrentPassValue())) return;
    // An object can have several orders, so RegTime is sent along with the key to tell which one
    // is meant.
    VtTask::Request(VtRequest::_ImmediateReserveFarming(m_ownerObject->FieldObject_UniqueKey(), m_currFarm->RegTime()));
}
