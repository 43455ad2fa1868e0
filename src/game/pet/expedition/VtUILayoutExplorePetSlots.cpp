/*
 * Fills the pet rows and season reward rows of the balloon's window from the SlotData that each
 * row carries. A spawned row runs the base class first, then reads its data and stops early if
 * there is none. Pet rows ask the window which pets are chosen, while reward rows ask CDAirBalloon
 * what can be taken and pass a tap back to the window. Both kinds put a model into the UI, which
 * has to be despawned together with the row.
 */
#include "game/pet/expedition/VtUILayoutExplorePetSlots.h"

#include "core/text/VtUtilText.h"
#include "data/rules/ExpeditionPoints.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/pet/house/CDPet.h"
#include "generated/data/DBC_HabRewardDesc.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutExplorePetSlot, VtUILayoutDrawItem, FIELD(m_petName), FIELD(m_petLevel), FIELD(m_petEvolution),
         FIELD(m_petGrade), FIELD(m_goodFeeling), FIELD(m_badFeeling), FIELD(m_needFood), FIELD(m_feelingIcon),
         FIELD(m_feelingBar), FIELD(m_feelingPoints), FIELD(m_starPetIcon), FIELD(m_selectIcon), FIELD(m_petHandler))
DESCRIBE(VtUILayoutExploreStateSlot, VtUILayoutDrawItem, FIELD(m_npcHandler), FIELD(m_npcName), FIELD(m_desc),
         FIELD(m_btnTitle), FIELD(m_btnDisableTitle), FIELD(m_developItem), FIELD(m_notice), FIELD(m_btnAction),
         FIELD(m_btnDisable))
HANDLERS(VtUILayoutExploreStateSlot, HANDLER(OnButton_Click))

eVtLayoutSpawnResult VtUILayoutExplorePetSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    const CDPet& pet = *data->m_pet;
    if (m_petHandler) {
        // The model gets the list's rectangle before it is spawned, so that it is cut off at the
        // list's edge instead of being drawn over the rest of the window.
        m_petHandler->SetClippingRect(GetListRect(*this));
        m_petHandler->SpawnPetObjectInUI(pet.PetId, pet.PetEvolutionStep(), eWidgetRectKind::Small);
    }
    // The star depends on the current season as well as on the pet, so the same pet can have it in
    // one season and lose it in the next.
    VtUtil::SetActive(m_starPetIcon.Get(), ExpeditionPoints::IsSpecialPet(CDAirBalloon::Get()->seasonId(), pet.PetId));
    SetPetInfo();
    UpdateCheckIcon();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutExplorePetSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_petHandler) m_petHandler->DespawnObject();
}

// Reads the pet again through the shared pointer, so a call on a visible row shows the pet's
// present values without spawning its model again.
void VtUILayoutExplorePetSlot::SetPetInfo() {
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return;
    const CDPet& pet = *data->m_pet;
    VtUtil::SetLabelText(m_petName.Get(), pet.PetName());
    VtUtil::SetLabelText(m_petLevel.Get(), pet.LevelLabel());
    VtUtil::SetLabelText(m_petEvolution.Get(), Format("+{0}", pet.PetEvolutionStep()));
    // At step 0 the label holds "+0" but stays hidden.
    VtUtil::SetActive(m_petEvolution.Get(), pet.PetEvolutionStep() >= 1);
    VtUtil::SetAtlasSprite(m_petGrade.Get(), pet.PetGradeAtlasType(), pet.PetGradeSpriteName());
    const bool isGood = pet.PetStatusType() == Type_PetStatus::Good;
    // Only the label that will be shown gets the new text. The other may keep old text, which is
    // why both must be switched on or off below.
    VtUtil::SetLabelText(isGood ? m_goodFeeling.Get() : m_badFeeling.Get(), pet.PetGFName());
    VtUtil::SetActive(m_goodFeeling.Get(), isGood);
    VtUtil::SetActive(m_badFeeling.Get(), !isGood);
    VtUtil::SetActive(m_needFood.Get(), !isGood);
    VtUtil::SetAtlasSprite(m_feelingIcon.Get(), pet.PetGFAtlasType(), pet.PetGFSpriteName());
    VtUtil::SetLabelText(m_feelingPoints.Get(), VtUtil::GetComma(pet.PetGFPoint()));
    // A maximum of 0 would divide by zero, so the bar then keeps its previous value. Otherwise 30
    // of 120 points sets it to 0.25.
    if (m_feelingBar && pet.PetGFPointMax() > 0)
        m_feelingBar->SetValue(float(pet.PetGFPointCur()) / float(pet.PetGFPointMax()));
}

// Kept apart from SetPetInfo, so a change of selection can refresh the icon alone. Without data or
// a window the icon is hidden.
void VtUILayoutExplorePetSlot::UpdateCheckIcon() {
    const SlotData* data = GetDrawData<SlotData>();
    VtUtil::SetActive(m_selectIcon.Get(), data && data->window && data->window->IsContainsPet(data->m_pet->PetUid));
}

eVtLayoutSpawnResult VtUILayoutExploreStateSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    if (m_npcHandler) {
        m_npcHandler->SetClippingRect(GetListRect(*this));
        // The display type and the NPC's ID must be in place before SpawnObject, which takes no
        // arguments.
        m_npcHandler->SetDisplayType(VtObjectHandler::eDisplay::Npc);
        m_npcHandler->DisplayNpcID = data->m_habReward->NpcId;
        m_npcHandler->SpawnObject();
    }
    if (const Row<DBC_NpcData> npc = DBC_NpcData::GetData(data->m_habReward->NpcId, false))
        VtUtil::SetLabelText(m_npcName.Get(), npc->GetNpcName());
    VtUtil::SetLabelText(m_desc.Get(), data->m_habReward->GetDesc());
    using enum Ref_UIString;
    // RewardType is the index into this array, so the order matters: 0 picks the first title and 2
    // the ranking's. A new type needs an entry here and a higher bound in the check below.
    constexpr Ref_UIString titles[] = {Title_AirBalloon_Reward_Num, Btn_AirBalloon_Map_Reward,
                                       Title_AirBalloon_Ranking};
    const int32_t type = data->m_habReward->RewardType;
    const Text title = type >= 0 && type < 3 ? VtString::Get(titles[type]) : Text("");
    // Both buttons get the title, because UpdateNotice can swap them later without setting any
    // text.
    VtUtil::SetLabelText(m_btnTitle.Get(), title);
    VtUtil::SetLabelText(m_btnDisableTitle.Get(), title);
    const bool isForAll = type == int32_t(DisplayStateRewardType::Develop_Reward);
    VtUtil::SetActive(m_developItem.Get(), isForAll);
    VtUtil::SetLabelText(m_developItem.Get(), data->m_developItemName);
    UpdateNotice();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutExploreStateSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_npcHandler) m_npcHandler->DespawnObject();
}

// The Develop_Reward button claims a reward, so it is disabled while there is none to claim. The other buttons only
// open a window.
void VtUILayoutExploreStateSlot::UpdateNotice() {
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return;
    const auto type = DisplayStateRewardType(data->m_habReward->RewardType);
    // Asked anew on each call, so calling this again after a claim brings the notice and the
    // buttons up to date.
    const bool canTake = CDAirBalloon::Get()->isAbleTake(type);
    // With nothing to take, a Develop_Reward row shows the disabled button, and a row of another
    // type shows the normal button without a notice.
    const bool isOpen = type != DisplayStateRewardType::Develop_Reward || canTake;
    VtUtil::SetActive(m_notice.Get(), canTake);
    VtUtil::SetActive(m_btnAction.Get(), isOpen);
    VtUtil::SetActive(m_btnDisable.Get(), !isOpen);
}

void VtUILayoutExploreStateSlot::OnButton_Click() {
    const SlotData* data = GetDrawData<SlotData>();
    if (data && data->window) data->window->OpenReward(DisplayStateRewardType(data->m_habReward->RewardType));
}
