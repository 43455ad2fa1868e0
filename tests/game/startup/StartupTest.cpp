// Tests logouts, and the start of the game from the logo to the player's home.
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/HookOverride.h"
#include "core/settings/Constants.h"
#include "core/state/VtGameReset.h"
#include "engine/device/Files.h"
#include "engine/device/WebSocket.h"
#include "engine/ui/TouchPlayer.h"
#include "engine/ui/UIInput.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/sound/VtBGMPlay.h"
#include "game/startup/screens/VtUIWindowAccountCreate.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "game/startup/VtRequestLogin.h"
#include "game/tutorial/prologue/VtPrologueMgr.h"
#include "GameStart.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "net/VtSessionConnection.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

struct StartupTest : GameStart {
    std::optional<HookOverride> loading;
    void ComeHome() {
        world->MakeHome(Known);
        world->RememberAccount(Known);
        ASSERT_TRUE(Reaches(Playing));
        way = {Playing};
        Told();
        world->game.asked.clear();
    }
    // Waits until a button appears, and taps the button.
    void Tap(const std::string& name) {
        Node* button = nullptr;
        ASSERT_TRUE(Until([&] { return (button = Engine::FindNode(name)) != nullptr; })) << name;
        for (int i = 0; i < 20; ++i) Step();
        TouchPlayer().Tap(*button);
    }
    int CountDownloads() {
        const std::vector<std::string> asked = world->content->TakeAsked();
        return int(std::ranges::count_if(asked, [](const std::string& path) { return path.ends_with(".lzma"); }));
    }
};

}  // namespace

TEST_F(StartupTest, ANewPlayerMakesAnAvatarAndComesStraightHomeNextTime) {
    Tap("Messenger");
    ASSERT_TRUE(Reaches(Prologue));
    EXPECT_THAT(way, ElementsAre(None, Splash, LoadingLogin, Login, Login_Orrin, VersionCheck, InitGame,
                                 GameServerConnect, LoadingPrologue, Prologue));
    EXPECT_THAT(Told(), HasSubstr("Game_Update"));
    EXPECT_GT(CountDownloads(), 3);
    // platform.json must already contain the player's id, in case the game crashes.
    std::string platform;
    Files::Read(Files::Parent(Files::Folders().persistent) + "/servers/platform.json", platform);
    EXPECT_THAT(platform, HasSubstr("1000001.standin"));

    VtPrologueMgr* story = VtPrologueMgr::Get();
    ASSERT_TRUE(story);
    story->IsSkipAll = true;
    story->PlayPrologueStep(story->m_CreateAccountStepNumber);
    story->PlayNextPrologueStep();
    VtUIWindowAccountCreate* window = VtUIMode::WindowAccountCreate();
    ASSERT_TRUE(window);
    ASSERT_TRUE(Until([&] { return window->CurUIState() == VtUIWindow::UIState::Show; }));
    window->OnClickTreeYellow();
    window->OnClickTreeSelectComplete();
    for (int i = 0; i < 40; ++i) Step();
    window->InputNickName->SetValue("Mori");
    window->OnClickCreateComplete();
    ASSERT_TRUE(Reaches(PlayingTutorial));
    EXPECT_EQ(world->game.players.Get("1000001.standin").info->profile->starTree, 3001);
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Room);

    Close();
    Open();
    ASSERT_TRUE(Reaches(PlayingTutorial));
    EXPECT_THAT(way, ElementsAre(None, Splash, LoadingLogin, Login, VersionCheck, InitGame, GameServerConnect,
                                 LoadingHome, PlayingStart, PlayingTutorial));
    EXPECT_EQ(Told(), "");
    EXPECT_EQ(CountDownloads(), 0);
}

TEST_F(StartupTest, ReconnectsDuringPlay) {
    ComeHome();
    VtGameStatus::Set(ReConnect);
    ASSERT_TRUE(Reaches(Playing));
    EXPECT_THAT(
        way, ElementsAre(Playing, ReConnect, GameServerConnect, LoadingHome, PlayingStart, PlayingTutorial, Playing));
}

TEST_F(StartupTest, LogsInAgainWithoutLeftovers) {
    ComeHome();
    static int cleared;
    static const VtGameReset reset(VtGameReset::Player, [] { ++cleared; });
    size_t alive = 0;
    for (int time = 0; time < 3; ++time) {
        cleared = 0;
        VtGameStatus::Set(ReLogin);
        EXPECT_EQ(VtGameStatus::Get(), LoadingLogin);  // at once, without waiting for a frame
        ASSERT_TRUE(Reaches(Playing));
        EXPECT_EQ(cleared, 1);
        EXPECT_EQ(Told(), "");
        Asset::DestroyUnused();  // the game also destroys unused assets now and then
        if (time == 2) EXPECT_EQ(Object::CountAlive(), alive);
        alive = Object::CountAlive();
    }
    EXPECT_EQ(world->services.GetCalls("StartAttribution").size(), 4);
}

TEST_F(StartupTest, LogsOutAndWaitsForTheNextPlayer) {
    ComeHome();
    VtUIMode::Begin(eVtUIMode::Shop_Main);
    VtUIMode::End(eVtUIMode::Shop_Main);
    Constants::DAILYMISSON_ISUPDATED = true;
    VtPlatformMgr::Get()->DoLogout(false);
    ASSERT_TRUE(Until([] { return Engine::FindNode("Messenger") != nullptr; }));
    EXPECT_EQ(Told(), "Option_Logout_Success ");
    EXPECT_EQ(VtGlobalLocalDBMgr::Get()->GameOption().LastUserID, "");
    EXPECT_FALSE(VtGlobalUserMgr::IsInstancing());
    EXPECT_TRUE(VtPlatformMgr::Get()->ServerPlayerId().IsNone());
    EXPECT_FALSE(VtUIWindowRoomBottomEdit::HasUnsaved());  // called when the program closes, even without a player

    world->services.playerId = "1000002.standin";
    Tap("Messenger");
    ASSERT_TRUE(Reaches(Prologue));  // this player has no home yet
    EXPECT_EQ(VtNetwork::m_userID, "1000002.standin");
    EXPECT_EQ(VtUIMode::EndMode, eVtUIMode::None);  // reset at the logout, because tutorials read EndMode
    EXPECT_FALSE(Constants::DAILYMISSON_ISUPDATED);
}

TEST_F(StartupTest, LeavesAndComesBackAsSomebodyElse) {
    ComeHome();
    world->RememberAccount("");
    world->services.playerId = "1000002.standin";
    VtGameStatus::Set(Leave);
    Tap("Messenger");
    ASSERT_TRUE(Reaches(GameServerConnect));
    ASSERT_TRUE(Until([] { return VtGameStatus::Get() != GameServerConnect; }));
    EXPECT_EQ(VtGameStatus::Get(), LoadingPrologue);  // the new player has no home yet
    EXPECT_EQ(Told(), "Option_Deactivate_Success ");
}

// Other programs and web pages can connect to the local server. Without the right token, the server must refuse them.
TEST_F(StartupTest, NobodyElseLogsInAsThePlayer) {
    ComeHome();
    const auto expectRefusal = [this](const std::string& token) {
        const auto login = VtSessionRequest::CreateAppLoginRequest({"velmora", "", Known, "tablet", token});
        std::string answer;
        const WebSocket stranger(world->game.Address() + "?prereq=" + login.EncodedRequestString(),
                                 {.text = [&answer](const std::string& text) { answer = text; }});
        ASSERT_TRUE(Until([&] { return !answer.empty(); }));
        EXPECT_EQ(ParseJson(answer).At(2)["status"].ToInt(), PzResultCode::AuthFailure);
    };
    expectRefusal("a guess");
    world->JoinServer(1);
    expectRefusal(world->services.accessToken);  // this token was valid until JoinServer was called
}

TEST(LocalWorldTest, AnotherServersTokenDoesNotOpenItsOwn) {
    for (const bool playsElsewhere : {false, true}) {
        const TempFolder folder;
        if (playsElsewhere)
            Files::Write(folder.path + "/platform.json",
                         R"({"options":{"gameServerAddress":"ws://127.0.0.1:1/game"}})");
        const LocalWorld world(folder.path, CONTENT_PACKS);
        EXPECT_EQ(world.game.accessToken != world.services.accessToken, playsElsewhere);
    }
}

TEST_F(StartupTest, AsksNobodyElseWhatThePlayerWasAsked) {
    ComeHome();
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    VtString::MsgBox(Ref_MessageBox::Guest_User_Cannot_Open);
    VtString::MsgBox(Ref_FreeBundleString::Patch_Failed_Network);
    ASSERT_TRUE(common->IsHaveMsgBox(Ref_MessageBox::Guest_User_Cannot_Open));
    ASSERT_TRUE(common->IsHaveMsgBox(Ref_FreeBundleString::Patch_Failed_Network));
    VtGameStatus::Set(ReLogin);
    for (int i = 0; i < 100; ++i) Engine::Frame(0.05f);
    EXPECT_FALSE(common->IsHaveMsgBox(Ref_MessageBox::Guest_User_Cannot_Open));
    EXPECT_FALSE(common->IsHaveMsgBox(Ref_FreeBundleString::Patch_Failed_Network));
}

// The player logs out while the game waits for a tap on the login bonus, and for a reply. The game must stop waiting.
TEST_F(StartupTest, NothingOfThePlayerGoesOnAfterALogout) {
    world->MakeHome(Known);
    world->RememberAccount(Known);
    Clock::Manual::MoveUtc(24 * 3600 * Clock::TicksPerSecond);  // a login bonus is due
    ASSERT_TRUE(Reaches(PlayingTutorial));
    for (int i = 0; i < 100; ++i) Step();
    EXPECT_EQ(VtGameStatus::Get(), PlayingTutorial);
    world->game.Spoil<GetWelcomeEventPromotionReq>({.copies = 0});
    VtNetwork::RequestNimbo(GetWelcomeEventPromotionReq(),
                            [](Ref_CmdResult, GetWelcomeEventPromotionRes&) { return eCommonResponse::NextExecute; });

    VtPlatformMgr::Get()->DoLogout(false);
    ASSERT_TRUE(Until([] { return Engine::FindNode("Messenger") != nullptr; }));
    way.clear();
    for (int i = 0; i < 2000; ++i) Step();
    EXPECT_THAT(way, ElementsAre(Login));
    EXPECT_EQ(Told(), "Game_Update Option_Logout_Success ");
}

// A call or another app may interrupt the start at any moment. Afterwards, the start goes on.
TEST_F(StartupTest, SurvivesPausesAnywhere) {
    world->MakeHome(Known);
    world->RememberAccount(Known);
    int frame = 0;
    ASSERT_TRUE(Until([&] {
        if (++frame % 23 == 0) {
            Engine::Pause(true);
            Clock::Manual::MoveUtc(90 * Clock::TicksPerSecond);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            Engine::Pause(false);
        }
        return VtGameStatus::Get() == Playing;
    }));
    EXPECT_EQ(Told(), "Game_Update ");
}

// In every status, the game is paused once, for two hours. It must still reach Playing in the end.
TEST_F(StartupTest, SurvivesLongPauses) {
    world->MakeHome(Known);
    world->RememberAccount(Known);
    // Refuses the next day's login bonus. Otherwise, the bonus window would wait for the player.
    for (int i = 0; i < 20; ++i)
        world->game.Spoil<CheckInGamePromotionReq>({.refuse = Ref_CmdResult::NIMBO_NOTEXISTDATA});
    std::set<eVtGameStatus> seen;
    EXPECT_TRUE(Until([&] {
        if (seen.insert(VtGameStatus::Get()).second) {
            Engine::Pause(true);
            Clock::Manual::MoveUtc(2 * 3600 * Clock::TicksPerSecond);
            Engine::Pause(false);
        }
        return VtGameStatus::Get() == Playing;
    }));
    for (int i = 0; i < 200; ++i) Step();
    EXPECT_TRUE(Reaches(Playing));  // the game may still be logging in again
    EXPECT_EQ(Told(), "Game_Update ");
}

// The connection fails once in every game status.
TEST_F(StartupTest, SurvivesLostConnections) {
    world->MakeHome(Known);
    world->RememberAccount(Known);
    std::set<eVtGameStatus> seen;
    EXPECT_TRUE(Until([&] {
        if (seen.insert(VtGameStatus::Get()).second) world->game.BreakConnections();
        return VtGameStatus::Get() == Playing;
    }));
}

// If the player can't do anything about a failure, the game gives the reason and quits.
TEST_F(StartupTest, EndsWithTheReason) {
    AllowError("The version of the content can't be read");
    world->MakeHome(Known);
    world->RememberAccount(Known);
    const struct {
        const char* told;
        std::function<void()> spoil;
    } cases[] = {
        {"Game_Update NOT_ENOUGH_STORAGE ", [] { Files::PretendFreeSpace(1 << 20); }},
        {"Patch_Failed ",
         [&] {
             Files::PretendFreeSpace(std::nullopt);
             world->content.reset();
         }},
    };
    for (const auto& [reason, spoil] : cases) {
        SCOPED_TRACE(reason);
        Close();
        spoil();
        Open();
        EXPECT_TRUE(Until([] { return Engine::IsQuitting(); }));
        EXPECT_EQ(Told(), reason);
    }
}

// A player whose login is remembered never sees the login page, which usually starts the music. So the music must also
// start before the download.
TEST_F(StartupTest, MusicPlaysDuringTheDownload) {
    world->MakeHome(Known);
    world->RememberAccount(Known);
    ASSERT_TRUE(Until([&] { return !told.empty(); }));
    EXPECT_EQ(Told(), "Game_Update ");
    EXPECT_TRUE(VtBGMPlay::GetCurrentPlayBGM());
}

// A bundle on the device is damaged or missing. The next start of the game downloads the bundle again.
TEST_F(StartupTest, RepairsDamagedContent) {
    ComeHome();
    const std::string file = Files::Folders().persistent + "/quillbrookden";
    const std::string sameLength(size_t(*Files::Length(file)), 'x');
    for (const std::string& damage : {std::string("cut"), sameLength, std::string()}) {
        Close();
        damage.empty() ? Files::Delete(file) : Files::Write(file, damage);
        Open();
        EXPECT_TRUE(Reaches(Playing));
        EXPECT_EQ(Told(), "Game_Update ");
    }
}

// A step of the start fails. The start goes on, in most cases after a message box.
TEST_F(StartupTest, GoesOnAfterAFailure) {
    AllowError("broken");
    world->MakeHome(Known);
    world->RememberAccount(Known);
    struct Case {
        const char* name;
        std::function<void()> spoil;
        const char* told;
    };
    const Case cases[] = {
        {"no pictures for loading",
         [&] { world->game.Spoil<GetLoadingImageReq>({.refuse = Ref_CmdResult::NIMBO_NOTEXISTDATA}); }, ""},
        {"the login is refused", [&] { world->game.Spoil<Login2Req>({.refuse = Ref_CmdResult::NIMBO_NOTEXISTDATA}); },
         "QvGameServer_Error"},
        {"the login is never answered",
         [&] {
             for (int i = 0; i < 5; ++i) world->game.Spoil<Login2Req>({.copies = 0});
         },
         "QvGameServer_Error"},
        {"no bonuses",
         [&] { world->game.Spoil<CheckInGamePromotionReq>({.refuse = Ref_CmdResult::NIMBO_NOTEXISTDATA}); }, ""},
        {"the platform can't start",
         [&] {
             world->services.Answer("Start", {.code = PzResultCode::NetworkFailure}),
                 world->services.Answer("Start", {});
         },
         "Nimbo_Error_Network"},
        {"the player's state can't be prepared",
         [&] {
             loading.emplace(Hooks::loadingModel, [real = Hooks::loadingModel.Get(), isThrown = false]() mutable {
                 if (VtGameStatus::Get() == InitGame && !std::exchange(isThrown, true))
                     throw std::runtime_error("broken");
                 return real();
             });
         },
         "GameClientException"},
        {"a part of the content breaks off", [&] { world->content->Spoil("ui.lzma", {.breakAfter = 1000}); },
         "Patch_Failed_Network"},
    };
    for (const Case& failure : cases) {
        SCOPED_TRACE(failure.name);
        Close();
        Files::DeleteFolder(Files::Folders().persistent);
        failure.spoil();
        Open();
        ASSERT_TRUE(Reaches(Playing));
        EXPECT_THAT(Told(), HasSubstr(failure.told));
    }
}

TEST_F(StartupTest, AnErrorAtTheStartOfPlayLeadsBackToTheLogin) {
    world->MakeHome(Known);
    world->RememberAccount(Known);
    ASSERT_TRUE(Reaches(LoadingHome));
    AllowError("_PlayingStart");
    // When play starts, the game sets this option to false. Then the handler below throws.
    CDGameOption& option = VtGlobalLocalDBMgr::Get()->GameOption();
    option.SetPush_Night_ON(true);
    option.Push_Night_ONProperty.changed.Add([isThrown = false]() mutable {
        if (!std::exchange(isThrown, true)) throw std::runtime_error("broken");
    });
    way.clear();
    ASSERT_TRUE(Reaches(Playing));
    EXPECT_THAT(Told(), HasSubstr("GameClientException"));
    EXPECT_THAT(way, testing::Contains(Login));
}
