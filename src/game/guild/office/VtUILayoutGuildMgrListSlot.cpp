/*
 * Shows one applicant or member as a row of the master's panel and turns clicks on its buttons
 * into requests. OnSpawnedDrawItem fills the row from its ReqGuildListSlotData, whose tab decides
 * which group of buttons is active. The handlers read this data again at the click, so they act on
 * the person whom the row shows then. Accepting and declining are sent at once, while handing over
 * the guild, expelling and changing the editor go through Ask and wait for the player's consent.
 */
#include "game/guild/office/VtUILayoutGuildMgrListSlot.h"

#include "core/tasks/VtTask.h"
#include "data/rules/GuildTerms.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/social/profile/VtUIFace.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/player.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutGuildMgrListSlot, VtUILayoutDrawItem, FIELD(m_Face), FIELD(m_UserNickName),
         FIELD(m_UserGuildContribution), FIELD(m_RequestButtons), FIELD(m_TransferButtons), FIELD(m_KickoutButtons),
         FIELD(m_objEditorAppoint), FIELD(m_objEditorDismiss))
HANDLERS(VtUILayoutGuildMgrListSlot, HANDLER(OnButton_GuildAccept), HANDLER(OnButton_GuildDeclined),
         HANDLER(Onbutton_GuildTrans), HANDLER(OnButton_GuildKickout), HANDLER(OnButton_Editor))

eVtLayoutSpawnResult VtUILayoutGuildMgrListSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const auto* data = GetDrawData<ReqGuildListSlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    const GuildMember& member = data->m_GuildRequestInfo;
    // Relies on the promise of ReqGuildListSlotData that the profile isn't null. Whoever fills the
    // list has to keep it.
    if (m_Face) m_Face->Show(*member.profile);
    VtUtil::SetLabelText(m_UserNickName.Get(), member.profile->nickname);
    VtUtil::SetLabelText(m_UserGuildContribution.Get(), Format("{0:N0}", member.userContribution));
    // Each group is switched on or off at every spawn, because the row may have been used for
    // another tab before.
    VtUtil::SetActive(m_RequestButtons.Get(), data->tab == Tab::RequestGuild);
    VtUtil::SetActive(m_TransferButtons.Get(), data->tab == Tab::TransferGuild);
    VtUtil::SetActive(m_KickoutButtons.Get(), data->tab == Tab::KickOutGuild);
    // One of the two is active at a time. Everybody who isn't an editor gets the one for
    // appointing, including applicants.
    VtUtil::SetActive(m_objEditorAppoint.Get(), member.type != GuildTerms::Editor);
    VtUtil::SetActive(m_objEditorDismiss.Get(), member.type == GuildTerms::Editor);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutGuildMgrListSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // Otherwise a reused row could still hold the previous person's face.
    if (m_Face) m_Face->Clear();
}

void VtUILayoutGuildMgrListSlot::OnButton_GuildAccept() {
    const auto* data = GetDrawData<ReqGuildListSlotData>();
    const CDGuildOffince& office = *CDGuildOffince::Get();
    if (!data) return;
    // With 29 of 30 places taken the request is sent, with 30 of 30 the message appears instead.
    // The numbers are those that the client has now, so the server may still refuse.
    if (office.CurrentGuildCount() < office.MaxGuildCount())
        VtTask::Request(VtRequest::_RequestGuildMemberAccept(data->m_GuildRequestInfo.playerId));
    else
        VtString::MsgBox(Ref_MessageBox::NoMore_Accept_Members);
}

void VtUILayoutGuildMgrListSlot::OnButton_GuildDeclined() {
    if (const auto* data = GetDrawData<ReqGuildListSlotData>())
        VtTask::Request(VtRequest::_RequestGuildMemberReject(data->m_GuildRequestInfo.playerId));
}

// A plain function pointer can't carry captured values, so the member's id reaches `send` as its
// argument.
void VtUILayoutGuildMgrListSlot::Ask(Ref_MessageBox question, void (*send)(const Text& playerId)) {
    const auto* data = GetDrawData<ReqGuildListSlotData>();
    if (!data) return;
    const GuildMember& member = data->m_GuildRequestInfo;
    // Copies the id now, because the row's data may be gone when the player answers.
    VtString::MsgBox(question, OnOkYes([send, playerId = member.playerId] { send(playerId); }),
                     member.profile->nickname);
}

void VtUILayoutGuildMgrListSlot::Onbutton_GuildTrans() {
    Ask(Ref_MessageBox::Transfer_GuildMaster,
        [](const Text& playerId) { VtTask::Request(VtRequest::_RequestTransGuildMaster(playerId)); });
}

void VtUILayoutGuildMgrListSlot::OnButton_GuildKickout() {
    Ask(Ref_MessageBox::KickOut_Guild_Members,
        [](const Text& playerId) { VtTask::Request(VtRequest::_RequestKickoutGuildMember(playerId)); });
}

void VtUILayoutGuildMgrListSlot::OnButton_Editor() {
    const auto* data = GetDrawData<ReqGuildListSlotData>();
    // The role at the time of the click decides both the question and the value sent: false for an
    // editor, true for everybody else. The answer thus fits the question even if the role changes
    // in between. Without data the second branch runs, and Ask returns without asking.
    if (data && data->m_GuildRequestInfo.type == GuildTerms::Editor)
        Ask(Ref_MessageBox::Edit_Guild_Membes_Ask,
            [](const Text& playerId) { CDGuildOffince::Get()->RequestEditorSetting(false, playerId); });
    else
        Ask(Ref_MessageBox::Edit_Guild_Members,
            [](const Text& playerId) { CDGuildOffince::Get()->RequestEditorSetting(true, playerId); });
}
