/*
 * Shows the caught pet, which waits as the pet house's TempPet, together with the pets that live
 * there. ShowPetCatch copies its details into the shared CDPetTaming, which becomes the window's
 * context, and opens the window. UpdateScrollView then builds the list and brings the slot counts
 * and the buttons up to date. The handlers that act on the caught pet look it up again on each
 * tap, because it is gone once the player has decided.
 */
#include "game/pet/catching/VtUIWindowPetCatchSuccess.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "data/indexes/VtNetGameData.h"
#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/pet/care/VtUIWindowPetPopupInfo.h"
#include "game/pet/catching/CDPetTaming.h"
#include "game/pet/field/VtPetManager.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/pet/house/VtUIWindowPetHouseTooltip.h"
#include "game/pet/house/VtUIWindowPetSend.h"
#include "game/pet/slots/VtUILayoutPetHouseSlot.h"
#include "game/player/CDUser.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowPetCatchSuccess, VtUIWindow, FIELD(m_petLayoutScroll), FIELD(m_petObjHandler), FIELD(m_buttonsAlign))
HANDLERS(VtUIWindowPetCatchSuccess, HANDLER(OnButton_ExpandPetInven), HANDLER(OnButton_Together),
         HANDLER(OnButton_SendCenter), HANDLER(OnButton_TempPetInfo))

using SlotData = VtUILayoutPetHouseSlot::SlotData;

void VtUIWindowPetCatchSuccess::ShowPetCatch() {
    const std::shared_ptr<CDPet> pet = CDPetTaming::tempPet();
    // Returns before the mode begins, so no catching mode is left running without a window.
    if (!pet) return VtUtil::Crash_Exception("VtUIWindowPetCatchSuccess.ShowPetCatch", "PetHouse.TempPet is null", 2);
    CDPetTaming::Get()->SetTempPet(*pet);
    VtUIMode::Begin(eVtUIMode::Pet_Taming, VtUIMode::useWindowTask);
    ShowWindow();
}

void VtUIWindowPetCatchSuccess::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    if (m_petLayoutScroll) m_petLayoutScroll->onLayoutEvent = {this, &VtUIWindowPetCatchSuccess::OnLayoutEvent};
}

void VtUIWindowPetCatchSuccess::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDPetTaming::Get());
    if (const std::shared_ptr<CDPet> pet = CDPetTaming::tempPet()) {
        if (m_petObjHandler)
            m_petObjHandler->SpawnPetObjectInUI(pet->PetId, pet->PetEvolutionStep(), eWidgetRectKind::Large);
        VtPetManager::PlayPetSound(ePetSoundType::Taming, pet->PetId);
    }
    UpdateScrollView();
}

void VtUIWindowPetCatchSuccess::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (m_petLayoutScroll) m_petLayoutScroll->ClearLayout();
    if (m_petObjHandler) m_petObjHandler->DespawnObject();
}

void VtUIWindowPetCatchSuccess::UpdateScrollView() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    const CDPetHouse& house = *me->PetHouse;
    // Works on a copy, since the sorting must not change the pet house itself. The walking pet
    // comes first, and the others keep their order.
    std::vector<std::shared_ptr<CDPet>> pets = house.PetList;
    std::ranges::stable_partition(pets, [](const std::shared_ptr<CDPet>& pet) { return pet->IsEquip(); });
    const std::shared_ptr<CDPet> caught = house.TempPet();
    // Each free slot shows the caught pet. With 10 slots and 7 of them taken, three rows for it
    // are added at the end. A full house gets none.
    if (const int32_t free = house.PetHouseSlotCount() - house.CurPetHouseSlotCount(); caught && free > 0)
        pets.insert(pets.end(), size_t(free), caught);
    FillList<SlotData>(m_petLayoutScroll.Get(), false, pets);
    ScrollToFirst<SlotData>(m_petLayoutScroll.Get(), [&](const SlotData& row) { return row.pet() == caught; });
    UpdateSlotExpend();
    UpdateButtons();
}

// Expects a player, which UpdateScrollView has checked. The counts stored here also decide in
// OnLayoutEvent which tooltip opens, so they must follow each change of the house.
void VtUIWindowPetCatchSuccess::UpdateSlotExpend() {
    const CDPetHouse& house = *CDUser::Mine()->PetHouse;
    CDPetTaming& shown = *CDPetTaming::Get();
    shown.SetIsMaxSlotCount(!VtNetGameData::Get().IsNextPetHouseExpandData(house.mPetHouseId()));
    shown.SetPetSlotCount(house.CurPetHouseSlotCount());
    shown.SetPetSlotMaxCount(house.PetHouseSlotCount());
}

void VtUIWindowPetCatchSuccess::UpdateButtons() {
    CDPetTaming::Get()->SetIsEquipPet(CDUser::Mine()->PetHouse->IsEquipPet());
    if (m_buttonsAlign) m_buttonsAlign->ReAlign();
}

// Refreshes only the rows of this pet and leaves the slot counts alone; a pet that has come or
// gone needs UpdateScrollView.
void VtUIWindowPetCatchSuccess::UpdatePetInfo(const std::shared_ptr<CDPet>& pet) {
    UpdatePetRows(m_petLayoutScroll.Get(), pet);
}

void VtUIWindowPetCatchSuccess::OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem*,
                                              VtUILayoutDrawItem* drawItem) {
    const SlotData* row =
        drawItem && layoutEvent == eVtLayoutEvent::ClickDrawItem ? drawItem->GetDrawData<SlotData>() : nullptr;
    // Rows for the caught pet stand for free slots and open no tooltip; the window's own buttons
    // deal with that pet.
    if (!row || !row->pet() || row->pet()->IsTemp) return;
    using enum eVtUIPetTooltipOption;
    const bool hasRoom = CDPetTaming::Get()->PetSlotCount() < CDPetTaming::Get()->PetSlotMaxCount();
    // A pet that stays in the house gets Tooltip_PetCatch. For the walking pet the free room
    // decides: with 7 of 10 slots taken it is Tooltip_House, with 10 of 10 Tooltip_Send.
    VtUIWindowPetHouseTooltip::ShowOnPet(row->pet(), drawItem->GetNode(),
                                         !row->pet()->IsEquip() ? Tooltip_PetCatch
                                         : hasRoom              ? Tooltip_House
                                                                : Tooltip_Send);
}

void VtUIWindowPetCatchSuccess::OnButton_ExpandPetInven() {
    if (VtUIWindowPopupExtend* popup = VtUIMode::WindowPopupExtend()) popup->ShowPetHouseExtendWindow();
}

void VtUIWindowPetCatchSuccess::OnButton_Together() {
    const std::shared_ptr<CDPet> pet = CDPetTaming::tempPet();
    // If another pet is walking with the player, it has to move back into the house, so there must
    // be room for it. Otherwise the room isn't checked, and the caught pet can come along even if
    // the house is full.
    const bool sendsCompanionHome = CDUser::Mine() && CDUser::Mine()->PetHouse->IsEquipPet();
    if (pet && (!sendsCompanionHome || VtRequest::CheckPetHouseRoom()))
        VtRequest::_SendToPetInventory(pet->PetUid, true);
}

void VtUIWindowPetCatchSuccess::OnButton_SendCenter() {
    if (VtUIWindowPetSend* window = VtUIMode::WindowPetSend()) window->ShowWindowPetSend(CDPetTaming::tempPet());
}

void VtUIWindowPetCatchSuccess::OnButton_TempPetInfo() {
    const std::shared_ptr<CDPet> pet = CDPetTaming::tempPet();
    if (VtUIWindowPetPopupInfo* window = pet ? VtUIMode::WindowPetPopupInfo().Get() : nullptr) window->SetInfo(pet);
}
