/*
 * Fills the shared CDPetData with a pet, either as it is or some evolution steps ahead, and shows
 * it in a popup. SetInfo and SetInfoByEvolution both end in Open, and UpdateInfo then reads
 * everything back from CDPetData, so the data must be set first. The button handlers also take the
 * pet from there, and hiding the window ends a preview.
 */
#include "game/pet/care/VtUIWindowPetPopupInfo.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/edit/rooms/VtUIWindowRoomNameEdit.h"
#include "game/pet/care/CDPetData.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/PetFigure.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/pet/slots/VtUILayoutPetBuffSlot.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowPetPopupInfo, VtUIWindow, FIELD(PetObjectHandler), FIELD(BuffItemListLayout), FIELD(TalentAlign),
         FIELD(ActionsAlign), FIELD(PetHolder))
HANDLERS(VtUIWindowPetPopupInfo, HANDLER(OnEvolution), HANDLER(OnEquip), HANDLER(OnStorage), HANDLER(OnRenamePet))

void VtUIWindowPetPopupInfo::SetInfo(const Pet& cdPet) {
    CDPetData::Get()->InitPetData(cdPet);
    mAddEvolutionStep = 0;
    Open();
}

void VtUIWindowPetPopupInfo::SetInfoByEvolution(const Pet& cdPet, int32_t addEvolutionStep) {
    CDPetData::Get()->InitPetDataByEvolution(cdPet, addEvolutionStep);
    mAddEvolutionStep = addEvolutionStep;
    Open();
}

// A hidden window is only shown here, and OnShowAfter then calls UpdateInfo. A window that is
// already open is updated in place.
void VtUIWindowPetPopupInfo::Open() {
    SetContext(CDPetData::Get());
    IsShowWindow() ? UpdateInfo() : ShowWindow();
}

void VtUIWindowPetPopupInfo::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    UpdateInfo();
}

void VtUIWindowPetPopupInfo::UpdateInfo() {
    const CDPetData& data = *CDPetData::Get();
    if (PetHolder) PetHolder->SetContext(data.Pet());
    if (data.Pet()) ShowPetFigure(PetObjectHandler.Get(), data.Pet(), mAddEvolutionStep);
    FillList<VtUILayoutPetBuffSlot::SlotData>(BuffItemListLayout.Get(), false, data.PetBuffItemList);
    EventExecuteUpdateInfo();
    // Alignment comes last so that it works on the widgets as the new data has left them.
    for (const auto& row : {TalentAlign, ActionsAlign})
        if (row) row->ReAlign();
}

void VtUIWindowPetPopupInfo::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    ShowPetFigure(PetObjectHandler.Get(), nullptr);
    if (BuffItemListLayout) BuffItemListLayout->ClearLayout();
    // Ends the preview of a later evolution step. Other windows need the pet's current details.
    mAddEvolutionStep = 0;
    if (CDPetData::Get()->IsEvolutionInfo()) CDPetData::Get()->Reflash();
}

// Ignores the passed name and repeats only the update event; the figure and the buff list aren't
// rebuilt.
void VtUIWindowPetPopupInfo::OnEndRenamePet(const std::string&) { EventExecuteUpdateInfo(); }

void VtUIWindowPetPopupInfo::OnEvolution() {
    const Pet pet = CDPetData::Get()->Pet();
    // A fully evolved pet is turned away silently and before the level check, so the message about
    // the level appears only for a pet that can still evolve.
    if (!pet || pet->IsMaxEvolution()) return;
    if (pet->IsMaxLv())
        VtUIMode::Begin(eVtUIMode::Pet_Evolution_Ready, VtUIMode::useWindowTask);
    else
        VtString::MsgBox(Ref_MessageBox::Pet_NotEnough_EvoLv_Noti);
}

void VtUIWindowPetPopupInfo::OnEquip() {
    // The uid is copied when the question is asked. CDPetData is shared and may hold another pet
    // by the time the player answers.
    const auto equip = [petUid = CDPetData::Get()->Pet()->PetUid] {
        VtTask::Request(VtRequest::_EquipPet(petUid, true));
    };
    VtString::MsgBox(Ref_MessageBox::Pet_House_TogetherConfirm, OnOkYes(this, equip));
}

void VtUIWindowPetPopupInfo::OnStorage() {
    const auto store = [petUid = CDPetData::Get()->Pet()->PetUid] { VtRequest::StorePet(petUid); };
    VtString::MsgBox(Ref_MessageBox::Pet_House_StoreConfirm, OnOkYes(this, store));
}

void VtUIWindowPetPopupInfo::OnRenamePet() {
    const Pet pet = CDPetData::Get()->Pet();
    if (VtUIWindowRoomNameEdit* naming = pet ? VtUIMode::WindowRoomNameEdit().Get() : nullptr)
        naming->ShowSetPetName(pet->PetUid, pet->FreeChangeNameTime == 0, pet->PetName());
}
