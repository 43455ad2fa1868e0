#include "engine/ui/UiScreen.h"
#include "game/hud/VtUtilShortcut.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_UiLinkType.h"

namespace {

struct ShortcutTest : UiScreen {
    void TearDown() override {
        UILinks::beginMode = nullptr;
        UILinks::getModes = nullptr;
        UILinks::isPlaceByUILinkTypeObject = nullptr;
        UILinks::showProfile = {};
        UILinks::onItemsChanged = {};
        UILinks::updateSlotCountInfo = {};
        UiScreen::TearDown();
    }
};

}  // namespace

TEST_F(ShortcutTest, LinksOpenTheirWindows) {
    std::vector<eVtUIMode> begun;
    bool hasMarket = false, profile = false;
    UILinks::beginMode = [&](eVtUIMode mode) { begun.push_back(mode); };
    UILinks::isPlaceByUILinkTypeObject = [&](Ref_UiLinkType link) {
        return link == Ref_UiLinkType::MARKET && hasMarket;
    };
    UILinks::showProfile = [&] { profile = true; };
    EXPECT_FALSE(VtUtil::ShortCutUILink(Ref_UiLinkType::MARKET));
    hasMarket = true;
    for (const Ref_UiLinkType link : {Ref_UiLinkType::MARKET, Ref_UiLinkType::FRIENDSADD, Ref_UiLinkType::PROFILE,
                                      Ref_UiLinkType::CASHSHOP, Ref_UiLinkType::LUCKYBOX})
        EXPECT_TRUE(VtUtil::ShortCutUILink(link));
    EXPECT_THAT(begun, testing::ElementsAre(eVtUIMode::Market, eVtUIMode::Friend, eVtUIMode::LuckyBox_Main));
    EXPECT_TRUE(profile);

    std::string told;
    UILinks::getModes = [] { return std::vector{eVtUIMode::Room, eVtUIMode::Market, eVtUIMode::Craft_Ready}; };
    UILinks::onItemsChanged[eVtUIMode::Craft_Ready].Add([&] { told += "craft "; });
    UILinks::onItemsChanged[eVtUIMode::Market].Add([&] { told += "market "; });
    UILinks::onItemsChanged[eVtUIMode::Request].Add([&] { told += "request "; });
    UILinks::updateSlotCountInfo = [&] { told += "slots"; };
    VtUtil::UpdateUIByChange();
    EXPECT_EQ(told, "market craft slots");
    EXPECT_TRUE(VtUtil::IsExistModeNow({eVtUIMode::Friend, eVtUIMode::Market}));
    EXPECT_FALSE(VtUtil::IsExistModeNow({eVtUIMode::Friend}));
}
