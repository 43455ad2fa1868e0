/*
 * Loads the game's tables from the content packs and checks the progress, the result and what
 * happens when loading fails. Hooks supply the VtGameDataMgr template from stored, report the
 * bundles as ready and record the number of a quit message. A test calls Init() on the manager
 * first, and then Preload() runs the loading task frame by frame on a manual clock. Tables, custom
 * data and the engine are shared state, so the fixture resets them before and after a test.
 */
#include <gmock/gmock.h>

#include "core/diagnostics/VtUtilCrash.h"
#include "core/HookOverride.h"
#include "core/tasks/VtTask.h"
#include "data/DatabaseImage.h"
#include "data/indexes/VtNetGameData.h"
#include "data/store/VtGameDataMgr.h"
#include "data/store/VtSqliteDBMgr.h"
#include "data/text/VtFreeBundleDataManager.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "game/startup/VtTask_PreLoadingGameData.h"
#include "generated/data/DBC_DataVersion.h"
#include "generated/data/DBC_FreeBundleString.h"
#include "generated/data/DBC_MessageBox.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Ref_MessageBox.h"

using testing::ElementsAre;

namespace {

// Loads the game's tables from the real content, as at the start of the game.
class GameDataStart : public testing::Test {
protected:
    void SetUp() override {
        Clock::Manual::Begin();
        Reset();
        package = Bundle::Open(CONTENT_PACKS, "Singleton_GameData");
        ASSERT_TRUE(package);
        stored = package->Load<Template>("VtGameDataMgr");
    }
    // NobodyGetsInWithoutTheTables calls this and SetUp() again between its cases, so the pair
    // must restore the starting state. It does not cover quitNumber, which that test sets back
    // itself.
    void TearDown() override {
        Reset();
        Assets::Reset();
        Clock::Manual::End();
    }
    static void Reset() {
        Engine::Reset();
        CloseTables();
        VtNetGameData::Clear();
        VtGameDataMgr::CustomData.clear();
    }

    // Runs the task, and returns the number of frames that it took.
    int Preload() {
        progress.clear();
        auto print = std::make_shared<VtProgressPrint>([this](float value, bool) {
            // Stores a value when it differs from the one before, so the list does not depend on
            // how many frames a step takes.
            if (progress.empty() || progress.back() != value) progress.push_back(value);
        });
        auto task = std::make_shared<VtTask_PreLoadingGameData>(1000);
        const RoutineHandle routine = VtTask::StartRoutine(task->_DoTask(print));
        int frames = 0;
        // The limit of 100 frames ends the loop if the routine gets stuck. Callers then see the
        // count 100 or an unfinished progress.
        for (; routine.IsRunning() && frames < 100; ++frames) Engine::Frame(0.02f);
        return frames;
    }

    std::shared_ptr<Bundle> package;
    std::vector<float> progress;
    // Stays 0 while no quit message is requested. Otherwise it holds the message's number, which
    // is compared with eReLoginKind.
    int quitNumber = 0;
    Ref<Template> stored;  // the template that the hook below returns for VtGameDataMgr
    const HookOverride content{Hooks::loadFromBundle, [this](const std::string& path, auto&&...) -> Ref<Asset> {
                                   if (path.ends_with("VtUITweenAnimManager"))
                                       return Template::Read("Tweens", "VtUITweenAnimManager");
                                   // Other paths give null, so the loading code sees them as
                                   // assets that do not exist.
                                   return path == "VtGameDataMgr" ? stored : nullptr;
                               }};
    const HookOverride ready{Hooks::areBundlesReady, [] { return true; }};
    const HookOverride quit{Hooks::showQuitMessage, [this](int number, std::function<void()>) {
                                quitNumber = number;
                                return true;
                            }};
};

}  // namespace

TEST_F(GameDataStart, ReadsEveryTableOverSomeFrames) {
    ASSERT_TRUE(VtGameDataMgr::Get());
    VtGameDataMgr::Get()->Init();
    EXPECT_TRUE(DBC_MessageBox::GetData(Ref_MessageBox::NotEnough_Gold, false));  // found before its table is loaded
    EXPECT_LT(Preload(), 20);
    EXPECT_EQ(quitNumber, 0);
    std::vector<float> shown = progress;
    // ElementsAre compares floats exactly. Rounding to two decimals turns a value such as 0.3199
    // into the same float as 0.32f.
    for (float& value : shown) value = std::round(value * 100) / 100;
    // The progress does not rise throughout: it falls from 0.8 to 0.7 before it reaches 1.
    EXPECT_THAT(shown, ElementsAre(0.1f, 0.2f, 0.32f, 0.44f, 0.57f, 0.69f, 0.8f, 0.7f, 0.8f, 1.0f));

    EXPECT_EQ(DBC_SQL_Table_List::Tables().size(), 147u);
    // Together with the size, a name at a fixed index notices when the order of the tables shifts.
    EXPECT_EQ(DBC_SQL_Table_List::Tables()[29]->GetName(), "DecoPenalty");
    EXPECT_FALSE(VtGameDataMgr::IsInstancing());
    EXPECT_TRUE(VtGameDataMgr::IsUsable());
    // The manager's object is gone after loading, yet the tables remain usable, as the line above
    // checks.
    EXPECT_FALSE(VtGameDataMgr::Get());
    EXPECT_FALSE(DBC_DataVersion::GetData(1, true)->Version.empty());

    Preload();  // the second time, all tables are already loaded
    // The values between 0.2 and 1 came from loading tables, so they are missing when nothing is
    // left to load.
    EXPECT_THAT(progress, ElementsAre(0.1f, 0.2f, 1.0f));
    EXPECT_EQ(quitNumber, 0);
}

TEST_F(GameDataStart, NobodyGetsInWithoutTheTables) {
    const struct {
        const char* what;
        // Runs after SetUp(), because it spoils the template or the custom data that SetUp() has
        // just prepared.
        std::function<void()> breaks;
        eReLoginKind kind;
    } cases[] = {
        {"a damaged cell",
         [] { VtGameDataMgr::CustomData = MakeImage("INSERT INTO LevelTable (UserLevel) VALUES ('one')"); },
         eReLoginKind::VtGameDataMgr_Is_Broken},
        {"no database", [this] { stored = Template::Read("VtGameDataMgr", "VtGameDataMgr"); },
         eReLoginKind::VtGameDataMgr_Is_Broken},
        {"no template", [this] { stored = nullptr; }, eReLoginKind::VtGameDataMgr_Is_Broken},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        // The test framework has already called SetUp() once, so even the first case begins by
        // tearing that state down.
        TearDown();
        SetUp();
        quitNumber = 0;
        test.breaks();
        // Without a template there may be no manager to initialize. Preload() still runs then, and
        // must report the failure itself.
        if (VtGameDataMgr* manager = VtGameDataMgr::Get()) manager->Init();
        Preload();
        EXPECT_EQ(quitNumber, int(test.kind));
        // The progress must stop short of 1, which stands for finished loading.
        EXPECT_LT(progress.back(), 1);
        if (test.kind == eReLoginKind::VtGameDataMgr_Is_Broken) EXPECT_FALSE(VtGameDataMgr::m_IsDBCLoadComplete);
    }
}

TEST_F(GameDataStart, StartTextsAreThereBeforeAnyBundle) {
    ASSERT_TRUE(Assets::UseBuiltIn(CONTENT_PACKS "/builtin"));
    EXPECT_EQ(VtFreeBundleDataManager::GetStringData(Ref_FreeBundleString::Button_Ok)->GetName(), "확인");
    VtGameDataMgr::Get()->Init();  // closes all databases, and opens the one with the game's tables
    // Init() has closed the databases in the meantime, so this lookup must not depend on a
    // connection left open by the first one.
    EXPECT_EQ(VtFreeBundleDataManager::GetStringData(Ref_FreeBundleString::Button_No)->GetName(), "아니요");
    VtFreeBundleDataManager::Get()->InitData();
    EXPECT_TRUE(VtFreeBundleDataManager::GetStringData(Ref_FreeBundleString::GameClientException));
}
