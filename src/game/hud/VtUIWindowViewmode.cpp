/*
 * Switches the field between its view modes and keeps the button in step with them. ViewModes
 * pairs the button's look with the field's method for a mode, and the field's CurrentViewMode is
 * the index into it. ApplyViewMode calls the field, while CheckCurrentViewMode updates the look.
 */
#include "game/hud/VtUIWindowViewmode.h"

#include "engine/asset/Fields.h"
#include "game/field/objects/ObjectManager.h"
#include "generated/enums/eVtUISubState.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowViewmode, VtUIWindow, FIELD(SubState), FIELD(Switch))
HANDLERS(VtUIWindowViewmode, HANDLER(OnButton_NextViewMode))

namespace {

// The view modes, in the order of ViewModeType.
constexpr struct {
    eVtUISubState look;
    void (ObjectManager::*apply)();
} ViewModes[] = {{eVtUISubState::NormalMode, &ObjectManager::SetViewMode_Normal},
                 {eVtUISubState::CarpetMode, &ObjectManager::SetViewMode_Carpet},
                 {eVtUISubState::FlatMode, &ObjectManager::SetViewMode_Flat}};

// Zero steps apply the current mode again, and one step goes to the next. The remainder wraps
// around: from the flat mode, (2 + 1) % 3 gives 0, the normal mode.
void ApplyViewMode(size_t stepsAhead) {
    if (ObjectManager* field = ObjectManager::instance.Get())
        (field->*ViewModes[(size_t(field->CurrentViewMode) + stepsAhead) % std::size(ViewModes)].apply)();
}

}  // namespace

void VtUIWindowViewmode::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    instance = this;
}

void VtUIWindowViewmode::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    CheckCurrentViewMode();
}

void VtUIWindowViewmode::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (const ObjectManager* field = ObjectManager::instance.Get())
        VtUtil::SetActive(Switch.Get(), field->isEditMode || field->CurrentViewMode != ViewModeType::NORMAL);
}

void VtUIWindowViewmode::SetSubsState(eVtUISubState state) {
    // Setting the state that is already shown would start its change again, so it is skipped.
    if (SubState && SubState->LastSubStateName() != TypeOf<eVtUISubState>().NameOf(int(state)))
        SubState->SetState(state);
}

void VtUIWindowViewmode::CheckCurrentViewMode() {
    if (ObjectManager::instance) SetSubsState(ViewModes[size_t(ObjectManager::instance->CurrentViewMode)].look);
}

void VtUIWindowViewmode::SetViewMode() { ApplyViewMode(0); }

void VtUIWindowViewmode::OnButton_NextViewMode() { ApplyViewMode(1); }
