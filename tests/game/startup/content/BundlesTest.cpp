/*
 * Opens bundles, loads assets and downloads content, then compares what stays open, cached or
 * shown with expected values. Four of the tests install a tiny set of files in which field needs
 * sp_objs and raw_icon, and ui needs sp_objs. A bundle's count is its direct holds plus one for
 * each open bundle that needs it. VtUtil takes and gives up the direct holds, while VtLoadAsset
 * remembers assets by bundle and name. The last test uses a patcher run against a local server
 * instead.
 */
#include "ContentFixture.h"
#include "data/store/VtGameDataMgr.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/startup/content/VtUIPatcher.h"
#include "game/startup/content/VtUtilBundle.h"
#include "game/startup/screens/CDLoading.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/Ref_FreeBundleString.h"

using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

// Installs small bundles. Some of these bundles need others.
class BundlesTest : public ContentTest {
protected:
    void SetUp() override {
        ContentTest::SetUp();
        // At the High quality that the base class sets, the need for raw_icon is met by
        // raw_icon.high. Star has a different text in each quality, so a test can tell by the text
        // which bundle was opened.
        Install({{"Field/Tree01.txt", "@sp_objs/Leaf @raw_icon/Star"},
                 {"sp_objs/Leaf.txt", "green"},
                 {"raw_icon.high/Star.txt", "sharp"},
                 {"raw_icon.low/Star.txt", "soft"},
                 {"UI/Window.txt", "@sp_objs/Leaf"}});
        ASSERT_TRUE(VtAssetBundlesMgr::AssetBundleManifestObject);
    }
    // The open bundles, each with the number of its holders: "field 1, sp_objs 2".
    static std::string Open() {
        std::string open;
        // A record can outlive its bundle when AssetBundleUnloadWithDestroy is false, so IsOpen is
        // asked too.
        for (const char* name : {"field", "raw_icon.high", "raw_icon.low", "sp_objs", "ui"})
            if (const LoadedAssetBundle* loaded = VtAssetBundlesMgr::GetLoadedAssetBundle(name);
                loaded && loaded->IsOpen())
                open +=
                    (open.empty() ? "" : ", ") + std::string(name) + " " + std::to_string(loaded->m_ReferencedCount);
        return open;
    }
    static std::string TextOf(const Ref<Asset>& asset) {
        return asset ? static_cast<DataAsset&>(*asset).content : "none";
    }
};

}  // namespace

TEST_F(BundlesTest, WhatABundleNeedsStaysOpenUntilItsLastHolderLetsGo) {
    VtUtil::BeginAssetBundle(eBundleNameType::Field);
    EXPECT_EQ(Open(), "field 1, raw_icon.high 1, sp_objs 1");
    VtUtil::BeginAssetBundle("field");
    VtUtil::BeginAssetBundle("sp_objs");
    // The second hold on field raises just its own count. What it needs was counted once at its
    // opening, so sp_objs is at 2 through field and its direct holder.
    EXPECT_EQ(Open(), "field 2, raw_icon.high 1, sp_objs 2");
    VtUtil::EndAssetBundle("Field");
    EXPECT_EQ(Open(), "field 1, raw_icon.high 1, sp_objs 2");
    VtUtil::EndAssetBundle("Field");
    // With field's count at 0, its holds on both needed bundles go too: raw_icon.high falls from 1
    // to 0 and closes, sp_objs from 2 to 1.
    EXPECT_EQ(Open(), "sp_objs 1");
    VtUtil::EndAssetBundle("Field");  // one call too many
    EXPECT_EQ(Open(), "sp_objs 1");

    // "ui" needs "sp_objs". Opening "ui" again must open both again.
    VtUtil::EndAssetBundle("sp_objs");
    VtAssetBundlesMgr::AssetBundleUnloadWithDestroy = false;  // keeps the records of closed bundles
    VtUtil::BeginAssetBundle("ui");
    VtUtil::EndAssetBundle("ui");
    EXPECT_EQ(Open(), "");
    VtUtil::BeginAssetBundle("ui");
    EXPECT_EQ(Open(), "sp_objs 1, ui 1");

    // Both bundles still have a holder here, yet they close, and the manifest goes with them.
    VtUtil::DestroyAllAssetBundle();
    EXPECT_EQ(Open(), "");
    EXPECT_FALSE(VtAssetBundlesMgr::AssetBundleManifestObject);
}

TEST_F(BundlesTest, RawBundlesAreOpenedInTheChosenQualityAndNeverKept) {
    VtLoadAsset& loader = *VtLoadAsset::Get();
    EXPECT_EQ(TextOf(VtUtil::ResourcesLoad("Icons/Star", eBundleNameType::raw_icon, false, true)), "sharp");
    VtLoadAsset::Quality = eBundleQuality::Low;
    // The chosen quality wins over the suffix in the name: raw_icon.high is read as raw_icon.low.
    EXPECT_EQ(TextOf(VtUtil::RawLoad("star", "raw_icon.high")), "soft");
    EXPECT_EQ(Open(), "");
    EXPECT_FALSE(loader.IsHaveCashingObject("raw_icon", "Star"));
    EXPECT_FALSE(loader.ClearCashingObject("raw_icon"));
    VtAssetBundlesMgr::LoadAssetBundle("raw_icon.high");
    EXPECT_EQ(Open(), "raw_icon.low 1");

    std::string names;
    // At Low quality, raw_Pet gains the suffix .low and raw_icon.high has its suffix exchanged,
    // while raw_Atlas and RAW_x just become lower case.
    for (const char* name : {"Field", "raw_Pet", "raw_icon.high", "raw_Atlas", "RAW_x"})
        names += VtLoadAsset::GetAssetbundleQualityName(name) + " ";
    EXPECT_EQ(names, "field raw_pet.low raw_icon.low raw_atlas raw_x ");
}

TEST_F(BundlesTest, RemembersLoadedAssetsAndMissingOnes) {
    VtLoadAsset& loader = *VtLoadAsset::Get();
    const Ref<Asset> tree = VtUtil::ResourcesLoad("Tree01", eBundleNameType::Field, false, true);
    ASSERT_TRUE(tree);
    EXPECT_EQ(Open(), "");
    // The asset outlives its closed bundle, and the lookup ignores case in both names.
    EXPECT_EQ(loader.GetAssetBundle("FIELD", "tree01", true), tree);
    EXPECT_FALSE(VtUtil::ResourcesLoad("Tree02", eBundleNameType::Field, false, true));
    // A failed load leaves an entry as well, under a name that also ignores case.
    EXPECT_TRUE(loader.IsHaveCashingObject("Field", "TREE02"));
    EXPECT_TRUE(loader.RemoveCashingObject("Field", "TREE01"));
    EXPECT_FALSE(loader.RemoveCashingObject("Field", "TREE01"));

    // A cached asset is destroyed. The next call loads the asset again.
    VtUtil::ResourcesLoad("Window", eBundleNameType::UI, false, true)->Destroy();
    EXPECT_EQ(TextOf(VtUtil::ResourcesLoad("Window", eBundleNameType::UI, false, true)), "@sp_objs/Leaf");

    EXPECT_FALSE(VtUtil::ResourcesLoad("", eBundleNameType::Field));
    EXPECT_FALSE(VtUtil::ResourcesLoad("Tree01", eBundleNameType::Sound));
    EXPECT_EQ(VtUtil::ResourcesLoadAll(eBundleNameType::Field).size(), 1u);
    const std::shared_ptr<AssetRequest> request = VtUtil::AssetbundleLoadAsync("Tree01", eBundleNameType::Field);
    ASSERT_TRUE(request);
    EXPECT_TRUE(Until([&] { return request->IsDone(); }));
    EXPECT_TRUE(request->GetAsset());
}

TEST_F(BundlesTest, HoldsAllButTheBundlesOfSinglePictures) {
    VtUtil::BeginAssetBundleAll(true);
    EXPECT_EQ(Open(), "field 1, raw_icon.high 1, sp_objs 2");  // "field" needs "raw_icon.high"
    VtUtil::EndAssetBundleAll(true);
    VtUtil::BeginAssetBundleAll(false);
    // sp_objs has three holders: the direct one, field and ui. raw_icon.high has just field, as
    // this call takes no raw bundle directly.
    EXPECT_EQ(Open(), "field 1, raw_icon.high 1, sp_objs 3, ui 1");
}

// Downloads the content that players get, and loads a template from it.
TEST_F(ContentTest, TheGamesOwnContentComesFromItsServer) {
    Publisher::Publish(CONTENT_PACKS, folder.path + "/published", "android.2.5.0");
    StandInContentServer server(folder.path + "/published");
    SetAddress(server.Address());
    ASSERT_TRUE(Assets::UseBuiltIn(std::string(CONTENT_PACKS) + "/builtin"));
    VtPatcher& patcher = *VtPatcher::Get();
    // The check finds out which files are needed, so it must run before the count is read.
    Run(patcher.PatchCheck());
    ASSERT_GT(patcher.DownLoadFileCount(), 0);
    const std::string count = std::to_string(patcher.DownLoadFileCount());

    Node& window = Node::Create("Loading");
    VtUIPatcher& shown = window.Add<VtUIPatcher>();
    shown.laPatchInfo = window.Add<Label>();
    shown.TotalProgress = window.Add<ProgressBar>();
    patcher.PatchDownStart();
    float progress = 0;
    EXPECT_TRUE(Until([&] {
        EXPECT_GE(patcher.GetProgress(), progress);
        progress = patcher.GetProgress();
        return !patcher.IsDownLoading();
    }));
    EXPECT_EQ(progress, 1);
    EXPECT_THAT(shown.laPatchInfo->GetText(), AllOf(HasSubstr("% ("), EndsWith("/" + count + ")")));
    EXPECT_GT(shown.TotalProgress->GetValue(), 0.5f);
    // Init comes after the download, since the bundles it prepares must be on the device by then.
    Run(VtLoadAsset::Get()->Init());
    EXPECT_TRUE(VtUtil::ResourcesLoad<Template>("VtGameDataMgr", eBundleNameType::Singleton_GameData));
    // No box appears because the test calls PatchDownStart directly and skips
    // ShowDownloadPatchSize, which would tell the size.
    EXPECT_EQ(Told(), "");

    // The texts about the download have no unfilled placeholders such as {0}.
    EXPECT_THAT(std::string(CDLoading::Get()->TipDesc()), AllOf(Not(IsEmpty()), Not(HasSubstr("{0}"))));
    EXPECT_THAT(VtString::Get(Ref_FreeBundleString::Game_Update, "1.50 MB"), HasSubstr("1.50 MB"));
}
