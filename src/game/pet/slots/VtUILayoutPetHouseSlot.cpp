/*
 * Draws a pet house cell in one of four states: the equipped pet, another owned pet, a caught pet
 * waiting to be stored, or an empty place. OnSpawnedDrawItem spawns the figure and sets the
 * selection mode, then SetPetInfo fills in the rest. OnFrame refreshes only the trip and food
 * icons, which depend on states that can change while the cell stays on screen. The selection
 * lives in SlotData rather than in the cell, so it survives scrolling. UpdatePetRows brings new
 * pet data into both the row and its cell.
 */
#include "game/pet/slots/VtUILayoutPetHouseSlot.h"

#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/hud/VtUtilShortcut.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/pet/catching/CDPetTaming.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/pet/house/VtUIWindowPetHouse.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutPetHouseSlot, VtUILayoutDrawItem, FIELD(m_togetherWidget), FIELD(m_togetherNameLabel),
         FIELD(m_togetherEvolutionLabel), FIELD(m_togetherGradeIcon), FIELD(m_togetherCheckIcon),
         FIELD(m_togetherLockIcon), FIELD(m_togetherCoolTimeFoodIcon), FIELD(m_togetherAlign),
         FIELD(m_togetherPetObjHandler), FIELD(m_invenWidget), FIELD(m_invenNameLabel), FIELD(m_invenEvolutionLabel),
         FIELD(m_invenGradeIcon), FIELD(m_invenLockIcon), FIELD(m_invenCoolTimeFoodIcon), FIELD(m_invenAlign),
         FIELD(m_invenPetObjHandler), FIELD(m_storageWidget), FIELD(m_emptySlotWidget), FIELD(m_completeExplore),
         FIELD(m_exploring), FIELD(m_invenCheckBox), FIELD(m_invenCheckIcon))
HANDLERS(VtUILayoutPetHouseSlot, HANDLER(OnButton_Storage), HANDLER(OnButton_Trip))
DESCRIBE(VtUILayoutPetHouseMainSlot, VtUILayoutPetHouseSlot, FIELD(m_progressBarGFGage), FIELD(m_spriteLikeState),
         FIELD(m_labelLikeState_Bad), FIELD(m_labelLikeState_Good), FIELD(m_labelLikeValue), FIELD(m_labelLevel))

void OfferWayToBalloon() {
    using enum Ref_UIString;
    // The same message box serves both cases: it says that the pets are away while the balloon is
    // exploring, and that they are back otherwise.
    VtString::MsgBoxOkCancel(VtString::Get(CDAirBalloon::Get()->isExploring() ? Dsc_Pet_Trip_Away : Dsc_Pet_Trip_Back),
                             OnOkYes([] { VtUtil::ShortCutUILink(Ref_UiLinkType::AIRBALLOON); }));
}

// A caught pet stays temporary until it is stored. Such a pet is non-null but not owned, which is
// what separates the storage button from the empty place.
static bool IsOwned(const std::shared_ptr<CDPet>& pet) { return pet && !pet->IsTemp; }

void VtUILayoutPetHouseSlot::SlotData::SetIsSelect(bool isSelect) {
    // A request to select is refused without a pet, during the food cooldown and during a trip.
    // Deselecting always works.
    m_isSelect = isSelect && m_pet && !m_pet->IsCoolTimeFood() && !m_pet->IsTakePareHE;
}

bool VtUILayoutPetHouseSlot::SlotData::ToggleSelection() {
    // Returns the state actually reached, not the one asked for. Toggling an unselected pet that
    // is on its food cooldown gives false, so callers mustn't assume that a tap selected it.
    SetIsSelect(!m_isSelect);
    return m_isSelect;
}

void VtUILayoutPetHouseSlot::OnCreateDrawItem() {
    VtUILayoutDrawItem::OnCreateDrawItem();
    m_windowPetHouse = VtUIMode::WindowPetHouse().Get();
}

eVtLayoutSpawnResult VtUILayoutPetHouseSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SlotData* row = Data();
    if (!row) return eVtLayoutSpawnResult::None;
    const std::shared_ptr<CDPet> pet = row->pet();
    // Only owned pets get a figure. It goes to the handler of the half that SetPetInfo will make
    // visible, so both must use the same IsEquip test.
    if (IsOwned(pet))
        if (VtObjectHandler* figure = (pet->IsEquip() ? m_togetherPetObjHandler : m_invenPetObjHandler).Get()) {
            // The clipping rectangle is set before the spawn, so the figure is limited to the
            // list's area from the start.
            figure->SetClippingRect(GetListRect(*this));
            figure->SpawnPetObjectInUI(pet->PetId, pet->PetEvolutionStep(), eWidgetRectKind::Large);
        }
    // Must come before SetPetInfo, whose UpdateCheckIcon does nothing unless the selection mode is
    // on.
    SetIsSelectMode(m_windowPetHouse && m_windowPetHouse->IsFeedingMode());
    SetPetInfo(pet);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutPetHouseSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // Clears both handlers, because the pet may have been equipped or unequipped since its figure
    // was spawned.
    for (const Ref<VtObjectHandler>& figure : {m_togetherPetObjHandler, m_invenPetObjHandler})
        if (figure) figure->DespawnObject();
}

void VtUILayoutPetHouseSlot::SetPetInfo(const std::shared_ptr<CDPet>& pet) {
    const bool isOwned = IsOwned(pet), isTogether = isOwned && pet->IsEquip();
    // The four conditions exclude one another and cover every case, so exactly one of these
    // widgets is on. A null pet gives the empty place, and a temporary pet gives the storage
    // button.
    VtUtil::SetActive(m_togetherWidget.Get(), isTogether);
    VtUtil::SetActive(m_invenWidget.Get(), isOwned && !isTogether);
    VtUtil::SetActive(m_storageWidget.Get(), pet && !isOwned);
    VtUtil::SetActive(m_emptySlotWidget.Get(), !pet);
    if (isOwned) {
        VtUtil::SetLabelText((isTogether ? m_togetherNameLabel : m_invenNameLabel).Get(), pet->PetName());
        Label* step = (isTogether ? m_togetherEvolutionLabel : m_invenEvolutionLabel).Get();
        VtUtil::SetLabelText(step, Format("+{0}", pet->PetEvolutionStep()));
        // A pet at step 0 shows no "+0"; one at step 2 shows "+2".
        VtUtil::SetActive(step, pet->PetEvolutionStep() > 0);
        VtUtil::SetAtlasSprite((isTogether ? m_togetherGradeIcon : m_invenGradeIcon).Get(), pet->PetGradeAtlasType(),
                               pet->PetGradeSpriteName());
        VtUtil::SetActive(m_togetherCheckIcon.Get(), !pet->IsLocked());
        VtUtil::SetActive((isTogether ? m_togetherLockIcon : m_invenLockIcon).Get(), pet->IsLocked());
        // Runs after the name, step and lock icon are set, so that the line is arranged around its
        // new contents.
        if (VtUIChildWidgetAlign* line = (isTogether ? m_togetherAlign : m_invenAlign).Get()) line->ReAlign();
    }
    // An owned pet on a trip doesn't take touches on the cell itself. Empty places and caught pets
    // keep theirs.
    if (Collider* touchArea = Get<Collider>()) touchArea->SetEnabled(!isOwned || !pet->IsTakePareHE);
    UpdateTripIcons();
    UpdateFoodIcon();
    UpdateCheckIcon();
    EventExecuteUpdateInfo();
}

void VtUILayoutPetHouseSlot::OnFrame() {
    VtUILayoutDrawItem::OnFrame();
    UpdateTripIcons();
    UpdateFoodIcon();
}

void VtUILayoutPetHouseSlot::UpdateTripIcons() {
    const SlotData* row = Data();
    const bool isAway = row && IsOwned(row->pet()) && row->pet()->IsTakePareHE;
    const bool isFlying = isAway && CDAirBalloon::Get()->isExploring();
    VtUtil::SetActive(m_exploring.Get(), isFlying);
    // A pet keeps IsTakePareHE after the balloon lands, so the two icons take turns: flying shows
    // m_exploring, landed shows m_completeExplore.
    VtUtil::SetActive(m_completeExplore.Get(), isAway && !isFlying);  // shown until the player welcomes the pet back
}

void VtUILayoutPetHouseSlot::UpdateFoodIcon() {
    if (const SlotData* row = Data(); row && IsOwned(row->pet()))
        VtUtil::SetActive((row->pet()->IsEquip() ? m_togetherCoolTimeFoodIcon : m_invenCoolTimeFoodIcon).Get(),
                          row->pet()->IsCoolTimeFood());
}

void VtUILayoutPetHouseSlot::SetIsSelectMode(bool isSelectMode) {
    m_isSelectMode = isSelectMode;
    VtUtil::SetActive(m_invenCheckBox.Get(), isSelectMode);
}

void VtUILayoutPetHouseSlot::UpdateCheckIcon() {
    // Outside the selection mode the icon is left as it was; SetIsSelectMode hides the check box
    // instead.
    if (m_isSelectMode) VtUtil::SetActive(m_invenCheckIcon.Get(), Data() && Data()->IsSelect());
}

bool VtUILayoutPetHouseSlot::ToggleSelection() {
    const bool isSelect = Data() && Data()->ToggleSelection();
    UpdateCheckIcon();
    return isSelect;
}

void VtUILayoutPetHouseSlot::SetSelection(bool isSelect) {
    if (Data()) Data()->SetIsSelect(isSelect);
    UpdateCheckIcon();
}

void VtUILayoutPetHouseSlot::OnButton_Storage() {
    // Uses the pet held by CDPetTaming, not the one in this cell's row.
    if (const std::shared_ptr<CDPet> pet = CDPetTaming::tempPet()) VtRequest::_SendToPetInventory(pet->PetUid, false);
}

void UpdatePetRows(VtUILayoutScrollView* list, const std::shared_ptr<CDPet>& pet) {
    if (!list || !pet) return;
    for (const VtUILayout::Item& item : list->GetLayoutItems()) {
        auto* row = item->GetDrawData<VtUILayoutPetHouseSlot::SlotData>();
        // Pets are matched by PetUid, not by pointer, since the caller may pass a new object for
        // the same pet.
        if (!row || !row->pet() || row->pet()->PetUid != pet->PetUid) continue;
        // The row is changed first, because SetPetInfo also updates icons that read the pet from
        // the row. The change stays in the row even if it has no cell now, so the cell shows the
        // new pet when it is next spawned.
        row->SetPet(pet);
        if (auto* slot = item->GetDrawItem<VtUILayoutPetHouseSlot>()) slot->SetPetInfo(pet);
    }
}

// UpdatePetRows reaches this override through the virtual call, so a main cell refreshes its level
// and affection along with the rest.
void VtUILayoutPetHouseMainSlot::SetPetInfo(const std::shared_ptr<CDPet>& pet) {
    VtUILayoutPetHouseSlot::SetPetInfo(pet);
    if (!IsOwned(pet)) return;
    const bool isGood = pet->PetStatusType() == Type_PetStatus::Good;
    VtUtil::SetLabelText(m_labelLikeValue.Get(), VtUtil::GetComma(pet->PetGFPoint()));
    // There are only two labels, so every status other than Good uses the Bad one.
    VtUtil::SetActive(m_labelLikeState_Good.Get(), isGood);
    VtUtil::SetActive(m_labelLikeState_Bad.Get(), !isGood);
    VtUtil::SetLabelText((isGood ? m_labelLikeState_Good : m_labelLikeState_Bad).Get(), pet->PetGFName());
    VtUtil::SetAtlasSprite(m_spriteLikeState.Get(), pet->PetGFAtlasType(), pet->PetGFSpriteName());
    // With 30 of 120 points the bar stands at 0.25. A maximum of 0 gives an empty bar instead of a
    // division by zero.
    if (m_progressBarGFGage)
        m_progressBarGFGage->SetValue(
            pet->PetGFPointMax() > 0 ? float(pet->PetGFPointCur()) / float(pet->PetGFPointMax()) : 0);
    VtUtil::SetLabelText(m_labelLevel.Get(), pet->LevelLabel());
}
