/*
 * Fills the small cells on a guide book page and in the lock window, and handles taps on them.
 * Each cell reads its own ItemSlotData when it is spawned and reads it again when tapped, so it
 * keeps no copy of the data. Cells with an icon or a reward release it when they are despawned,
 * before the base class does its own part.
 */
#include "game/quest/guide/VtUILayoutBookPageSlots.h"

#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/CDUser.h"
#include "game/quest/achievements/VtUIWindowAchievement.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/data/DBC_StepType.h"
#include "generated/enums/eItemState.h"
#include "net/RewardColumns.h"
#include "ui/layout/VtUILayout.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutGuideBookCollectionItemSlot, VtUILayoutDrawItem, FIELD(ItemIcon), FIELD(Cover))
DESCRIBE(VtUILayoutBookNPCRewardSlot, VtUILayoutDrawItem, FIELD(Reward), FIELD(SecretMark), FIELD(ReadyMark),
         FIELD(ReceivedMark), FIELD(TargetLabel), FIELD(TargetIcon))
DESCRIBE(VtUILayoutGuideBookLockSlot, VtUILayoutDrawItem, FIELD(InfoLabel))

eVtLayoutSpawnResult VtUILayoutGuideBookCollectionItemSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const int32_t itemId = GetDrawData<ItemSlotData>()->itemId;
    const CDUser* me = CDUser::Mine();
    ItemIcon->SetItem(itemId, mLayoutSystem->GetAbove<Panel>());
    // If there is no player, the cover stays on, just as for an item that hasn't been collected.
    VtUtil::SetActive(Cover.Get(), !me || !me->IsCollectedItem(itemId));
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutGuideBookCollectionItemSlot::OnDespawnedDrawItem() {
    ItemIcon->DespawnObject();
    VtUILayoutDrawItem::OnDespawnedDrawItem();
}

void VtUILayoutGuideBookCollectionItemSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    if (VtUIWindowItemInfo* window = VtUIMode::WindowItemInfo())
        window->SetShowItemInfo({.Item_ID = GetDrawData<ItemSlotData>()->itemId, .Item_State = eItemState::IsGetItem});
}

// Combines the achievement's table row, which gives the rewards and the target, with the player's
// state, which decides the marks. Only the first reward is shown, even if the row has several.
eVtLayoutSpawnResult VtUILayoutBookNPCRewardSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const CDAchievementInfo& achievement = *GetDrawData<ItemSlotData>()->achievement;
    const Row<DBC_AchieveInfoTable> row = achievement.AchievementData();
    if (!row) return eVtLayoutSpawnResult::None;
    const List<::Reward> rewards = GetRewards(*row);
    // A secret reward stays hidden only while the achievement is neither ready to claim nor
    // claimed. With IsSecret and IsEnableComplete both set, the reward and ReadyMark appear and
    // SecretMark is off.
    const bool isSecret = row->IsSecret && !achievement.IsEnableComplete && !achievement.RewardComplete;
    // The test for an empty list must come before front(), which needs at least one reward.
    if (isSecret || rewards.empty())
        Reward->Clear();
    else
        Reward->SetReward(rewards.front(), mLayoutSystem->GetAbove<Panel>());
    VtUtil::SetActive(SecretMark.Get(), isSecret);
    VtUtil::SetActive(ReadyMark.Get(), achievement.IsEnableComplete);
    VtUtil::SetActive(ReceivedMark.Get(), achievement.RewardComplete);
    const Row<DBC_StepType> step = DBC_StepType::GetData(row->StepType, true);
    // The step row may be null, so it is tested before BookUseValue is read. The icon name below
    // is read only if this is true, for the same reason.
    const bool showsTarget = step && step->BookUseValue;
    VtUtil::SetActive(TargetLabel.Get(), showsTarget);
    VtUtil::SetActive(TargetIcon.Get(), showsTarget);
    if (showsTarget) VtUtil::SetSpriteName(TargetIcon.Get(), step->StepTypeIcon);
    VtUtil::SetLabelText(TargetLabel.Get(), VtUtil::GetComma(row->Value2));
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutBookNPCRewardSlot::OnDespawnedDrawItem() {
    Reward->Clear();
    VtUILayoutDrawItem::OnDespawnedDrawItem();
}

void VtUILayoutBookNPCRewardSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    const CDAchievementInfo& achievement = *GetDrawData<ItemSlotData>()->achievement;
    if (VtUIWindowAchievement* window = VtUIMode::WindowAchievementMain())
        window->SetAchieveShortCut(achievement.m_AchievementId, achievement.RewardComplete);
}

eVtLayoutSpawnResult VtUILayoutGuideBookLockSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    VtUtil::SetLabelText(InfoLabel.Get(), GetDrawData<ItemSlotData>()->info);
    return eVtLayoutSpawnResult::None;
}
