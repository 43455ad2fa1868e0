/*
 * Draws one guild's row in the join window and offers the action that fits the player's state.
 * SlotData holds a copy of the guild and works out its member limit, and OnSpawnedDrawItem fills
 * the labels from it. UpdateButtonState then compares the row with the profile, and can run again
 * without a new list. The button handlers pass the player's wish to the window, which sends the
 * requests.
 */
#include "game/guild/join/VtUILayoutGuildJoinSlot.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/guild/join/VtUIWindowGuildJoin.h"
#include "game/guild/office/GuildRecords.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/widgets/VtUtilForeignText.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutGuildJoinSlot, VtUILayoutDrawItem, FIELD(m_LevelLabel), FIELD(m_NameLabel), FIELD(m_MasterLabel),
         FIELD(m_MemberLabel), FIELD(m_IntroLabel), FIELD(m_JoinButton), FIELD(m_CancelButton), FIELD(m_FullButton),
         FIELD(m_MarkLoader))
HANDLERS(VtUILayoutGuildJoinSlot, HANDLER(OnButton_RequestGuildJoin), HANDLER(OnButton_RequestCancel))

VtUILayoutGuildJoinSlot::SlotData::SlotData(const GuildProfile& guild)
    : m_guildInfo(guild),
      m_guildMaxCount(GetGuildMemberLimit(guild.level).value_or(0)),
      isMaxMember(guild.memberCount >= m_guildMaxCount) {}

eVtLayoutSpawnResult VtUILayoutGuildJoinSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const SlotData* data = GetDrawData<SlotData>()) SetGuildInfo(*data);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutGuildJoinSlot::SetGuildInfo(const SlotData& data) {
    const GuildProfile& guild = data.m_guildInfo;
    // The picture comes from a URL, while the texts below are set at once from the copied profile.
    VtUtil::SetProfileImage(guild.markUrl, m_MarkLoader.Get(), nullptr, true, true, {}, true);
    VtUtil::SetLabelText(m_NameLabel.Get(), guild.name);
    // The guild's message is joined into one paragraph before it goes into the row's label.
    VtUtil::SetLabelText(m_IntroLabel.Get(), VtUtil::InOneParagraph(guild.desc));
    VtUtil::SetLabelText(m_MasterLabel.Get(), guild.masterNickName);
    VtUtil::SetLabelText(m_LevelLabel.Get(), Format("LV {0}", guild.level));
    ShowMembers(guild.memberCount, data.m_guildMaxCount);
    UpdateButtonState();
}

void VtUILayoutGuildJoinSlot::ShowMembers(int32_t count, int32_t limit) {
    VtUtil::SetLabelText(m_MemberLabel.Get(), Format("{0}/{1}", count, limit));
}

// Shows exactly one of the three buttons, or none if an ID that is needed for the comparison is
// empty.
void VtUILayoutGuildJoinSlot::UpdateButtonState() {
    const SlotData* data = GetDrawData<SlotData>();
    const CDUser* me = CDUser::Mine();
    if (!data || !me) return;
    const Text &appliedTo = me->Profile->GuildID(), &listed = data->m_guildInfo.id;
    const bool isWaiting = me->Profile->GuildState() == int32_t(GuildMember::UserGuildState::requestJoin);
    // While an application is open, an empty ID on either side makes it impossible to tell whether
    // this row is the one. Two empty IDs would even compare as equal, so the case is reported and
    // all buttons are hidden.
    const bool isBroken = isWaiting && (appliedTo.empty() || listed.empty());
    if (isBroken)
        VtUtil::Crash_Exception(
            "[VtUILayoutGuildJoinSlot.UpdateButtonState]",
            appliedTo.empty() ? "requestGuildID is null or empty" : "SlotData.guildID is null or empty", 0);
    const bool hasApplied = isWaiting && !isBroken && appliedTo == listed;
    VtUtil::SetActive(m_CancelButton.Get(), hasApplied);
    // The cancel button goes first: a guild that is full still shows it to its applicant, who
    // could not withdraw otherwise.
    VtUtil::SetActive(m_FullButton.Get(), !isBroken && !hasApplied && data->isMaxMember);
    VtUtil::SetActive(m_JoinButton.Get(), !isBroken && !hasApplied && !data->isMaxMember);
    // The server may have called the guild full after the list arrived. A row that said 28/30 then
    // says 30/30, in line with its button.
    if (!isBroken && !hasApplied && data->isMaxMember) ShowMembers(data->m_guildMaxCount, data->m_guildMaxCount);
}

void VtUILayoutGuildJoinSlot::OnButton_RequestGuildJoin() {
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return;
    // This answers from the listed data without a request. If recruitment has ended since then,
    // the reply to the application leads to the same message.
    if (data->m_guildInfo.recruitment == 0)
        VtString::MsgBox(Ref_MessageBox::Not_Recruit_Guild);
    else if (VtUIWindowGuildJoin* window = VtUIMode::WindowGuildJoin().IfShown())
        window->RequestJoinGuild(data->m_guildInfo.id);
}

void VtUILayoutGuildJoinSlot::OnButton_RequestCancel() {
    // No guild is named, because the request withdraws the player's one open application.
    if (VtUIWindowGuildJoin* window = VtUIMode::WindowGuildJoin().IfShown()) window->CancelJoinGuild();
}
