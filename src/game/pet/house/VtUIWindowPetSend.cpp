/*
 * Shows what the player gets for giving up a pet, and sends the pet away at the press of a button.
 * ShowWindowPetSend keeps the pet and its table row, fills the reward icons from that row and only
 * then shows the window. OnShowBefore enters the Pet_Send mode and spawns the pet's figure, which
 * OnHideAfter removes. The item buttons look up ids by position in the same row, so a tooltip
 * matches the icon at that position. OnButton_Send makes the request and then ends the mode.
 */
#include "game/pet/house/VtUIWindowPetSend.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/pet/care/VtUIWindowPetPopupInfo.h"
#include "game/pet/catching/CDPetTaming.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/VtRequestPet.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowPetSend, VtUIWindow, FIELD(m_rewardItemsWidget), FIELD(m_rewardItems), FIELD(m_rewardCountLabel),
         FIELD(m_bonusRewardItems), FIELD(m_bonusWidget), FIELD(m_petObjHandler))
HANDLERS(VtUIWindowPetSend, HANDLER(OnButton_Send), HANDLER(OnButton_PetInfo), HANDLER(OnButton_ItemInfo_01),
         HANDLER(OnButton_ItemInfo_02), HANDLER(OnButton_ItemInfo_03), HANDLER(OnButton_ItemInfo_04),
         HANDLER(OnButton_ItemInfo_05), HANDLER(OnButton_BonusItemInfo_01), HANDLER(OnButton_BonusItemInfo_02))

namespace {

// An index past the end gives -1, which ShowItemInfo drops because it accepts only ids above 0.
int32_t ItemAt(const List<int32_t>& itemIds, size_t index) { return index < itemIds.size() ? itemIds[index] : -1; }

// Shows an icon for each item in the list.
void ShowItems(const List<Ref<VtUIItemIcon>>& icons, const List<int32_t>& itemIds) {
    // Icons past the end of the list keep their earlier item, so the caller has to hide them. With
    // five icons and three ids, icons 3 and 4 aren't touched here.
    for (size_t i = 0; i < icons.size(); ++i)
        if (icons[i] && i < itemIds.size()) icons[i]->SetItem(itemIds[i], nullptr);
}

}  // namespace

void VtUIWindowPetSend::ShowWindowPetSend(std::shared_ptr<CDPet> pet) {
    if (!pet || !pet->PetData()) return;
    // The row is read before std::move empties `pet`. Both members must be set before ShowWindow,
    // since ShowRewards needs the row and OnShowBefore needs the pet.
    m_dbcPetData = pet->PetData();
    m_pet = std::move(pet);
    ShowRewards();
    ShowWindow();
}

void VtUIWindowPetSend::ShowRewards() {
    const List<int32_t>& itemIds = m_dbcPetData->PetRewItemIdListArray;
    const List<int32_t>& counts = m_dbcPetData->PetRewItemValueListArray;
    ShowItems(m_rewardItems, itemIds);
    for (size_t i = 0; i < m_rewardItemsWidget.size(); ++i)
        VtUtil::SetActive(m_rewardItemsWidget[i].Get(), i < itemIds.size());
    // Stops at the shorter of the two lists. A count of 1 gets no visible label, while a count of
    // 3 shows "3".
    for (size_t i = 0; i < m_rewardCountLabel.size() && i < counts.size(); ++i) {
        VtUtil::SetLabelText(m_rewardCountLabel[i].Get(), std::to_string(counts[i]));
        VtUtil::SetActive(m_rewardCountLabel[i].Get(), counts[i] > 1);
    }
    const List<int32_t>& rareIds = m_dbcPetData->PetRewRareItemIdListArray;
    ShowItems(m_bonusRewardItems, rareIds);
    for (size_t i = 0; i < m_bonusRewardItems.size(); ++i)
        VtUtil::SetActive(m_bonusRewardItems[i].Get(), i < rareIds.size());
    // Without rare items the whole bonus section disappears, not just its icons.
    VtUtil::SetActive(m_bonusWidget.Get(), !rareIds.empty());
}

// Shows the pet anew each time, because the player may have changed the pet in VtUIWindowPetPopupInfo.
void VtUIWindowPetSend::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    VtUIMode::Begin(eVtUIMode::Pet_Send, VtUIMode::useWindowTask);
    SetContext(m_pet);
    if (!m_pet || !m_petObjHandler) return;
    m_petObjHandler->SettingStartAnimInfo(Ref_AnimationLists::Pet_sad01);
    m_petObjHandler->SpawnPetObjectInUI(m_pet->PetId, m_pet->PetEvolutionStep(), eWidgetRectKind::Large);
}

void VtUIWindowPetSend::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (m_petObjHandler) m_petObjHandler->DespawnObject();
}

void VtUIWindowPetSend::OnButton_Send() {
    if (!m_pet || m_pet->IsLocked() || !IsShowState()) return;
    // Compared before the request goes out, so the choice of modes to end can't depend on what the
    // request does to the caught pet. A freshly caught pet also ends the taming mode beneath this
    // window.
    const bool isTempPet = m_pet == CDPetTaming::tempPet();
    VtRequest::_SendToStarPetCenter(m_pet->PetUid);
    if (isTempPet)
        VtUIMode::EndList(VtUIMode::useWindowTask, {eVtUIMode::Pet_Send, eVtUIMode::Pet_Taming});
    else
        VtUIMode::End(eVtUIMode::Pet_Send, VtUIMode::useWindowTask);
}

void VtUIWindowPetSend::OnButton_PetInfo() {
    if (VtUIWindowPetPopupInfo* window = m_pet ? VtUIMode::WindowPetPopupInfo().Get() : nullptr) window->SetInfo(m_pet);
}

int32_t VtUIWindowPetSend::GetNormalItemId(size_t index) const {
    return m_dbcPetData ? ItemAt(m_dbcPetData->PetRewItemIdListArray, index) : -1;
}

int32_t VtUIWindowPetSend::GetRareItemId(size_t index) const {
    return m_dbcPetData ? ItemAt(m_dbcPetData->PetRewRareItemIdListArray, index) : -1;
}

void VtUIWindowPetSend::ShowItemInfo(int32_t itemId, const List<Ref<VtUIItemIcon>>& icons, size_t index) {
    const Row<DBC_ItemData> item = itemId > 0 ? DBC_ItemData::GetData(itemId, true) : nullptr;
    // A null item leaves the icon null as well, so the single check on `icon` below also protects
    // item->GetName().
    VtUIItemIcon* icon = item && index < icons.size() ? icons[index].Get() : nullptr;
    if (VtUIWindowTooltipString* tooltip = icon ? VtUIMode::WindowTooltipString().Get() : nullptr)
        tooltip->ShowTooltip(item->GetName(), icon->GetNode(), Pivot::Center, true, false);
}
