/*
 * Reads the signed-in player's ids from the session and links an outside account to a guest's
 * login. The getters ask the session for the current player on each call, but the numeric user ids
 * are also cached in members, where 0 means not known yet. Linking runs as a routine that waits
 * for the session's answer, then refreshes the login kind and profile code and clears the cached
 * ids. A failed attempt goes to Failed_AccountConnect, which can start the routine again.
 */
#include "core/diagnostics/VtUtilCrash.h"
#include "core/text/ReadNumber.h"
#include "data/text/VtString.h"
#include "engine/base/Format.h"
#include "game/options/VtUIWindowGameOption.h"
#include "game/platform/MaskId.h"
#include "game/platform/PauseWithoutReconnect.h"
#include "game/platform/PlatformAnswer.h"
#include "game/server/IsLive.h"
#include "game/startup/VtRequestAccount.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_MessageBox.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

namespace {

std::shared_ptr<const PzPlayer> CurrentPlayer() { return Services::Get().session->GetCurrentPlayer(); }

// Null both without a player and for a player without a profile, so callers need only one check.
std::shared_ptr<const PzIdpProfile> CurrentProfile() {
    const auto player = CurrentPlayer();
    return player ? player->idpProfile : nullptr;
}

// The number with which the player's id begins, such as 1000001 in "1000001.standin".
int64_t NumberOfPlayerId() {
    const auto player = CurrentPlayer();
    if (!player) return 0;
    // Without a dot, find returns npos and substr keeps the whole id. Text that gives no number
    // becomes 0, which the callers treat as unknown and look up again next time.
    return ReadNumber<int64_t>(player->playerId.substr(0, player->playerId.find('.'))).value_or(0);
}

// The status value is the index, so the names must stay in the order of eStatus.
const char* NameOf(VtPlatformMgr::eStatus status) {
    constexpr const char* names[] = {"None", "Ready", "Start", "AuthLogin", "Failed", "LogOut"};
    return names[size_t(status)];
}

const char* KindOf(const PzIdpProfile& profile) {
    if (dynamic_cast<const PzOrrinProfile*>(&profile)) return "PzOrrinProfile";
    if (dynamic_cast<const PzSigninWithAppleProfile*>(&profile)) return "PzSigninWithAppleProfile";
    return "PzIdpProfile";
}

}  // namespace

bool VtPlatformMgr::IsIdpAccountOk() const { return IsLoggedIn() && CurrentProfile(); }

// Null for another login kind, a missing profile or a profile of another type. The shared pointer
// keeps the profile alive even if the session replaces its player.
std::shared_ptr<const PzOrrinProfile> VtPlatformMgr::OrrinProfile() const {
    return IsIdpOrrin2() ? std::dynamic_pointer_cast<const PzOrrinProfile>(CurrentProfile()) : nullptr;
}

int64_t VtPlatformMgr::OrrinServiceUserId() const {
    const auto profile = OrrinProfile();
    return profile ? profile->serviceUserId : 0;
}

std::string VtPlatformMgr::OrrinUUID() const {
    const auto profile = OrrinProfile();
    return profile ? profile->uuid : std::string();
}

int64_t VtPlatformMgr::OrrinUserId() const {
    if (IsIdpSIWA()) return SIWAUserId();
    if (!IsIdpOrrin2()) return 0;
    // Only a 0 is looked up again, so a cached number outlives a change of player until it is
    // reset.
    if (orrinUserId == 0) orrinUserId = NumberOfPlayerId();
    return orrinUserId;
}

int64_t VtPlatformMgr::SIWAUserId() const {
    if (!IsIdpSIWA()) return 0;
    if (siwaUserId != 0) return siwaUserId;
    const auto profile = std::dynamic_pointer_cast<const PzSigninWithAppleProfile>(CurrentProfile());
    if (!profile) return 0;
    const std::optional<int64_t> number = ReadNumber<int64_t>(profile->idpUserId);
    // An idpUserId of "42" gives 42. If it holds no number, a player id of "1000001.standin" gives
    // 1000001 instead.
    return siwaUserId = number ? *number : NumberOfPlayerId();
}

int64_t VtPlatformMgr::DeviceUserId() const {
    if (!IsIdpDevice()) return 0;
    if (deviceUserId == 0) deviceUserId = NumberOfPlayerId();
    return deviceUserId;
}

Text VtPlatformMgr::PzLocalPlayerId() const {
    const auto player = CurrentPlayer();
    return player ? Text(player->playerId) : Text();
}

Text VtPlatformMgr::ServerPlayerId() const { return serverPlayerId.empty() ? PzLocalPlayerId() : serverPlayerId; }

void VtPlatformMgr::SetServerPlayerId(const Text& id) {
    serverPlayerId = id;
    // An empty id makes ServerPlayerId fall back to the local id, but the network layer keeps the
    // last id it was given.
    if (!id.empty()) VtNetwork::m_userID = id;
}

void VtPlatformMgr::CheckOrrinUserInfo(const Text&, int64_t userId, int64_t serviceUserId, const Text& uuid) {
    if (!IsLive() || !IsIdpOrrin2()) return;
    // One differing value is enough to request the update.
    if (userId != OrrinUserId() || serviceUserId != OrrinServiceUserId() || uuid != OrrinUUID())
        VtRequest::Do_UpdateOrrinAccount();
}

void VtPlatformMgr::CheckOrrinUserID() {
    const int64_t id = OrrinUserId();
    if (id == 0) return;
    // The id may come from the cache or the player id, so the profile can be null here although
    // the id isn't 0.
    const auto profile = CurrentProfile();
    VtUtil::Crash_Exception(
        "VtPlatformMgr.CheckOrrinUserID",
        Format("id = {0}, idpCode = {1}, status = {2}, profile = {3}", MaskId(std::to_string(id)),
               profile ? profile->idpCode : "idpAccount is null", NameOf(Status), profile ? KindOf(*profile) : ""),
        2);
}

void VtPlatformMgr::DoAccountConnect() {
    if (UseNimboPlatfrom) Start(_DoAccountConnect());
}

Routine VtPlatformMgr::_DoAccountConnect() {
    PlatformAnswer<> answer;
    {
        // The block ends both the wait and the pause before any message box or retry, while the
        // answer outlives it.
        PacketWait wait(eVtLock::_DoAccountConnect);
        co_await EndOfFrame();
        PauseWithoutReconnect pause;
        co_await RealSeconds(RetryWaitSeconds);
        Services::Get().session->Connect(answer);
        while (!answer) co_await NextFrame();
    }
    if (!answer->isSuccess) {
        Failed_AccountConnect(answer->code, answer->description);
        co_return;
    }
    RefreshLoginKind();
    const auto profile = CurrentProfile();
    if (!profile) co_return;
    SetIDPCode(*profile);
    // The getters would otherwise go on returning numbers cached before the link. This must
    // precede the requests below, which may read them.
    orrinUserId = siwaUserId = deviceUserId = 0;
    Start(SetOrrinFriendInfosWhenStartProcess());  // the player was a guest, so the login loaded no friends
    if (VtUIWindowGameOption* window = VtUIMode::WindowGameOption().IfShown()) {
        window->InitSubState();
        window->SettingLabel();
    }
    VtRequest::Do_LinkOrrinAccount();
    VtString::MsgBox(Ref_MessageBox::Guestuser_Orrin_Connect_Success);
}

// Reports every failure, even a cancel, which then ends silently. An account already in use only
// shows a message. For other codes the player chooses between a new attempt and quitting the game.
void VtPlatformMgr::Failed_AccountConnect(int32_t code, const std::string& desc) {
    VtUtil::Crash_Exception("VtPlatformMgr.Failed_AccountConnect", Format("code = {0}, desc = {1}", code, desc), 2);
    if (code == PzResultCode::UserCanceled) return;
    if (code == PzResultCode::AlreadyUsedIDPAccount) {
        VtString::MsgBox(Ref_MessageBox::Guestuser_Orrin_Connect_Failed, {}, code);
        return;
    }
    AskAboutFailure(code, "link", [this](bool isOk) {
        if (!isOk) return VtUtil::ApplicationQuit();
        Start(_DoAccountConnect());
    });
}
