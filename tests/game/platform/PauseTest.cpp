/*
 * Checks what the platform manager does when the application is paused and then comes back. A
 * typical test logs in through Play, uses Leave to move the manual clock between the pause and the
 * return, and lets frames run with Wait. It then compares the game status, the recorded events and
 * the requests that reached the server. The fixture enters a field first, because the field
 * decides which data the game asks for on its return. Told empties what it reports, so each call
 * covers only the time since the one before.
 */
#include "game/GameWindows.h"
#include "game/platform/PlatformTest.h"
#include "game/server/VtGameServerMessage.h"
#include "generated/enums/FieldType.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

namespace {

constexpr const char* GoBackground = "velmora_game://v1/session/goBackground";
constexpr const char* GetFoodInfos = "velmora_game://v1/field/foodinfos/get";
constexpr const char* GetChatStatus = "velmora_game://v1/square/get/chatStatus";
constexpr const char* GetLastLoginInfo = "velmora_game://v1/user/getLastLoginInfo";

class PauseTest : public PlatformTest {
protected:
    void SetUp() override {
        PlatformTest::SetUp();
        EnterField(FieldType::Velmora);
    }
    // The events since the last call, and "food" or "channel" if the game has sent GetFoodInfos or GetChatStatus.
    std::string Told() {
        // The stored counts are replaced by the new ones and compared with them, so a word appears
        // once per call however many requests were sent. With a stored count of 1 and a new one of
        // 3, the text has a single "food ".
        const auto foods = std::ranges::count(server->asked, GetFoodInfos);
        const auto channels = std::ranges::count(server->asked, GetChatStatus);
        return PlatformTest::Told() + (std::exchange(foodsAsked, foods) < foods ? "food " : "") +
               (std::exchange(channelsAsked, channels) < channels ? "channel " : "");
    }
    int64_t foodsAsked = 0, channelsAsked = 0;
    void Play() {
        Login();
        // Login clears server->asked, so the stored counts must go back to zero too. With an old
        // count of 1 left over, the first request after the login would give 1 < 1 and go
        // unnoticed.
        foodsAsked = channelsAsked = 0;
        VtGameStatus::Set(eVtGameStatus::Playing);
    }
};

TEST_F(PauseTest, TheTimeAwayDecidesWhetherTheGameLogsInAgain) {
    struct Case {
        double seconds;
        std::map<std::string, std::string> options;
        eVtGameStatus status;
        const char* told;
        FieldType field = FieldType::Velmora;
        bool isReconnectChecked = true;
    };
    // Without options the limit is 3600 seconds, and it is inclusive: 3599 resumes the session,
    // 3600 logs in again. A ReLoginSeconds of 0 switches that limit off. If the clock has gone
    // back, as with -5, the game reconnects although the limit of 300 isn't reached. A
    // ServerRevision of 7 forces a login after only 5 seconds.
    const Case cases[] = {
        {60, {}, eVtGameStatus::Playing, "post200 food "},
        {60, {}, eVtGameStatus::Playing, "post200 channel ", FieldType::Square},
        {60, {}, eVtGameStatus::Playing, "post200 channel ", FieldType::Association},
        {60, {}, eVtGameStatus::Playing, "", FieldType::None},
        {3599, {}, eVtGameStatus::Playing, "post200 food "},
        {3600, {}, eVtGameStatus::ReLogin, ""},
        {3600, {{"ReLoginSeconds", "0"}}, eVtGameStatus::Playing, "post200 food "},
        {400, {{"ReConnectSeconds", "300"}}, eVtGameStatus::ReConnect, ""},
        {-5, {{"ReConnectSeconds", "300"}}, eVtGameStatus::ReConnect, ""},
        {400, {{"ReConnectSeconds", "300"}}, eVtGameStatus::Playing, "post200 food ", FieldType::Velmora, false},
        {5, {{"ServerRevision", "7"}}, eVtGameStatus::ReLogin, ""},
        {30000, {{"ExitSeconds", "0"}}, eVtGameStatus::ReLogin, ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << c.seconds << " seconds, " << c.told);
        // The options of the case before must be gone before Init and the login, or they would
        // affect this login.
        services.appOptions.clear();
        manager->Init();
        Play();
        EnterField(c.field);
        // The options come in only after the login, so they bear on the pause alone.
        services.appOptions = c.options;
        manager->InitInfoDeskOption(true);
        manager->IsPauseToReConnectCheck = c.isReconnectChecked;
        Leave(c.seconds);
        // The flag goes back at once, so a case with false shows that its value at the time of the
        // pause and return is what counts.
        manager->IsPauseToReConnectCheck = true;
        Wait(1);
        EXPECT_EQ(VtGameStatus::Get(), c.status);
        EXPECT_TRUE(Until([] { return VtNetwork::IsCanRequestNimbo; }));
        Settle();
        EXPECT_EQ(Told(), c.told);
        // Only the cases in the Velmora field end in "food ", and only there is the last login
        // info asked for. The bool counts as 1 or 0 in the comparison, so one request is expected
        // there and none elsewhere.
        const bool isHome = std::string_view(c.told).ends_with("food ");
        EXPECT_EQ(std::ranges::count(server->asked, GetLastLoginInfo), isHome);
        EXPECT_TRUE(Until([&] { return std::ranges::count(server->asked, GoBackground) == 1; }));
    }
}

TEST_F(PauseTest, AfterHoursTheGameAsksToBeClosed) {
    Play();
    // The player first declines to close the game. It stays open, but the session isn't resumed,
    // and the six hours (21600 seconds) still count at the next return.
    playersAnswer = Type_MessageBoxResult::Cancel;
    Leave(21600);
    Wait(1);
    EXPECT_EQ(Told(), "box7012 ");
    EXPECT_THAT(services.GetCalls("Resume"), IsEmpty());
    playersAnswer = Type_MessageBoxResult::OkYes;
    Leave(1);
    EXPECT_EQ(Told(), "box7012 ") << "another short pause doesn't make up for the hours";
    EXPECT_TRUE(Engine::IsQuitting());
}

TEST_F(PauseTest, AFailedResumeIsTriedAgain) {
    struct Case {
        std::vector<StandInAnswer> answers;
        const char* told;
        eVtGameStatus status = eVtGameStatus::Playing;
    };
    const StandInAnswer noNetwork{.code = PzResultCode::NetworkFailure};
    // Two quick network failures are retried silently, and the third brings a message box before
    // the next try. A single failure that takes 12 seconds brings the box straight away. An
    // AuthFailure isn't retried but leads to a new login.
    const Case cases[] = {
        {{noNetwork, noNetwork, {}}, "post200 food "},
        {{noNetwork, noNetwork, noNetwork, {}}, "box50000 1001 post200 food "},
        {{{.code = PzResultCode::NetworkFailure, .after = 12}, {}}, "box50000 1001 post200 food "},
        {{{.code = 4000}, {}}, "box50001 4000 post200 food "},
        {{{.code = PzResultCode::AuthFailure}}, "box50002 401 ", eVtGameStatus::ReLogin},
        {{{.atOnce = true}}, "post200 food "},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.told);
        services.ForgetAnswers();
        manager->Init();
        Play();
        for (const StandInAnswer& answer : c.answers) services.Answer("Resume", answer);
        Leave(10);
        // The wait has to be longer than the slowest scripted answer, which takes 12 seconds.
        Wait(15);
        Settle();
        EXPECT_EQ(Told(), c.told);
        EXPECT_EQ(VtGameStatus::Get(), c.status);
        // One call for each scripted answer shows that no try was left out and none was added.
        EXPECT_EQ(services.GetCalls("Resume").size(), c.answers.size());
    }
}

// The player returns after a long absence, but leaves again before the session has resumed. The game must still log in
// again.
TEST_F(PauseTest, ANewPauseTakesThePlaceOfTheLastResume) {
    Play();
    // The answer is still on its way when the player leaves again half a second later. The two
    // short pauses of one second must not replace the 4000 seconds, which are over the limit of
    // 3600.
    services.Answer("Resume", {.after = 1});
    Leave(4000);
    Wait(0.5);
    Leave(1);
    Leave(1);
    Wait(0.5);
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::Playing);
    Wait(2);
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::ReLogin);
    EXPECT_EQ(services.GetCalls("Resume").size(), 2);
}

TEST_F(PauseTest, OnlyALoggedInSessionIsResumed) {
    Engine::Pause(true);
    Engine::Pause(true);
    Engine::Pause(false);
    EXPECT_THAT(services.GetCalls(), IsEmpty());
    EXPECT_EQ(manager->PauseStatus, VtPlatformMgr::ePauseStatus::PauseFalse);

    // With this status the platform's session is resumed, but the game isn't playing yet. So even
    // 4000 seconds don't make it log in again, and the server isn't told of the pause.
    manager->Status = VtPlatformMgr::eStatus::Start;
    Leave(4000);
    Wait(1);
    EXPECT_EQ(services.GetCalls("Resume").size(), 1);
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::None);
    EXPECT_THAT(Asked(), Not(Contains(GoBackground)));

    // While a provider's login screen is open, a pause of the game doesn't pause the platform's session.
    services.ForgetCalls();
    // The login screen must stay open throughout: 1 + 50 + 1 seconds pass, well under 100.
    services.Answer("Login", {.after = 100});
    manager->DoPlatformLoginOrrin();
    Wait(1);
    Leave(50);
    Wait(1);
    EXPECT_THAT(services.GetCalls("Resume"), IsEmpty());
    EXPECT_THAT(services.GetCalls("Pause"), IsEmpty());
}

TEST_F(PauseTest, TheGameLogsInAgainIfAnotherDeviceHasTakenOver) {
    Play();
    services.deviceId = "here-1234567";
    server->Spoil(GetLastLoginInfo, {.body = Reply(R"({"deviceId":"there-7654321"})")});
    manager->Resume_GetLastLoginInfo();
    Settle();
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::ReLogin);
    ASSERT_EQ(reports.size(), 1);
    // Only the beginning of the id is searched for, so a shortened id in a report would be found
    // as well.
    EXPECT_THAT(reports[0], Not(testing::HasSubstr("here-1234"))) << "ids of devices stay out of reports";
}

}  // namespace
