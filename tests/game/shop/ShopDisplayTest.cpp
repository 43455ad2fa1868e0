/*
 * Checks how VtUtil fills the labels and sprites that show a tag, a discount and a price, without
 * playing the game. The fixture resets the scene around each test and builds on GameTables, into
 * which a test inserts the few rows it needs. Widgets are made bare and passed in, so text, color
 * and active state can be read right after the call.
 */
#include "data/GameTables.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "generated/enums/Ref_IconTagType.h"
#include "generated/enums/Ref_PriceType.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"

struct ShopDisplay : GameTables {
    void SetUp() override {
        Clock::Manual::Begin();
        Engine::Reset();
        GameTables::SetUp();
    }
    void TearDown() override {
        // The scene is cleared while the tables are still there, in the reverse order of SetUp.
        Engine::Reset();
        GameTables::TearDown();
    }
    template <class T>
    static T& Add(const char* name) {
        return Node::Create(name).Add<T>();
    }
};

TEST_F(ShopDisplay, TheBadgeOfADiscountTakesThePlaceOfTheTag) {
    Open(R"(INSERT INTO IconTagType (Value, ColorId, Name_Kor) VALUES (1, 5, '신상');
        INSERT INTO ColorListData (ColorId, ColorR, ColorG, ColorB, ColorA) VALUES (5, 255, 0, 51, 255))");
    Sprite &tag = Add<Sprite>("tag"), &badge = Add<Sprite>("badge");
    Label &tagText = Add<Label>("tag text"), &badgeText = Add<Label>("badge text");
    VtUtil::SetShopTagInfo(Ref_IconTagType::NEW, &tag, &tagText, 0, &badge, &badgeText);
    EXPECT_TRUE(tag.GetNode().IsActive() && tagText.GetNode().IsActive() && !badge.GetNode().IsActive());
    EXPECT_EQ(tagText.GetText(), "신상");
    // The row's 51 of 255 becomes 0.2, and 255 becomes 1.
    EXPECT_EQ(tag.GetColor(), Color(1, 0, 0.2f, 1));
    VtUtil::SetShopTagInfo(Ref_IconTagType::NEW, &tag, &tagText, 15, &badge, &badgeText);
    EXPECT_TRUE(!tag.GetNode().IsActive() && !tagText.GetNode().IsActive() && badge.GetNode().IsActive());
    EXPECT_EQ(badgeText.GetText(), "15%");
    // Widgets may be missing, and the call must then simply return.
    VtUtil::SetShopTagInfo(Ref_IconTagType::NEW, nullptr, nullptr, 15, nullptr, nullptr);
}

TEST_F(ShopDisplay, ADiscountShowsTheOldPriceCrossedOut) {
    Open("INSERT INTO PriceType (Value, SmallIcon) VALUES (0, 'gold')");
    Label &price = Add<Label>("price"), &before = Add<Label>("before");
    Sprite &icon = Add<Sprite>("icon"), &line = Add<Sprite>("line");
    VtUIChildWidgetAlign& align = Add<VtUIChildWidgetAlign>("align");
    int aligned = 0;
    align.onReAlign = [&] { ++aligned; };
    // Switched off so that the check below shows the call turning it on.
    icon.GetNode().SetActive(false);
    // Ten percent off 12999 gives 11699.1, which is rounded up to 11700.
    VtUtil::SetShopPriceInfo(Ref_PriceType::GOLD, 10, &price, &icon, &align, &before, &line, 12999);
    EXPECT_EQ(price.GetText(), "11,700");
    EXPECT_EQ(before.GetText(), "12,999");
    EXPECT_TRUE(before.GetNode().IsActive() && line.GetNode().IsActive() && icon.GetNode().IsActive());
    VtUtil::SetShopPriceInfo(Ref_PriceType::HEART, 0, &price, &icon, &align, &before, &line, 5);
    EXPECT_EQ(price.GetText(), "5");
    EXPECT_TRUE(!before.GetNode().IsActive() && !line.GetNode().IsActive());
    EXPECT_EQ(aligned, 1);  // only the price in gold was aligned, because PriceType has no icon for hearts
}
