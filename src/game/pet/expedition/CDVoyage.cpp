#include "game/pet/expedition/CDVoyage.h"

#include "core/tasks/VtTask.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDAvatarPreset.h"
#include "game/dress/CDChar.h"
#include "game/dress/CDEquipItem.h"
#include "game/dress/preset/VtUIWindowAvatarPreset.h"
#include "game/dress/VtRequestAvatar.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/hud/CDMainMenu.h"
#include "game/items/CDInventory.h"
#include "game/pet/expedition/VtUIWindowExploreRanking.h"
#include "game/pet/expedition/VtUIWindowVoyageMain.h"
#include "game/player/CDUser.h"
#include "game/sound/VtUISoundManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_VoyGradeDesc.h"
#include "generated/enums/eVtUISound.h"
#include "generated/enums/Ref_AccPartType.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(CDVoyage, CDExpedition)

using enum Ref_AnimationLists;

void CDVoyage::SetGMVoySeasonRecord(const Box<GmVoySeasonRecord>& record) {
    regionId = record ? record->regionId : 0;
    TakeSeason(record);
}

void CDVoyage::SetVoyExpedition(const Box<UserVoyExpedition>& record) {
    members = record ? record->memberList : List<int32_t>();
    leader = record ? record->leader : 0;
    TakeExpedition(record);
}

Row<DBC_VoyGradeDesc> CDVoyage::GetVoyGradeDesc(int64_t rank, int64_t total) {
    if (rank == 0 || total == 0) return nullptr;
    std::vector<Row<DBC_VoyGradeDesc>> grades;
    for (const Row<DBC_VoyGradeDesc> grade : DBC_VoyGradeDesc::GetAll()) grades.push_back(grade);
    std::ranges::stable_sort(grades, {}, [](const auto& grade) { return grade->GradeId; });
    for (const Row<DBC_VoyGradeDesc>& grade : grades) {
        const int64_t value = grade->CriteriaType == 0 ? rank : rank * 100 / total;
        if (grade->CriteriaValue1 <= value && value < grade->CriteriaValue2) return grade;
    }
    return nullptr;
}

void CDVoyage::RefreshWindows() const {
    if (VtUIWindowVoyageMain* window = VtUIMode::WindowVoyageMain().IfShown()) window->UpdateExpeditionState();
    if (VtUIWindowVoyExploreRankingPopup* ranking = VtUIMode::WindowVoyExploreRankingPopup().IfShown())
        ranking->UpdateSeasonState();
    if (VtUIWindowAvatarPreset* avatars = VtUIMode::WindowAvatarPreset().IfShown()) avatars->ReflashInfo();
}

void CDVoyage::SetMenuMark(bool isNew) const { CDMainMenu::Get()->SetIsNewVoyage(isNew); }

void CDVoyage::PlayVoyageAnimation(Ref_AnimationLists animation) {
    const FieldType field = ObjectManager::GetCurFieldType();
    if (field == FieldType::Velmora || field == FieldType::FriendHome)
        PlayAnimation(field == FieldType::Velmora ? animation : voy_obj_stand01);
}

void CDVoyage::PlayEmptyVoyageIdle() { PlayVoyageAnimation(voy_obj_stand01); }
void CDVoyage::PlayFullVoyageIdle() { PlayVoyageAnimation(voy_obj_stand02); }
void CDVoyage::PlayVoyageStand() { PlayVoyageAnimation(voy_obj_start02); }
void CDVoyage::PlayVoyageGo() { PlayVoyageAnimation(voy_obj_end01); }
void CDVoyage::PlayVoyageExploring() { PlayVoyageAnimation(voy_obj_ing01); }

void CDVoyage::ShowOnField() {
    hasAskedForAvatars = false;
    PlayEmptyVoyageIdle();
    UpdateVoyageAvatar();
}

void CDVoyage::ShowReturn() {
    PlayFullVoyageIdle();
    if (VtUISoundManager* sounds = VtUISoundManager::Get()) sounds->PlaySound(eVtUISound::TreasureShip_Complete);
    UpdateVoyageAvatar();
}

void CDVoyage::UpdateVoyageAvatar() {
    VtObjectHandler* deck = GetPlacement() ? GetPlacement()->GetNode().GetBelow<VtObjectHandler>(true) : nullptr;
    if (!deck) return;
    if (!IsHaveExpedition() || ObjectManager::GetCurFieldType() != FieldType::Velmora) return deck->DespawnObject();
    const CDAvatarPreset::Avatar captain = CDAvatarPreset::Get()->GetAvatar(leader);
    const CDUser* me = CDUser::Mine();
    if (!captain && !std::exchange(hasAskedForAvatars, true)) VtTask::Request(VtRequest::_GetAvatarList());
    if (!captain || !me) return;
    std::vector<CDInventory::Unique> clothes = me->Inventory->GetUniqItemByAvatarID(leader);
    std::erase_if(clothes, [](const CDInventory::Unique& item) {
        return item->ItemData() && item->ItemData()->AccPartType == Ref_AccPartType::HEAD;
    });
    const auto look = std::make_shared<CDChar>();
    look->SetByDB(captain.get(), clothes);
    const auto hat = std::make_shared<CDEquipItem>();
    hat->SetByDB(VOYAGE_CAPTAIN_HAT, 0, 0);
    look->AddEquip(VtDBChar_eEquip::Accessory1, hat);
    deck->SettingStartAnimInfo(happy01);
    deck->SetDisplayType(VtObjectHandler::eDisplay::CustomCharWithID);
    deck->InitCustomObject(look);
}
