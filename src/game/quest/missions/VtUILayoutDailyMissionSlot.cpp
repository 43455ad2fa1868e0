/*
 * Draws one mission in the scrolling list and handles the taps on its two buttons. The mission
 * object belongs to the draw data and not to the row, so a state such as isBeingClaimed survives
 * when the row is despawned and spawned again. Spawning fills the whole row through UpdateLayout,
 * while a tap on the claim button or a finished claim redraws just the changing parts through
 * ShowState. The private drawing methods use the mission without a null check, so there has to be
 * one before they are called.
 */
#include "game/quest/missions/VtUILayoutDailyMissionSlot.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/dress/CDChar.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtGetItemMgr.h"
#include "game/quest/book/FinishedQuest.h"
#include "game/quest/missions/CDDailyMission.h"
#include "game/quest/missions/VtRequestMission.h"
#include "game/quest/missions/VtUIWindowDailyMission.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_StepType.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_IconDataType.h"
#include "generated/enums/Type_AtlasType.h"
#include "generated/enums/Type_QuestStepValue1Type.h"
#include "net/RewardColumns.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutDailyMissionSlot, VtUILayoutDrawItem, FIELD(Label_Mission_Title), FIELD(Label_Mission_Desc),
         FIELD(Label_status_value), FIELD(Progress_Status), FIELD(Btn_goto_collect), FIELD(Btn_claim),
         FIELD(Reward_Effect), FIELD(SubState), FIELD(ItemSlot), FIELD(RewardInfos))
HANDLERS(VtUILayoutDailyMissionSlot, HANDLER(OnClick_Goto), HANDLER(OnClick_GetReward))

using State = CDDailyMission::DailyMissionState;

eVtLayoutSpawnResult VtUILayoutDailyMissionSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (Mission()) UpdateLayout();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutDailyMissionSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // The icons are despawned together with the row, which may show another mission next.
    if (ItemSlot) ItemSlot->DespawnObject();
    for (const Ref<VtUIRewardInfoSetter>& reward : RewardInfos)
        if (reward) reward->DespawnObject();
}

CDDailyMission* VtUILayoutDailyMissionSlot::Mission() const {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    return data ? data->MissionData.get() : nullptr;
}

void VtUILayoutDailyMissionSlot::UpdateLayout() {
    const CDDailyMission& mission = *Mission();
    const Row<DBC_DailyMissionInfoTable> row = mission.Data();
    const Text title = row ? row->GetStepDesc() : Text("");
    VtUtil::SetLabelText(Label_Mission_Title.Get(), title);
    // A mission without its own description shows its title in both labels.
    VtUtil::SetLabelText(Label_Mission_Desc.Get(),
                         row && !row->GetMissionDesc().empty() ? row->GetMissionDesc() : title);
    ShowRewards(RewardInfos, row ? GetRewards(*row, CDChar::IsGenderGirl()) : List<Reward>(), GetListRect(*this));
    ShowIcon();
    ShowState();
    EventExecuteUpdateInfo();
}

void VtUILayoutDailyMissionSlot::ShowState() {
    using enum eVtUISubState;
    CDDailyMission& mission = *Mission();
    VtUtil::SetLabelText(Label_status_value.Get(), Format("{0}/{1}", mission.progressValue, mission.targetValue));
    // A progress of 3 out of 4 gives 0.75. The divisor is at least 1, so a target of 0 gives an
    // empty bar instead of a division by zero.
    if (Progress_Status)
        Progress_Status->SetValue(float(mission.progressValue) / float(std::max<int64_t>(mission.targetValue, 1)));
    const Row<DBC_DailyMissionInfoTable> row = mission.Data();
    VtUtil::SetActive(Btn_goto_collect.Get(), row && VtGetItemMgr::HasShortCut(row->StepType, row->Value1));
    VtUtil::SetActive(Reward_Effect.Get(),
                      mission.CurrentState == State::PROGRESSING && VtUIWindowDailyMission::IsReturning());
    // COMPLETEDEFFECT lasts for one draw. The first ShowState after a claim selects
    // Daily_Mission_Complete and stores REWARDED, so drawing the row again, such as after
    // scrolling, selects Daily_Mission_Completed and doesn't repeat the effect.
    const bool isJustClaimed = mission.CurrentState == State::COMPLETEDEFFECT;
    if (isJustClaimed) mission.CurrentState = State::REWARDED;
    if (SubState)
        SubState->SetState(isJustClaimed                                ? Daily_Mission_Complete
                           : mission.CurrentState == State::PROGRESSING ? Daily_Mission_Normal
                           : mission.CurrentState == State::COMPLETED   ? Daily_Mission_Reward
                                                                        : Daily_Mission_Completed,
                           !isJustClaimed);
    // A mission stays COMPLETED while its claim is on the way, so SubState still selects the
    // claimable look and the button has to be hidden separately.
    if (mission.isBeingClaimed) VtUtil::SetActive(Btn_claim.Get(), false);
}

// Shows the mission's item, zone, farm or villager. If the mission has none, or if all missions of its step type have
// the same icon (StepTypeIconType 2), shows the icon of the step type.
void VtUILayoutDailyMissionSlot::ShowIcon() {
    const Row<DBC_DailyMissionInfoTable> row = Mission()->Data();
    const Row<DBC_StepType> type = row ? DBC_StepType::GetData(row->StepType, true) : nullptr;
    if (!ItemSlot) return;
    if (!type) return ItemSlot->EmptySlot();
    // A Value1 of 0 or less names no object. Cases that break, such as a villager missing from the
    // table, end at the step type's icon below.
    if (type->StepTypeIconType != 2 && row->Value1 > 0) switch (Type_QuestStepValue1Type(type->StepValue1Type)) {
            case Type_QuestStepValue1Type::ITEMID:
                return ItemSlot->SetItem(row->Value1, GetListRect(*this));
            case Type_QuestStepValue1Type::ZONEID:
                return ItemSlot->SetItem(row->Value1, Ref_IconDataType::ZONE, nullptr);
            case Type_QuestStepValue1Type::FARMID:
                return ItemSlot->SetItem(row->Value1, Ref_IconDataType::FARM, nullptr);
            case Type_QuestStepValue1Type::NPCID:
                if (const Row<DBC_NpcData> npc = DBC_NpcData::GetData(row->Value1, true))
                    return ItemSlot->SetSprite(npc->AtlasType, npc->NpcIcon);
                break;
            default:
                break;
        }
    ItemSlot->SetSprite(Type_AtlasType::ICONATLAS, type->StepTypeIcon);
}

// The window sets COMPLETEDEFFECT before it calls this, and ShowState then turns that state into
// the effect. The gains start from this row's position.
void VtUILayoutDailyMissionSlot::PlayReward(FinishedQuest& done) {
    done.ShowRewardsIn(RewardInfos, GetListRect(*this));
    done.gains.Fly(GetNode().GetPosition());
    ShowState();
}

void VtUILayoutDailyMissionSlot::OnClick_Goto() {
    VtUIWindowDailyMission* window = VtUIMode::WindowDailyMissionMain().IfShown();
    if (window && Mission()) window->OnClickShortCut(*Mission());
}

// The player can claim several rewards without waiting for the server. The queue drops a request if another one has the
// same name, so each request is named after its mission.
void VtUILayoutDailyMissionSlot::OnClick_GetReward() {
    CDDailyMission* mission = Mission();
    // The state is tested first, so the flag is set for claimable missions only. The first tap
    // gets the old value false and goes on; a second tap gets true and stops, even if the row has
    // been spawned again in between.
    if (!mission || mission->CurrentState != State::COMPLETED || std::exchange(mission->isBeingClaimed, true)) return;
    // Hides the claim button before the reply arrives.
    ShowState();
    // The id and the time are passed by value, so the request doesn't need the row or the mission
    // object to exist when the reply arrives.
    VtTask::Request(VtRequest::_GetDailyMission_EachReward(mission->missionId, mission->missionTime), false,
                    std::to_string(mission->missionId));
}
