/*
 * Plays the login and the requests around it between the client and a test game server: creating
 * an account, linking it with the messenger, broken or refused answers, nicknames, the change of
 * day and deleting the account. The tests call the Do_ functions of VtRequest, let the game
 * settle, and then compare the game's status, the requests from Asked and the message boxes from
 * Told. Asked and Told start anew after each call, so a call whose result is unused discards what
 * earlier steps left. LoginRes_Nimbo is shared static state that holds the reply of the last
 * accepted login.
 */
#include "core/files/VtGlobalLocalDBMgr.h"
#include "game/GameWindows.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/NewPlayer.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/visit/CDVisitInfo.h"
#include "game/startup/screens/CDAccountCreate.h"
#include "game/startup/VtRequestAccount.h"
#include "game/startup/VtRequestLogin.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/net/session.h"
#include "standin/platform/StandInDevice.h"
#include "StandInTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Tests the login to the game server: the requests, the message boxes, and the game's status after the login.
class VtRequestLoginTest : public StandInTest {
protected:
    void SetUp() override {
        StandInTest::SetUp();
        // The reply is static and would otherwise survive from an earlier test.
        VtRequest::LoginRes_Nimbo = nullptr;
        VtPlatformMgr::Get()->Status = VtPlatformMgr::eStatus::AuthLogin;
        // The account is created from this name and character, which the first test finds again in
        // the server's reply.
        CDAccountCreate::Get()->SetNickName(nickname);
        CDAccountCreate::Get()->SetChar_ID(2);
    }

    // Logs in while the game has the status `from`, and returns the status after the login.
    eVtGameStatus Login(eVtGameStatus from = eVtGameStatus::GameServerConnect) {
        // The status has to be set before the request, because a login answer that arrives in an
        // unsuitable status, such as Playing, is dropped.
        VtGameStatus::Set(from);
        VtRequest::Do_Login(true);
        Settle();
        return VtGameStatus::Get();
    }
    // Goes through the whole chain: the check of the name, the question whether to take it, the
    // creation of the account and a second login. It needs the status Prologue and a player who
    // answers the question with yes.
    void ChooseName() {
        VtGameStatus::Set(eVtGameStatus::Prologue);
        VtRequest::Do_CheckNickName(nickname);
        Settle();
    }
    // Leaves the client logged in and the account known to the server. The first login finds no
    // account and leads to the prologue, where the name is chosen. A failed ASSERT leaves just
    // this function, not the test that called it.
    void CreateAccount() {
        ASSERT_EQ(Login(), eVtGameStatus::LoadingPrologue);
        ChooseName();
        ASSERT_EQ(VtGameStatus::Get(), eVtGameStatus::Prologue_AfterCreateAccount);
    }

    std::string nickname = "별이네";
    StandInDevice device;
};

}  // namespace

TEST_F(VtRequestLoginTest, CreatesAnAccountAndComesBackToIt) {
    EXPECT_EQ(Login(), eVtGameStatus::LoadingPrologue);
    EXPECT_EQ(Told(), "");
    EXPECT_EQ(services.GetCalls("Stash").size(), 1u);  // the report that the player has joined
    // The server had no account to log in to, so no reply is kept.
    EXPECT_FALSE(VtRequest::LoginRes_Nimbo);

    ChooseName();
    EXPECT_TRUE(Until([] { return VtGameServerMessage::MissingLoginPushes().empty(); }));
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::Prologue_AfterCreateAccount);
    EXPECT_EQ(Told(), "box7101 ");
    EXPECT_THAT(services.GetCalls("WriteActionLog"), testing::SizeIs(1));
    // There are two logins: the first finds no account, and the second follows the creation and
    // succeeds. The request loginExtra is sent after the successful one alone.
    EXPECT_THAT(Asked(), ElementsAre("velmora_game://v1/session/login2", "velmora_game://v1/user/profile/checkNickname",
                                     "velmora_game://v1/user/create", "velmora_game://v1/session/login2",
                                     "velmora_game://v1/session/loginExtra"));

    // The pushes that come with the login aren't applied until the home is loaded. Later ones are applied at once.
    ASSERT_TRUE(VtRequest::LoginRes_Nimbo);
    VtGameServerMessage::ApplyLoginPushes();
    EXPECT_EQ(Told(), "");
    server->Push(playerId, "push://v1/login/FriendInfosGsm",
                 R"({"friendInfos":[{"briefProfile":{"playerId":"ann"}}]})");
    EXPECT_TRUE(Until([] { return CDFriend::Get()->IsNimboFriend("ann"); }));

    // After a restart, the server still knows the player.
    StartServer();
    // The client has to notice that its old connection is closed before it logs in again.
    ASSERT_TRUE(Until([] { return !VtGameServer::IsOpen(); }));
    VtRequest::LoginRes_Nimbo = nullptr;
    // LoadingHome instead of LoadingPrologue shows that the account was found.
    EXPECT_EQ(Login(), eVtGameStatus::LoadingHome);
    ASSERT_TRUE(VtRequest::LoginRes_Nimbo);
    const Login2Res& reply = *VtRequest::LoginRes_Nimbo;
    EXPECT_EQ(reply.userInfo->profile->nickname, nickname);
    EXPECT_EQ(reply.userInfo->profile->characterId, 2);
    EXPECT_FALSE(reply.dailyReset);
    EXPECT_EQ(reply.gmAdminCode->ORRIN_INVITE_DAY_MAX, 30);
    EXPECT_GT(reply.intervalNextDailyReset, 0);
}

TEST_F(VtRequestLoginTest, LinksTheAccountWithTheMessenger) {
    CreateAccount();
    Told();
    Asked();
    services.orrinProfile.uuid = "uuid";
    // The player signs in to the messenger after the account was created, so the next login finds
    // a profile that the server doesn't know yet.
    services.Login(PzIdpCode::Orrin, {});
    VtPlatformMgr::Get()->CurrentIDPCode = VtPlatformMgr::eIDPCode::Orrin2;
    Engine::Frame(0.1f);
    Login();
    EXPECT_THAT(Asked(), testing::Contains("velmora_game://v1/profile/linkOrrinAccount"));
    Told();
    Login();
    // The first login has already stored the messenger's id on the server, so the second one has
    // nothing to link.
    EXPECT_THAT(Asked(), testing::Not(testing::Contains("velmora_game://v1/profile/linkOrrinAccount")));
    EXPECT_EQ(VtRequest::LoginRes_Nimbo->userInfo->userOrrinIds->uuid, "uuid");
}

TEST_F(VtRequestLoginTest, ALoginThatIsNoLongerWantedChangesNothing) {
    CreateAccount();
    VtRequest::LoginRes_Nimbo = nullptr;
    Told();
    Asked();
    // The game has moved on before the answer arrives. The request is still sent, but its answer
    // must not change the status, store a reply, show a message or trigger loginExtra.
    VtGameStatus::Set(eVtGameStatus::Playing);
    VtRequest::Do_Login(false);
    Settle();
    EXPECT_THAT(Asked(), ElementsAre("velmora_game://v1/session/login2"));
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::Playing);
    EXPECT_EQ(VtRequest::LoginRes_Nimbo, nullptr);
    EXPECT_EQ(Told(), "");
}

TEST_F(VtRequestLoginTest, TellsWhyThereIsNoLogin) {
    CreateAccount();
    Told();
    // Each case spoils one login answer: a refused session, a body whose userInfo is a list
    // instead of an object, a body without content, no answer at all, and a refusal that is told
    // in a message box rather than a post.
    struct {
        StandInGameServer::Fault fault;
        std::string told;
    } cases[] = {
        {{.refuse = Ref_CmdResult::INVALID_SESSION_USER_ID}, "post300006 "},
        {{.body = R"({"status":200,"desc":"","content":{"data":{"userInfo":[]}}})"}, "post4001 "},
        {{.body = R"({"status":200})"}, "post4001 "},
        {{.copies = 0}, "post2001 "},
        {{.refuse = Ref_CmdResult::ON_CS_PROCESS}, "box8002 "},
    };
    playersAnswer = Type_MessageBoxResult::Cancel;
    for (auto& [fault, told] : cases) {
        VtGameStatus::Set(eVtGameStatus::GameServerConnect);
        server->Spoil<Login2Req>(fault);
        VtRequest::Do_Login(false);
        Settle(0.1f);
        EXPECT_EQ(Told(), told);
        EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::GameServerConnect) << told;
    }

    // A second answer to the same request is ignored.
    const size_t reported = services.GetCalls("Stash").size();
    // The server answers once but sends two copies. A client that handled both would report the
    // login twice to Stash.
    server->Spoil<Login2Req>({.copies = 2});
    EXPECT_EQ(Login(), eVtGameStatus::LoadingHome);
    EXPECT_EQ(services.GetCalls("Stash").size(), reported + 1);
}

TEST_F(VtRequestLoginTest, TellsWhyANicknameIsRefused) {
    CreateAccount();
    Told();
    // A name that is too short and one that is too long share a message. A forbidden word inside a
    // name and a name that is itself such a word have different ones, and both messages quote the
    // word.
    struct {
        std::string nickname;
        std::string told;
    } cases[] = {
        {"a", "box7096 "},
        {"열두글자가넘는아주긴이름", "box7096 "},
        {"superadmin", "box7100 admin "},
        {"admin", "box7099 admin "},
    };
    for (auto& [name, told] : cases) {
        VtRequest::Do_CheckNickName(name);
        Settle();
        EXPECT_EQ(Told(), told) << name;
    }
    // The player cancels when asked to confirm the name.
    playersAnswer = Type_MessageBoxResult::Cancel;
    // After the cancel, the question remains the only message and no account is created.
    VtRequest::Do_CheckNickName("달이네");
    Settle();
    EXPECT_EQ(Told(), "box7101 ");

    // Another player wants the same name.
    playersAnswer = Type_MessageBoxResult::OkYes;
    // Changes to a second player, who needs a connection of his own. The name still belongs to the
    // account that was created at the start of the test.
    playerId = "2.standin";
    VtGameServer::ConnectGameServer(nullptr);
    ChooseName();
    // The question comes first and the refusal of the taken name after it. The player stays in the
    // prologue and can choose again.
    EXPECT_EQ(Told(), "box7101 box7098 ");
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::Prologue);
}

TEST_F(VtRequestLoginTest, FetchesTheNewDayBeforeAnyOtherRequest) {
    const GameWindows windows;
    CreateAccount();
    // Registers the function that fetches the new day's data when an answer shows that the day has
    // changed.
    VtNetwork::Get()->RegisterRefreshGameData(VtRequest::OnRes_ResetDailyGameData);
    Told();
    Asked();
    // For the server it is already tomorrow, so the next request of whatever kind meets the change
    // of day.
    server->clockAhead = std::chrono::days(1);
    NewPlayer().LevelInfo->SetUserLevel(3);
    // An entry from the old day, which the reset has to clear.
    CDVisitInfo::Get()->EatFoodUniqueKeyList.push_back(7);
    std::string result;
    GetEtcDatumReq anything;
    anything.key1 = anything.key2 = "a";
    VtNetwork::RequestNimbo(anything, [&](Ref_CmdResult cmdResult, GetEtcDatumRes&) {
        result += std::to_string(int(cmdResult));
        return eCommonResponse::PassThrough;
    });
    Settle();
    // The callback hears just the final answer, not the interrupted first attempt. Otherwise the
    // text would hold two codes.
    EXPECT_EQ(result, "200");
    // The request is sent, held up by the new day, and sent again after the reset and the missions
    // have been fetched.
    EXPECT_THAT(Asked(), ElementsAre("velmora_game://v1/user/getEtcDatum", "velmora_game://v1/user/gamedata/dailyReset",
                                     "velmora_game://v1/mission/get", "velmora_game://v1/user/getEtcDatum"));
    EXPECT_TRUE(CDUser::Mine()->DailyMissionIconShow());
    EXPECT_THAT(CDVisitInfo::Get()->EatFoodUniqueKeyList, IsEmpty());
    // The next reset has to lie in the future, or the following request would start another one.
    EXPECT_GT(CDUser::Mine()->Profile->dailyResetTime, VtNetwork::PacketRecvServerTime.ToUnixMilliseconds());

    // If the mission window is open, the refresh closes it. The window loads the missions when it is opened again.
    VtUIMode::Init(eVtUIMode::Room);
    VtUIMode::Begin(eVtUIMode::Daily_Mission_Main);
    ASSERT_TRUE(Until([] { return VtUIMode::WindowDailyMissionMain().IsShown(); }, 0.1f));
    VtRequest::Do_RefreshDailyMission();
    EXPECT_TRUE(Until([] { return !VtUIMode::WindowDailyMissionMain().IsShown(); }, 0.1f));
}

TEST_F(VtRequestLoginTest, DeletesTheAccountEvenIfTheGameServerRefuses) {
    CreateAccount();
    Told();
    // The answers are used in this order: the first attempt to unregister fails, and the second
    // succeeds.
    services.Answer("Unregister", {.code = PzResultCode::NetworkFailure});
    services.Answer("Unregister", {});
    server->Spoil<LeaveMustDoReq>({.refuse = Ref_CmdResult::NIMBO_INTERNALERROR});  // the client ignores this refusal
    VtRequest::Do_Leave();
    Settle();
    EXPECT_EQ(Told(), "box7210 ");
    EXPECT_TRUE(VtPlatformMgr::Get()->IsPauseToReConnectCheck);

    // Gives the device something to forget, so that the check below can see the local data being
    // deleted.
    VtGlobalLocalDBMgr::Get()->BookKeywordLocal().AddKeyword("bed");
    VtRequest::Do_Leave();
    Settle();
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::Leave);
    EXPECT_TRUE(VtGlobalLocalDBMgr::Get()->BookKeywordLocal().CurrentKeywordList.empty());
    // The account is gone, so a new login starts from the prologue like that of a new player.
    EXPECT_EQ(Login(), eVtGameStatus::LoadingPrologue);
}
