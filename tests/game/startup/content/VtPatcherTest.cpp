/*
 * Plays whole starts of the game against a local content server and checks which files are
 * requested, what the player is told and what lies on the device. A test publishes files, may
 * spoil replies or damage files, and calls StartGame, which runs Lead until it ends or the game
 * quits. RestartGame resets the engine but leaves the device's files, so a second start shows what
 * the patcher remembers. A fault set with Spoil affects one request for that file. Box texts begin
 * with an id: 114 tells the download's size, 112 a failed file, 109 a failed check, 108 a full
 * device.
 */
#include "ContentFixture.h"
#include "core/files/VtXmlFiles.h"
#include "engine/base/JsonMapper.h"
#include "engine/base/XmlRecord.h"
#include "game/startup/content/VtPatcher.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::SizeIs;

namespace {

// Runs the patcher as the game does at its start, with a few small files that each test publishes.
class PatcherTest : public ContentTest {
protected:
    void SetUp() override {
        ContentTest::SetUp();
        server.emplace(folder.path + "/published");
        SetAddress(server->Address());
    }
    void TearDown() override {
        // The engine is reset first, while the server still exists, so that running downloads end
        // before it goes.
        ContentTest::TearDown();
        server.reset();
    }

    std::string Publish(const std::map<std::string, std::string>& files) {
        // Without this, files of an earlier call would be published again. The return value is the
        // new patch folder's name, such as Patch_2.
        Files::DeleteFolder(folder.path + "/packs");
        for (const auto& [name, content] : files) Files::Write(folder.path + "/packs/" + name, content);
        return Publisher::Publish(folder.path + "/packs", folder.path + "/published", "android.2.5.0", 1);
    }
    // Changes the patch list in a published folder.
    void ChangeList(const std::string& patchFolder, const std::function<void(List<PatchInfo>&)>& change) {
        const std::string path = folder.path + "/published/" + patchFolder + "/Patch.xml";
        const PatchFiles::PatchList list = PatchFiles::Read(VtNetConstants::FileToString(path));
        List<PatchInfo> changed = list;
        change(changed);
        Files::Write(path, ToXml(VtLocalUserConfigData{JsonMapper::ToJson(changed)}));
    }

    // Runs the patcher as the game does at its start. Returns the names of the downloaded files, or "stopped" if the
    // game quits.
    std::vector<std::string> StartGame(bool isSwitched = false) {
        // Drops requests from before this start, so the result counts this one alone. A file that
        // is fetched again after a failure appears once for each request.
        server->TakeAsked();
        const Ref<VtPatcher> patcher = VtPatcher::Get();
        patcher->isSwitch_High_Texture = isSwitched;
        Run(Lead(patcher));
        if (Engine::IsQuitting()) return {"stopped"};
        std::vector<std::string> files;
        for (const std::string& path : server->TakeAsked())
            if (path.ends_with(".lzma")) files.push_back(path.substr(path.rfind('/') + 1));
        std::ranges::sort(files);  // the patcher downloads several files at a time, in any order
        Engine::Frame(0.1f);
        return files;
    }
    // The Ref is passed by value because the coroutine outlives the call and keeps its own copy.
    // It turns false if the patcher is destroyed during a wait, so the loop and the last step test
    // it again.
    static Routine Lead(Ref<VtPatcher> patcher) {
        co_await patcher->Start(patcher->PatchCheck());
        if (patcher->EnableDownLoad() && patcher->DownLoadFileCount() > 0) {
            co_await patcher->Start(patcher->ShowDownloadPatchSize());
            if (patcher->CheckDiskSpace()) patcher->PatchDownStart();
            while (patcher && patcher->IsDownLoading() && !Engine::IsQuitting()) co_await NextFrame();
        }
        // If the patcher has failed, the game quits within these frames.
        for (int i = 0; i < 3; ++i) co_await NextFrame();
        if (patcher) patcher->Finish();
    }
    void RestartGame() {
        Engine::Reset();
        Told();
    }

    std::optional<StandInContentServer> server;
};

}  // namespace

TEST_F(PatcherTest, DownloadsWhatIsNewAndNothingTwice) {
    Publish({{"field", "green"}, {"ui", std::string(2'000'000, 'u')}, {"builtin", "inside the game"}});
    EXPECT_THAT(StartGame(), ElementsAre("field.lzma", "ui.lzma"));
    // Unpacked, ui alone would be about 1.9 MB, so 0.00 shows that the packed size is told.
    EXPECT_EQ(Told(), "114(0.00 MB) ");
    EXPECT_EQ(Device("field"), "green");
    EXPECT_EQ(Device("ui").size(), 2'000'000u);
    EXPECT_EQ(VtPatcher::PatchVersionNum(), "1");
    EXPECT_THAT(Files::List(Files::Folders().persistent),
                ElementsAre("LocalPatch.xml", "LocalPatchChecksums.xml", "LocalPatchVersion.xml", "field", "ui"));

    RestartGame();
    EXPECT_THAT(StartGame(), IsEmpty());
    EXPECT_EQ(Told(), "");

    EXPECT_EQ(Publish({{"field", "brown"}, {"ui", std::string(2'000'000, 'u')}, {"sound", "la"}}), "Patch_2");
    EXPECT_THAT(StartGame(), ElementsAre("field.lzma", "sound.lzma"));
    EXPECT_EQ(Device("field"), "brown");

    // Damaged and missing files are downloaded together with the new content.
    Files::Write(Files::Folders().persistent + "/sound", "cut");
    Files::Delete(Files::Folders().persistent + "/ui");
    Publish({{"field", "white"}, {"ui", std::string(2'000'000, 'u')}, {"sound", "la"}});
    EXPECT_THAT(StartGame(), ElementsAre("field.lzma", "sound.lzma", "ui.lzma"));
}

TEST_F(PatcherTest, TakesTheContentOfABuildThatWasMadeAnew) {
    Publish({{"field", "green"}});
    StartGame();
    RestartGame();
    // The new publish finds no earlier patches to build on. The device already has a complete
    // field, which must still give way to the new one.
    Files::DeleteFolder(folder.path + "/published");
    Files::Write(folder.path + "/packs/field", "brown");
    Publisher::Publish(folder.path + "/packs", folder.path + "/published", "android.2.5.0");
    StartGame();
    EXPECT_EQ(Device("field"), "brown");
}

// A power cut may leave half a file.
TEST_F(PatcherTest, PublishesAnewWhatIsOnlyHalfThere) {
    const std::map<std::string, std::string> files = {{"field", "green"}, {"ui", "windows"}};
    for (const char* damaged : {"ui.lzma", "Patch.xml", "../android.2.5.0.index"}) {
        const std::string path = folder.path + "/published/" + Publish(files) + "/" + damaged;
        const std::string whole = VtNetConstants::FileToString(path);
        Files::Write(path, whole.substr(0, whole.size() / 2));
        // The files are unchanged, so a publisher that relied on the cut file would see nothing to
        // do, and the start below would fail.
        Publish(files);
        EXPECT_THAT(StartGame(), ElementsAre("field.lzma", "ui.lzma")) << damaged;
        EXPECT_EQ(Device("ui"), "windows") << damaged;
        RestartGame();
        // An empty device makes the next round download both files again.
        Files::DeleteFolder(Files::Folders().persistent);
    }
}

TEST_F(PatcherTest, FetchesAgainWhatIsLostOrDamagedOnTheDevice) {
    Publish({{"ui", "windows"}, {"singleton_gamedata", "tables"}, {"sound", "music"}});
    ASSERT_THAT(StartGame(), SizeIs(3));
    Files::Delete(Files::Folders().persistent + "/singleton_gamedata");
    // The damaged text is 7 letters long, just like the right one, so a comparison of sizes
    // wouldn't find it.
    Files::Write(Files::Folders().persistent + "/ui", "wind0ws");
    RestartGame();
    EXPECT_THAT(StartGame(), ElementsAre("singleton_gamedata.lzma", "ui.lzma"));
    EXPECT_EQ(Device("ui"), "windows");
    RestartGame();
    EXPECT_THAT(StartGame(), IsEmpty());
}

TEST_F(PatcherTest, EachFailureOfTheCheckIsToldAndEndsTheGame) {
    Publish({{"field", "green"}});
    // Type=10 is told when the index can't be fetched, 20 when the patch list can't be fetched,
    // and 21 when a list arrives but can't be used, such as the login page of a Wi-Fi network.
    const struct {
        const char *file, *told;
        StandInContentServer::Fault fault;
    } cases[] = {
        {"android.2.5.0.index", "109Type=10 ", {.status = 404, .body = "Not found"}},
        {"android.2.5.0.index", "109Type=10 ", {.breakAfter = 2}},
        {"Patch.xml", "109Type=20 ", {.status = 500, .body = "Sorry"}},
        {"Patch.xml", "109Type=21 ", {.body = "<html><body>Welcome to our Wi-Fi</body></html>"}},
        {"Patch.xml",
         "109Type=21 ",
         {.body = "<VtLocalUserConfigData><userInfoDB_json>[{</userInfoDB_json></VtLocalUserConfigData>"}},
        {"Patch.xml", "109Type=21 ", {.body = "<VtLocalUserConfigData></VtLocalUserConfigData>"}},
    };
    for (const auto& [file, told, fault] : cases) {
        server->Spoil(file, fault);
        EXPECT_THAT(StartGame(), ElementsAre("stopped")) << told;
        EXPECT_EQ(Told().substr(0, std::strlen(told)), told);
        RestartGame();
    }
    EXPECT_THAT(StartGame(), ElementsAre("field.lzma"));
}

TEST_F(PatcherTest, DownloadsWithoutEncryptionOnlyFromThisMachine) {
    for (const char* elsewhere : {"http://content.example/", "ftp://127.0.0.1/", "http://127.0.0.1.example/", ""}) {
        SetAddress(elsewhere);
        EXPECT_THAT(StartGame(), ElementsAre("stopped")) << elsewhere;
        EXPECT_TRUE(Told().starts_with("109Type=10 ")) << elsewhere;
        RestartGame();
    }
}

TEST_F(PatcherTest, NamesInTheListLeadToNoOtherFolder) {
    const std::string patchFolder = Publish({{"field", "green"}});
    Files::Write(folder.path + "/precious", "mine");
    ChangeList(patchFolder, [](List<PatchInfo>& list) {
        const PatchInfo good = list.front();
        for (const char* name : {"../precious", "..", ".", "", "a/b", "a\\b", "/tmp/x", ".lzma", "LocalPatch.xml"}) {
            // Each entry is a copy of the good one, so its name alone can be the reason to skip
            // it. LocalPatch.xml is among the names because the patcher keeps its own record in a
            // file called that.
            list.push_back(good);
            list.back().FileName = name;
        }
    });
    EXPECT_THAT(StartGame(), ElementsAre("field.lzma"));
    EXPECT_EQ(VtNetConstants::FileToString(folder.path + "/precious"), "mine");
}

TEST_F(PatcherTest, ABrokenFileIsFetchedAgainAsOftenAsThePlayerWants) {
    const std::string patchFolder = Publish({{"field", "green"}, {"ui", "blue"}});
    const std::string longer = Publisher::PackLzma("green and more"), shorter = Publisher::PackLzma("gree");
    const StandInContentServer::Fault faults[] = {
        {.status = 503, .body = "Busy"}, {.breakAfter = 10},      {.body = "no packed data at all"},
        {.body = Text(longer)},          {.body = Text(shorter)}, {.body = Text(longer.substr(0, 15))},
    };
    // Six faults for one file spoil its first six requests in this order. The packed texts longer
    // and shorter are whole in themselves, but hold 14 and 4 letters instead of the 5 of green.
    for (const auto& fault : faults) server->Spoil("field.lzma", fault);
    // field is requested 7 times, 6 of them spoiled, and ui once. The default answer OK to each
    // box 112 asks for another try.
    EXPECT_THAT(StartGame(), SizeIs(8));
    EXPECT_EQ(Told(), "114(0.00 MB) 112 112 112 112 112 112 ");
    EXPECT_EQ(Device("field"), "green");

    // If the patch list gives 0 as a file's length, any length is accepted.
    RestartGame();
    Publish({{"field", "white"}, {"ui", "blue"}});
    ChangeList("Patch_2", [](List<PatchInfo>& list) { list[0].lzmaFileSize = 0; });
    EXPECT_THAT(StartGame(), ElementsAre("field.lzma"));
    EXPECT_EQ(Device("field"), "white");
}

TEST_F(PatcherTest, GoesOnWhereItWasBrokenOff) {
    std::map<std::string, std::string> files;
    for (int i = 10; i < 50; ++i) files["sp_" + std::to_string(i)] = std::to_string(i);
    Publish(files);
    server->Spoil("sp_45.lzma", {.status = 404});
    // OK accepts the download's size, and Cancel refuses another try for sp_45.
    boxes.answers = {Type_MessageBoxResult::OkYes, Type_MessageBoxResult::Cancel};
    EXPECT_THAT(StartGame(), ElementsAre("stopped"));
    // An empty text means that no version was recorded, so the unfinished patch doesn't count as
    // installed. The next start then requests 5 files, as 35 of the 40 were kept.
    EXPECT_EQ(Device("LocalPatchVersion.xml"), "");

    RestartGame();
    EXPECT_THAT(StartGame(), SizeIs(5));
    EXPECT_EQ(Device("sp_49"), "49");
    EXPECT_THAT(StartGame(), IsEmpty());
}

TEST_F(PatcherTest, ANewLoginReplacesARunningDownload) {
    Publish({{"field", "green"}, {"sound", "la"}, {"ui", "blue"}});
    // The delay is far longer than a download needs, so the old request still hangs when the new
    // start comes. It has used up the fault, and the second request for sound.lzma is answered at
    // once.
    server->Spoil("sound.lzma", {.delay = 60});
    VtPatcher& patcher = *VtPatcher::Get();
    Run(patcher.PatchCheck());
    patcher.PatchDownStart();
    bool isWaiting = false;  // whether the patcher has requested "sound.lzma"
    EXPECT_TRUE(Until([&] {
        for (const std::string& path : server->TakeAsked()) isWaiting |= path.ends_with("sound.lzma");
        return isWaiting;
    }));
    // field may be finished or not when the new login comes, so the test accepts the result with
    // or without it.
    EXPECT_THAT(StartGame(), IsSupersetOf({"sound.lzma", "ui.lzma"}));
    EXPECT_EQ(Device("ui"), "blue");
}

TEST_F(PatcherTest, ANewLoginReplacesARunningCheck) {
    Publish({{"field", "green"}});
    server->Spoil("android.2.5.0.index", {.delay = 0.1});  // the old check's reply comes during the new check
    server->Spoil("Patch.xml", {.delay = 0.3});
    VtPatcher& patcher = *VtPatcher::Get();
    const RoutineHandle check = patcher.Start(patcher.PatchCheck());
    size_t asked = 0;
    // Waits for the old check's request to reach the server, so that this request takes the
    // delayed reply and not the new check's.
    EXPECT_TRUE(Until([&] { return (asked += server->TakeAsked().size()) > 0; }));
    EXPECT_THAT(StartGame(), ElementsAre("field.lzma"));
    EXPECT_FALSE(check.IsRunning());
}

TEST_F(PatcherTest, AFullDeviceIsToldAndKeepsWhatItHas) {
    Publish({{"field", "green"}, {"sound", std::string(500'000, 's')}});
    Files::PretendFreeSpace(200 << 20);
    VtPatcher& patcher = *VtPatcher::Get();
    EXPECT_TRUE(patcher.CheckDiskSpace());
    // One byte under 100 MB is refused.
    Files::PretendFreeSpace((100 << 20) - 1);
    EXPECT_FALSE(patcher.CheckDiskSpace());

    Files::PretendFreeSpace(200 << 20);
    Run(patcher.PatchCheck());
    // Space shrinks after the check: 400,000 bytes have room for the packed sound, but not for its
    // unpacked 500,000.
    Files::PretendFreeSpace(400'000);
    patcher.PatchDownStart();
    EXPECT_TRUE(Until([] { return Engine::IsQuitting(); }));
    EXPECT_EQ(Told(), "108 ");
    EXPECT_TRUE(patcher.IsDownLoading());  // or else the start-up would go on without the content
    EXPECT_EQ(Device("field"), "green");
}

TEST_F(PatcherTest, FetchesTheChosenQualityOfTextures) {
    Publish({{"raw_icon.high", "sharp"}, {"raw_icon.low", "soft"}, {"field", "green"}});
    VtLoadAsset::Quality = eBundleQuality::Low;
    EXPECT_THAT(StartGame(), ElementsAre("field.lzma", "raw_icon.low.lzma"));
    VtLoadAsset::Quality = eBundleQuality::High;

    // The player has switched the textures' quality, and the game ends before the new files are there. The next start
    // must still fetch them.
    server->Spoil("raw_icon.high.lzma", {.breakAfter = 1});
    boxes.answers = {Type_MessageBoxResult::OkYes, Type_MessageBoxResult::Cancel};
    EXPECT_THAT(StartGame(true), ElementsAre("stopped"));
    RestartGame();
    // isSwitched is false this time, so the patcher must find out for itself that the high file is
    // still needed.
    EXPECT_THAT(StartGame(), ElementsAre("raw_icon.high.lzma"));
    EXPECT_EQ(Device("raw_icon.low"), "soft");
    EXPECT_THAT(StartGame(), IsEmpty());
}

TEST(PatchFiles, KeepTheHighestVersionOfAFileAtItsFirstPlace) {
    // The ending .lzma doesn't count, so ui.lzma and ui are one file. Versions compare as numbers:
    // 10 beats 9, though it wouldn't as text, and x loses to 7. Two equal versions of field leave
    // one entry.
    const PatchFiles::PatchList list = {
        {.Version = "9", .FileName = "ui.lzma"}, {.Version = "7", .FileName = "icon"},
        {.Version = "10", .FileName = "ui"},     {.Version = "x", .FileName = "icon"},
        {.Version = "3", .FileName = "field"},   {.Version = "3", .FileName = "field.lzma"}};
    std::string merged;
    for (const PatchInfo& info : PatchFiles::PatchInfo_ReSetting(list, "FtpPatch"))
        merged += info.FileName + " " + info.Version + ", ";
    EXPECT_EQ(merged, "ui 10, icon 7, field 3, ");
}
