// How the pages of sprite collections are loaded and released.
#include "engine/asset/ObjectPool.h"
#include "engine/asset/Packer.h"
#include "engine/gfx/SpriteRenderer.h"
#include "game/field/sprites/kit2dSpriteCollectionData.h"
#include "game/field/sprites/VtKit2dCollectionMgr.h"
#include "game/startup/content/VtLoadAsset.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/enums/eBundleNameType.h"
#include "RenderFixture.h"
#include "ui/render/UIAtlas.h"
#include "ui/render/VtRendererClippingByWidget.h"

namespace {

using State = VtKit2dMaterialInfo::eState;
using Mgr = VtKit2dMaterialMgr;

// Writes down its callbacks as text, so that a test can check their number and order with one
// string. A user that is registered before its page has loaded gets "loaded N;". One that comes
// when the page is already there gets "setting sN;" instead.
class User final : public Object, public IKit2dMaterialUser {
public:
    std::string GetMeterialUserName() const override { return "User"; }
    int32_t GetInstanceID() const override { return GetId(); }
    void OnMaterialSetting(kit2dSpriteCollectionData&, std::string_view spriteName, VtKit2dMaterialInfo&) override {
        calls += "setting " + std::string(spriteName) + ";";
    }
    void OnMaterialLoaded(kit2dSpriteCollectionData&, VtKit2dMaterialInfo& info) override {
        calls += "loaded " + std::to_string(info.Index) + ";";
    }
    std::string calls;
};

// Makes the sprite collections "each", "group", "own" and "widgets". Page N of a collection has one sprite, "sN". Two
// pictures are missing on purpose: page 12 of "each", and the atlas icons1 of "widgets".
class Materials : public RenderTest {
protected:
    // Writes the sources, packs them and opens the packs before it loads "each", because the
    // collections are read from the packs and not from the source folder.
    void SetUp() override {
        std::string index = "link PathName_EachFile\nfolder each\nhalved\n";
        // The index lists 13 pages, but the next loop writes pictures for pages 0 to 11 only. That
        // is how page 12 comes to be missing.
        for (int i = 0; i <= 12; ++i) index += Page("each", i);
        Write("sp_objs/each.sprites", index);
        // Here each page has a bundle of its own, so pages can be loaded and released
        // independently. The two pages of "group" share the bundle raw_objs.
        for (int i = 0; i < 12; ++i) WritePages("raw_each" + std::to_string(i), "each" + std::to_string(i));
        Write("sp_objs/group.sprites", "link PathName_Group\nbundle raw_objs\n" + Page("group", 0) + Page("group", 1));
        for (const char* page : {"group0", "group1"}) WritePages("raw_objs", page);
        Write("sp_objs/own.sprites", "shader Sprite Additive\n" + Page("own", 0));
        Write("sp_objs/own0.page", Png(16));

        Write("sp_objs/widgets.sprites", "widgets @raw_Atlas/root\n");
        Write("raw_Atlas/root.uiatlas", "kind RootAtlas\nchildren icons0, icons1\n");
        for (int i = 0; i < 2; ++i) {
            const std::string name = "icons" + std::to_string(i);
            Write("raw_Atlas/" + name + ".uiatlas", "loads raw_Atlas " + name + "\n");
            Write("raw_Atlas/" + name + ".pictures", Page("icons", i));
        }
        Write("raw_Atlas/icons0.page", Png(16));

        ASSERT_TRUE(
            Packer::Pack(folder.path + "/sources", folder.path + "/packs", VtAssetBundlesMgr::ManifestName).empty());
        UseBundles(folder.path + "/packs");
        each = Load("each");
        ASSERT_TRUE(each);
    }
    // The quality is static and one test lowers it, so it is put back for the tests that follow.
    void TearDown() override { VtLoadAsset::Quality = eBundleQuality::High; }

    static std::string Png(int size) { return Texture::Make(size, size)->EncodePng(); }
    // For example, Page("group", 1) gives the line "atlas group1 16 16 8" and a line for the
    // sprite "s1", which fills the whole 16 by 16 page.
    static std::string Page(const std::string& sheet, int number) {
        const std::string n = std::to_string(number);
        return "atlas " + sheet + n + " 16 16 8\ns" + n + " 0 0 16 16  0 0 0 0  0 0 0 0  8 8\n";
    }
    void Write(const std::string& path, const std::string& content) {
        Files::Write(folder.path + "/sources/" + path, content);
    }
    // The two bundles hold the same page name in different sizes, so the width of a loaded texture
    // shows which quality was used.
    void WritePages(const std::string& bundle, const std::string& page) {
        Write(bundle + ".high/" + page + ".page", Png(16));
        Write(bundle + ".low/" + page + ".page", Png(8));
    }
    static Ref<kit2dSpriteCollectionData> Load(const char* name) {
        return VtUtil::ResourcesLoad<kit2dSpriteCollectionData>(name, eBundleNameType::sp_objs);
    }

    VtKit2dMaterialInfo& Info(int id) { return *each->GetMaterialLinkInfo(id); }
    // Registers the user for the sprites s0 to s(pages - 1) of "each". The registrations add up:
    // after Use(user, 5) the user holds pages 0 to 4.
    void Use(User& by, int pages) {
        for (int i = 0; i < pages; ++i) each->RegisterMaterialUser(by, "s" + std::to_string(i), true);
    }
    int Count(State state) {
        return int(std::ranges::count(each->MaterialInfo, state, &VtKit2dMaterialInfo::CurrentStatus));
    }
    // The renderer registers itself as a user of the sprite's page, so tests that call this don't
    // register anyone by hand.
    SpriteRenderer& Show(const char* sprite) {
        SpriteRenderer& renderer = Node::Create("Sprite").Add<SpriteRenderer>();
        renderer.SetSprite(each, sprite);
        return renderer;
    }

    Ref<kit2dSpriteCollectionData> each;
    User user, other;
};

TEST_F(Materials, TheFirstUserLoadsAPageAndLaterOnesFindItThere) {
    EXPECT_EQ(each->halfTargetHeight * each->invOrthoSize, 8);
    EXPECT_FALSE(each->GetMaterial(3));
    each->RegisterMaterialUser(user, "s3", true);
    // A second registration for the same page changes nothing: user gets one callback, and the
    // count is 2 after other has joined, not 3.
    each->RegisterMaterialUser(user, "s3", true);
    each->RegisterMaterialUser(other, "s3", true);
    // A name that isn't in the collection is ignored and brings no callback.
    each->RegisterMaterialUser(other, "unknown", true);
    EXPECT_EQ(user.calls, "loaded 3;");
    EXPECT_EQ(other.calls, "setting s3;");
    EXPECT_EQ(Info(3).UserCount(), 2);
    EXPECT_EQ(Count(State::Complete), 1);
    EXPECT_EQ(Info(3).MaterialResourcesPath, "each/High/each3");
    ASSERT_TRUE(each->Find("s3")->material);
    EXPECT_EQ(each->Find("s3")->material->name, "each3 (Clone)");
    EXPECT_EQ(each->GetMaterial(3)->GetMainTexture()->GetMipCount(), 4);

    // The quality counts at the time of loading. Page 4 is loaded after the change, so it gets the
    // picture that is 8 pixels wide.
    VtLoadAsset::Quality = eBundleQuality::Low;
    const std::string others[] = {"s4"};
    // Registering with this list takes user off page 3, which isn't in it, so only other is left
    // there.
    each->RegisterMaterialUser(user, others, false);
    EXPECT_EQ(Info(3).UserCount(), 1);
    EXPECT_EQ(each->GetMaterial(4)->GetMainTexture()->GetWidth(), 8);
}

TEST_F(Materials, AreReleasedSomeTimeAfterTheirLastUserHasGone) {
    Use(user, 1);
    // This reference doesn't keep the texture alive. It turns false when the texture is destroyed,
    // which the checks below rely on.
    const Ref<Texture> texture = each->GetMaterial(0)->GetMainTexture();
    each->UnRegisterMaterialUser(user);
    // The page is without users for half a second only, then other takes it. This must restart the
    // wait: otherwise 0.5 and the later 0.9 seconds would add up to more than the second after
    // which a page is released.
    Pass(0.5f);
    Use(other, 1);
    Pass(2);
    each->UnRegisterMaterialUser(other);
    Pass(0.9f);
    EXPECT_TRUE(texture);
    // Cleared just before the wait runs out at 0.9 + 0.2 seconds, so that the check below proves
    // that this release asked for the cleanup.
    VtGlobalGameStatusMgr::IsGC_Kit2dMaterialMgr = false;
    Pass(0.2f);
    EXPECT_FALSE(texture);
    EXPECT_FALSE(each->Find("s0")->material);
    EXPECT_FALSE(VtAssetBundlesMgr::GetLoadedAssetBundle("raw_each0.high"));
    EXPECT_TRUE(std::exchange(VtGlobalGameStatusMgr::IsGC_Kit2dMaterialMgr, false));

    // UnLoadProcess(false) unloads unused materials at once. But if UnLoadWaitSeconds is negative, it does nothing.
    for (const float wait : {30.0f, -1.0f}) {
        Mgr::UnLoadWaitSeconds = wait;
        Use(user, 1);
        ASSERT_TRUE(each->GetMaterial(0)->GetMainTexture());
        each->UnRegisterMaterialUser(user);
        // Two seconds are far less than the wait of 30, so in the first round it is the call
        // below, and not the timer, that unloads the page.
        Pass(2);
        EXPECT_EQ(Info(0).CurrentStatus, State::Complete);
        Mgr::UnLoadProcess(false);
        EXPECT_EQ(Info(0).CurrentStatus, wait < 0 ? State::Complete : State::None);
    }
}

TEST_F(Materials, APageOfAnOpenBundleComesBackWhole) {
    const Ref<kit2dSpriteCollectionData> group = Load("group");
    group->RegisterMaterialUser(other, "s1", false);
    // Page 1 is still used by other, so the shared bundle stays open while page 0 is unloaded.
    // Page 0 must then get its texture from a bundle that is already open.
    group->RegisterMaterialUser(user, "s0", false);
    group->UnRegisterMaterialUser(user);
    Mgr::UnLoadProcess(false);
    group->RegisterMaterialUser(user, "s0", false);
    Frames(2);
    EXPECT_TRUE(group->GetMaterial(0)->GetMainTexture());
    EXPECT_TRUE(group->GetMaterial(1)->GetMainTexture());
}

TEST_F(Materials, AUserThatVanishedKeepsNothingLoaded) {
    auto gone = std::make_unique<User>();
    Use(*gone, 1);
    Pass(2);
    // The user is destroyed without unregistering. It stops counting at once, but the page still
    // gets its full wait from then on: it is there after 0.5 seconds and gone after 1.2.
    gone.reset();
    EXPECT_EQ(Info(0).UserCount(), 0);
    Pass(0.5f);
    EXPECT_EQ(Info(0).CurrentStatus, State::Complete);
    Pass(0.7f);
    EXPECT_EQ(Info(0).CurrentStatus, State::None);
}

TEST_F(Materials, LoadAFewAtATime) {
    Mgr::LoadType = Mgr::eLoadType::Async;
    Use(user, 5);
    // Page 0 is still waiting, so other joins that load and later gets "loaded 0;" as well, not
    // "setting s0;".
    each->RegisterMaterialUser(other, "s0", false);
    User hasty;
    each->RegisterMaterialUser(hasty, "s7", true);
    each->UnRegisterMaterialUser(hasty);
    // Pages 0 to 4 and page 7 are in the queue. Page 7 lost its only user but keeps its state
    // until the queue is worked through. One frame later it has been dropped, and of the other
    // five pages three are loading and two are waiting.
    EXPECT_EQ(Count(State::WaitLoading), 6);
    Frames(1);
    EXPECT_EQ(Count(State::Loading), 3);
    EXPECT_EQ(Count(State::WaitLoading), 2);
    Frames(4);
    EXPECT_EQ(user.calls, "loaded 0;loaded 1;loaded 2;loaded 3;loaded 4;");
    EXPECT_EQ(other.calls, "loaded 0;");
    EXPECT_EQ(Info(7).CurrentStatus, State::None);

    // If two pages are in the same bundle, the second page is loaded only after the first.
    const Ref<kit2dSpriteCollectionData> group = Load("group");
    for (const char* sprite : {"s0", "s1"}) group->RegisterMaterialUser(user, sprite, false);
    Frames(1);
    // Up to three pages may load at once, so it isn't the limit that holds page 1 back.
    EXPECT_EQ(group->MaterialInfo[1].CurrentStatus, State::WaitLoading);
    Frames(4);
    EXPECT_TRUE(group->GetMaterial(0) && group->GetMaterial(1));
}

TEST_F(Materials, AMissingPageIsNotTriedAgain) {
    for (const Mgr::eLoadType type : {Mgr::eLoadType::Normal, Mgr::eLoadType::Async}) {
        Mgr::LoadType = type;
        // The failure of the first round would otherwise stay and prevent a real attempt with the
        // second load type.
        Info(12).CurrentStatus = State::None;
        each->RegisterMaterialUser(user, "s12", true);
        Frames(3);
        // The second user is counted, but it neither starts another attempt nor gets a callback.
        each->RegisterMaterialUser(other, "s12", true);
        EXPECT_EQ(Info(12).CurrentStatus, State::Failed);
        EXPECT_EQ(Info(12).UserCount(), 2);
        EXPECT_EQ(user.calls + other.calls, "");
        // A failed load must give back its place, or it would use up one of the three for good.
        EXPECT_EQ(Mgr::CurrentAsyncLoadCount(), 0);
        // Removes both users, so that the second round counts from zero again.
        Info(12).UnRegisterAll(0);
    }
}

TEST_F(Materials, ClearingDuringLoadsLeavesNothingStuck) {
    Mgr::LoadType = Mgr::eLoadType::Async;
    Use(user, 12);
    Frames(1);
    // Three pages are loading now and nine are waiting. A page that kept the state WaitLoading
    // after its queue was emptied could remain stuck, so none may be left.
    Mgr::ClearAll();
    EXPECT_EQ(Count(State::WaitLoading), 0);
    Use(other, 12);
    // Loads begun before the clearing may still be running. Together with the new ones they must
    // stay within the limit of three, and all 12 pages must be complete after 12 frames.
    for (int frame = 0; frame < 12; ++frame) {
        Frames(1);
        EXPECT_LE(Count(State::Loading), 3);
    }
    EXPECT_EQ(Count(State::Complete), 12);

    // If a collection is destroyed during its load, the load ends.
    Load("group")->RegisterMaterialUser(user, "s0", true);
    Frames(1);
    // This relies on Load giving the same collection as two lines above, the one whose page is
    // loading.
    Load("group")->Destroy();
    Frames(2);
    EXPECT_EQ(Mgr::CurrentAsyncLoadCount(), 0);
}

TEST_F(Materials, AForcedUnloadKeepsTheMaterialsForTheReload) {
    Use(user, 12);
    Routines::Free().Start(Mgr::_ForceUnLoadAll());
    Frames(3);
    ASSERT_EQ(Count(State::Complete), 12);  // unloading isn't allowed yet

    Mgr::AllowMaterialForceUnLoad = true;
    // The clipped material is derived from the page's material and must follow it when its texture
    // changes.
    const Ref<Material> material = each->GetMaterial(5),
                        clipped = VtRendererClippingByWidget::FindSharedMaterial(material, 1);
    for (const Mgr::eLoadType type : {Mgr::eLoadType::Normal, Mgr::eLoadType::Async}) {
        Mgr::LoadType = type;
        const RoutineHandle unloading = Routines::Free().Start(Mgr::_ForceUnLoadAll());
        // The routine frees three pages in each frame, so 12 pages take four frames. It needs one
        // more frame to end.
        for (const int freed : {3, 6, 9, 12}) {
            Frames(1);
            EXPECT_EQ(Count(State::WaitReLoading), freed);
        }
        Frames(1);
        EXPECT_FALSE(unloading.IsRunning());
        // Only the texture is freed. The material itself stays, so whoever holds it needn't fetch
        // a new one after the reload.
        EXPECT_FALSE(material->GetMainTexture());
        Mgr::ForceReLoadingAll();
        // With Normal all pages are back after one frame. With Async they come at most three at a
        // time and need more frames.
        Frames(type == Mgr::eLoadType::Normal ? 1 : 14);
        EXPECT_EQ(Count(State::Complete), 12);
        EXPECT_EQ(each->GetMaterial(5), material);
        EXPECT_TRUE(material->GetMainTexture());
        EXPECT_EQ(clipped->GetMainTexture(), material->GetMainTexture());
    }
}

TEST_F(Materials, SpritesUseTheirPagesWhileTheyAreShown) {
    SpriteRenderer& sprite = Show("s0");
    // A change of sprite moves the renderer from page 0 to page 1 and leaves no user behind.
    sprite.SetSprite("s1");
    EXPECT_EQ(Info(0).UserCount(), 0);
    EXPECT_EQ(Info(1).UserCount(), 1);

    // The sprite is hidden while IsAllowUnRegister is false. Therefore it keeps page 1 until it is shown again.
    Mgr::IsAllowUnRegister = false;
    sprite.GetNode().SetActive(false);
    Mgr::IsAllowUnRegister = true;
    EXPECT_EQ(Info(1).UserCount(), 1);
    // A hidden sprite doesn't register for its new page. When it is shown again, it takes page 2
    // and gives up page 1, which it had kept.
    sprite.SetSprite("s2");
    EXPECT_EQ(Info(2).UserCount(), 0);
    sprite.GetNode().SetActive(true);
    EXPECT_EQ(Info(1).UserCount(), 0);

    ObjectPool& pool = Node::Create("Pool").Add<ObjectPool>();
    // The copy shows s2 too, so each loan raises the count of page 2 from 1 to 2, and each return
    // lowers it again. Several loans show that a copy that was returned before registers anew.
    for (int loan = 0; loan < 3; ++loan) {
        Node* copy = pool.Spawn(&sprite.GetNode());
        EXPECT_EQ(Info(2).UserCount(), 2);
        pool.Despawn(*copy);
        EXPECT_EQ(Info(2).UserCount(), 1);
    }
}

TEST_F(Materials, PlainSpritesShareAMeshAndSurviveItsLoss) {
    SpriteRenderer &first = Show("s0"), &second = Show("s0"), &tinted = Show("s0");
    tinted.SetColor({1, 0, 0, 1});
    // The second round shows that the sprites get a new shared mesh after the first one was
    // destroyed. The width is 2 in both rounds, as 16 pixels at 8 pixels per unit.
    for (int round = 0; round < 2; ++round) {
        for (SpriteRenderer* sprite : {&first, &second, &tinted}) EXPECT_EQ(sprite->GetBounds().Size().x, 2);
        EXPECT_EQ(first.GetMesh(), second.GetMesh());
        EXPECT_NE(first.GetMesh(), tinted.GetMesh());
        const Ref<Mesh> shared = first.GetMesh();
        VtKit2dCollectionMgr::DestroyAllCommonMesh();
        Frames(1);
        EXPECT_FALSE(shared);
    }
}

TEST_F(Materials, ACollectionWithItsOwnMaterialCountsNoUsers) {
    const Ref<kit2dSpriteCollectionData> own = Load("own");
    // The material is there before anyone has registered, so there is no load to wait for, and
    // registering brings no callback.
    ASSERT_TRUE(own->GetMaterial(0));
    EXPECT_EQ(own->ShaderType, kit2dSpriteCollectionData::eShaderType::Additive);
    EXPECT_EQ(own->GetMaterial(0)->GetShader().GetLook().blend, BlendMode::Additive);
    own->RegisterMaterialUser(user, "s0", true);
    EXPECT_EQ(user.calls, "");
}

TEST_F(Materials, AnAtlasIsReleasedWhetherOrNotItHasAMaterial) {
    const Ref<kit2dSpriteCollectionData> widgets = Load("widgets");
    // Page 0 has a picture and gets a material, page 1 has none. The users must be counted alike
    // in both cases.
    for (const size_t page : {0, 1}) {
        const std::string sprite = "s" + std::to_string(page);
        VtUIAtlasMaterialInfo& atlas = widgets->widgetRootAtlas->GetChildAtlasList()[page]->UIAtlasMaterialInfo();
        widgets->RegisterMaterialUser(user, sprite, false);
        widgets->RegisterMaterialUser(other, sprite, false);
        // Two users of the page count as a single user of the atlas, which leaves only when the
        // last of them has gone.
        EXPECT_EQ(atlas.UserCount(), 1);
        EXPECT_EQ(bool(widgets->Find(sprite)->material), page == 0);
        widgets->UnRegisterMaterialUser(user);
        EXPECT_EQ(atlas.UserCount(), 1);
        widgets->UnRegisterMaterialUser(other);
        EXPECT_EQ(atlas.UserCount(), 0);
        EXPECT_FALSE(widgets->Find(sprite)->material);
    }
    // Some seconds later, the first atlas's material is destroyed, and a cleanup of unused assets is requested.
    VtGlobalGameStatusMgr::IsGC_Kit2dMaterialMgr = false;
    Pass(4);
    EXPECT_TRUE(std::exchange(VtGlobalGameStatusMgr::IsGC_Kit2dMaterialMgr, false));
}

}  // namespace
