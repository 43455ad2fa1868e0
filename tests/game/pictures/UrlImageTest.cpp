// Uses a local web server to test VtUrlImageLoadManager, its disk cache and its widget.
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/files/VtUtilPath.h"
#include "core/files/VtXmlFiles.h"
#include "core/time/VtTimeSystem.h"
#include "engine/device/Crypto.h"
#include "engine/device/Files.h"
#include "engine/scene/MainThread.h"
#include "engine/ui/Picture.h"
#include "game/GameTest.h"
#include "game/pictures/PictureFiles.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUrlImageLoadManager.h"

using testing::ElementsAre;
using testing::EndsWith;

namespace {

std::string Png(int width, int height = 4) { return Texture::Make(width, height)->EncodePng(); }

// A file larger than ReadAtOnceBytes, so that a worker reads it from the disk cache.
std::string LargePng() {
    Ref<Texture> noise = Texture::Make(128, 128);
    // Random bytes hardly compress, so the PNG stays near 128 * 128 * 4 = 65,536 bytes, while an
    // even picture of this size would shrink far below that.
    noise->WriteBytes(0, 0, 128, 128, reinterpret_cast<const uint8_t*>(Crypto::RandomBytes(128 * 128 * 4).data()));
    return noise->EncodePng();
}

class UrlImageTest : public GameTest {
protected:
    // The body of a destructor runs before the members go, so the engine is reset while `told` and
    // the server still exist for callbacks that point into this object.
    ~UrlImageTest() override { Engine::Reset(); }

    // Serving a name again replaces the reply but keeps the address, which lets a test turn a
    // failing picture into a good one. The lock is needed because the server's handler reads the
    // same map.
    std::string Serve(const std::string& name, LocalReply reply) {
        const std::lock_guard guard(lock);
        replies["/" + name] = std::move(reply);
        return server.HttpAddress() + "/" + name;
    }
    static VtUrlImageLoadManager& Loader() { return *VtUrlImageLoadManager::Get(); }
    static VtUIUrlImageLoader& Widget() {
        Node& node = Node::Create("Photo");
        node.Add<UIWidget>().SetWidth(400);
        VtUIUrlImageLoader& widget = node.Add<VtUIUrlImageLoader>();
        widget.m_UITexture = Node::Create("Picture", &node).Add<Picture>();
        widget.m_DefaultDrawGroup = Node::Create("Default", &node);
        return widget;
    }
    // The width of the picture that a widget shows; 0 for the default look.
    static int Shown(const VtUIUrlImageLoader& widget) {
        const Ref<Texture> texture = widget.m_UITexture->GetTexture();
        EXPECT_EQ(widget.m_DefaultDrawGroup->IsActive(), !texture);
        return texture ? texture->GetWidth() : 0;
    }
    // Steps 20 frames for each simulated second: the default 0.5 gives 10 frames and Run(2.9)
    // gives 58.
    static void Run(double seconds = 0.5) {
        for (int i = 0; i < seconds * 20; ++i) Engine::Frame(0.05f);
    }
    static void RestartLoader() { Loader().GetNode().DestroyNow(); }
    static std::string Cache(const std::string& name = "") {
        return VtUtil::pathForDocumentsFile("CashingImages/" + name);
    }
    static std::vector<std::string> CachedFiles() {
        std::vector<std::string> names = Files::List(Cache());
        std::erase(names, IndexName);
        return names;
    }
    // Notes a null texture, as after a failed load, as 0. The callback keeps `this`, so it must
    // not outlive the fixture.
    VtUIUrlImageLoader::_OnLoadFinish Note() {
        return [this](Ref<Texture> texture) { told.push_back(texture ? texture->GetWidth() : 0); };
    }

    static constexpr const char* IndexName = "LocalImageCahsingInfo.xml";
    std::vector<int> told;
    std::atomic<int> requests = 0;
    std::mutex lock;
    std::map<std::string, LocalReply> replies;
    // Declared last, so that the server starts after the lock, map and counter its handler uses
    // and stops before they go. An unknown path gets a default reply, since operator[] adds one.
    LocalServer server{{.request = [this](const LocalRequest& request) {
        const std::lock_guard guard(lock);
        ++requests;
        return replies[request.path];
    }}};
};

}  // namespace

TEST_F(UrlImageTest, HoldersShareOnePictureUntilTheLastLetsGo) {
    // The workers now run on their own, so the loop below must also wait in real time: 10,000
    // rounds with a sleep of 2 ms allow at least 20 seconds.
    Workers::SetSynchronous(false);
    const std::string url = Serve("a", {.body = Png(7)});
    VtUIUrlImageLoader &one = Widget(), &two = Widget();
    one.SetProfileImage(url, true);
    two.SetProfileImage(url, true);
    int32_t references = 0;
    Loader().LoadImage(url, [&](const VtImageUrlLoadInfo* load) { references = load ? load->RefCount() : -1; });
    for (int i = 0; i < 10'000 && references == 0; ++i) {
        Engine::Frame(0.001f);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    EXPECT_EQ(std::tuple(Shown(one), Shown(two), references, int(requests)), std::tuple(7, 7, 3, 1));

    // This Ref does not keep the picture alive: it is expected to test as false below, once `two`
    // has let go as the last holder.
    const Ref<Texture> texture = Loader().GetLoadedImage(url);
    one.GetNode().DestroyNow();
    // `two` must keep the picture, even if others release the picture too often.
    for (int i = 0; i < 2; ++i) Loader().ReleaseImage(url);
    Loader().UnRegisterUILoader(url, &Widget(), true);
    Run();
    EXPECT_EQ(Shown(two), 7);
    two.ReleaseLoadedTexture();
    Run();
    EXPECT_FALSE(texture || Loader().IsLoadingFinished(url));

    Loader().LoadImage("", [&](const VtImageUrlLoadInfo* load) { references = load ? 1 : -1; });
    EXPECT_EQ(references, -1);
}

// The prefetches of `a`, `b` and `c` take up the three downloads, so `d` and `e` wait. The
// widget's `e` is then fetched while the prefetch `d` is dropped, which makes 4 requests and not
// 5.
TEST_F(UrlImageTest, ThreeDownloadAtOnceAndAWaitingPrefetchIsSkipped) {
    for (const char* name : {"a", "b", "c"}) Loader().ReserveLoadImage(Serve(name, {.body = Png(1)}));
    const std::string skipped = Serve("d", {.body = Png(2)});
    Loader().ReserveLoadImage(skipped);
    VtUIUrlImageLoader& widget = Widget();
    widget.SetProfileImage(Serve("e", {.body = Texture::Make(3, 3, PixelFormat::Rgb)->EncodeJpeg(90)}), true);
    EXPECT_EQ(requests, 3);
    Run();
    EXPECT_EQ(std::pair(Shown(widget), int(requests)), std::pair(3, 4));
    EXPECT_THAT(CachedFiles(),
                testing::UnorderedElementsAre(EndsWith(".png"), EndsWith(".png"), EndsWith(".png"), EndsWith(".jpg")));
    // A prefetched picture is on disk, and not in memory.
    EXPECT_TRUE(Loader().HasCashingImage(server.HttpAddress() + "/a"));
    EXPECT_FALSE(Loader().GetLoadedImage(server.HttpAddress() + "/a") || Loader().HasCashingImage(skipped));
    widget.SetProfileImage(skipped, true);
    Run();
    EXPECT_EQ(Shown(widget), 2);
}

TEST_F(UrlImageTest, WhatIsNoPictureWithinTheLimitsFailsAfterThreeTries) {
    // Each reply has one fault: a good picture with a bad status, a body that is text, a file cut
    // after 50 bytes, a PNG with MaxBytes zeros behind it, a width of 4097, and a late answer.
    const std::pair<const char*, LocalReply> cases[] = {
        {"refused", {.status = 404, .body = Png(1)}},
        {"text", {.body = "<html>Sorry</html>"}},
        {"cut", {.body = Png(64).substr(0, 50)}},
        {"long", {.body = Png(1) + std::string(PictureFiles::MaxBytes, 0)}},
        {"wide", {.body = Texture::Make(4097, 2048, PixelFormat::Alpha)->EncodePng()}},
        {"slow", {.body = Png(1), .delay = 30}},
    };
    for (const auto& [name, reply] : cases) {
        SCOPED_TRACE(name);
        // The short limit stays in force for later rounds, so the slow case has to remain the last
        // one.
        if (reply.delay > 0) Loader().TrySeconds = 0.1;
        requests = 0, told = {};
        Widget().SetProfileImage(Serve(name, reply), true, Note());
        // The callback waits for the last try: nothing is told after 2.9 simulated seconds, and a
        // single 0 after 3.9.
        Run(2.9);
        EXPECT_TRUE(told.empty());
        Run(1);
        EXPECT_THAT(told, ElementsAre(0));
        if (reply.delay == 0) EXPECT_EQ(requests, 3);
    }
    EXPECT_TRUE(CachedFiles().empty());
}

TEST_F(UrlImageTest, ASlowLineMayTakeLongerThanASilentOne) {
    Loader().TrySeconds = 2;
    VtUIUrlImageLoader& widget = Widget();
    // The body takes 2.5 seconds, more than the limit of 2, yet one request is enough, so the
    // limit cannot apply to the whole transfer.
    widget.SetProfileImage(Serve("slow", {.body = LargePng(), .duration = 2.5}), true);
    Run();
    EXPECT_EQ(std::pair(Shown(widget), int(requests)), std::pair(128, 1));
}

TEST_F(UrlImageTest, AFailureCanBeRepeatedAndHarmsNoOtherHolder) {
    const std::string url = Serve("a", {.status = 500});
    VtUIUrlImageLoader &patient = Widget(), &asking = Widget(), &leaving = Widget();
    patient.SetProfileImage(url, true);
    asking.SetProfileImage(url, true, Note());
    leaving.SetProfileImage(url, true, Note());
    Run(4);
    Serve("a", {.body = Png(5)});
    asking.SetProfileImage(url, true, Note());
    Run();
    asking.SetProfileImage(url, true, Note());  // shown already
    asking.SetProfileImage("", false, Note());
    leaving.ReleaseLoadedTexture();
    Run();
    // `asking` and `leaving` each note a 0 for the failure. Then `asking` notes 5 for the new
    // download, 5 for the picture already shown and 0 for the empty address. The callback of
    // `leaving` is not called again. The requests are 3 failed tries and 1 good one.
    EXPECT_THAT(told, ElementsAre(0, 0, 5, 5, 0));
    EXPECT_EQ(std::pair(Shown(patient), int(requests)), std::pair(5, 4));
}

TEST_F(UrlImageTest, TheOldPictureStaysUntilTheNewOneArrives) {
    const std::string first = Serve("a", {.body = Png(1)}), passed = Serve("b", {.body = Png(2)});
    const std::string late = Serve("c", {.status = 500});
    VtUIUrlImageLoader& widget = Widget();
    widget.SetProfileImage(first, false);
    Run();
    widget.SetProfileImage(passed, false);
    widget.SetProfileImage(late, false);
    // The first try has already met the 500, so a later try finds this reply. It comes after the
    // first Run(1) and before the end of the second.
    Serve("c", {.body = Png(3)});
    Run(1);
    EXPECT_EQ(Shown(widget), 1);
    EXPECT_TRUE(Loader().HasCashingImage(passed));  // downloaded, although the widget no longer needs it
    Run(1);
    EXPECT_EQ(Shown(widget), 3);
    EXPECT_FALSE(Loader().GetLoadedImage(first));
    widget.SetProfileImage(Serve("d", {}), true);
    EXPECT_EQ(Shown(widget), 0);
}

TEST_F(UrlImageTest, TheOptionStopsOnlyPlayersPicturesAndCapturesDecideTheHeight) {
    const std::string url = Serve("a", {.body = Png(128, 72)});
    VtGlobalLocalDBMgr::Get()->GameOption().SetDownloadProfileImg_ON(false);
    VtUIUrlImageLoader& widget = Widget();
    widget.SetProfileImage(url, true, Note());
    // While m_IsProfileImage is set, the option stops this call too. The same call loads the
    // picture further down, where the flag is off and the option unchanged.
    widget.SetTimelineFieldImage(url, false);
    EXPECT_THAT(told, ElementsAre(0));
    EXPECT_EQ(requests, 0);

    int height = 0;
    widget.m_IsProfileImage = false;
    widget.OnReAlign = [&] { height = widget.Get<UIWidget>()->GetHeight(); };
    widget.SetTimelineFieldImage(url, false);
    Run();
    // The widget is 400 wide and the picture 128 x 72, so the height is 400 * 72 / 128 = 225.
    EXPECT_EQ(height, 225);
}

TEST_F(UrlImageTest, TheDiskCacheOutlastsARestartAndDropsDamagedFiles) {
    for (const auto& [file, width] : {std::pair(Png(6), 6), {LargePng(), 128}}) {
        const std::string url = Serve(std::to_string(width), {.body = file});
        const auto requestsToShow = [&] {
            RestartLoader();
            requests = 0;
            VtUIUrlImageLoader& widget = Widget();
            widget.SetProfileImage(url, true);
            // Must be read before a frame runs: a small cached file is shown within
            // SetProfileImage itself, while the large one has to wait for a worker.
            const bool isAtOnce = Shown(widget) > 0;
            Run();
            EXPECT_EQ(Shown(widget), width);
            EXPECT_EQ(isAtOnce, width == 6 && requests == 0);
            EXPECT_EQ(CachedFiles().size(), 1);
            return int(requests);
        };
        EXPECT_EQ(requestsToShow(), 1);
        EXPECT_EQ(requestsToShow(), 0);
        // Losing 30 bytes takes away the closing IEND chunk of 12 bytes and more, so the file no
        // longer counts and is downloaded again.
        Files::Write(Cache(CachedFiles().at(0)), file.substr(0, file.size() - 30));
        EXPECT_EQ(requestsToShow(), 1);
        // The file is now gone behind the loader's back, so the picture has to be fetched again
        // instead of failing.
        Files::Delete(Cache(CachedFiles().at(0)));
        EXPECT_EQ(requestsToShow(), 1);
        Files::DeleteFolder(Cache());
    }
}

TEST_F(UrlImageTest, OldEntriesExpireAndTheIndexReachesNoOtherFile) {
    VtImageCashingList list;
    // 732 hours are 30.5 days and 696 are 29, so the age limit lies between them. Of the two names
    // that lead out of the folder, the expired one must not be deleted and the fresh one must not
    // be read.
    for (const auto& [name, hours] :
         {std::pair("old.png", 732), {"kept.png", 696}, {"../far.png", 732}, {"../near.png", 0}}) {
        list.CashingFileInfo.push_back({name, name, VtTimeSystem::UtcNow() - std::chrono::hours(hours)});
        Files::Write(Cache(name), Png(1));
    }
    VtNetConstants::SaveXml(Cache(IndexName), list);
    EXPECT_FALSE(Loader().GetCashingImage("../near.png"));
    EXPECT_TRUE(Files::Exists(Cache("../far.png")));
    EXPECT_THAT(CachedFiles(), ElementsAre("kept.png"));

    // Reading a picture counts as using it.
    EXPECT_TRUE(Loader().GetCashingImage("kept.png"));
    // Gives the loader frames in which to save the new time of use before the index is read back.
    Run();
    list = VtNetConstants::LoadXml<VtImageCashingList>(Cache(IndexName)).value();
    ASSERT_EQ(list.CashingFileInfo.size(), 1);
    EXPECT_LT(VtTimeSystem::UtcNow() - list.CashingFileInfo[0].LastUseTime, std::chrono::minutes(1));
}
