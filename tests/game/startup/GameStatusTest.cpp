// Tests the game's status, failed replies, notices and the speed of time, without going through the whole start.
#include "core/diagnostics/VtUtilCrash.h"
#include "core/tasks/VtTask.h"
#include "engine/ui/Label.h"
#include "game/analytics/VtTrackingBase.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/player/NewPlayer.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtGlobalTimeMgr.h"
#include "game/startup/VtStartBase.h"
#include "game/startup/VtTask_StartUp.h"
#include "GameStart.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Type_CmdResultAction.h"
#include "generated/net/base.h"
#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "net/VtGameServer.h"
#include "net/VtNetwork.h"
#include "ui/common/VtUIWindowNoticeBar.h"

using testing::ElementsAre;

// Records each change of the status.
class NotingStart final : public VtStartBase {
    CLASS_TYPE(NotingStart)

public:
    std::vector<std::pair<eVtGameStatus, eVtGameStatus>> changes;
    // Pairs keep the order of the calls, so one Set that leads on to a second status leaves two
    // entries.
    void OnStatusChanged(eVtGameStatus from, eVtGameStatus to) override { changes.emplace_back(from, to); }
};
DESCRIBE_EMPTY(NotingStart, VtStartBase)

namespace {

struct GameStatusTest : GameStart {
    void SetUp() override {
        // The scene must be defined and named before GameStart::SetUp, because that launches
        // firstScene at once. Since the scene is empty, the start from the logo doesn't run, and
        // each test sets the status it needs.
        Engine::DefineScene("Nowhere", [] {});
        firstScene = "Nowhere";
        GameStart::SetUp();
        for (const char* ofMissingContent : {"template", "DBC_"}) AllowError(ofMissingContent);
        VtUtil::InitCrashReport = VtUtil::UseCrashException = true;
        VtNetwork::m_userID = "1000001.standin";
        manager = VtGlobalGameStatusMgr::Get();
        start = Node::Create("Start").Add<NotingStart>();
        // The node outlives a change of scene, so the changes are still recorded after the game
        // loads another one.
        start->GetNode().KeepAcrossScenes();
        Engine::Frame(0.1f);
    }
    // The crash reports since the last call.
    std::string Reported() {
        // Joins the second argument of each "Record" call and puts a space after each, which is
        // why the expected texts end with a space.
        std::string all;
        for (const StandIn::Call& call : world->services.GetCalls("Record")) all += call.arguments[1].ToString() + " ";
        world->services.ForgetCalls();
        Clock::Manual::MoveRealTime(4);  // reports are at least three seconds apart
        return all;
    }
    // Sets the status, and discards all earlier message boxes and reports.
    void Stand(eVtGameStatus status) {
        VtNetwork::Kind = eVtNetworkKind::Nimbo;
        VtGameStatus::Set(status);
        // Makes the recording start the current one again for each case. The list is cleared only
        // after the status is set, so the change that Stand itself makes isn't counted.
        VtStartBase::SetCurrentStart(start.Get());
        start->changes.clear();
        Told();
        Reported();
    }

    Ref<VtGlobalGameStatusMgr> manager;
    Ref<NotingStart> start;
};

}  // namespace

TEST_F(GameStatusTest, MakesAndReportsChanges) {
    VtGameStatus::Set(Splash);
    EXPECT_EQ(Reported(), "");
    // Setting the current status again changes nothing. The list below therefore holds a single
    // pair, although Set was called three times.
    VtGameStatus::Set(Splash);
    VtGameStatus::Set(ReConnect);  // ignored, since nobody plays
    EXPECT_THAT(start->changes, ElementsAre(std::pair(None, Splash)));
    VtGameStatus::Set(Playing);  // reported as an error, because Playing can't follow Splash
    EXPECT_EQ(Reported(), "[ from=Splash, to=Playing ] ");
    EXPECT_EQ(VtGameStatus::Get(), Playing);

    start->changes.clear();
    // One call makes two changes: LogOut leads on to LoadingLogin before Set returns, without a
    // frame in between.
    VtGameStatus::Set(LogOut);
    EXPECT_THAT(start->changes, ElementsAre(std::pair(Playing, LogOut), std::pair(LogOut, LoadingLogin)));
    EXPECT_TRUE(manager->IsLogOut);
    EXPECT_EQ(Reported(), "");
}

TEST_F(GameStatusTest, CriticalErrorsAreReported) {
    Reported();
    VtDebug::Crash_Critical_Exception("The {0} has no panel.", "window");
    EXPECT_EQ(Reported(), "The window has no panel. ");
}

TEST_F(GameStatusTest, ReleasesMemoryOnlyNowAndThen) {
    const auto releases = [&] { return game.device.GetCalls("ReleaseMemory").size(); };
    const auto run = [](float seconds) {
        // Advances in fixed steps, so the number of frames follows from the seconds asked for.
        for (float past = 0; past < seconds; past += Clock::FixedStep()) Engine::Frame(Clock::FixedStep());
    };
    run(4);
    VtGameStatus::IsGC_TextureDestroy = true;
    // The request comes after 4 seconds and is still waiting at 9.5. One more second, up to 10.5,
    // brings the first release.
    run(5.5f);
    EXPECT_EQ(releases(), 0u);
    run(1);
    EXPECT_EQ(releases(), 1u);
    // Four rounds set both flags, 0.2 seconds apart. Together they cause just one more release, so
    // the count goes from 1 to 2.
    for (int i = 0; i < 4; ++i) {
        VtGlobalGameStatusMgr::IsGC_RoomEdit = VtGlobalGameStatusMgr::IsGC_UIModeInit = true;
        run(0.2f);
    }
    EXPECT_EQ(releases(), 2u);
}

// Tests the message box, the report and the game status that follow a failed request.
TEST_F(GameStatusTest, FollowsTheResultsTable) {
    using enum Ref_CmdResult;
    struct Case {
        eVtGameStatus status;
        Ref_CmdResult result;
        const char* told;
        const char* reported;
        bool isLogin;  // whether the game logs in again after this result
        // The type of the reply that failed. It matters: in Prologue, the same timeout is only
        // reported for GetSimpleNoticeRes, but leads to a new login for Login2Res.
        const Type* reply = &TypeOf<Login2Res>();
    };
    const Case cases[] = {
        {Playing, SUCCESS, "", "", false},
        {Playing, REFRESHED_GAME_DATA, "", "", false},
        {Playing, NIMBO_APPTERMINATE, "", "", false},
        {Playing, GAMESERVER_CALLBACK_TIMEOUT, "", "cmdResult = GAMESERVER_CALLBACK_TIMEOUT ", false},
        {Prologue, GAMESERVER_CALLBACK_TIMEOUT, "", "cmdResult = GAMESERVER_CALLBACK_TIMEOUT ", false,
         &TypeOf<GetSimpleNoticeRes>()},
        // The first login of an account that has just been created.
        {Prologue, GAMESERVER_CALLBACK_TIMEOUT, "QvGameServer_Error ", "cmdResult = GAMESERVER_CALLBACK_TIMEOUT ",
         true},
        {GameServerConnect, GAMESERVER_CALLBACK_TIMEOUT, "QvGameServer_Error ",
         "cmdResult = GAMESERVER_CALLBACK_TIMEOUT ", true},
        // This test doesn't load the table CmdResult. Without the table, the game logs in again after most failures.
        {GameServerConnect, NIMBO_NOTEXISTDATA, "QvGameServer_Error ", "cmdResult = NIMBO_NOTEXISTDATA ", true},
        {Playing, NIMBO_NOTEXISTDATA, "QvGameServer_Error ", "cmdResult = NIMBO_NOTEXISTDATA ", true},
    };
    for (const Case& failure : cases) {
        SCOPED_TRACE(int(failure.result));
        Stand(failure.status);
        Told();
        // Hands the result straight to the manager, so no request has to fail on the server first.
        manager->GameServer_PostCommonResult(*failure.reply, failure.result);
        EXPECT_EQ(Reported(), failure.reported);
        // Twenty frames of 0.05 seconds give a box one second to appear. Step also confirms it,
        // and the check for a new login comes after that.
        for (int i = 0; i < 20; ++i) Step();
        EXPECT_EQ(Told(), failure.told);
        const std::pair back(ReLogin, LoadingLogin);
        // The count is compared with a bool, so true means exactly one new login and false means
        // none. A second login for the same failure would fail the test too.
        EXPECT_EQ(std::ranges::count(start->changes, back), failure.isLogin);
    }

    // A login on another device has ended the session, and a message box has told the player. Requests that fail later
    // show no message box.
    Stand(Playing);
    // The flag is static, so it is set back right after the call and doesn't reach other tests.
    VtGameServer::IsKicked = true;
    manager->GameServer_PostCommonResult(TypeOf<Login2Res>(), NIMBO_SERVERTIMEOUT);
    VtGameServer::IsKicked = false;
    for (int i = 0; i < 20; ++i) Step();
    EXPECT_EQ(Told(), "");
}

// Replies can report new levels. The game passes these levels to the tracking service only during play.
TEST_F(GameStatusTest, PassesOnWhatRepliesReport) {
    NewPlayer();
    StandInServices tracked;
    auto& backEnd = Node::Create("Tracking").Add<VtTrackingAttribution>();
    // Replaces the whole list, so that this back end is the only one to receive events.
    VtTrackingMgr::Get()->trackingList = {backEnd};
    Res_NimboSubInfo info;
    for (int32_t level : {6, 7}) {
        backEnd.eventList.push_back({eTrackingEventType::LevelAchieve, "level", level});
        LevelUpInfo reached;
        reached.level = level;
        info.levelUpInfos.push_back(reached);
    }
    // InitGame comes before play and must add nothing. PlayingTutorial counts as play and passes
    // on levels 6 and 7, which makes the 2 events expected below.
    for (eVtGameStatus status : {InitGame, PlayingTutorial}) {
        Stand(status);
        VtNetwork::ExecuteBasePreCommonResponse(nullptr, &info, true);
    }
    EXPECT_EQ(tracked.GetCalls("TrackEvent").size(), 2u);
}

TEST_F(GameStatusTest, ShowsEachNoticeOnce) {
    VtNetwork::PacketRecvTimeGap = -std::chrono::hours(5);  // the device's clock is fast
    std::string shown;
    VtUIWindowNoticeBar* bar = VtUIGlobalCommon::Get()->WindowNoticeBar();
    ASSERT_TRUE(bar);
    // Delivers one reply with up to two notices, where 0 leaves a notice out. Then it runs one
    // second of frames and adds the text on the bar, if the bar is showing.
    const auto poll = [&](int32_t immediate, int32_t scheduled) {
        GetSimpleNoticeRes res;
        if (immediate)
            res.immediatelyNotice = SimpleNotice{.seq = immediate, .content = "now" + std::to_string(immediate)};
        if (scheduled)
            res.scheduledNotice = SimpleNotice{.seq = scheduled, .content = "plan" + std::to_string(scheduled)};
        // The end is one minute after the server's present time, not the device's, because the two
        // clocks differ here.
        if (scheduled) res.scheduledNotice->endTime = VtNetwork::CalculateServerUtcNow().ToUnixMilliseconds() + 60'000;
        manager->Res_GetSimpleNotice(Ref_CmdResult::SUCCESS, res);
        for (int i = 0; i < 10; ++i) Engine::Frame(0.1f);
        if (bar->IsShowState())
            shown += bar->GetNode().GetBelow<VtUINoticeBarItem>()->GetNode().Get<Label>()->GetText() + " ";
        // Closes the bar, so that a text still on display isn't counted again in the next poll.
        bar->ForceCloseWindow();
    };
    // Each poll adds at most one text. The first three polls yield only now1 and plan1, so one of
    // them shows nothing. Then now2 appears, and plan2 follows in the last poll, which brings no
    // immediate notice.
    poll(1, 1);
    poll(1, 1);
    poll(1, 1);
    poll(2, 2);
    poll(0, 2);
    EXPECT_EQ(shown, "now1 plan1 now2 plan2 ");
    // This value is static as well, and would otherwise shift the server's time in later tests.
    VtNetwork::PacketRecvTimeGap = {};
}

TEST_F(GameStatusTest, SlowsTimeDownForAWhile) {
    VtGlobalTimeMgr& time = *VtGlobalTimeMgr::Get();
    const auto after = [](double seconds) {
        // The slowdowns run on real time, so the clock is moved by hand and the scale is updated
        // without a frame.
        Clock::Manual::MoveRealTime(seconds);
        VtGlobalTimeMgr::Get()->UpdateTimeScale();
        return Clock::TimeScale();
    };
    // Neither entry may have an effect: the first lasts 0 seconds, and the second would speed time
    // up.
    time.AddTimeScale(0, 0.5f);
    time.AddTimeScale(2, 1.5f);
    EXPECT_EQ(after(0), 1);
    // After 2 seconds, the entry of 1 second is over, while the one of 3 seconds still holds time
    // at 0.2.
    time.AddTimeScale(1, 0.5f);
    time.AddTimeScale(3, 0.2f);
    EXPECT_FLOAT_EQ(after(2), 0.2f);
    time.SetPauseBySystemMenu(true);
    EXPECT_EQ(after(0), 0);
    // Init ends the pause but keeps the slowdown. Another 1.5 seconds make 3.5 in all, which is
    // past its 3 seconds, so the scale returns to 1.
    time.Init();
    EXPECT_FLOAT_EQ(after(0), 0.2f);
    EXPECT_EQ(after(1.5), 1);
}

TEST_F(GameStatusTest, LoadsWhatIsThereAndNeverHangs) {
    std::string loaded;
    const auto note = [&](const char* name) {
        return [&loaded, name](const Ref<Asset>&, const List<Ref<Asset>>&) { loaded += name; };
    };
    const auto task = std::make_shared<VtTask_ResourcesLoadAsync>([&] { loaded += "all "; }, 100);
    task->AddLoadInfoAll(eBundleNameType::UI, true, note("UI "));
    task->AddLoadInfo("Chair", eBundleNameType::UI, note("Chair "));
    task->AddLoadInfo("Nothing", eBundleNameType::Field, note("Nothing "));
    VtTask::AddTaskAtLast(task);
    // Added when the task is already in the queue. It must neither keep the task from completing
    // nor call its callback.
    task->AddLoadInfo("Late", eBundleNameType::Sound, note("Late "));
    // Until gives up after 20000 frames, so a task that hangs fails the test instead of blocking
    // it.
    EXPECT_TRUE(Until([&] { return task->CurrentStatus() == VtTask_ResourcesLoadAsync::eStatus::Complete; }));
    EXPECT_EQ(loaded, "all ");  // there are no bundles, so only the callback for the end is called
    // Progress must reach 1 even though nothing could be loaded.
    EXPECT_EQ(task->ProgressValue(), 1);
}
