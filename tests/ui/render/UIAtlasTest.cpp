/*
 * Checks how atlases forward to one another, find their sprites, work with half-size textures, and
 * load and drop materials as sprites come and go. Most tests build atlases in memory with Make,
 * which records their assets for TearDown; those that need the baked bundles create a Content.
 * Quality, language and hooks are global: TearDown puts back the first two, while a test that sets
 * a hook directly clears it itself, because the hook refers to the test's local variables.
 */
#include <gmock/gmock.h>

#include "data/text/VtLanguage.h"
#include "engine/ui/UiScreen.h"
#include "generated/enums/Type_AtlasType.h"
#include "ui/render/Content.h"
#include "ui/render/UIAtlas.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/render/VtUIAtlasMaterialMgr.h"
#include "ui/render/VtUtilAtlas.h"

using testing::ElementsAre;

class UIAtlasTest : public UiScreen {
protected:
    // The screen goes before the assets, because its sprites still refer to them. An entry of
    // `made` can be empty by then if a test let its asset be destroyed, hence the check.
    void TearDown() override {
        UIAtlas::AssetBundle_AtlasQuality = eUIAtlasQuality::High;
        VtLanguage::CurrentLanguage = VtLanguage::_Kor;
        VtUIAtlasMaterialMgr::ClearAll();
        UiScreen::TearDown();
        for (const Ref<Asset>& asset : made)
            if (asset) asset->Destroy();
        Asset::DestroyLeft();
    }
    // Returns a reference to an atlas that `made` keeps track of, so a test doesn't delete it.
    // `size` is the width and height of the texture, against which the pixel places of the sprites
    // are measured.
    UIAtlas& Make(const std::string& name, std::vector<SpriteData> sprites = {}, int size = 128) {
        UIAtlas* atlas = new UIAtlas;
        atlas->name = name;
        Ref<Texture> texture = Texture::Make(size, size);
        Ref<Material> material = Material::Make("Sprite", texture);
        atlas->SetSpriteMaterial(material);
        atlas->SetSpriteList(std::move(sprites));
        made.insert(made.end(), {atlas, texture, material});
        return *atlas;
    }
    static SpriteData At(const char* name, int x = 0, int y = 0, int width = 10, int height = 10) {
        return {.name = name, .x = x, .y = y, .width = width, .height = height};
    }
    std::vector<Ref<Asset>> made;
};

TEST_F(UIAtlasTest, ForwardsAlongReplacementsAndRefusesRings) {
    UIAtlas &plain = Make("plain", {At("leaf")}), &gray = Make("gray"), &reference = Make("reference");
    // Builds the chain "reference" to "gray" to "plain". Sprites come from the end of the chain,
    // but a custom material along the way takes the place of the one at the end.
    gray.SetReplacement(&plain);
    gray.useCustomMaterial = true;
    gray.customMaterial = Material::Make("Sprite Gray");
    made.push_back(gray.customMaterial);
    reference.SetReplacement(&gray);
    EXPECT_TRUE(reference.GetSprite("leaf"));
    EXPECT_EQ(reference.GetSpriteMaterial(), gray.customMaterial.Get());
    gray.useCustomMaterial = false;
    EXPECT_EQ(reference.GetSpriteMaterial(), plain.GetSpriteMaterial());

    plain.SetReplacement(&reference);  // refused, because "reference" already forwards to "plain"
    EXPECT_FALSE(plain.GetReplacement());
    // Naming the atlas itself counts as no replacement, so this also ends the forwarding to
    // "plain" that was set above.
    gray.SetReplacement(&gray);
    EXPECT_FALSE(gray.GetReplacement());
    // Here the ring would be direct. Unlike the longer one through "reference", it isn't refused:
    // the newer link wins and the older one is removed.
    gray.SetReplacement(&plain);
    plain.SetReplacement(&gray);  // also stops "gray" from forwarding to "plain"
    EXPECT_FALSE(gray.GetReplacement());
    EXPECT_EQ(plain.GetReplacement(), &gray);
    EXPECT_TRUE(UIAtlas::CheckIfRelated(&gray, &plain));

    // "plain" now forwards to "gray", so it reports the value of "gray". The size is limited to
    // the range from 0.25 to 4.
    gray.SetPixelSize(10);
    EXPECT_EQ(plain.GetPixelSize(), 4);
    gray.SetPixelSize(0.1f);
    EXPECT_EQ(plain.GetPixelSize(), 0.25f);
}

TEST_F(UIAtlasTest, FindsPicturesByPartsOfTheirNames) {
    UIAtlas& atlas = Make("icons", {At("icon_big"), At("icon"), At("Big_Tree")});
    // A name that matches completely, apart from upper and lower case, is returned alone, although
    // "icon_big" contains the word too.
    EXPECT_THAT(atlas.GetListOfSprites("Icon"), ElementsAre("icon"));
    // With several words a sprite must contain all of them, in any order.
    EXPECT_THAT(atlas.GetListOfSprites("big icon"), ElementsAre("icon_big"));
    EXPECT_THAT(atlas.GetListOfSprites("big"), ElementsAre("icon_big", "Big_Tree"));
    // Sorting moves the entries, so a lookup by name must not return what used to be at the old
    // place.
    atlas.SortAlphabetically();
    EXPECT_EQ(atlas.GetSprite("icon")->name, "icon");
    // Here case matters: "icon_big" doesn't contain "Big", so one candidate is left and the random
    // choice has a certain result.
    EXPECT_EQ(atlas.GetRandomSprite("Big"), "Big_Tree");
    EXPECT_EQ(atlas.GetRandomSprite("none"), "");

    UIAtlas& old = Make("old");
    // In this older form places are fractions of the texture, with y counted from the bottom, and
    // the first lookup has to turn them into pixels.
    old.mCoordinates = UIAtlas::Coordinates::TexCoords;
    old.sprites.push_back({.name = "leaf",
                           .outer = {0.25f, 0.5f, 0.5f, 0.25f},
                           .inner = {0.375f, 0.5f, 0.25f, 0.25f},
                           .paddingLeft = 0.25f});
    const SpriteData* leaf = old.GetSprite("leaf");
    ASSERT_TRUE(leaf);
    // The texture is 128 wide and high. x is 0.25 * 128 = 32, and y from the top is (1 - 0.5 -
    // 0.25) * 128 = 32. The left border is (0.375 - 0.25) * 128 = 16. Padding is a fraction of the
    // sprite's width: 0.25 * 64 = 16.
    EXPECT_THAT((std::vector{leaf->x, leaf->y, leaf->width, leaf->height, leaf->borderLeft, leaf->borderTop,
                             leaf->paddingLeft}),
                ElementsAre(32, 32, 64, 32, 16, 0, 16));
}

// A sprite has the same size on the screen, and the same borders, even if its atlas has half the resolution.
TEST_F(UIAtlasTest, LowQualityHalvesPlacesButNotSizesOnTheScreen) {
    // x and width are odd on purpose, so that halving them has to round; y and height are even.
    const SpriteData frame{.name = "frame",
                           .x = 37,
                           .y = 20,
                           .width = 75,
                           .height = 40,
                           .borderLeft = 12,
                           .borderRight = 12,
                           .borderTop = 8,
                           .borderBottom = 8,
                           .paddingLeft = 4};
    struct Look {
        glm::ivec2 size;
        std::vector<glm::vec3> corners;
        std::vector<glm::vec2> places;
    };
    // Sets the quality before the atlas is made, and gives the low one a texture of half the size
    // with the same sprite data. The atlas has to halve the numbers itself.
    const auto draw = [&](eUIAtlasQuality quality) {
        UIAtlas::AssetBundle_AtlasQuality = quality;
        UIAtlas& atlas = Make("sheet", {frame}, quality == eUIAtlasQuality::Low ? 64 : 128);
        atlas.IsCanApplyLowTexture = true;
        Sprite& sprite = Add<Sprite>("frame", {0, 0}, {200, 100});
        sprite.SetAtlas(&atlas);
        sprite.SetSpriteName("frame");
        sprite.SetShape(SpriteShape::Sliced);
        Step();
        // Copies the mesh while the sprite is still 200 by 100, since MakePixelPerfect changes the
        // size and the sprite is destroyed afterwards.
        Look look{{}, sprite.GetDraw()->GetMesh()->vertices, sprite.GetDraw()->GetMesh()->uvs};
        sprite.MakePixelPerfect();
        look.size = sprite.GetSize();
        // Halves are cut off: 37 becomes 18 and 75 becomes 37.
        EXPECT_EQ(atlas.GetSprite("frame")->x, quality == eUIAtlasQuality::Low ? 18 : 37);
        EXPECT_EQ(atlas.GetSprite("frame")->width, quality == eUIAtlasQuality::Low ? 37 : 75);
        sprite.GetNode().DestroyNow();
        return look;
    };
    const Look high = draw(eUIAtlasQuality::High), low = draw(eUIAtlasQuality::Low);
    EXPECT_LE(std::abs(high.size.x - low.size.x), 1);  // odd sizes lose half a pixel
    EXPECT_EQ(high.size.y, low.size.y);
    EXPECT_EQ(high.corners, low.corners);
    ASSERT_EQ(high.places.size(), low.places.size());
    // Rounding moves a place slightly: 18 / 64 is 0.281, but 37 / 128 is 0.289. Up to one and a
    // half pixels of the small texture are allowed.
    for (size_t i = 0; i < high.places.size(); ++i)
        EXPECT_LT(glm::distance(high.places[i], low.places[i]), 1.5f / 64) << i;
}

TEST_F(UIAtlasTest, TheManagerIsLoadedWhenItCanBeAndHasAPictureForEveryType) {
    bool ready = false;
    Hooks::areBundlesReady = [&] { return ready; };
    EXPECT_FALSE(VtUIAtlasManager::Get());  // doesn't even try to load before the bundles are ready
    EXPECT_EQ(VtUIAtlasManager::GetInstanceState(), eVtInstanceState::Null);
    ready = true;
    // This attempt fails, but the state Failed must not be final: with content, the calls below
    // try again and succeed.
    EXPECT_FALSE(VtUIAtlasManager::Get());  // the bundles are ready, but there is no content yet
    EXPECT_EQ(VtUIAtlasManager::GetInstanceState(), eVtInstanceState::Failed);
    Content content;
    // With the bundle open, Get starts loading and still returns null. The frames that follow let
    // the loading finish.
    content.Open("raw_Atlas");
    EXPECT_FALSE(VtUIAtlasManager::Get());
    Engine::Frame(5);
    VtUIAtlasManager* manager = VtUIAtlasManager::Get();
    ASSERT_TRUE(manager);
    Hooks::areBundlesReady = nullptr;

    Sprite& sprite = Add<Sprite>("icon", {0, 0}, {80, 80});
    // "luckybox_gold" appears under two types, because a lookup among the icons must find it too.
    const std::pair<Type_AtlasType, const char*> known[] = {{Type_AtlasType::UIATLAS, "icon_coin"},
                                                            {Type_AtlasType::ICONATLAS, "item_carrot"},
                                                            {Type_AtlasType::INGAMEATLAS, "emo_happy"},
                                                            {Type_AtlasType::LUCKYBOXGOODSATLAS, "item_wheat"},
                                                            {Type_AtlasType::ROOM, "room_bed"},
                                                            {Type_AtlasType::SEASONSHOP, "banner_spring"},
                                                            {Type_AtlasType::LUCKYBOXATLAS, "luckybox_gold"},
                                                            {Type_AtlasType::ICONATLAS, "luckybox_gold"}};
    for (const auto& [type, name] : known) {
        manager->SetSpriteInfo(&sprite, type, name);
        EXPECT_EQ(sprite.GetSpriteName(), name);
        EXPECT_TRUE(sprite.GetSprite()) << name;
        Step();
        EXPECT_TRUE(sprite.GetDraw()) << name;

        // Keeps the atlas to compare with at the end: switching gray and then shine on and off
        // must lead back to the same object, and the sprite needs a texture in each state.
        const Ref<SpriteSource> plain = sprite.GetAtlas();
        VtUtil::SetGrayScale(&sprite.GetNode(), true);
        EXPECT_TRUE(VtUtil::IsGrayScale(&sprite)) << name;
        EXPECT_TRUE(sprite.GetSprite() && sprite.GetMaterial()->GetMainTexture()) << name;
        VtUtil::SetGrayScale(&sprite.GetNode(), false);
        VtUtil::SetShineAtlas(&sprite.GetNode(), true);
        EXPECT_TRUE(VtUtil::IsShineAtlas(&sprite) && sprite.GetMaterial()->GetMainTexture()) << name;
        VtUtil::SetShineAtlas(&sprite.GetNode(), false);
        EXPECT_EQ(sprite.GetAtlas(), plain);
    }
    // An unknown name gives the dummy icon for each of these types, even for Max, so the sprite
    // always has something to show here.
    for (const Type_AtlasType type : {Type_AtlasType::ICONATLAS, Type_AtlasType::ROOM, Type_AtlasType::Max}) {
        manager->SetSpriteInfo(&sprite, type, "nothing");
        EXPECT_EQ(sprite.GetSpriteName(), "dummy_item_icon");
        EXPECT_TRUE(sprite.GetSprite());
    }
    EXPECT_EQ(manager->GetSpriteName(Type_AtlasType::ICONATLAS, "nothing", "else"), "else");
    EXPECT_FALSE(manager->SubIconAtlasList()[0]->FindChildAtlasBySpriteName("item_carrot"));

    const Ref<UIAtlas> words = content.Open("raw_Atlas")->Load<UIAtlas>("TEXT_KOR");
    // In Korean the atlas is its own answer; in another language the one with the matching name is
    // looked up, here "TEXT_ENG".
    EXPECT_EQ(manager->GetTextAtlas(words), words);
    VtLanguage::CurrentLanguage = VtLanguage::_Eng;
    EXPECT_EQ(manager->GetTextAtlas(words)->name, "TEXT_ENG");
    EXPECT_TRUE(manager->GetTextAtlas(words)->GetSprite("TEXT_Levelup"));

    // Destroying the manager has to reset the state, or a later Get would see one that no longer
    // exists.
    manager->GetNode().DestroyNow();
    EXPECT_EQ(VtUIAtlasManager::GetInstanceState(), eVtInstanceState::Null);
}

TEST_F(UIAtlasTest, TheBakedAtlasesComeAtHalfTheSizeInLowQuality) {
    const auto draw = [&](eUIAtlasQuality quality) {
        UIAtlas::AssetBundle_AtlasQuality = quality;
        Content content;
        // Set before Open is called, because Open uses it to pick the bundle and then keeps the
        // result. Each call of `draw` has its own Content, so the second doesn't get the bundle of
        // the first.
        content.quality = quality == eUIAtlasQuality::Low ? ".low" : ".high";
        Sprite& sprite = Add<Sprite>("room", {0, 0}, {80, 80});
        sprite.SetAtlas(content.Open("raw_Atlas")->Load<UIAtlas>("room"));
        sprite.SetSpriteName("room_bed");
        Step();
        const std::pair look(sprite.GetMaterial()->GetMainTexture()->GetWidth(), sprite.GetDraw()->GetMesh()->uvs);
        sprite.GetNode().DestroyNow();
        return look;
    };
    const auto [highWidth, highPlaces] = draw(eUIAtlasQuality::High);
    const auto [lowWidth, lowPlaces] = draw(eUIAtlasQuality::Low);
    EXPECT_EQ(highWidth, lowWidth * 2);
    // The places are fractions of the texture, so they agree at both sizes apart from rounding.
    // `at` throws if the low mesh has fewer of them.
    for (size_t i = 0; i < highPlaces.size(); ++i)
        EXPECT_LE(glm::distance(highPlaces[i], lowPlaces.at(i)), 1.5f / float(highWidth));
}

TEST_F(UIAtlasTest, ALostLoadTaskDoesNotKeepTheManagerAway) {
    Content content;
    content.Open("raw_Atlas");
    EXPECT_TRUE(VtUIAtlasManager::MakeLoadAsyncTask());  // nobody keeps the task, so it is deleted before it runs
    EXPECT_TRUE(VtUIAtlasManager::Get());
    // The manager exists now, so there is nothing left to load.
    EXPECT_FALSE(VtUIAtlasManager::MakeLoadAsyncTask());
}

TEST_F(UIAtlasTest, AMaterialIsThereWhileSpritesShowIt) {
    int loads = 0;
    // Stands in for the bundles and counts the loads. It ignores the bundle's name and goes by the
    // path.
    Hooks::loadFromBundle = [&](const std::string& path, const std::string&, bool, bool, const Type&) -> Ref<Asset> {
        if (path != "leaves") return nullptr;
        ++loads;
        Ref<Material> stored = Material::Make("Sprite", Texture::Make(64, 64));
        stored->loaded = stored->GetMainTexture()->loaded = true;
        return stored;
    };
    UIAtlas& atlas = Make("leaves", {At("leaf")});
    // Takes away the material that Make set, so that the atlas has to load one through its info.
    atlas.SetSpriteMaterial(nullptr, true);
    VtUIAtlasMaterialInfo& info = atlas.UIAtlasMaterialInfo();
    info.MaterialAssetBundleName = "raw_atlas";
    info.MaterialResourcesPath = "leaves";
    info.MaterialDestroyType = VtUIAtlasMaterialInfo::eDestroyType::AutoDestroy;
    Sprite& one = Add<Sprite>("one", {0, 0}, {20, 20});
    Sprite& two = Add<Sprite>("two", {0, 0}, {20, 20});
    one.SetAtlas(&atlas);
    two.SetAtlas(&atlas);
    EXPECT_EQ(info.UserCount(), 2);
    EXPECT_TRUE(atlas.GetSpriteMaterial());

    two.SetAtlas(nullptr);
    // "two" has left the atlas and "one" is hidden, so nobody uses the material. The atlas stops
    // giving it out at once, but it stays in memory for a second.
    one.GetNode().SetActive(false);
    EXPECT_FALSE(atlas.GetSpriteMaterial());
    Engine::Frame(0.6f);
    one.GetNode().SetActive(true);  // shown again within a second, so nothing is loaded again
    // Waits past that second, to show that the release planned while "one" was hidden no longer
    // happens.
    Engine::Frame(2);
    EXPECT_TRUE(atlas.GetSpriteMaterial());
    EXPECT_EQ(loads, 1);
    const size_t assets = Asset::GetAll().size();
    one.GetNode().SetActive(false);
    Engine::Frame(1.5f);
    Asset::DestroyLeft();                           // as each drawn frame does
    EXPECT_EQ(Asset::GetAll().size(), assets - 3);  // the texture, the stored material and its copy are gone
    // The material is gone by now, so showing the sprite loads it again, within the same call.
    one.GetNode().SetActive(true);
    EXPECT_EQ(loads, 2);
    EXPECT_TRUE(atlas.GetSpriteMaterial() && atlas.GetSpriteMaterial()->GetMainTexture());

    // A gray sprite draws the same texture, and keeps it loaded.
    UIAtlas& gray = Make("leaves_gray");
    gray.atlasType = AtlasType::GrayAtlas;
    gray.useCustomMaterial = true;
    gray.customMaterial = Material::Make("Sprite Gray");
    made.push_back(gray.customMaterial);
    // Links both ways are needed: "gray" takes its sprites from "leaves", and "leaves" names
    // "gray" as its gray atlas.
    gray.SetReplacement(&atlas);
    atlas.grayAtlas = gray;
    VtUtil::SetGrayScale(&one, true);
    // The second round shows that a gray sprite also gets its texture back after the material was
    // dropped and loaded anew. The sprite counts as a user of the plain atlas's info, although its
    // own atlas is "gray".
    for (int i = 0; i < 2; ++i) {
        Engine::Frame(2);
        EXPECT_EQ(info.UserCount(), 1);
        ASSERT_TRUE(one.GetMaterial()->GetMainTexture());
        EXPECT_EQ(one.GetMaterial()->GetMainTexture(), info.LoadedMaterial->GetMainTexture());
        one.GetNode().SetActive(false);
        Engine::Frame(1.5f);
        EXPECT_FALSE(info.LoadedMaterial);
        one.GetNode().SetActive(true);
    }
    Hooks::loadFromBundle = nullptr;
}
