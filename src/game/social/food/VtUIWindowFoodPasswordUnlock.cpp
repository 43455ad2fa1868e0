/*
 * Shows a dish and, on confirmation, asks CDFoodPassword to release its password. The dish and the
 * apply-to-all choice are kept in that shared context, while the window itself remembers only
 * whether it was opened from edit mode.
 */
#include "game/social/food/VtUIWindowFoodPasswordUnlock.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/model/CDFieldObject.h"
#include "game/social/food/CDFoodPassword.h"

DESCRIBE(VtUIWindowFoodPasswordUnlock, VtUIWindow, FIELD(m_objHandler), FIELD(m_allToggle))
HANDLERS(VtUIWindowFoodPasswordUnlock, HANDLER(OnButton_ApplyAll), HANDLER(OnButton_Confirm))

void VtUIWindowFoodPasswordUnlock::ShowFoodPasswordUnlock(std::shared_ptr<CDFieldObject> cdFieldObject,
                                                          bool isEditMode) {
    SetContext(CDFoodPassword::Get());
    // Kept for OnButton_Confirm, which runs later and has to tell the request in which mode the
    // window was opened.
    m_isEditMode = isEditMode;
    ShowWindow();
    CDFoodPassword::Get()->SetFieldObject(cdFieldObject, false);
    if (m_objHandler) m_objHandler->SpawnFieldObjectInUI(cdFieldObject->Item_ID(), 0);
    if (m_allToggle) m_allToggle->Set(false, false);
}

void VtUIWindowFoodPasswordUnlock::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    if (m_objHandler) m_objHandler->DespawnObject();
}

void VtUIWindowFoodPasswordUnlock::OnButton_ApplyAll() {
    CDFoodPassword::Get()->SetIsAllApply(m_allToggle && m_allToggle->GetValue());
}

void VtUIWindowFoodPasswordUnlock::OnButton_Confirm() {
    // The window closes right after the request, without waiting for a result.
    CDFoodPassword::Get()->RequestReleaseFoodPassword(m_isEditMode);
    CloseWindow();
}
