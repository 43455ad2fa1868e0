// Tests the window with an item's information, and the item slots that open this window.
#include "core/scene/VtUtilTemplate.h"
#include "data/rules/VtUtilBuff.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchPlayer.h"
#include "game/characters/VtObjectHandler.h"
#include "game/hud/RewardFlight.h"
#include "game/items/BagTest.h"
#include "game/items/CDItemInfo.h"
#include "game/items/rewards/VtUILayoutLBResult.h"
#include "game/items/rewards/VtUILayoutRewardSlot.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/items/slots/CDOutGameItemSlot.h"
#include "game/items/slots/VtUIBuffInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/shop/CDShop.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_RewardType.h"
#include "script/Targets.h"

namespace {

CDItemInfo& Info() { return *CDItemInfo::Get(); }

// Sums up the visible buttons in one word or two. Small letters mean the small sell button, which
// leaves room for a second one, and capitals the one in the center. An empty text can also mean a
// button area without any button, so the caller checks that case separately.
std::string Buttons() {
    if (Info().IsShowFoodButton()) return "food";
    if (!Info().IsShowButtonWidget()) return "";
    std::string shown;
    if (Info().IsShowButtonSmallSell()) shown += "sell ";
    if (Info().IsShowButtonCenterSell()) shown += "SELL";
    if (Info().IsShowButtonUsing()) shown += Info().ButtonUsingText();
    if (Info().IsShowButtonCenterUsing()) shown += "GUILD " + Info().ButtonUsingText();
    return shown;
}

}  // namespace

TEST_F(BagTest, TheScreenBehindTheCardStaysDarkWhenTheMouseLeavesAndComesBack) {
    StartWith({});
    VtUIWindowItemInfo& card = *VtUIMode::WindowItemInfo();
    card.SetShowItemInfo({.Item_ID = Chair});
    TouchPlayer mouse(InputEvent::LeftButton);
    mouse.Wait(1).MoveTo({360, 1200}).Wait(0.5f).MoveTo({360, 640}).Wait(0.5f);
    // Walks from the dark layer up through its parents until one has no UIWidget. Checking the
    // layer alone would miss a parent that has faded.
    for (const UIWidget* curtain = card.GetNode().FindDeep("Tone")->Get<UIWidget>(); curtain;
         curtain = curtain->GetNode().GetParent()->Get<UIWidget>())
        EXPECT_EQ(curtain->GetAlpha(), 1) << curtain->GetNode().name;
}

TEST_F(BagTest, TheButtonsFitTheItemAndItsPlace) {
    game.language = VtLanguage::_Eng;
    StartWith({});
    using enum eItemState;
    // The order matters, because the same window shows one case after the other and must drop the
    // buttons of the previous one. An item that isn't the player's offers nothing, one that is in
    // use or posted can only be sold, and in the guild selling gives way to a single button that
    // needs the right to edit.
    const struct {
        ItemInfoOptions options;
        const char* buttons;
    } cases[] = {
        {{.Item_ID = Chair, .IsMine = true}, "sell Place"},
        {{.Item_ID = Carrot, .IsMine = true}, "SELL"},
        {{.Item_ID = HairDye, .IsMine = true}, "sell Dye"},
        {{.Item_ID = 101, .IsMine = true}, "SELL"},  // the Dye button of the previous case is gone
        {{.Item_ID = Chair}, ""},
        {{.Item_ID = Perfume, .Item_State = IsUseItem, .IsMine = true}, "SELL"},
        {{.Item_ID = Chair, .Item_State = IsPost, .IsMine = true}, "SELL"},
        {{.Item_ID = Chair, .IsMine = true, .showUseButton = false}, "SELL"},
        {{.Item_ID = Chair, .IsMine = true, .showSellButton = false}, "Place"},
        {{.Item_ID = Chair, .IsMine = true, .isInGuild = true}, "GUILD Place"},
        {{.Item_ID = Chair, .IsMine = true, .isInGuild = true, .haveAuthorityEditing = false}, ""},
        {{.Item_ID = Bread, .IsFieldObject = true, .IsMine = true, .showFoodButton = true}, "food"},
        {{.Item_ID = Bread, .IsFieldObject = true, .showFoodButton = true}, ""},
    };
    for (const auto& wanted : cases) {
        Info().ShowItemInfo({}, wanted.options);
        EXPECT_EQ(Buttons(), wanted.buttons) << "case " << &wanted - cases;
        // The button area may not be visible without a button in it.
        EXPECT_TRUE(!Info().IsShowButtonWidget() || !Buttons().empty()) << "case " << &wanted - cases;
    }
}

TEST_F(BagTest, OffersGoodsOnlyAtAPriceThatHolds) {
    StartWith({});
    VtUIWindowItemInfo& window = *VtUIMode::WindowItemInfo();
    // The unknown item is meant to log an error with its number. Without this line that error
    // would count against the test.
    AllowError("987654");
    window.SetShowItemInfo({.Item_ID = 987'654, .GoodsId = 1});
    EXPECT_FALSE(window.IsShowWindow());

    CDShop::Get()->SetDisCountInfos({{Carrot, 15}});
    // 255 is 300 less 15 percent.
    window.SetShowItemInfo({.Item_ID = Carrot, .Item_Count = 25, .GoodsId = 1});
    EXPECT_EQ(Info().PriceValue(), 255);
    // At the same rate, 200 million carrots cost 2,400,000,000 before the discount, which is more
    // than an int32_t can hold. The window then shows no offer, and nothing of the previous price
    // remains.
    window.SetShowItemInfo({.Item_ID = Carrot, .Item_Count = 200'000'000, .GoodsId = 1});
    EXPECT_FALSE(Info().IsShowBuyingWidget());
    EXPECT_FALSE(Info().PriceTypeData);
}

TEST_F(BagTest, AReformedItemHasItsOwnFacts) {
    StartWith({});
    Info().ShowItemInfo({}, {.Item_ID = ShinyShelf});
    EXPECT_EQ(Info().TopItemInfo->ItemName(), "이야기 책장");
    EXPECT_EQ(Info().TopItemInfo->ItemBuildUp(), "+1");
    EXPECT_EQ(Info().ItemDecoPoint(), "+15");
    // A plain item has an empty build-up text, not "+0", and its decoration points may be
    // negative.
    Info().ShowItemInfo({}, {.Item_ID = AppleTree});
    EXPECT_EQ(Info().TopItemInfo->ItemBuildUp(), "");
    EXPECT_EQ(Info().ItemDecoPoint(), "-4");
    EXPECT_TRUE(Info().IsShowProductTime());
}

TEST_F(BagTest, FurnitureDoesNotComeBackBehindTheNextIcon) {
    StartWith({{Chair, 1}, {Carrot, 1}});
    OpenBag();
    // Chair must come first, since it is shown as an object while Carrot has only an icon. The
    // second round proves that the object is gone.
    for (const int32_t itemId : {Chair, Carrot}) {
        TapItem(itemId);
        EXPECT_EQ(VtUIMode::WindowItemInfo()->m_ObjectHandler->IsShowingObject(), itemId == Chair);
        Play("back\nwait 1");
    }
}

TEST_F(BagTest, AHastyDoubleTapDoesNotCloseTheInformationAgain) {
    StartWith({{Chair, 1}});
    OpenBag();
    // The point is looked up while the slot can still be reached. The later taps hit the same
    // place on the screen, where the window now lies.
    const glm::vec2 slot = Targets::Reach("Inventory_main/Slot/Frame").point;
    TouchPlayer finger;
    // The second tap comes 0.1 seconds after the first, when the window is just opening, and must
    // be ignored. After a second of waiting, the same tap closes the window.
    finger.Tap(slot).Wait(0.1f).Tap(slot).Wait(1);
    Play("expect invenroty_popup_info");
    finger.Tap(slot).Wait(1);
    Play("expect !invenroty_popup_info");
}

TEST_F(BagTest, APerfumeReplacesItsKindOnlyWhenConfirmed) {
    StartWith({{Perfume, 2}});
    OpenBag();
    TapItem(Perfume);
    // With no perfume active, the first one is used without a question and one remains.
    Play("expect invenroty_popup_info/Buffs/1\nexpect !invenroty_popup_info/Buffs/2\ntap invenroty_popup_info/Use");
    EXPECT_GT(Me().GetBuffValue(Ref_BuffDesc::BN_FARMEXP), 0);
    // Cancel must keep the last perfume and Ok must use it up, so the order of the answers can't
    // be swapped.
    for (const auto& [answer, left] : {std::pair{"Cancel", 1}, {"Ok", 0}}) {
        TapItem(Perfume);
        Play(std::string("tap invenroty_popup_info/Use\ntap UseItemChange_Confirm/") + answer);
        EXPECT_EQ(Me().Inventory->GetItemCount(Perfume), left);
    }
    EXPECT_TRUE(Listed().empty());
}

TEST_F(BagTest, APerfumeIsUsedAlsoWhenTheOneThatItReplacesRunsOutDuringTheQuestion) {
    StartWith({{Perfume, 2}});
    OpenBag();
    TapItem(Perfume);
    Play("tap invenroty_popup_info/Use");
    TapItem(Perfume);
    // The skipped time ends the first perfume's effect while the question is still open. Since
    // that effect is over, the buff measured at the end comes from the second perfume.
    Play("tap invenroty_popup_info/Use\nskip 4000\nwait 2\ntap UseItemChange_Confirm/Ok\nwait 2");
    EXPECT_EQ(Me().Inventory->GetItemCount(Perfume), 0);
    EXPECT_GT(Me().GetBuffValue(Ref_BuffDesc::BN_FARMEXP), 0);
}

TEST_F(BagTest, AListEntryDoesNotInheritTheCallbacksOfTheItemBefore) {
    StartWith({{Chair, 1}});
    VtUIWindowItemInfo& window = *VtUIMode::WindowItemInfo();
    const CDInventory::Stack chair = Me().Inventory->GetStackItem(Chair);
    std::vector<int64_t> sold;
    // The first sale reports the chair's key through the callback. The next item is shown without
    // a callback, so a second entry in the list would mean that the old one was still attached.
    window.ShowItemInfo(chair, [&](int64_t key) { sold.push_back(key); });
    window.OnButton_ItemSell();
    window.SetShowItemInfo({.Item_ID = Carrot, .IsMine = true});
    window.OnButton_ItemSell();
    EXPECT_THAT(sold, testing::ElementsAre(chair->Item_ClientKey));
}

TEST_F(BagTest, BuffTimesUseTheirLargestUnit) {
    StartWith({});
    // Each time is cut down to whole units, never rounded up: 3599 seconds are one short of an
    // hour and give 59 minutes, and 86399 give 23 hours.
    for (const auto& [seconds, text] :
         {std::pair{59, "59 초"}, {3599, "59 분"}, {86399, "23 시간"}, {2 * 86400, "2 일"}})
        EXPECT_EQ(VtUIListViewItemBuff::BuffChangeTime(seconds), text);
}

TEST_F(BagTest, ReturningPlayersSeeMoreMoneyButNoMoreItems) {
    StartWith({});
    Me().Profile->SetRetentionType(1);
    auto& slot = *VtUtil::InstantiateTemplate("RewardCell", eBundleNameType::UI)->Get<VtUILayoutRewardSlot>();
    using enum Ref_RewardType;
    // Experience and gold are doubled for this player, items and friendship points are not. Gold
    // adds its bonus before doubling: 500 and 100 make 600, shown as 1,200. A single item shows no
    // number.
    for (const auto& [reward, text] :
         {std::pair(Reward{.rewardType = int32_t(ITEM), .itemId = Carrot, .itemCnt = 3}, "3"),
          {Reward{.rewardType = int32_t(ITEM), .itemId = Carrot, .itemCnt = 1}, ""},
          {Reward{.rewardType = int32_t(EXP), .statusValue = 10}, "20"},
          {Reward{.rewardType = int32_t(GOLD), .statusValue = 500, .buffedValue = 100}, "1,200"},
          {Reward{.rewardType = int32_t(GOODFEELING), .gfNpcId = 3, .gfValue = 30}, "+30"}}) {
        const VtUILayoutRewardSlot::ItemSlotData data(reward, true);
        slot.SetData(&data);
        std::string texts;
        // Joins the texts of the active labels, so a label that should be hidden makes the
        // comparison fail too.
        for (const Label* label : slot.GetNode().GetAllBelow<Label>())
            if (label->GetNode().IsActiveInScene()) texts += label->GetText();
        EXPECT_EQ(texts, text);
    }
}

TEST_F(BagTest, ARowShowsItsRewardsAndLetsThemFly) {
    StartWith({});
    List<Ref<VtUIRewardInfoSetter>> row;
    for (int i = 0; i < 3; ++i)
        row.push_back(VtUtil::InstantiateTemplate("RewardCell", eBundleNameType::UI)->Get<VtUIRewardInfoSetter>());
    const Reward gold{.rewardType = Reward::REWARD_TYPE_GOLD, .statusValue = 5};
    const Reward carrots{.rewardType = Reward::REWARD_TYPE_ITEM, .itemId = Carrot, .itemCnt = 2};
    // Fills all three cells first, so that the shorter row after it has something to clear.
    ShowRewards(row, {gold, gold, gold});
    const std::vector<RewardActionInfo> flying = ShowRewards(row, {gold, carrots}, nullptr, 2);
    ASSERT_EQ(flying.size(), 2u);
    // The factor 2 applies to the gold, 5 becoming 10, but not to the two carrots.
    EXPECT_EQ(std::pair(flying[0].itemAmount, flying[1].itemAmount), std::pair(int64_t(10), int64_t(2)));
    EXPECT_EQ(flying[1].Obj_position, &row[1]->GetNode());
    EXPECT_EQ(row[1]->itemId, Carrot);
    EXPECT_FALSE(row[2]->hasReward || row[2]->GetNode().IsActive());

    constexpr int32_t Egg = 8151;
    const Reward egg{.rewardType = Reward::REWARD_TYPE_ITEM, .itemId = Egg, .itemCnt = 3};
    EXPECT_EQ(ShowRewards(row, {egg})[0].itemAmount, 1) << "a reward brings one pet, whatever its count says";
}

TEST_F(BagTest, APrizeOpensOnlyWhatItShows) {
    StartWith({});
    auto& prize = Node::Create("Prize").Add<VtUILayoutLBResult>();
    const Reward gold{.rewardType = Reward::REWARD_TYPE_GOLD, .statusValue = 5};
    prize.SetLBResult(DBC_LBGoods::GetData(1, true), nullptr);
    // The gold takes the place of the item set just before, so the button has nothing to open. Had
    // the earlier item stayed, its window would appear here.
    prize.SetGivenReward(&gold, nullptr);
    prize.OnButton_ShowResultInfo();
    EXPECT_FALSE(VtUIMode::WindowItemInfo().IsShown());

    // Setting the item again restores what the button opens, this time marked as sold out.
    prize.SetLBResult(DBC_LBGoods::GetData(1, true), nullptr, true);
    prize.OnButton_ShowResultInfo();
    Play("until invenroty_popup_info/SoldOut");
}
