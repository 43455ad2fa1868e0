/*
 * Runs the window that lists the player's pets, shows the one that walks along, and lets the
 * player sort, search and choose pets to feed. UpdateInfo is the central refresh: it takes the
 * house's pets, adds a null for each empty place, sorts them and has UpdateLayoutScrollView turn
 * them into rows. Code that walks _petList must therefore expect nulls. The feeding mode lives in
 * uiSubState, and the chosen pets are kept by PetUid in _selectedPetHashset, so a choice outlives
 * the rows. OnButton_OK looks the ids up again before it passes the pets to the care window.
 */
#include "game/pet/house/VtUIWindowPetHouse.h"

#include "core/text/VtUtilText.h"
#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Utf16.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/characters/VtObjectHandler.h"
#include "game/edit/rooms/VtUIWindowRoomNameEdit.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/pet/care/CDPetData.h"
#include "game/pet/care/VtUIWindowPetCare.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/pet/house/PetFigure.h"
#include "game/pet/house/VtUIWindowPetHouseTooltip.h"
#include "game/pet/slots/VtUILayoutPetHouseSlot.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetBuffPresetData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/VtUIWindowSearchPopup.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowPetHouse, VtUIWindow, FIELD(ExtendButton), FIELD(FeedButton), FIELD(LayoutScroll),
         FIELD(PetObjectHandler), FIELD(NobodyNote), FIELD(PetBuffItems), FIELD(uiSubState), FIELD(uiSortTypeButtons),
         FIELD(SearchNote), FIELD(NothingNote))
HANDLERS(VtUIWindowPetHouse, HANDLER(OnButton_EquipPetTooltip), HANDLER(OnButton_RenamePet),
         HANDLER(OnButton_Evolution), HANDLER(OnButton_ShowExtendWindow), HANDLER(OnButton_ChangeSortType),
         HANDLER(OnButton_SearchPet), HANDLER(OnButton_EndSearch), HANDLER(OnButton_Feeding),
         HANDLER(OnButton_SelectAll), HANDLER(OnButton_DeselectAll), HANDLER(OnButton_OK), HANDLER(OnButton_Cancel))

namespace {

using Pet = VtUIWindowPetHouse::Pet;
using SlotData = VtUILayoutPetHouseSlot::SlotData;

// Null as long as there is no player.
CDPetHouse* FindHouse() { return CDUser::Mine() ? CDUser::Mine()->PetHouse.get() : nullptr; }

Pet FindEquipPet() { return FindHouse() ? FindHouse()->GetEquipPet() : nullptr; }

// A pet can't eat while its food cooldown runs or while it is away. Null is allowed and can't eat
// either, so empty places and pets that weren't found need no check by the caller.
bool CanEat(const Pet& pet) { return pet && !pet->IsCoolTimeFood() && !pet->IsTakePareHE; }

// Lists locked pets before unlocked ones. Within each of these two groups, the pet with the greater key comes first.
template <class KeyOf>
bool ComesFirst(const Pet& left, const Pet& right, KeyOf keyOf) {
    // Empty places go last. Two nulls are equal, so neither comes first, which the sort needs for
    // a consistent order.
    if (!left || !right) return left && !right;
    return std::tuple(left->IsLocked(), keyOf(*left)) > std::tuple(right->IsLocked(), keyOf(*right));
}

// A higher rank is listed first, so pets without a buff come last.
int32_t RankOfBuff(const CDPet& pet) {
    // Max stands for having no buff. It becomes -1, so that it ranks below the types, which count
    // from 0.
    const Type_PetBuffType type = pet.GetPetBuffType();
    return type == Type_PetBuffType::Max ? -1 : int32_t(type);
}

// Looks only at the pet's preset with index 0.
Row<DBC_PetBuffPresetData> FindBuff(const CDPet& pet) { return GetPetBuff(pet.GetPetBuffPresetId(0)); }

}  // namespace

// The keys are compared from left to right, and a later one matters only if the earlier ones are
// equal. Of two unlocked pets with the same buff type and evolution step, level 7 comes before
// level 5.
bool VtUIWindowPetHouse::ComparePetBuffType(const Pet& left, const Pet& right) {
    return ComesFirst(left, right, [](const CDPet& pet) {
        return std::tuple(RankOfBuff(pet), pet.PetEvolutionStep(), pet.PetLv, pet.PetGFPoint(), pet.PetId);
    });
}

// The points are negated to list the lowest first: 10 comes before 40, because -10 is greater than
// -40. The other keys still put the greater value first.
bool VtUIWindowPetHouse::ComparePetLoveUp(const Pet& left, const Pet& right) {
    return ComesFirst(left, right, [](const CDPet& pet) {
        return std::tuple(-pet.PetGFPoint(), RankOfBuff(pet), pet.PetEvolutionStep(), pet.PetLv, pet.PetId);
    });
}

bool VtUIWindowPetHouse::ComparePetLove(const Pet& left, const Pet& right) {
    return ComesFirst(left, right, [](const CDPet& pet) {
        return std::tuple(pet.PetGFPoint(), RankOfBuff(pet), pet.PetEvolutionStep(), pet.PetLv, pet.PetId);
    });
}

// Lists the lowest level first, again by negating it. The key is PetRealLv, whereas the other
// orders compare PetLv.
bool VtUIWindowPetHouse::ComparePetLevel(const Pet& left, const Pet& right) {
    return ComesFirst(left, right, [](const CDPet& pet) {
        return std::tuple(-pet.PetRealLv, RankOfBuff(pet), pet.PetEvolutionStep(), pet.PetGFPoint(), pet.PetId);
    });
}

// Among pets with the same lock state, the greatest PetUid comes first.
bool VtUIWindowPetHouse::ComparePetUID(const Pet& left, const Pet& right) {
    return ComesFirst(left, right, [](const CDPet& pet) { return pet.PetUid; });
}

VtUIWindowPetHouse::SortDelegate VtUIWindowPetHouse::GetPetListSortDelegate() const {
    // Indexed by SortType, so the entries must stay in the order of its values, and a new sort
    // type needs an entry here at the same position.
    constexpr SortDelegate orders[] = {ComparePetBuffType, ComparePetLoveUp, ComparePetLove, ComparePetLevel,
                                       ComparePetUID};
    return orders[size_t(currentSortType)];
}

void VtUIWindowPetHouse::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    if (LayoutScroll) LayoutScroll->onLayoutEvent = {this, &VtUIWindowPetHouse::OnLayoutEvent};
}

void VtUIWindowPetHouse::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    // When the player comes back from buying food, the pets that were selected for feeding stay selected.
    if (!WindowReturn::IsNow()) OnButton_Cancel();
}

void VtUIWindowPetHouse::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    UpdateInfo();
    if (VtObjectHandler* avatar = VtObjectHandler::UniqueRoomCharHandler.Get()) avatar->StopMove();
}

void VtUIWindowPetHouse::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    SetExtendButtonEnable();
}

void VtUIWindowPetHouse::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // A null pet removes the figure and also stops its sulking. The selection isn't cleared here,
    // because it has to survive while the player is away buying food; OnShowBefore decides whether
    // to drop it.
    ShowPetFigure(PetObjectHandler.Get(), nullptr);
    LayoutItemList.clear();
    _petList.clear();
    if (LayoutScroll) LayoutScroll->ClearLayout();
}

void VtUIWindowPetHouse::SetExtendButtonEnable() {
    const CDPetHouse* house = FindHouse();
    // The button works only if there is a size after the current one.
    VtUtil::SetEnable(ExtendButton.Get(), house && VtNetGameData::Get().IsNextPetHouseExpandData(house->mPetHouseId()));
}

void VtUIWindowPetHouse::UpdateInfo() {
    // Cleared even if there is no house, so that no pets of an earlier state remain.
    _petList.clear();
    SetExtendButtonEnable();
    if (const CDPetHouse* house = FindHouse()) {
        ShowEquipPet(house->GetEquipPet());
        _petList = house->GetPetList();
        // Has to come before the resize, after which the list could be non-empty with nothing but
        // empty places.
        VtUtil::SetEnable(FeedButton.Get(), !_petList.empty());
        // Fills the list with nulls up to the number of places: 3 pets in a house of 10 give 7
        // nulls. With 12 pets in that house the list stays at 12, so no pet is cut off. A negative
        // number of places counts as 0.
        _petList.resize(std::max(_petList.size(), size_t(std::max(house->PetHouseSlotCount(), 0))));
        std::ranges::stable_sort(_petList, GetPetListSortDelegate());
        UpdateLayoutScrollView(_petList);
    }
    // The full list is back, so any search has ended.
    VtUtil::SetActive(SearchNote.Get(), false);
    VtUtil::SetActive(NothingNote.Get(), false);
    EventExecuteUpdateInfo();
}

// May be called with a null pet, but only while there is a house, because FindHouse is
// dereferenced without a check.
void VtUIWindowPetHouse::ShowEquipPet(const Pet& pet) {
    SetContext(pet);
    ShowPetFigure(PetObjectHandler.Get(), pet);
    CDPetHouse& house = *FindHouse();
    // Tells a player who has no pets at all from one whose pets are all in the house.
    VtUtil::SetLabelText(NobodyNote.Get(), VtString::Get(house.PetList.empty() ? Ref_UIString::Dsc_Pet_None_Message
                                                                               : Ref_UIString::Dsc_Together_Pet_Free));
    house.SetEnableEvolution(pet && pet->IsMaxLv() && !pet->IsMaxEvolution());
    // Each widget shows the item with the same index. With 5 widgets and 2 items, the last 3 are
    // emptied, and without a pet all of them are.
    for (size_t i = 0; i < PetBuffItems.size(); ++i) {
        if (!PetBuffItems[i]) continue;
        if (pet && i < house.PetBuffItemList.size())
            PetBuffItems[i]->SetItemSlot(house.PetBuffItemList[i].ItemId, house.PetBuffItemList[i].ItemCnt);
        else
            PetBuffItems[i]->EmptySlot();
    }
}

void VtUIWindowPetHouse::UpdateLayoutScrollView(const std::vector<Pet>& pets) {
    if (!LayoutScroll) return;
    std::vector<std::shared_ptr<SlotData>> rows;
    // Empty places get a row too. The selection is read from the set of ids, so new rows show the
    // pets that were chosen before.
    for (const Pet& pet : pets)
        rows.push_back(std::make_shared<SlotData>(pet, pet && _selectedPetHashset.contains(pet->PetUid)));
    const auto items = LayoutScroll->AutoSettingLayout(false, int(rows.size()), rows);
    // SelectRows and SaysWhyNobodyEats work on these items, so after a search they deal only with
    // the pets that were found.
    LayoutItemList.assign(items.begin(), items.end());
    LayoutScroll->RefreshScrollView(true);
}

// Doesn't sort again: a pet whose level has changed keeps its place in the list until the next
// UpdateInfo.
void VtUIWindowPetHouse::UpdatePetInfo(const Pet& pet) {
    if (pet && pet->IsEquip()) ShowEquipPet(pet);
    UpdatePetRows(LayoutScroll.Get(), pet);
    EventExecuteUpdateInfo();
}

void VtUIWindowPetHouse::OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem*, VtUILayoutDrawItem* drawItem) {
    auto* slot = dynamic_cast<VtUILayoutPetHouseSlot*>(drawItem);
    // The row stays null for other events and other kinds of items, and an empty place has a row
    // without a pet. All these cases end at the check below.
    const SlotData* row =
        slot && layoutEvent == eVtLayoutEvent::ClickDrawItem ? slot->GetDrawData<SlotData>() : nullptr;
    const Pet pet = row ? row->pet() : nullptr;
    if (!pet) return;
    if (!IsFeedingMode())
        return VtUIWindowPetHouseTooltip::ShowOnPet(pet, slot->GetNode(), eVtUIPetTooltipOption::Tooltip_Equip);
    if (!CanEat(pet))
        VtString::MsgBox(Ref_MessageBox::Pet_House_Select_Fail, {}, pet->PetName());
    else if (slot->ToggleSelection())
        _selectedPetHashset.insert(pet->PetUid);
    else
        _selectedPetHashset.erase(pet->PetUid);
}

void VtUIWindowPetHouse::OnButton_EquipPetTooltip() {
    const Pet pet = FindEquipPet();
    if (pet && PetObjectHandler)
        VtUIWindowPetHouseTooltip::ShowOnPet(pet, PetObjectHandler->GetNode(), eVtUIPetTooltipOption::Tooltip_House);
}

void VtUIWindowPetHouse::OnButton_RenamePet() {
    const Pet pet = FindEquipPet();
    if (VtUIWindowRoomNameEdit* naming = pet ? VtUIMode::WindowRoomNameEdit().Get() : nullptr)
        naming->ShowSetPetName(pet->PetUid, pet->FreeChangeNameTime == 0, pet->PetName());
}

void VtUIWindowPetHouse::OnButton_Evolution() {
    const Pet pet = FindEquipPet();
    if (!pet || !pet->IsMaxLv()) {
        VtString::MsgBox(Ref_MessageBox::Pet_NotEnough_EvoLv_Noti);
        return;
    }
    CDPetData::Get()->InitPetData(pet);
    VtUIMode::Begin(eVtUIMode::Pet_Evolution_Ready, VtUIMode::useWindowTask);
}

void VtUIWindowPetHouse::OnButton_ShowExtendWindow() {
    if (VtUIWindowPopupExtend* popup = VtUIMode::WindowPopupExtend()) popup->ShowPetHouseExtendWindow();
}

void VtUIWindowPetHouse::OnButton_ChangeSortType() {
    // Steps to the next order, and from the last one back to 0. The button with the same index
    // becomes the visible one, and UpdateInfo sorts the list anew, which also ends a search.
    currentSortType = SortType((int32_t(currentSortType) + 1) % int32_t(SortType::Count));
    for (size_t i = 0; i < uiSortTypeButtons.size(); ++i)
        VtUtil::SetActive(uiSortTypeButtons[i].Get(), i == size_t(currentSortType));
    UpdateInfo();
}

void VtUIWindowPetHouse::OnButton_SearchPet() {
    if (auto* popup = VtUIWindowOf<VtUIWindowSearchPopup>(eVtWindowType::Popup_Pet_Search).Get())
        popup->ShowSearchPopup({this, &VtUIWindowPetHouse::OnSearchPetList});
}

void VtUIWindowPetHouse::OnButton_EndSearch() { UpdateInfo(); }

void VtUIWindowPetHouse::OnSearchPetList(const std::string& searchKeyward) {
    std::vector<Pet> found;
    // Searches the full sorted list, not the rows on display, so a second search doesn't depend on
    // the first, and the results keep their order. Empty places drop out, and an empty keyword
    // finds nothing.
    std::ranges::copy_if(_petList, std::back_inserter(found), [&](const Pet& pet) {
        return pet && !searchKeyward.empty() &&
               (IsPetContainPetName(*pet, searchKeyward) || IsPetContainBuffName(*pet, searchKeyward) ||
                IsPetBuffContainItemName(*pet, searchKeyward));
    });
    UpdateLayoutScrollView(found);
    VtUtil::SetActive(SearchNote.Get(), true);
    VtUtil::SetActive(NothingNote.Get(), found.empty());
}

// Matches the name that the player has given as well as the name of the pet's kind.
bool VtUIWindowPetHouse::IsPetContainPetName(const CDPet& pet, const std::string& keyword) {
    const Row<DBC_PetData> kind = pet.PetData();
    return VtUtil::IsContainStringIgnoreCase(pet.PetName(), keyword) ||
           (kind && VtUtil::IsContainStringIgnoreCase(kind->GetPetName(), keyword));
}

bool VtUIWindowPetHouse::IsPetContainBuffName(const CDPet& pet, const std::string& keyword) {
    // A keyword of a single UTF-16 unit isn't compared with buff names, though it still is with
    // the names of pets and items.
    const Row<DBC_PetBuffPresetData> buff = Utf16Length(keyword) > 1 ? FindBuff(pet) : nullptr;
    return buff && VtUtil::IsContainStringIgnoreCase(buff->GetPBPName(), keyword);
}

bool VtUIWindowPetHouse::IsPetBuffContainItemName(const CDPet& pet, const std::string& keyword) {
    const Type_PetBuffType type = pet.GetPetBuffType();
    // Only these two types are searched for items. For the others the list of item ids is ignored.
    const bool bringsItems = type == Type_PetBuffType::GETITEMEACHTIME || type == Type_PetBuffType::GETITEMANDCRAFT;
    const Row<DBC_PetBuffPresetData> buff = bringsItems && pet.PetData() ? FindBuff(pet) : nullptr;
    return buff && std::ranges::any_of(buff->PBPBuffType1ItemIdListArray, [&](int32_t itemId) {
               const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
               return item && VtUtil::IsContainStringIgnoreCase(item->GetName(), keyword);
           });
}

bool VtUIWindowPetHouse::IsFeedingMode() const {
    // The state is stored as text, so it is compared with the name of the enum value. Without
    // uiSubState the window is never in feeding mode.
    return uiSubState &&
           uiSubState->LastSubStateName() == TypeOf<eVtUISubState>().NameOf(int(eVtUISubState::PetHouse_Feeding));
}

void VtUIWindowPetHouse::OfferFoodToCompanion() {
    const Pet companion = FindEquipPet();
    // Does nothing as long as at least one pet can eat. A companion can come only from an existing
    // house, so FindHouse needs no check here.
    if (!companion || std::ranges::any_of(FindHouse()->GetPetList(), CanEat)) return;
    if (VtUIWindowPetCare* care = VtUIMode::WindowPetCare()) care->ShowPopupFromAirBalloon(companion);
}

void VtUIWindowPetHouse::OnButton_Feeding() {
    // Each round of feeding starts with nobody selected. The slots are then switched over one by
    // one, because changing uiSubState alone doesn't reach them.
    _selectedPetHashset.clear();
    if (uiSubState) uiSubState->SetState(eVtUISubState::PetHouse_Feeding);
    if (!LayoutScroll) return;
    for (VtUILayoutPetHouseSlot* slot : LayoutScroll->FindDrawItems<VtUILayoutPetHouseSlot>(true, true)) {
        slot->SetIsSelectMode(true);
        slot->UpdateCheckIcon();
    }
}

// Works on the listed rows. After a search, selecting all therefore adds only the pets that were
// found, and pets chosen earlier stay in the set.
void VtUIWindowPetHouse::SelectRows(bool isSelect) {
    for (const auto& item : LayoutItemList) {
        SlotData* row = item->GetDrawData<SlotData>();
        if (!row) continue;
        row->SetIsSelect(isSelect);
        // The state is read back, because a row need not accept the selection. A row that reports
        // itself selected must have a pet, whose PetUid is read unchecked.
        if (row->IsSelect()) _selectedPetHashset.insert(row->pet()->PetUid);
        // A row may have no slot to draw it at the moment, but its data still has to change.
        if (auto* slot = item->GetDrawItem<VtUILayoutPetHouseSlot>()) slot->UpdateCheckIcon();
    }
    // Also drops pets that have no row now, for example those that a search has hidden.
    if (!isSelect) _selectedPetHashset.clear();
}

// Returns true, with an explanation, only if there are pets in the list and none of them can eat.
// An empty list, or a single pet that can eat, gives false and no message.
bool VtUIWindowPetHouse::SaysWhyNobodyEats() const {
    bool isAnybody = false, isAnyAway = false;
    for (const auto& item : LayoutItemList) {
        const SlotData* row = item->GetDrawData<SlotData>();
        const Pet pet = row ? row->pet() : nullptr;
        if (!pet) continue;
        if (CanEat(pet)) return false;
        isAnybody = true;
        isAnyAway |= pet->IsTakePareHE;
    }
    // A pet that is away outweighs full ones: with two full pets and one away, the player is
    // offered the way to the balloon.
    if (isAnyAway)
        OfferWayToBalloon();
    else if (isAnybody)
        VtString::Notice(VtString::Get(Ref_UIString::Dsc_Pet_All_Full));
    return isAnybody;
}

void VtUIWindowPetHouse::OnButton_SelectAll() {
    SelectRows(true);
    // If nothing could be selected, the player is told why.
    if (_selectedPetHashset.empty()) SaysWhyNobodyEats();
}

void VtUIWindowPetHouse::OnButton_DeselectAll() { SelectRows(false); }

void VtUIWindowPetHouse::OnButton_OK() {
    std::vector<Pet> pets;
    for (const int64_t petUid : _selectedPetHashset) {
        const Pet pet = FindHouse() ? FindHouse()->GetPet(petUid) : nullptr;
        if (CanEat(pet)) pets.push_back(pet);  // the pet may have gone on a trip since it was selected
    }
    if (pets.empty()) {
        // If some pet could eat, the player has simply chosen none and is asked to select one.
        // Otherwise SaysWhyNobodyEats has already given the reason, and a second message would be
        // too much.
        if (!SaysWhyNobodyEats()) VtString::MsgBox(Ref_MessageBox::Pet_House_Select_Zero);
    } else if (VtUIWindowPetCare* care = VtUIMode::WindowPetCare()) {
        care->ShowWindowFromPetHouse(pets);
    }
}

// Also called when the window opens and after several pets have been fed, so it must work outside
// the feeding mode too.
void VtUIWindowPetHouse::OnButton_Cancel() {
    SelectRows(false);
    if (LayoutScroll)
        for (VtUILayoutPetHouseSlot* slot : LayoutScroll->FindDrawItems<VtUILayoutPetHouseSlot>(true, true))
            slot->SetIsSelectMode(false);
    if (uiSubState) uiSubState->SetState(eVtUISubState::PetHouse_Normal);
}
