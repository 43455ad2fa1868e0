/*
 * Fills a popup with the guild's check-in rewards whenever it is shown, and refreshes the
 * countdown to the next check-in on UI updates. OnShowBefore reloads the reward list from the
 * table, then copies it entry by entry into the labels. The countdown isn't kept here: OnUpdateUI
 * writes it to CDGuild, the context that OnShowBefore gives the window.
 */
#include "game/guild/members/VtUIWindowPopupGuildRewardInfo.h"

#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/guild/office/CDGuild.h"
#include "generated/data/DBC_GuildReward.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE_EMPTY(CDGuildAttentionReward, Context)
DESCRIBE(VtUIWindowPopupGuildRewardInfo, VtUIWindow, FIELD(m_RewardNames), FIELD(m_RewardCounts),
         FIELD(m_RewardConditions))

void CDGuildAttentionReward::SetAttentionReward() {
    // The list is refilled at each showing, so without this the rewards would be appended again.
    AttentionReward.clear();
    for (const Row<DBC_GuildReward> row : DBC_GuildReward::GetAll())
        AttentionReward.push_back({row->RewardType, row->Condition, row->GetItemId, row->GetItemValue});
}

void VtUIWindowPopupGuildRewardInfo::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDGuild::Get());
    CDGuildAttentionReward::Get()->SetAttentionReward();
    const List<CDGuildAttentionRewardInfo>& rewards = CDGuildAttentionReward::Get()->AttentionReward;
    // The shortest list sets the limit, so no index runs past an end: 7 rewards with 5 labels of
    // each kind fill 5 rows.
    const size_t count =
        std::min({rewards.size(), m_RewardNames.size(), m_RewardCounts.size(), m_RewardConditions.size()});
    for (size_t i = 0; i < count; ++i) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(rewards[i].Itemid, false);
        // An unknown item leaves the labels at this index as they are; later rewards don't move
        // up.
        if (!item) continue;
        VtUtil::SetLabelText(m_RewardNames[i].Get(), item->GetName());
        VtUtil::SetLabelText(m_RewardCounts[i].Get(), Format("x{0}", rewards[i].ItemCount));
        VtUtil::SetLabelText(
            m_RewardConditions[i].Get(),
            VtString::GetWithFormat(VtString::Get(Ref_UIString::Dsc_Guild_Reward_Day), rewards[i].Condition));
    }
}

void VtUIWindowPopupGuildRewardInfo::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    CDGuild& guild = *CDGuild::Get();
    if (VtUtil::IsRemainTime(guild.expireTime)) guild.SetMissionRemainTime(VtUtil::GetRemainTime(guild.expireTime));
}
