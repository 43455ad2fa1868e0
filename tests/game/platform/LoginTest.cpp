/*
 * Tests the way from platform start and login to a running session, with `services` answering in
 * place of the platform. A test queues answers by operation name, calls a method of `manager`,
 * lets time pass with Wait() and then compares the game status, the ids, the calls made and what
 * the player was shown. Told() returns what was shown since it was last called, so leaving out a
 * call moves older entries into the next result, whereas `reports` has to be cleared by hand.
 */
#include "game/platform/PlatformTest.h"
#include "ui/common/VtUIGlobalCommon.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
using Status = VtPlatformMgr::eStatus;

namespace {

struct PlatformLoginTest : PlatformTest {};

TEST_F(PlatformLoginTest, ARememberedAccountGoesStraightOn) {
    // Logs in before the manager starts, which makes this the remembered account; the login choice
    // told below is therefore None.
    services.Login(PzIdpCode::Orrin, {});
    Wait(Step);
    manager->DoPlatformStart(true);
    Wait(1);
    EXPECT_EQ(Told(), "None splash ");
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::VersionCheck);
    EXPECT_EQ(VtNetwork::Kind, eVtNetworkKind::Nimbo);
    EXPECT_EQ(VtNetwork::m_userID, services.playerId);
    EXPECT_TRUE(Until([&] { return VtNetwork::IsCanRequestNimbo && manager->GameServerIsConnected(); }));
}

TEST_F(PlatformLoginTest, WithoutARememberedAccountThePlayerChoosesAProvider) {
    struct Case {
        std::vector<StandInAnswer> answers;  // the platform's answers, one for each attempt to log in
        bool hasMessenger;
        const char* told;
        eVtGameStatus status;
    };
    // An empty answer is a success. A cancelled login shows the choice again without a box, while
    // an error shows a box with its code and the next answer is used up by a second attempt.
    // Without any answer the status stays at Login.
    const Case cases[] = {
        {{{}}, false, "Login_Logo ", eVtGameStatus::VersionCheck},
        {{{.atOnce = true}}, true, "Login_Logo ", eVtGameStatus::VersionCheck},
        {{{.code = PzResultCode::UserCanceled}}, false, "Login_Logo Login_Orrin ", eVtGameStatus::Login_Failed},
        {{{.code = PzResultCode::ServerTimeout}, {}},
         true,
         "Login_Logo box50000 2001 Login_Logo ",
         eVtGameStatus::VersionCheck},
        {{{.code = 4000}, {}}, false, "Login_Logo box50001 4000 Login_Logo ", eVtGameStatus::VersionCheck},
        {{{.never = true}}, false, "Login_Logo ", eVtGameStatus::Login},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.told);
        services.player = nullptr;
        services.isOrrinTalkInstalled = c.hasMessenger;
        manager->Init();
        VtGameStatus::Set(eVtGameStatus::Login);
        manager->DoPlatformStart(false);
        Wait(1);
        EXPECT_EQ(Told(), "Login_Orrin splash ");
        // Drops leftover answers, so that the attempts of this case meet its own answers in order.
        services.ForgetAnswers();
        const char* operation = c.hasMessenger ? "LoginOrrin" : "Login";
        for (const StandInAnswer& answer : c.answers) services.Answer(operation, answer);
        manager->DoPlatformLoginOrrin();
        Wait(5);
        EXPECT_EQ(Told(), c.told);
        EXPECT_EQ(VtGameStatus::Get(), c.status);
        // Both flags depend on whether the login is still open: the pause is ignored while the
        // platform has not answered, and the reconnect check is back once it has, even after a
        // cancel.
        EXPECT_EQ(manager->IsIgnoreApplicationPause, c.status == eVtGameStatus::Login);
        EXPECT_EQ(manager->IsPauseToReConnectCheck, c.status != eVtGameStatus::Login);
    }
}

TEST_F(PlatformLoginTest, AFailedStartIsTriedAgain) {
    services.Answer("Start", {.code = PzResultCode::ServerTimeout});
    // The second start answers only after 25 seconds, so it is still open at about 20.8 seconds
    // and done at 30.8. The late success counts, although the time-out has been reported by then.
    services.Answer("Start", {.after = 25});
    manager->DoPlatformStart(false);
    Wait(0.8);
    EXPECT_EQ(Told(), "box50000 2001 splash ");
    EXPECT_THAT(reports, ElementsAre(StartsWith("VtPlatformMgr.Failed_PlatformStart; code = 2001, desc = ")));
    reports.clear();
    Wait(20);
    EXPECT_EQ(manager->Status, Status::Ready);
    Wait(10);
    EXPECT_EQ(manager->Status, Status::Start);
    EXPECT_EQ(Told(), "Login_Orrin splash ");
    EXPECT_EQ(services.GetCalls("Start").size(), 2);
    EXPECT_THAT(reports, ElementsAre(HasSubstr("[ QvApplication.Start TimeOut ] successCount = "),
                                     HasSubstr("[ QvApplication.Start TimeOut ] isSuccess = True, successCount = ")));
}

TEST_F(PlatformLoginTest, OneStartAtATime) {
    // The input lock that keeps out a second start lives in this object, so it has to exist before
    // the first start.
    Node::Create("UI").Add<VtUIGlobalCommon>();
    services.Answer("Start", {.after = 2});
    manager->DoPlatformStart(false);
    Wait(1);
    manager->DoPlatformStart(false);
    EXPECT_THAT(reports, ElementsAre("VtPlatformMgr._PlatformStart; IsGlobalInputLock(eVtLock._PlatformStart) = true"));
    Wait(3);
    EXPECT_EQ(Told(), "Login_Orrin splash ");
    EXPECT_EQ(services.GetCalls("Start").size(), 1);
    EXPECT_FALSE(VtUIGlobalCommon::Get()->IsAnyGlobalInputLock());
}

TEST_F(PlatformLoginTest, AnotherAccountKeepsNothingOfTheLastOne) {
    Login();
    EXPECT_EQ(manager->OrrinUserId(), 1000001);
    manager->SetServerPlayerId("server-1000001");
    manager->DoLogout(false);
    Wait(1);
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::LogOut);
    EXPECT_FALSE(VtGameServer::IsOpen());

    // Both copies must change together: the one the platform hands out and the one the fixture
    // keeps.
    services.playerId = playerId = "2000002.standin";
    Login(PzIdpCode::SigninWithApple);
    EXPECT_EQ(VtNetwork::m_userID, "2000002.standin");
    EXPECT_EQ(manager->OrrinUserId(), 2000002);
    EXPECT_TRUE(services.GetCalls("Start").empty()) << "the session only goes on after the first start";

    services.Answer("Logout", {.code = PzResultCode::NetworkFailure});
    manager->DoLogout(false);
    Wait(1);
    // A failed logout shows a box with code 1001 and leaves the status where the login had brought
    // it.
    EXPECT_EQ(Told(), "box1003 1001 ");
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::VersionCheck);
}

TEST_F(PlatformLoginTest, IdsComeFromTheProvider) {
    struct Case {
        PzIdpCode provider;
        const char* playerId;
        int64_t orrin, apple, device;
    };
    // The id is the number before the first dot, so "123.abc.9" gives 123, and "none.5" gives 0. A
    // guest's number becomes the device id, while an Apple login fills both the Apple and the
    // Orrin id.
    for (const Case& c :
         {Case{PzIdpCode::Orrin, "123.abc.9", 123, 0, 0}, Case{PzIdpCode::Guest, "1234567", 0, 0, 1234567},
          Case{PzIdpCode::SigninWithApple, "98765.x", 98765, 98765, 0}, Case{PzIdpCode::Guest, "none.5", 0, 0, 0}}) {
        SCOPED_TRACE(c.playerId);
        services.playerId = playerId = c.playerId;
        manager->Init();
        Login(c.provider);
        EXPECT_EQ(manager->OrrinUserId(), c.orrin);
        EXPECT_EQ(manager->SIWAUserId(), c.apple);
        EXPECT_EQ(manager->DeviceUserId(), c.device);
        // Going back to Start hides the ids, although the player is still the same.
        manager->Status = Status::Start;
        EXPECT_EQ(manager->OrrinUserId() + manager->DeviceUserId(), 0);
    }
}

TEST_F(PlatformLoginTest, AGuestBecomesAMessengerAccount) {
    manager->DoAccountConnect();
    Wait(3);
    EXPECT_TRUE(services.GetCalls("Connect").empty()) << "nobody has logged in yet";
    Login(PzIdpCode::Guest);
    for (const auto& [code, told] :
         {std::pair(PzResultCode::AlreadyUsedIDPAccount, "box7164 406 "), std::pair(PzResultCode::UserCanceled, "")}) {
        services.ForgetAnswers();
        services.Answer("Connect", {.code = code});
        manager->DoAccountConnect();
        Wait(3);
        EXPECT_EQ(Told(), told);
    }
    // Neither the refused nor the cancelled attempt may change the account: the player is still a
    // guest.
    EXPECT_TRUE(manager->IsIdpDevice());
    services.ForgetAnswers();
    services.orrinProfile.serviceUserId = 77;
    manager->DoAccountConnect();
    Wait(3);
    EXPECT_TRUE(manager->IsIdpOrrin2());
    EXPECT_EQ(manager->OrrinServiceUserId(), 77);
    Settle();
    EXPECT_EQ(Told(), "box7165 post301101 ");  // the server doesn't know this player yet
    EXPECT_THAT(Asked(), testing::Contains("velmora_game://v1/profile/linkOrrinAccount"));
}

TEST_F(PlatformLoginTest, OptionsComeFromTheStoreOnceTheSessionRuns) {
    services.configuration.appVersion = "2.5.0";
    services.appOptions = {{"AOSFpsLow", "20"},
                           {"AOSFpsHigh", "fast"},
                           {"UsePreLoading", "7"},
                           {"UseCrashLog", "true"},
                           {"UseSimpleNotice", ""},
                           {"RetryAllowSeconds", " 2.5"},
                           {"IOSFpsLow", "99"},
                           {"appVerSvcStatus", "Review"},
                           {"imageServerAddr", "https://a/"},
                           {"reviewImageServerAddr", "https://b/"}};
    EXPECT_EQ(VtPlatformMgr::Option().FpsLow, 15);
    EXPECT_EQ(VtPlatformMgr::Option().RetryCount, 1);
    EXPECT_FALSE(VtPlatformMgr::Option().IsInReview());

    // From this status on the store's values are used. "fast" is no number, so FpsHigh is 30, and
    // RetryCount, which the store doesn't set, goes from 1 to 2.
    manager->Status = Status::Start;
    const VtInfoDeskOption& option = VtPlatformMgr::Option();
    EXPECT_EQ(option.FpsLow, 20);
    EXPECT_EQ(option.FpsHigh, 30);
    EXPECT_EQ(option.RetryCount, 2);
    EXPECT_TRUE(option.UsePreLoading);
    EXPECT_FALSE(option.UseCrashLog) << "only a number above 0 is on";
    EXPECT_TRUE(option.UseSimpleNotice);
    EXPECT_EQ(option.RetryAllowSeconds, 2.5f);
    EXPECT_TRUE(option.IsInReview());
    EXPECT_EQ(option.ImageServerAddress(), "https://a/");

    services.appOptions["ReviewAppVer1"] = "2.5.0";
    // The options were read once and are kept, so the new entry has no effect until
    // InitInfoDeskOption(true) reads them again. The review address then applies because
    // ReviewAppVer1 equals the appVersion 2.5.0.
    EXPECT_EQ(VtPlatformMgr::Option().ImageServerAddress(), "https://a/");
    manager->InitInfoDeskOption(true);
    EXPECT_EQ(VtPlatformMgr::Option().ImageServerAddress(), "https://b/");
    manager->Init();
    EXPECT_EQ(VtPlatformMgr::Option().FpsLow, 15);
}

}  // namespace
