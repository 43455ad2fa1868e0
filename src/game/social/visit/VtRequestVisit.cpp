// Requests for a visit to another home, and for the lists of a home's visitors.
#include "game/social/visit/VtRequestVisit.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/settings/VtServerConstants.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/channel/VtChannelMgr.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/VtRoomBgCameraCtrl.h"
#include "game/field/change/VtFieldChange.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/pet/field/VtPetManager.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/quest/board/CDRequest.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/social/friends/VtUtilFriend.h"
#include "game/social/guestbook/VtUIWindowGuestBookFriendWrite.h"
#include "game/social/guestbook/VtUIWindowGuestBookMain.h"
#include "game/social/profile/CDProfileGreeting.h"
#include "game/social/profile/VtUIWindowPopupFriendProfile.h"
#include "game/social/profile/VtUIWindowPopupProfile.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/CDVisitInfo.h"
#include "game/social/visit/VtUIWindowFriendRoomTop.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/localaccount.h"
#include "generated/net/social.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

namespace {

using Change = std::shared_ptr<VtFieldChange>;
using enum eVtLoadingOption;

// Prevents the player from taking hearts or food while a visit is being requested.
struct VisitLock {
    VisitLock() { VtRequest::User_Visit_Lock = true; }
    ~VisitLock() { VtRequest::User_Visit_Lock = false; }
    // A copy would end the lock too early, when the copy is destroyed.
    VisitLock(const VisitLock&) = delete;
};

CDFriendHome* Host() { return VtGlobalUserMgr::Get()->FriendData(); }

// Runs as the destination's onLeave. The requested keys and stored rewards belong to the place
// that is being left; a key that stayed in the list would keep that object's heart from being
// taken on a later visit.
void BeginVisit() {
    VtUIMode::Init(eVtUIMode::Friend_home);
    if (VtUIWindowFriendRoomTop* hud = VtUIMode::WindowFriendRoomTop()) hud->UserVisit();
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->RemoveBalloon(Ref_BalloonIconType::FRIENDHEART);
    VtRequest::ClearRequestUniqueKey(0);
    VtRequest::ClearDisplayResultInfo();
    if (VtGlobalUserMgr* users = VtGlobalUserMgr::Get()) users->DespawnEveryNPCs();
    if (VtRoomBgCameraCtrl* backdrop = VtRoomBgCameraCtrl::Get()) backdrop->SetVelmoraField();
}

void OpenGuestBook() {
    // If the mode can't be started, neither the book nor the task for the writing window follows.
    if (!VtUIMode::Begin(eVtUIMode::Friend_Guestbook, VtUIMode::useWindowTask)) return;
    if (VtUIWindowGuestBookMain* book = VtUIMode::WindowGuestBookMain()) book->ChangeGuestBook(Host()->Friend_UserId());
    VtTask::AddTaskAtLast(std::make_shared<VtTask_OpenFriendGuestbookWrite>());
}

// The destination of a visit. Call this function after the server's reply has filled Host().
VtFieldChange::Destination ToHost() {
    using enum eVtSettingFieldOption;
    // The field is read at this moment, so it belongs to whichever host was stored last. The mode
    // is None because BeginVisit itself switches the UI to Friend_home.
    return {.home = Host()->Home,
            .field = Host()->Home->CurrentField(),
            .type = FieldType::FriendHome,
            .mode = eVtUIMode::None,
            .option = VtFieldChange::DefaultOption() | UsePrevCoord | FriendVisit,
            .onLeave = BeginVisit,
            .onArrive = VtRequest::FieldCameraInit};
}

// Completes the common destination for a Nimbo visit with the summoned NPCs, the pets and a check
// on arrival, then starts loading.
void _Loading_UserVisit_Nimbo(VtFieldChange& change, bool openGuestBook) {
    VtFieldChange::Destination destination = ToHost();
    // IsNpc() describes the new host only because Res_UserVisit_Nimbo has filled CDVisitInfo
    // before this function runs.
    if (CDVisitInfo::Get()->IsNpc()) destination.option = destination.option | eVtSettingFieldOption::IsNpcFriendVisit;
    destination.tasks = {std::make_shared<VtTask_SettingFriendSummonNPC>(destination.field),
                         std::make_shared<VtTask_SetLastViewmode>()};
    if (VtPetManager* pets = VtPetManager::Get()) destination.tasks.push_back(AsTask(pets->initFriendHome()));
    // This replaces the onArrive from ToHost, so it has to call FieldCameraInit itself. The flag
    // is captured by value, because the function has returned long before the arrival.
    destination.onArrive = [openGuestBook] {
        VtRequest::FieldCameraInit();
        CDRequest::Get()->ChangeAnimObject();
        // While the home was loading, the player may have blocked the host, or the host may have blocked the player.
        if (VtUtil::IsBlockOrBlocker(Host()->Friend_UserId()))
            VtUIWindowFriendRoomTop::LeaveBlocked(Ref_MessageBox::Blocked_User_Visit_Failed);
        else if (openGuestBook)
            OpenGuestBook();
    };
    change.Load(MainLoadingWindow | Tip_Random, std::move(destination));
}

// The developer mode's destination keeps the onArrive from ToHost, so there is no check for blocks
// and no guest book on arrival.
void _Loading_UserVisit_Client(VtFieldChange& change) {
    VtFieldChange::Destination destination = ToHost();
    destination.tasks = {std::make_shared<VtTask_SetLastViewmode>()};
    change.Load(MainLoadingWindow | Tip_Priority, std::move(destination));
}

// Whether the player can enter the home. The value is shared because the reply may come after _User_Visit has ended.
using CanEnter = std::shared_ptr<bool>;

// Stores the host's home in Host(). A home without a field can't be visited.
eCommonResponse Res_UserVisit_Nimbo(Ref_CmdResult cmdResult, const VisitToOtherHomeRes& reply,
                                    const CanEnter& canEnter) {
    // The flag stays false and no message is shown here, so _User_Visit treats a lost connection
    // as a failed visit.
    if (VtRequest::IsConnectionFailure(cmdResult)) return eCommonResponse::PassThrough;
    const CDUser* me = CDUser::Mine();
    if (cmdResult == Ref_CmdResult::SUCCESS && me) {
        // Host() has to be filled first, since the next steps decide by its current field whether
        // the home can be entered.
        Host()->SetByDB(reply);
        me->Greeting->SetVisitMessage(reply);
        *canEnter = Host()->Home->CurrentField() != nullptr;
        if (*canEnter) {
            // Filled only if the home can be entered. Otherwise the visit's HUD state would
            // describe a host whose home is not going to be loaded.
            CDVisitInfo::Get()->SetByDB(reply);
        } else {
            VtUtil::Crash_Exception("VtRequest._Loading_UserVisit_Nimbo", "currentField is null", 2);
            if (ObjectManager::GetCurFieldType() == FieldType::FriendHome)
                VtTask::Request(VtRequest::_GoToVelmora());  // Host() no longer describes the home on the screen
        }
        VtTrackingMgr::VisitFriendRoom();
    } else if (cmdResult != Ref_CmdResult::LEAVED_PLAYER) {
        return eCommonResponse::NextExecute;
    }
    // Two cases lead here with the flag still false: the host has left the game, or the reply
    // contained no field.
    if (!*canEnter) VtString::MsgBox(Ref_MessageBox::Friend_Cannot_Visit);
    return eCommonResponse::PassThrough;
}

// Here success alone decides; the field isn't checked as it is in Res_UserVisit_Nimbo.
eCommonResponse Res_UserVisit_Client(Ref_CmdResult cmdResult, const RES_VISIT_USER& reply, const CanEnter& canEnter) {
    *canEnter = cmdResult == Ref_CmdResult::SUCCESS;
    if (*canEnter) {
        Host()->SetByDB(reply);
        CDVisitInfo::Get()->SetByDB(reply);
    }
    if (cmdResult == Ref_CmdResult::LEAVED_PLAYER) VtString::MsgBox(Ref_MessageBox::Friend_Cannot_Visit);
    return eCommonResponse::PassThrough;
}

template <class Reply>
VtNimboEvent<Reply> With(const CanEnter& canEnter,
                         eCommonResponse (*apply)(Ref_CmdResult, const Reply&, const CanEnter&)) {
    // Captures a copy of the shared pointer, not the reference, so the flag still exists if the
    // reply comes after the routine has ended.
    return [=](Ref_CmdResult cmdResult, Reply& reply) { return apply(cmdResult, reply, canEnter); };
}

// Asks for a page from the list of a home's visitors.
Routine GetVisitHistory(std::string playerId, ListPage page, int32_t limit,
                        void (*show)(CDUser&, const GetVisitHistoryRes&, ListPage)) {
    // Outside live mode nothing is requested and show is not called, so the window keeps what it
    // has.
    if (!IsLive()) co_return;
    const PacketWait wait(eVtLock::CheckOnce);
    auto req = page.Ask<GetVisitHistoryReq>(limit);
    req.playerId = playerId;
    // The page is handed on to show together with the reply, so that the window knows which page
    // the entries belong to.
    co_await VtNetwork::RequestNimbo(req, VtRequest::OnSuccessOr(Ref_MessageBox::User_Profile_Cannot_Open, show, page));
}

// The window may be closed before the reply comes; the entries are then dropped. The same holds
// for the two functions below, which differ in the window they fill.
void OnRes_GetTavrinVisitHistory_Nimbo(CDUser&, const GetVisitHistoryRes& res, ListPage page) {
    if (VtUIWindowPopupProfile* popup = VtUIMode::WindowProfile()) popup->SetVisitFriendLayoutView(page, res.historys);
}

void OnRes_GetFriendRoomVisitHistory_Nimbo(CDUser&, const GetVisitHistoryRes& res, ListPage page) {
    if (VtUIWindowPopupFriendProfile* popup = VtUIMode::WindowFriendProfile())
        popup->SetVisitFriendLayoutView(page, res.historys);
}

void OnRes_GetVisitHistory_Nimbo(CDUser&, const GetVisitHistoryRes& res, ListPage page) {
    if (VtUIWindowFriendRoomTop* hud = VtUIMode::WindowFriendRoomTop())
        hud->Res_GetVisitHistory_Nimbo(page, res.historys);
}

}  // namespace

// Runs the visit as a task, so this returns before the player has moved. The result of the visit
// isn't reported to the caller.
void VtRequest::UserVisit(const std::string& visitUserId, bool openGuestBook) {
    VtTask::Request(_User_Visit(visitUserId, openGuestBook), false, {}, VtTask::SMALL_TASK_AMOUNT,
                    VtTask::LARGE_TASK_AMOUNT);
}

// Carries out a visit from the first check to the start of loading. It refuses blocked hosts,
// waits for running heart and food requests, reserves a field change, leaves a shared field, asks
// the server and then loads the home. The reply handlers fill Host() and CDVisitInfo and report
// through canEnter whether loading may start.
Routine VtRequest::_User_Visit(std::string visitUserId, bool openGuestBook) {
    if (VtUtil::IsBlockOrBlocker(visitUserId)) {
        VtString::MsgBox(Ref_MessageBox::Friend_Cannot_Visit);
        co_return;
    }
    // The lock must be set before the loop below. It keeps new hearts from being started, so that
    // the count of running requests can fall to 0; otherwise the player could prolong the wait by
    // tapping more objects.
    const VisitLock lock;
    const PacketWait wait(eVtLock::_User_Visit);
    while (Heart_Or_Food_Req_Count > 0) co_await NextFrame();
    const Change change = VtFieldChange::Begin("VtRequest._User_Visit");
    // Without a field change the home couldn't be loaded, so the server isn't asked at all.
    if (!change) co_return;
    // Starts as false, so a request that fails before a handler sets the flag counts as a refusal.
    const auto canEnter = std::make_shared<bool>(false);
    if (!IsLive()) {
        REQ_VISIT_USER req;
        req.VisitUserID = visitUserId;
        co_await VtNetwork::Request(req, With(canEnter, Res_UserVisit_Client));
        if (*canEnter) _Loading_UserVisit_Client(*change);
        co_return;
    }
    // Read before leaving, because the failure branch at the end needs to know the state in the
    // old place, not the state after it was left.
    const bool wasCountedIn = VtChannelMgr::IsCountedIn();
    co_await VtChannelMgr::_LeaveSharedField();
    if (VtChannelMgr::InChannel()) co_return;  // the server hasn't let the player leave the channel
    // Tells a visit that starts from another friend's home apart from one that starts elsewhere;
    // the two are logged as different actions.
    const bool isFromFriend = ObjectManager::GetCurFieldType() == FieldType::FriendHome;
    VtPlatformMgr::Write_SummaryLog(
        isFromFriend ? eSummaryLog::visitAction_visitAnotherFriendHome : eSummaryLog::visitAction_visitFriendHome,
        visitUserId);
    VisitToOtherHomeReq req;
    req.targetUserId = visitUserId;
    co_await VtNetwork::RequestNimbo(req, With(canEnter, Res_UserVisit_Nimbo));
    // If the flag is true, the handler has filled both Host() and CDVisitInfo, and the loading
    // function relies on both. If it is false and the player wasn't counted in before, the player
    // stays in the current place.
    if (*canEnter)
        _Loading_UserVisit_Nimbo(*change, openGuestBook);
    else if (wasCountedIn)  // the visit failed after the player had left the old place
        VtTask::Request(_GoToVelmora());
}

// Gives the writing window the id and nickname of the stored host. If there is no host or no
// window, the routine just waits for the end of the frame.
Routine VtRequest::OpenGuestBookWrite() {
    if (const CDFriendHome* host = Host(); host && host->Profile)
        if (VtUIWindowGuestBookFriendWrite* window = VtUIMode::WindowGuestBookFriendWrite())
            window->InitByFriendId(host->Profile->UserID(), host->Profile->NickName());
    co_await EndOfFrame();
}

Routine VtRequest::_Loading_UserVisit_End() { co_await NextFrame(); }

// Asks for the visitors of the player's own home and shows them in the profile window.
Routine VtRequest::_GetTavrinVisitHistory(ListPage page, int32_t limit) {
    co_await GetVisitHistory(VtNetwork::m_userID, page, limit, OnRes_GetTavrinVisitHistory_Nimbo);
}

// Works for the home of whichever player is named; the id is moved on, since this routine doesn't
// need it again.
Routine VtRequest::_GetFriendRoomVisitHistory(std::string playerId, ListPage page, int32_t limit) {
    co_await GetVisitHistory(std::move(playerId), page, limit, OnRes_GetFriendRoomVisitHistory_Nimbo);
}

// Also asks for the player's own visitors, but for the HUD of the visited home, and with a page
// size that the server's constants determine.
Routine VtRequest::_GetVisitHistoryReq(ListPage page) {
    co_await GetVisitHistory(VtNetwork::m_userID, page, VtServerConstants::Get().TODAY_VISITOR_LOADING_COUNT(),
                             OnRes_GetVisitHistory_Nimbo);
}
