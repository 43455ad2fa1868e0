/*
 * Turns a reward id into an item and a count, and shows them. SetAttendReward stores both in the
 * shared CDGuildAttendResult, from which ShowResultWindow reads them, so the reward must be set
 * first.
 */
#include "game/guild/members/VtUIWindowGuildAttendResult.h"

#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "generated/data/DBC_GuildReward.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(CDGuildAttendResult, Context, OBSERVED(RewardID), OBSERVED(RewardCount))
DESCRIBE(VtUIWindowGuildAttendResult, VtUIWindow, FIELD(m_CountLabel), FIELD(m_RewardIcon), FIELD(m_Certificate),
         FIELD(m_Box))

void CDGuildAttendResult::SetAttendReward(int32_t rewardId) {
    const Row<DBC_GuildReward> reward = DBC_GuildReward::GetData(rewardId, false);
    // The item and count of the previous reward then stay in place.
    if (!reward) return;
    SetRewardID(reward->GetItemId);
    SetRewardCount(reward->GetItemValue);
}

void VtUIWindowGuildAttendResult::ShowResultWindow(int32_t rewardType) {
    ShowWindow();
    const CDGuildAttendResult& result = *CDGuildAttendResult::Get();
    // The type selects only the picture; item and count come from the stored result.
    VtUtil::SetActive(m_Certificate.Get(), rewardType == 1);
    VtUtil::SetActive(m_Box.Get(), rewardType > 1);
    VtUtil::SetLabelText(m_CountLabel.Get(), Format("x{0}", result.RewardCount()));
    if (m_RewardIcon) m_RewardIcon->SetItem(result.RewardID(), nullptr);
}
