// Requests for editing the player's gender, birthday, message and greetings.
#include "core/time/VtUtilTime.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/social/profile/CDProfileGreeting.h"
#include "game/social/profile/VtRequestProfile.h"
#include "game/social/profile/VtUIWindowPopupEditMessage.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/net/localaccount.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "ui/window/VtUIGlobalWindowMgr.h"
#include "ui/window/VtUIMode.h"

namespace {

// Each kind listed here becomes one entry of three texts in the request that stores random
// greetings.
constexpr Type_FriendScriptType GreetingKinds[] = {Type_FriendScriptType::FSGETHEART, Type_FriendScriptType::FSEATFOOD};

void Close(eVtWindowType type) {
    if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get()) windows->ShowWindow(type, false);
}

void OnRes_SetProfile_Info_Nimbo(CDUser& me, const SetProfileRes& res) {
    // The profile in the reply replaces the local one, so the game shows what the server has
    // stored. If the reply has none, the old values stay, and the window closes all the same.
    if (res.profile) me.Profile->SetByDB(*res.profile);
    Close(eVtWindowType::Profile_Edit);
}

void OnRes_SetProfile_TodayWords_Nimbo(CDUser& me, const SetProfileRes& res) {
    if (res.profile) me.Profile->SetByDB(*res.profile);
    // The player may have closed the window while the request was running, so only a shown one is
    // told.
    if (VtUIWindowPopupEditMessage* popup = VtUIMode::WindowProfileEditMessage().IfShown()) popup->OnSaved();
}

void Res_EditInfo(CDUser& me, const RES_PROFILE_EDIT_INFO& res) {
    if (res.dbProfile) me.Profile->SetByDB(*res.dbProfile);
    Close(eVtWindowType::Profile_Edit);
}

void Res_EditTodayMessage(CDUser& me, const RES_PROFILE_EDIT_MESSAGE& res) {
    // This reply contains just the message, so the rest of the profile stays untouched, unlike in
    // the handler for the live server.
    me.Profile->SetTodayMessage(res.EditTodayMessage);
    if (VtUIWindowPopupEditMessage* popup = VtUIMode::WindowProfileEditMessage().IfShown()) popup->OnSaved();
}

// The reply's content isn't needed: the texts were stored before the request was sent, and only
// the flags and the window are left to do.
void Res_Greeting_SetRandomMessage(CDUser& me, const SetGreetingsRes&) { me.Greeting->SetRandomMessageResult(); }

void Res_Greeting_GetMessage(CDUser& me, const GetGreetingsRes& res) {
    // The texts are stored before the window opens, so that it can show them at once.
    me.Greeting->SetGreetingMessage(res);
    if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get())
        windows->ShowWindow(eVtWindowType::Profile_Greeting, true);
}

void Res_Greeting_SetMessage(CDUser& me, const SetGreetingRes&, Type_FriendScriptType type, int32_t index,
                             const std::string& message) {
    // The request counts from 1 and the stored texts from 0, so index 3 sets the third text. An
    // index of 0 would become -1, which SetGreetingMessage ignores.
    me.Greeting->SetGreetingMessage(type, message, index - 1);
    if (VtUIWindowPopupEditMessage* popup = VtUIMode::WindowProfileEditMessage().IfShown()) popup->OnSaved();
}

}  // namespace

// Callers first take this copy and then overwrite the fields that the player has edited. If a
// field were left out here, each edit would send its default value instead of the player's current
// one.
SetProfileReq VtRequest::MakeProfileRequest(const CDProfile& profile) {
    SetProfileReq req;
    req.nickname = profile.NickName();
    req.gender = profile.Gender();
    req.birthday = VtUtil::DateTimeToUnixTimeStamp(profile.Birthday);
    req.titleId = profile.TitleID;
    req.todayWords = profile.TodayMessage();
    req.showBirthDay = profile.ShowBirthday();
    return req;
}

Routine VtRequest::_Edit_Info(int32_t gender, Date birthday, bool showbirthday) {
    const PacketWait wait(eVtLock::CheckOnce);
    const CDUser* me = CDUser::Mine();
    // Without a player there is no profile to start from, so nothing is sent.
    if (!me) co_return;
    if (IsLive()) {
        // The edited values must be set after the copy, or the stored ones would replace them.
        // Nickname, title and message go out unchanged.
        SetProfileReq req = MakeProfileRequest(*me->Profile);
        req.gender = gender;
        req.birthday = VtUtil::DateTimeToUnixTimeStamp(birthday);
        req.showBirthDay = showbirthday;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_SetProfile_Info_Nimbo));
    } else {
        // The developer mode's request has only the three edited values, and it takes the birthday
        // as a Date without converting it to a timestamp.
        REQ_PROFILE_EDIT_INFO req;
        req.gender = gender;
        req.birthday = birthday;
        req.showbirthday = showbirthday;
        co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_EditInfo));
    }
}

Routine VtRequest::_Edit_TodayMessage(std::string EditTodayMessage) {
    const PacketWait wait(eVtLock::CheckOnce);
    const CDUser* me = CDUser::Mine();
    if (!me) co_return;
    if (IsLive()) {
        SetProfileReq req = MakeProfileRequest(*me->Profile);
        // Only the message differs from the stored profile. The local profile itself changes when
        // the reply arrives.
        req.todayWords = EditTodayMessage;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_SetProfile_TodayWords_Nimbo));
    } else {
        REQ_PROFILE_EDIT_MESSAGE req;
        req.EditTodayMessage = EditTodayMessage;
        co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_EditTodayMessage));
    }
}

Routine VtRequest::_Greeting_SetRandomMessage() {
    const PacketWait wait(eVtLock::_Greeting);
    const CDUser* me = CDUser::Mine();
    if (!me) co_return;
    // Chooses and stores the texts before anything is sent, because the loop below reads them back
    // with GetGreetingMessage. The flags don't change yet; SetRandomMessageResult does that after
    // a success.
    me->Greeting->SetRandomMessage();
    if (!IsLive()) {
        // No server has to confirm the texts here, so the result is applied at once.
        me->Greeting->SetRandomMessageResult();
        co_return;
    }
    SetGreetingsReq req;
    req.playerId = VtNetwork::m_userID;
    for (const Type_FriendScriptType kind : GreetingKinds) {
        // The reference points into the list and is only used until the next entry is added, which
        // may move the entries.
        UserGreeting& greeting = req.greetings.emplace_back();
        greeting.typeValue = int32_t(kind);
        greeting.greeting1 = me->Greeting->GetGreetingMessage(kind, 0);
        greeting.greeting2 = me->Greeting->GetGreetingMessage(kind, 1);
        greeting.greeting3 = me->Greeting->GetGreetingMessage(kind, 2);
    }
    co_await VtNetwork::RequestNimbo(req, OnSuccess(Res_Greeting_SetRandomMessage));
}

Routine VtRequest::_Greeting_GetMessage() {
    const PacketWait wait(eVtLock::_Greeting);
    const CDUser* me = CDUser::Mine();
    if (!me) co_return;
    // A reply with greetings clears the flag, so later openings skip the request and use the
    // stored texts. The developer mode never asks the server.
    if (IsLive() && me->Greeting->isNeedReqGreeting()) {
        GetGreetingsReq req;
        req.playerId = VtNetwork::m_userID;
        // The handler opens the window, so it stays closed if the request fails.
        co_await VtNetwork::RequestNimbo(req, OnSuccess(Res_Greeting_GetMessage));
    } else if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get()) {
        windows->ShowWindow(eVtWindowType::Profile_Greeting, true);
    }
}

Routine VtRequest::_Greeting_SetMessage(Type_FriendScriptType type, int32_t index, std::string message) {
    const PacketWait wait(eVtLock::_Greeting);
    // Unlike the other edits, this one has no variant for the developer mode.
    if (!RequireServer()) co_return;
    SetGreetingReq req;
    req.playerId = VtNetwork::m_userID;
    req.greetingType = int32_t(type);
    req.index = index;
    req.greeting = message;
    // The handler gets the type, index and message from here, because it takes nothing from the
    // reply. The local text thus changes only after the server has accepted it.
    co_await VtNetwork::RequestNimbo(req, OnSuccess(Res_Greeting_SetMessage, type, index, message));
}
