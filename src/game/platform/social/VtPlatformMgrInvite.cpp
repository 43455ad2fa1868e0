/*
 * Writes to messenger friends, either to invite them or to wake up those who stay away, and then
 * has the game server count the message. Both kinds take the same path: a routine sends the
 * message, waits frame by frame for the answer, notes the recipient in _messagedOrrinUser and
 * calls its success handler. The handler starts _CheckInviteFriendPromotion, whose response raises
 * the counts and shows a reward or a success message. CurrentEtcDataType and _messagedOrrinUser
 * carry the kind and the recipient to that response, so they must be set before the handler is
 * called.
 */
#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtLanguage.h"
#include "data/text/VtString.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/guild/members/VtUIWindowGuild.h"
#include "game/hud/RewardFlight.h"
#include "game/platform/PlatformAnswer.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/bonus/CDLoginBonusRewardResult.h"
#include "game/quest/bonus/VtUIWindowLoginBonusResult.h"
#include "game/server/IsLive.h"
#include "game/server/VtRequestEtcData.h"
#include "game/social/friends/CDFriendAdd.h"
#include "game/social/friends/VtUIWindowFriend.h"
#include "game/social/friends/VtUIWindowFriendAdd.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "net/EtcDataFormat.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "net/VtNetworkEtcData.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIGlobalWindowMgr.h"
#include "ui/window/VtUIMode.h"

namespace {

// Says that a friend has no messenger account. The game's text tables don't contain this text.
const char* NoMessengerAccount() {
    // Languages other than English and Japanese get the Korean text.
    switch (VtLanguage::CurrentLanguage) {
        case VtLanguage::_Eng:
            return " (This account hasn't joined the messenger.)";
        case VtLanguage::_Jpn:
            return "（メッセンジャーに登録していないアカウントです。）";
        default:
            return " (메신저에 가입하지 않은 계정이에요.)";
    }
}

// Saves the time of the player's last message to a friend, so that the friend isn't bothered again for a while.
RoutineHandle SaveMessageTime(eEtcDataType kind, const std::string& uuid, Date time) {
    return VtNetworkEtcData::RequestSetEtcData(kind, uuid, EtcDataFormat::WriteDate(time));
}

// Tells the open lists of friends whether a message was sent. The code 0 means success.
void UpdateFriendSlots(const std::string& uuid, int32_t code) {
    // Each list is looked up by itself, so a window that isn't shown doesn't keep the others from
    // being updated.
    if (VtUIWindowFriend* window = VtUIMode::WindowFriend().IfShown()) window->SetFriendSlotByOrrinId(uuid, code);
    if (VtUIWindowFriendAdd* window = VtUIMode::WindowFriendAdd().IfShown()) window->SetFriendSlotByOrrinId(uuid, code);
    if (VtUIWindowGuild* window = VtUIMode::WindowGuildMain().IfShown()) window->SetFriendSlotByOrrinId(uuid, code);
}

// Refreshes the reward info in the friend window first, as that doesn't depend on the result
// window. The result window gets its content before it is shown, and without one the method ends
// early.
void ShowInviteReward(const DBC_ItemData& item, int32_t amount) {
    if (VtUIWindowFriendAdd* window = VtUIMode::WindowFriendAdd()) window->SetInviteRewardInfo();
    VtUIWindowLoginBonusResult* result = VtUIWindowLoginBonusResult::Find();
    if (!result) return;
    result->SetReward(CDLoginBonusRewardResult{item.ItemId, amount, VtString::GetWithFormat(item.GetDesc()),
                                               Ref_UIString::Dsc_InviteFriendReward_Postbox});
    result->ShowWindow();
}

}  // namespace

// The profile may be null. SendOrrinInviteMessage then leaves the choice of the friend to the
// messenger.
void VtPlatformMgr::OrrinInviteSendMessage(OrrinProfilePtr profile) {
    Start(SendOrrinInviteMessage(InviteTemplateId, std::move(profile),
                                 {this, &VtPlatformMgr::OnSuccessOrrinInviteMessage},
                                 {this, &VtPlatformMgr::Failed_OrrinFriends}));
}

Routine VtPlatformMgr::SendOrrinInviteMessage(std::string templateId, OrrinProfilePtr profile,
                                              OnSuccessOrrinMessageEventHandler onSuccess,
                                              OnFailedOrrinMessageEventHandler onFailed) {
    // Read again in OnRes_CheckInviteFriendPromotion, which picks the success message by it.
    CurrentEtcDataType = eEtcDataType::FriendInvite;
    PlatformAnswer<PzOrrinUser> answer;
    {
        // The lock ends with this block, as soon as the answer is there, so the handlers and
        // message boxes below run without it.
        VtUIInputLock lock(eVtLock::OrrinInviteSendMessage);
        PzMessenger& messenger = *Services::Get().messenger;
        const auto noArguments = PzMessenger::Arguments::Empty();
        if (profile)
            messenger.SendNewInviteMessage(*profile, templateId, noArguments, answer);
        else
            messenger.SendSingleInviteMessage(templateId, noArguments, false, answer);
        while (!answer) co_await NextFrame();
    }
    if (answer->isSuccess) {
        // Without a profile only the answer tells who was written to. This must come before
        // onSuccess, because the routine started there takes the uuid from this member.
        _messagedOrrinUser = profile ? PzOrrinUser{profile->uuid, profile->nickname} : answer.Value();
        onSuccess(eEtcDataType::FriendInvite);
    } else {
        // This box comes in addition to onFailed, which is called for every failure code.
        if (answer->code == PzResultCode::NotMessengerUser)
            VtString::MsgBoxAddString(Ref_MessageBox::Message_Send_Failed, NoMessengerAccount());
        onFailed(answer->code, profile ? profile->nickname : "");
        // Without a profile there is no uuid to find a slot by, and codes that say nothing new
        // about the friend leave the lists alone.
        if (profile && IsChangeOrrinFriendState(answer->code)) UpdateFriendSlots(profile->uuid, answer->code);
    }
    co_await NextFrame();
}

// Asks before a wake-up message is sent. The box is answered later and its handler gets only the
// button, so the friend is kept in the three current members until then. If one of the texts is
// empty, the members keep their former values.
void VtPlatformMgr::OnOrrinFriendWakeUp(const std::string& playerId, const std::string& uuid,
                                        const std::string& nickname) {
    if (playerId.empty() || uuid.empty() || nickname.empty()) {
        VtString::MsgBox(Ref_MessageBox::Item_Use_Failed);
        return;
    }
    currentPlayerId = playerId;
    currentuuid = uuid;
    currentnickname = nickname;
    if (CDFriendAdd::Get()->IsPossibleTodayInvite())
        VtString::MsgBox(Ref_MessageBox::Friend_Wakeup_Ask, {this, &VtPlatformMgr::Res_SendOrrinMessage}, nickname);
    else
        VtString::MsgBox(Ref_MessageBox::Friend_Invite_Failed_DailyLimit);
}

// Goes on with the friend stored by OnOrrinFriendWakeUp. He is looked up again by his id, and a
// missing player and a missing profile both end in the same failure box.
void VtPlatformMgr::Res_SendOrrinMessage(VtUIMessageBox*, Type_MessageBoxResult result) {
    if (result != Type_MessageBoxResult::OkYes) return;
    const PzPlayer* player = VtOrrinFriendInfo::Get().GetOrrinFriendInfo(currentPlayerId);
    const OrrinProfilePtr profile = player ? VtOrrinFriendInfo::GetOrrinProfile(*player) : nullptr;
    if (!profile) {
        VtString::MsgBox(Ref_MessageBox::Item_Use_Failed);
        return;
    }
    if (!profile->isAllowedMessage) {
        VtString::MsgBox(Ref_MessageBox::Friend_Wakeup_Failed, {}, currentnickname);
        return;
    }
    // Warns the player that the last message was recent, but sends the new one anyway. The messenger may refuse it.
    if (!VtUtil::IsPossibleWakeUpFriend(currentuuid)) VtString::MsgBox(Ref_MessageBox::Friend_Wakeup_Failed_Waiting);
    OrrinWakeUpSendMessage(profile);
}

void VtPlatformMgr::OrrinWakeUpSendMessage(OrrinProfilePtr profile) {
    Start(SendOrrinWakeUpMessage(WakeUpTemplateId, std::move(profile),
                                 {this, &VtPlatformMgr::OnSuccessOrrinWakeUpMessage},
                                 {this, &VtPlatformMgr::Failed_OrrinFriends}));
}

Routine VtPlatformMgr::SendOrrinWakeUpMessage(std::string templateId, OrrinProfilePtr profile,
                                              OnSuccessOrrinMessageEventHandler onSuccess,
                                              OnFailedOrrinMessageEventHandler onFailed) {
    CurrentEtcDataType = eEtcDataType::FriendWakeUp;
    // This way out calls neither handler, so the box here is the player's only answer.
    if (!profile) {
        VtString::MsgBox(Ref_MessageBox::Item_Use_Failed);
        co_await NextFrame();
        co_return;
    }
    PlatformAnswer<> answer;
    {
        VtUIInputLock lock(eVtLock::OrrinInviteSendMessage);

        auto arguments = PzMessenger::Arguments::Empty();
        // The message template is filled in with the sender's nickname under this key.
        arguments["sender_nick"] = CDUser::MyNickName();
        Services::Get().messenger->SendNewGameMessage(*profile, templateId, arguments, answer);
        while (!answer) co_await NextFrame();
    }
    if (answer->isSuccess) {
        _messagedOrrinUser = {profile->uuid, profile->nickname};
        onSuccess(eEtcDataType::FriendWakeUp);
    } else {
        // currentnickname is filled only by way of OnOrrinFriendWakeUp. If it is empty, the
        // messenger's nickname stands in.
        onFailed(answer->code, currentnickname.empty() ? profile->nickname : currentnickname);
        if (answer->code == PzResultCode::MonthlyUsageExceeded) {
            // Store a time in the past, so that the player can write to this friend again tomorrow.
            const TimeSpan ago = std::chrono::days(VtServerConstants::Get().ORRIN_INVITE_WAIT_TIME_DAY() - 1);
            // With a wait of 30 days, ago is 29 days, so the stored time leaves one day of the
            // wait; with a wait of 1 day it is the server time itself. The save is awaited, so the
            // slots are refreshed only after it has ended.
            co_await SaveMessageTime(eEtcDataType::FriendWakeUp, profile->uuid, VtNetwork::PacketRecvServerTime - ago);
        }
        if (IsChangeOrrinFriendState(answer->code)) UpdateFriendSlots(profile->uuid, answer->code);
    }
    co_await NextFrame();
}

void VtPlatformMgr::OnSuccessOrrinInviteMessage(eEtcDataType kind) {
    VtTask::Request(_CheckInviteFriendPromotion(kind));
}
void VtPlatformMgr::OnSuccessOrrinWakeUpMessage(eEtcDataType kind) {
    VtTask::Request(_CheckInviteFriendPromotion(kind));
}

// Has the server count the message that was just sent. The request is awaited, so the response
// handler has set IsSuccessInviteFriend, or left it false, before the lines after it read it.
Routine VtPlatformMgr::_CheckInviteFriendPromotion(eEtcDataType kind) {
    PacketWait wait(eVtLock::_CheckInviteFriendPromotion);
    if (!IsLive()) co_return;
    // The handler only ever sets this to true, so without the reset an earlier success would count
    // for this message too.
    IsSuccessInviteFriend = false;
    // Copied before the request, so that the time is saved for this friend even if
    // _messagedOrrinUser changes during the wait.
    const std::string uuid = _messagedOrrinUser ? _messagedOrrinUser->uuid : "";
    co_await VtNetwork::RequestNimbo(CheckInviteFriendPromotionReq(),
                                     {this, &VtPlatformMgr::OnRes_CheckInviteFriendPromotion});
    if (uuid.empty()) co_return;
    // The time is saved only if the server counted the message. The slots are told of success
    // either way, since the message itself has been sent by now.
    if (IsSuccessInviteFriend) co_await SaveMessageTime(kind, uuid, VtNetwork::PacketRecvServerTime);
    UpdateFriendSlots(uuid, 0);
}

eCommonResponse VtPlatformMgr::OnRes_CheckInviteFriendPromotion(Ref_CmdResult cmdResult,
                                                                CheckInviteFriendPromotionRes& data) {
    // On failure the counts stay as they are and IsSuccessInviteFriend stays false.
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    IsSuccessInviteFriend = true;
    const std::shared_ptr<CDFriendAdd> count = CDFriendAdd::Get();
    // The count is limited before it is narrowed to 32 bits: -5 becomes 0, and 3000000000 becomes
    // 2147483647.
    count->SetCurrentInviteCount(int32_t(std::clamp<int64_t>(data.invitingCount, 0, INT32_MAX)));
    // Wake-up messages raise this count as well, since both kinds end in this handler.
    ++count->TodayInviteCount;

    // A reward takes the place of the success message. Without one, a wake-up names the friend the
    // player tapped, while an invitation names the recipient from _messagedOrrinUser, who may have
    // been picked in the messenger.
    if (data.reward) {
        if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(data.reward->rewardItemId, true))
            ShowInviteReward(*item, data.reward->rewardAmount);
    } else if (CurrentEtcDataType == eEtcDataType::FriendWakeUp) {
        VtString::MsgBox(Ref_MessageBox::Friend_Wakeup_Success, {}, currentnickname);
    } else if (_messagedOrrinUser) {
        VtString::MsgBox(Ref_MessageBox::Friend_Invite_Success, {}, _messagedOrrinUser->nickname);
    }
    CDUser* player = CDUser::Mine();
    // The flight shows the type and amount from the server constants, while the profile is set
    // from the money in the response.
    if (data.money && player) {
        const VtServerConstants& constants = VtServerConstants::Get();
        RewardFlight reward;
        reward.Add({.rewardType = Ref_RewardType(constants.ORRIN_INVITE_REWARD_TYPE()),
                    .itemAmount = constants.ORRIN_INVITE_REWARD_VALUE()});
        player->Profile->SetByDB(data.money);
        reward.Fly(GetNode().GetPosition());
    }
    if (player) player->LateUpdateInfo();
    VtTrackingMgr::InviteOrrinFriend();
    return eCommonResponse::PassThrough;
}
