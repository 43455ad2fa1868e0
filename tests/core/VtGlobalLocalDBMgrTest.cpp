/*
 * Runs the store of local files and checks what is left after a pause, a restart, a damaged file,
 * a full disk or a kill. A typical test changes an object handed out by Store(), lets the engine
 * pause or reset, and then reads the raw file with Content() or the reloaded object after
 * Restart(). The network kind, the user database type and similar settings are static and shared
 * by the tests, so the fixture sets them before each test and puts the kind and the type back
 * afterwards.
 */
#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/diagnostics/VtDebug.h"
#include "core/diagnostics/VtUtilCrash.h"
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/files/VtLocalFileDB.h"
#include "core/files/VtUtilInvite.h"
#include "core/files/VtUtilPath.h"
#include "core/files/VtXmlFiles.h"
#include "core/Hooks.h"
#include "core/settings/Constants.h"
#include "core/state/VtNetworkState.h"
#include "engine/base/JsonMapper.h"
#include "engine/base/Log.h"
#include "engine/device/FileWriting.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/Engine.h"

using testing::ElementsAre;

// The developer mode's record of a player, reduced to what these tests need.
struct VtDBUser {
    int64_t gold = 0;
    RECORD_TYPE(VtDBUser)
};
DESCRIBE(VtDBUser, void, FIELD(gold))
struct VtDBTimeline {
    Dict<Text, Text> articles;
    RECORD_TYPE(VtDBTimeline)
};
DESCRIBE(VtDBTimeline, void, FIELD(articles))

namespace {

struct Reports : CrashReportService {
    void Log(const std::string&) override {}
    void SetCustomKey(const std::string&, const std::string&) override {}
    void RecordException(const VtCrashException&) override { ++count; }
    int count = 0;
};

class VtLocalFiles : public testing::Test {
protected:
    void SetUp() override {
        Engine::Reset();
        VtNetworkState::Kind = eVtNetworkKind::Client;
        VtNetworkState::m_userID = "momo";
        // The store is told here which record type its user database holds and in which file it
        // lies.
        VtGlobalLocalDBMgr::UserDBType = &TypeOf<VtLocalFileDB<VtDBUser>>();
        VtGlobalLocalDBMgr::UserDBFile = "LocalUserData.xml";
    }
    void TearDown() override {
        Engine::Reset();
        VtNetworkState::Kind = eVtNetworkKind::None;
        VtGlobalLocalDBMgr::UserDBType = nullptr;
    }
    static VtGlobalLocalDBMgr& Store() { return *VtGlobalLocalDBMgr::Get(); }
    // Ends the application and starts it again.
    static VtGlobalLocalDBMgr& Restart() {
        // The tests rely on this Reset to write unsaved changes. References taken from Store()
        // earlier belong to the previous run, so they must be fetched again.
        Engine::Reset();
        return Store();
    }
    static std::string Path(std::string_view name) { return VtUtil::pathForDocumentsFile(name); }
    static std::string Content(std::string_view name) { return VtNetConstants::FileToString(Path(name)); }

    TempFolder folder;
    LogReceiver quiet{[](const LogLine&) {}};
};

}  // namespace

TEST_F(VtLocalFiles, OptionsAreKeptInAReadableFile) {
    EXPECT_EQ(Store().GameOption().LastUserID, "GuestUser");
    EXPECT_FALSE(VtGlobalLocalDBMgr::IsOptionXmlExist);
    Store().GameOption().SetAllow_Gift(ALLOW_GIFT::Allow_Friend);
    Store().GameOption().SetTitle_Show(false);
    Engine::Pause(true);
    EXPECT_EQ(Content("LocalGameOption.xml"), R"(<?xml version="1.0" encoding="utf-8"?>
<CDGameOption>
  <LastUserID>GuestUser</LastUserID>
  <IsLastServerNetwork>false</IsLastServerNetwork>
  <NPC_Visit_Time>9999-12-31T23:59:59.9999999Z</NPC_Visit_Time>
  <SavedNGWordURL></SavedNGWordURL>
  <Sound_BGM_ON>true</Sound_BGM_ON>
  <Sound_FX_ON>true</Sound_FX_ON>
  <Push_Alarm_ON>true</Push_Alarm_ON>
  <Push_Night_ON>true</Push_Night_ON>
  <Title_Show>false</Title_Show>
  <High_Spec_ON>false</High_Spec_ON>
  <Set_High_Texture>true</Set_High_Texture>
  <Allow_Gift>Allow_Friend</Allow_Gift>
  <DownloadProfileImg_ON>true</DownloadProfileImg_ON>
  <Field_Icon_ON>true</Field_Icon_ON>
  <AllowedMessage>true</AllowedMessage>
</CDGameOption>
)");
    // The JSON has another field order than the XML: LastUserID comes first in the file, but after
    // AllowedMessage here.
    EXPECT_THAT(JsonMapper::ToJson(Store().GameOption()),
                testing::MatchesRegex(R"(\{"Sound_BGM_ON":true,.*,"AllowedMessage":true,"LastUserID":"GuestUser",.*)"));
    Restart();
    EXPECT_FALSE(VtGlobalLocalDBMgr::IsOptionXmlExist) << "nobody has played yet";
    // The file already exists, but IsOptionXmlExist stayed false while LastUserID was GuestUser.
    // With a real user ID it is true after the next start.
    Store().GameOption().LastUserID = "momo";
    CDGameOption& options = Restart().GameOption();
    EXPECT_TRUE(VtGlobalLocalDBMgr::IsOptionXmlExist);
    EXPECT_EQ(options.Allow_Gift(), ALLOW_GIFT::Allow_Friend);
    EXPECT_FALSE(options.Title_Show());
    EXPECT_EQ(options.NPC_Visit_Time, Date::Max());
}

TEST_F(VtLocalFiles, SearchWordsAndInvitationsOutliveTheGame) {
    // The newest word comes first. "Bed" replaces "bed", since case doesn't count, and the empty
    // word adds nothing. Six words remain, so "1", the oldest, has dropped out. The book list
    // below keeps ten of its twelve words.
    for (const char* word : {"1", "2", "bed", "4", "5", "6", "7", "Bed", ""})
        Store().MarketKeywordLocal().AddKeyword(word);
    for (int i = 0; i < 12; ++i) Store().BookKeywordLocal().AddKeyword(std::to_string(i));
    VtNetworkState::PacketRecvServerTime = Date(2026, 12, 26);
    EXPECT_TRUE(VtUtil::AddLocalInviteInfo("coco", false));
    EXPECT_FALSE(VtUtil::AddLocalInviteInfo("coco", false));
    EXPECT_TRUE(VtUtil::AddLocalInviteInfo("nana", true));

    EXPECT_THAT(Restart().MarketKeywordLocal().CurrentKeywordList, ElementsAre("Bed", "7", "6", "5", "4", "2"));
    EXPECT_THAT(
        Content("LocalMarketKeywordInfo.xml"),
        testing::HasSubstr(R"(<userInfoDB_json>{"CurrentKeywordList":["Bed","7","6","5","4","2"]}</userInfoDB_json>)"));
    EXPECT_EQ(Store().BookKeywordLocal().CurrentKeywordList.size(), 10);
    Store().RemoveKeywordLocalInfo();
    EXPECT_TRUE(Restart().BookKeywordLocal().CurrentKeywordList.empty());

    EXPECT_FALSE(VtUtil::IsPossibleLocalInvite("coco"));
    // The second argument of AddLocalInviteInfo decides how long a player stays blocked. After 25
    // hours nana, added with true, may be invited again, but coco, added with false, may not. Coco
    // is free after another 30 days. The invitations were made before the restart, so this also
    // shows that they were saved.
    VtNetworkState::PacketRecvServerTime += std::chrono::hours(25);
    EXPECT_TRUE(VtUtil::IsPossibleLocalInvite("nana"));
    EXPECT_FALSE(VtUtil::IsPossibleLocalInvite("coco"));
    VtNetworkState::PacketRecvServerTime += std::chrono::days(30);
    EXPECT_TRUE(VtUtil::IsPossibleLocalInvite("coco"));
}

TEST_F(VtLocalFiles, WithAGameServerOnlyOptionsAndBookWordsAreSaved) {
    VtNetworkState::Kind = eVtNetworkKind::Nimbo;
    Store().MarketKeywordLocal().AddKeyword("bed");
    Store().BookKeywordLocal().AddKeyword("bed");
    Engine::Pause(true);
    // A pause writes only the options. The book words follow at the reset, and the market words
    // get no file at all with this network kind.
    EXPECT_THAT(Files::List(Files::Parent(Path(""))), ElementsAre("LocalGameOption.xml"));
    Engine::Reset();
    EXPECT_THAT(Files::List(Files::Parent(Path(""))), ElementsAre("LocalBookKeywordInfo.xml", "LocalGameOption.xml"));
}

TEST_F(VtLocalFiles, PlayersOfTheDeveloperModeSurviveADamagedFile) {
    Store().LoadConfig();
    EXPECT_EQ(Store().UserDB(), nullptr);
    // LoadConfig has already run, but UserDB() returned null until this flag was set. After the
    // restart the order is the same: load with the flag off, then set it and read the player.
    VtGlobalLocalDBMgr::IsLocalDbAvailable = true;
    EXPECT_TRUE(Store().UserDB()->RegisterData("momo", {50}));
    VtGlobalLocalDBMgr::IsLocalDbAvailable = false;
    Restart().LoadConfig();
    VtGlobalLocalDBMgr::IsLocalDbAvailable = true;
    VtDBUser momo;
    EXPECT_TRUE(Store().UserDB()->GetData("momo", momo));
    EXPECT_EQ(momo.gold, 50);

    // Changes are saved after some seconds, in case the game is killed.
    Store().UserDB()->SetData("momo", {70});
    Store().SaveConfigSoon();
    // Eleven frames of one second are enough for the delayed save. The file is read before the
    // next Reset, which would save the data as well.
    for (int i = 0; i < 11; ++i) Engine::Frame(1);
    EXPECT_THAT(Content("LocalUserData.xml"), testing::HasSubstr("70"));

    // If the file is damaged, its previous version is loaded.
    Engine::Reset();
    VtLocalUserConfigData broken;
    // Only the JSON breaks off. The XML around it is complete, so the damage shows when the JSON
    // is parsed and not when the file is read.
    broken.userInfoDB_json = "{\"Datas\":{\"momo\":{\"gold\":";
    VtNetConstants::SaveXml(Path("LocalUserData.xml"), broken);
    Store().LoadConfig();
    EXPECT_TRUE(Store().UserDB()->GetData("momo", momo));
    EXPECT_EQ(momo.gold, 70);
    VtGlobalLocalDBMgr::IsLocalDbAvailable = false;

    // A database that can't be read is never replaced by an empty one.
    Engine::Reset();
    VtNetConstants::SaveXml(Path("LocalUserData.xml"), broken);
    // Without the copy that ends in .before there is nothing to fall back on, so LoadConfig
    // throws.
    Files::Delete(Path("LocalUserData.xml.before"));
    EXPECT_THROW(Store().LoadConfig(), JsonException);
    // A Reset normally saves the database. Here it must leave the damaged text as it is, because
    // the load has failed.
    std::string before = Content("LocalUserData.xml");
    Engine::Reset();
    EXPECT_EQ(Content("LocalUserData.xml"), before);

    VtDBTimeline timeline;
    timeline.articles["a1"] = "hello";
    Store().SaveTimeline(timeline);
    EXPECT_EQ(Store().LoadTimeline().articles["a1"], "hello");
}

// If a process is killed while it writes a file, the file stays as it was.
TEST_F(VtLocalFiles, SurviveAKillAtAnyMoment) {
    const std::string path = Path(Constants::FILE_BOOKKEYWORDINFO);
    BookKeywordLocalInfo old, latest;
    old.AddKeyword("old");
    for (int i = 0; i < 10; ++i) latest.AddKeyword("a much longer word " + std::to_string(i));
    ASSERT_TRUE(VtNetConstants::SaveXml(path, latest));
    const int length = int(*Files::Length(path));
    // Each round lets the child write ten bytes more. The bound of length + 9 makes sure that one
    // round can finish: with a length of 405, the cuts end at 400, where the child is killed, and
    // 410, where it is done.
    for (int cut = 0; cut <= length + 9; cut += 10) {
        ASSERT_TRUE(VtNetConstants::SaveXml(path, old));
        pid_t child = fork();
        if (child == 0) {
            // The system kills a process that writes beyond this limit.
            rlimit none{0, 0}, limit{rlim_t(cut), rlim_t(cut)};
            // The signal sent at the size limit, SIGXFSZ, would by default also leave a core dump
            // for each killed child.
            setrlimit(RLIMIT_CORE, &none);
            setrlimit(RLIMIT_FSIZE, &limit);
            VtNetConstants::SaveXml(path, latest);
            // The child is a copy of the test process. Leaving with _exit skips the destructors
            // and exit handlers, so it can't clean up things that the parent still uses.
            _exit(0);
        }
        int status = 0;
        ASSERT_EQ(waitpid(child, &status, 0), child);
        bool isDone = cut >= length;
        EXPECT_EQ(WIFSIGNALED(status), !isDone);
        auto left = VtNetConstants::LoadXml<BookKeywordLocalInfo>(path);
        ASSERT_TRUE(left) << "cut at " << cut;
        EXPECT_EQ(left->CurrentKeywordList, (isDone ? latest : old).CurrentKeywordList) << "cut at " << cut;
    }
}

// The game renames an unreadable file before it saves a new one, so that somebody can repair the old file.
TEST_F(VtLocalFiles, UnreadableFilesAreKept) {
    Reports reports;
    Hooks::crashReports = [&] { return &reports; };
    VtUtil::InitCrashReport = true;
    Store().ShopNpcLocal().PrevShopNpcGoods["momo"][5] = 1'700'000'000'000;
    Store().SaveShopNpcLocalInfo();
    const std::string whole = Content("LocalShopNpcLocalInfo.xml");
    VtNetworkState::Kind = eVtNetworkKind::Nimbo;
    for (size_t length : {size_t(0), size_t(1), whole.size() / 2, whole.size() - 2}) {
        const std::string cut = whole.substr(0, length);
        Files::Write(Path("LocalShopNpcLocalInfo.xml"), cut);
        EXPECT_TRUE(Restart().ShopNpcLocal().PrevShopNpcGoods.empty());
        EXPECT_EQ(Content("LocalShopNpcLocalInfo.xml"), cut);  // the damaged file stays until the game saves a new one
        // The first save renames the damaged file. The second one finds a good file and must not
        // put that in place of the .unreadable copy.
        Store().SaveShopNpcLocalInfo();
        Store().SaveShopNpcLocalInfo();
        EXPECT_EQ(Content("LocalShopNpcLocalInfo.xml.unreadable"), cut);
    }
    // Files that end too early are set aside without a crash report. Complete XML with broken JSON
    // inside, as below, is reported once.
    EXPECT_EQ(reports.count, 0);
    VtLocalUserConfigData broken;
    broken.userInfoDB_json = "{\"PrevShopNpcGoods\":[";
    VtNetConstants::SaveXml(Path("LocalShopNpcLocalInfo.xml"), broken);
    EXPECT_TRUE(Restart().ShopNpcLocal().PrevShopNpcGoods.empty());
    EXPECT_EQ(reports.count, 1);
    VtUtil::InitCrashReport = false;
    // The hook returns a pointer to the local `reports`, so it has to go before the test ends.
    Hooks::crashReports = nullptr;

    // The disk is full: the old file stays.
    Store().SaveOption();
    Files::PretendFreeSpace(10);
    const std::shared_ptr<FileWriting> saving = Store().SaveOption();
    // SaveOption returns before the result is known, so the writing must be finished before
    // `result` is read.
    Files::FinishWriting();
    EXPECT_EQ(saving->result, FileResult::StorageFull);
    EXPECT_TRUE(VtNetConstants::LoadXml<CDGameOption>(Path("LocalGameOption.xml")));
}

TEST_F(VtLocalFiles, LogMasksOutliveTheGameAndLogLinesDoNot) {
    eVtDebug base = VtDebug::BaseDrawMask, forced = VtDebug::ForceDrawMask;
    VtGlobalLocalDBMgr::LoadDebugLogOption();
    EXPECT_EQ(VtDebug::ForceDrawMask, forced);
    VtGlobalLocalDBMgr::SaveDebugLogOption(eVtDebug::Network | eVtDebug::Task, eVtDebug::Error);
    VtGlobalLocalDBMgr::LoadDebugLogOption();
    // The exchange reads the loaded mask and puts the previous one back at once, so that later
    // tests log as before.
    EXPECT_EQ(std::exchange(VtDebug::BaseDrawMask, base), eVtDebug::Network | eVtDebug::Task);
    EXPECT_EQ(std::exchange(VtDebug::ForceDrawMask, forced), eVtDebug::Error);
    Store().WriteXmlLog("one");
    Restart().WriteXmlLog("two");
    EXPECT_THAT(VtNetConstants::LoadXml<VtWriteXmlLog>(Path("LocalWriteXmlLog.xml"))->m_LogList, ElementsAre("two"));
}
