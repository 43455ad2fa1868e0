#include "game/guild/members/VtUIWindowPopupGuildRewardInfo.h"

#include "core/time/VtUtilTime.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/guild/office/CDGuild.h"
#include "generated/data/DBC_GuildReward.h"
#include "generated/data/DBC_ItemData.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowPopupGuildRewardInfo, VtUIWindow, FIELD(m_RewardNames), FIELD(m_RewardCounts),
         FIELD(m_RewardConditions))

void VtUIWindowPopupGuildRewardInfo::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDGuild::Get());
    size_t i = 0;
    for (const Row<DBC_GuildReward> reward : DBC_GuildReward::GetAll()) {
        if (i >= std::min({m_RewardNames.size(), m_RewardCounts.size(), m_RewardConditions.size()})) return;
        if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(reward->GetItemId, false)) {
            VtUtil::SetLabelText(m_RewardNames[i].Get(), item->GetName());
            VtUtil::SetLabelText(m_RewardCounts[i].Get(), Format("x{0}", reward->GetItemValue));
            VtUtil::SetLabelText(m_RewardConditions[i].Get(), std::to_string(reward->Condition));
        }
        ++i;
    }
}

void VtUIWindowPopupGuildRewardInfo::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    CDGuild& guild = *CDGuild::Get();
    if (VtUtil::IsRemainTime(guild.expireTime)) guild.SetMissionRemainTime(VtUtil::GetRemainTime(guild.expireTime));
}
