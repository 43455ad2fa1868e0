// Tests CDUser, the player's data: how a login fills it, how replies change it, and how it is cleared.
#include "core/settings/Constants.h"
#include "engine/scene/Node.h"
#include "game/dress/CDChar.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/CDMainMenu.h"
#include "game/mail/CDPostBox.h"
#include "game/player/CDGFInfo.h"
#include "game/player/ClientData.h"
#include "game/player/ContextUtills.h"
#include "game/player/PlayerTest.h"
#include "game/social/friends/CDFriend.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/dbplayer.h"
#include "generated/net/farming.h"
#include "generated/net/guild.h"
#include "generated/net/localaccount.h"
#include "generated/net/localhome.h"
#include "generated/net/localitems.h"
#include "generated/net/localprogress.h"
#include "generated/net/reward.h"
#include "generated/net/shop.h"

namespace {

// A logged-in player with a few known belongings. Tests compare the whole State text instead of
// single values, so a reply that changes something it shouldn't is noticed as well.
struct Player : PlayerTest {
    void SetUp() override {
        PlayerTest::SetUp();
        // The record has to be complete before LogIn, which is what carries it over into the
        // player.
        info.decoInfo.Make().currentDecoPoint = 9;
        Hold(Wood, 20);
        OwnHat(0);
        chair = Place(Chair);
        LogIn();
    }
    std::string State() const {
        return Format("{0} gold={1} level={2}/{3} deco={4} wood={5} hats={6} chairs={7}", me->Profile->NickName(),
                      me->Profile->Gold(), me->LevelInfo->UserLevel(), me->LevelInfo->UserExp(),
                      me->Profile->DecoPoint(), me->GetItemCurrentCount(Wood), me->GetItemCurrentCount(Hat),
                      me->GetItemCurrentCount(Chair));
    }
    static constexpr const char* AfterLogin = "Mori gold=500 level=2/150 deco=9 wood=20 hats=1 chairs=1";

    // Applies an empty reply with each of these functions, and expects that nothing changes.
    template <class... Replies>
    void ApplyEmpty(void (CDUser::*... apply)(const Replies&)) {
        // Taking the member pointer as a parameter lets the compiler deduce the reply's type, so
        // the list of functions is all a test has to write. The state is compared after every
        // single call, and the type's name tells which one broke it.
        const auto check = [&]<class Reply>(void (CDUser::*one)(const Reply&)) {
            (me->*one)(Reply());
            EXPECT_EQ(State(), AfterLogin) << TypeOf<Reply>().name;
        };
        (check(apply), ...);
    }
    // The live and the developer function share an overloaded name, which leaves a parameter pack
    // nothing to deduce from. Naming both reply types at the call picks one overload for each
    // parameter.
    template <class Live, class Developer>
    void ApplyEmptyTwins(void (CDUser::*live)(const Live&), void (CDUser::*developer)(const Developer&)) {
        ApplyEmpty(live, developer);
    }

    int64_t chair = 0;
};

TEST_F(Player, TheLoginFillsWhatWindowsBindTo) {
    EXPECT_TRUE(me->IsInit);
    EXPECT_EQ(State(), AfterLogin);
    ClientData& root = *VtGlobalUserMgr::Get()->GetClientData();
    // Windows reach these values by path from the ClientData root, so a renamed member breaks them
    // without a compile error. The player has 150 experience and lacks 150, which puts the next
    // level at 300. One slot is in use, because the hat doesn't lie in the bag.
    for (const auto& [path, value] : {std::pair{"MyData.Profile.NickName", "Mori"},
                                      {"MyData.LevelInfo.UserRemainExp", "150"},
                                      {"MyData.Inventory.CurrentInventorySlotCount", "1"},
                                      {"MyHudDisplay.Gold.DisplayValue", "500"}}) {
        // An unresolved path gives null, and the text "none" turns that into a readable failure
        // instead of a crash.
        const auto property = root.FindProperty(path);
        EXPECT_EQ(property ? property->ToText() : "none", value) << path;
    }
    // Only members meant for binding are listed; IsInit is a plain flag and must stay out.
    EXPECT_THAT(ContextUtills::GetContextInfo(CDUser::type)->MemberNames(),
                testing::AllOf(testing::IsSupersetOf({"Profile", "DailyMissionCount"}),
                               testing::Not(testing::Contains("IsInit"))));
    // A type without context info gives null, so callers have to test the result.
    EXPECT_FALSE(ContextUtills::GetContextInfo(TypeOf<UserMoney>()));
}

TEST_F(Player, ALoginForgetsAtWhoseTablesThePlayerHasEaten) {
    CDFriend::Get()->AddUserEatFood("host");
    // The list lives in CDFriend and not in the player, so the login has to reset it explicitly.
    LogIn();
    EXPECT_FALSE(CDFriend::Get()->IsUserEatFood("host"));
}

TEST_F(Player, AReplyWithoutPartsChangesNothing) {
    // First the parts are absent altogether, then present but empty. Neither may be taken for a
    // player who owns nothing.
    me->SetByDB({}, {}, {});
    me->SetByDB(UserInfo(), UserFieldData(), {});
    EXPECT_EQ(State(), AfterLogin);
    // The effect of this call is checked by the first comparison inside ApplyEmpty below.
    me->SetByDB(VtDBUser());
    using U = CDUser;
    // All functions run on the same player without a new login in between, so each also meets
    // whatever the earlier ones left behind.
    ApplyEmpty(&U::SetByModifiedInfo, &U::SetByReward_Nimbo, &U::UpdateByCraftingMakeItem_Nimbo,
               &U::UpdateByReformMakeItem_Nimbo, &U::UpdateByPresentGoods_Nimbo, &U::UpdateByLuckyboxTicket_Nimbo,
               &U::UpdateByLuckyboxFree_Nimbo, &U::UpdateByLuckyboxGoods_Nimbo, &U::UpdateByLuckyBoxMPoint_Nimbo,
               &U::UpdateByContinuousGoodsBuy, &U::UpdateByCashGoodsBuy, &U::UpdateByGuildSetItems,
               &U::UpdateBySeasonShopSetItems, &U::UpdateByRequestAccept, &U::UpdateByMarketSignUp,
               &U::UpdateByMarketCancel, &U::UpdateByMarketPurchase, &U::UpdateByCraftingMakeItem_Client,
               &U::UpdateByContinuorusGoodsBuy, &U::UpdateBySeasonGoodsBuy, &U::UpdateByCheat);
    ApplyEmptyTwins<BeginUpgradeFieldObjectRes, RES_ITEM_UPGRADE>(&U::UpdateByItemUpgrade, &U::UpdateByItemUpgrade);
    ApplyEmptyTwins<CompleteUpgradeFieldObjectRes, RES_ITEM_UPGRADE_RESULT>(&U::UpdateByItemUpgradeResult,
                                                                            &U::UpdateByItemUpgradeResult);
    ApplyEmptyTwins<BuyGoodsRes, RES_GOODS_BUY>(&U::UpdateByGoodsBuy, &U::UpdateByGoodsBuy);
    ApplyEmptyTwins<BuySetGoodsRes, RES_SETGOODS_BUY>(&U::UpdateBySetGoodsBuy, &U::UpdateBySetGoodsBuy);
    ApplyEmptyTwins<FieldEditRes, RES_FIELD_EDIT>(&U::UpdateByFieldEdit, &U::UpdateByFieldEdit);
    ApplyEmptyTwins<OpenZoneRes, RES_OPEN_ZONE>(&U::UpdateByOpenZone, &U::UpdateByOpenZone);
    ApplyEmptyTwins<HarvestFarmedObjectRes, RES_FARMING_HARVEST>(&U::UpdateByFarmingHarvest,
                                                                 &U::UpdateByFarmingHarvest);
    ApplyEmptyTwins<SelectFarmObjectRes, RES_FARMING_SELECT>(&U::UpdateByFarmingSelect, &U::UpdateByFarmingSelect);
    ApplyEmptyTwins<CompleteFarmingObjectRes, RES_FARMING_COMPLETE>(&U::UpdateByFarmingComplete,
                                                                    &U::UpdateByFarmingComplete);
    ApplyEmptyTwins<UseAmpouleFarmObjectRes, RES_USE_AMPOULE>(&U::UpdateUseAmpoule, &U::UpdateUseAmpoule);
    // A bought room and a bought field arrive in the same live reply type, and only the developer
    // types differ.
    ApplyEmptyTwins<BuyFieldRes, RES_ROOM_ADD>(&U::UpdateRoomBuy, &U::UpdateRoomBuy);
    ApplyEmptyTwins<BuyFieldRes, RES_FIELD_ADD>(&U::UpdateFieldBuy, &U::UpdateFieldBuy);
    ApplyEmptyTwins<FieldUpgradeRes, RES_ROOM_UPGRADE>(&U::UpdateRoomUpgrade, &U::UpdateRoomUpgrade);
    ApplyEmptyTwins<SwapZoneRes, RES_ROOM_SWAP>(&U::UpdateRoomSwap, &U::UpdateRoomSwap);
    me->UpdateByFieldEdit(GuildFieldEditRes());
    EXPECT_EQ(State(), AfterLogin);
}

TEST_F(Player, EachPartOfAReplyChangesWhatItCarries) {
    const auto buy = [&](const char* json) {
        me->UpdateByGoodsBuy(Read<BuyGoodsRes>(json));
        return State();
    };
    EXPECT_EQ(buy(R"({"money": {"gold": 400}})"), "Mori gold=400 level=2/150 deco=9 wood=20 hats=1 chairs=1");
    // The count of a stack is its new total, so 20 becomes 25 and not 45. A piece of clothing has
    // an id of its own, and a new id adds one hat.
    EXPECT_EQ(buy(R"({"stackItemInventory": {"itemId": 1, "count": 25}, "dressroomItem": {"id": 77, "itemId": 3}})"),
              "Mori gold=400 level=2/150 deco=9 wood=25 hats=2 chairs=1");
    EXPECT_EQ(buy(R"({"decoInfo": {"currentDecoPoint": 21}, "fieldObject": {"id": 78, "itemId": 4, "zoneSeq": 1}})"),
              "Mori gold=400 level=2/150 deco=21 wood=25 hats=2 chairs=2");

    // Stacks are removed by item id and clothes by their own id: 1 is all the wood, 77 just the
    // hat bought above.
    me->UpdateByCraftingMakeItem_Nimbo(Read<CraftItemRes>(
        R"({"userLevel": 3, "userExp": 310, "modifiedStackItems": {"removed": [1]},
            "modifiedDressroomItems": {"removed": [77]}})"));
    EXPECT_EQ(State(), "Mori gold=400 level=3/310 deco=21 wood=0 hats=1 chairs=2");
    // Only the stacks are present in this reply, so the hat and the chairs stay.
    me->SetByModifiedInfo(Read<UserInfo>(R"({"stackItemInventory": {"1": {"itemId": 1, "count": 7}}})"));
    EXPECT_EQ(State(), "Mori gold=400 level=3/310 deco=21 wood=7 hats=1 chairs=2");
    // A part that is present replaces the old one entirely. The empty dressroomItems therefore
    // removes the last hat, and the experience, which gameData doesn't give, becomes 0. The absent
    // stacks keep their 7 wood.
    me->SetByModifiedInfo(Read<UserInfo>(R"({"gameData": {"level": 1, "gold": 3}, "dressroomItems": {}})"));
    EXPECT_EQ(State(), "Mori gold=3 level=1/0 deco=21 wood=7 hats=0 chairs=2");
}

TEST_F(Player, RewardsAreAddedByTheirType) {
    // Type 1 is experience, 150 + 140 + 20 = 310, which also raises the level. Type 2 is gold, 500
    // + 100 + 20 = 620. For the hearts of type 3 the buffed value isn't added. Type 5 gives items,
    // by a list of ids for hats and by a count for wood, and ignores the unknown item. Type 7
    // opens a zone together with the chair in it, but does nothing without zone data.
    for (const char* json :
         {R"({"reward": {"rewardType": 1, "statusValue": 140, "buffedValue": 20}})",
          R"({"reward": {"rewardType": 2, "statusValue": 100, "buffedValue": 20}})",
          R"({"reward": {"rewardType": 3, "statusValue": 5, "buffedValue": 20}})",
          R"({"reward": {"rewardType": 5}, "addingUserItemResult": {"itemId": 3, "ids": [91, 92, 93]}})",
          R"({"reward": {"rewardType": 5}, "addingUserItemResult": {"itemId": 1, "itemCnt": 4}})",
          R"({"reward": {"rewardType": 5}, "addingUserItemResult": {"itemId": 999, "itemCnt": 4}})",
          R"({"reward": {"rewardType": 7, "zoneId": 404}})",
          R"({"reward": {"rewardType": 7, "zoneId": 12}, "userZoneEx": {"zoneSeq": 3, "fieldSeq": 1, "zoneId": 12,
              "zoneGroupId": 2, "fieldObjects": [{"id": 94, "itemId": 4, "zoneSeq": 3}]}})"})
        me->SetByReward_Nimbo(Read<GivenReward>(json));
    EXPECT_EQ(State(), "Mori gold=620 level=3/310 deco=9 wood=24 hats=4 chairs=2");
    EXPECT_EQ(me->Profile->Heart(), 5);
    EXPECT_TRUE(me->Home->IsCheckZoneOpen(12));
}

TEST_F(Player, WhatIsGivenInTheGuildHallIsThePlayersOwn) {
    // The field being shown is the guild's, and the reward must still go into the player's own
    // bag: 20 + 4 wood.
    Node::Create("objects").Add<ObjectManager>().m_CurFieldType = FieldType::Association;
    me->SetByReward_Nimbo(
        Read<GivenReward>(R"({"reward": {"rewardType": 5}, "addingUserItemResult": {"itemId": 1, "itemCnt": 4}})"));
    EXPECT_EQ(State(), "Mori gold=500 level=2/150 deco=9 wood=24 hats=1 chairs=1");
}

TEST_F(Player, OnlyAGarageInTheParkingZoneIsRemembered) {
    // Applies one edit and returns the remembered key, where 0 means none. The caller's text is
    // put inside the fieldObjects part.
    const auto edit = [&](const std::string& changes) {
        me->UpdateByFieldEdit(
            Read<FieldEditRes>(R"({"fieldSeq": 1, "fieldObjects": {"updated": {}, )" + changes + "}}"));
        return me->Profile->ParkingObjectUniqueKey();
    };
    // Item 10 is the garage, but here it stands in zone 1, which isn't the parking zone.
    EXPECT_EQ(edit(R"("added": {"50": {"id": 50, "itemId": 10, "zoneSeq": 1}})"), 0);
    // Both objects are in zone 2 and only the garage counts; the chair added after it must not
    // replace its key.
    EXPECT_EQ(
        edit(R"("added": {"51": {"id": 51, "itemId": 10, "zoneSeq": 2}, "52": {"id": 52, "itemId": 4, "zoneSeq": 2}})"),
        51);
    // Removing the other garage leaves the key alone. Removing the remembered one has to clear it,
    // or it would point to an object that is gone.
    EXPECT_EQ(edit(R"("removed": [50])"), 51);
    EXPECT_EQ(edit(R"("removed": [51])"), 0);
}

TEST_F(Player, TheDeveloperModesRepliesApplyOnlyOnSuccess) {
    auto harvest = Read<RES_FARMING_HARVEST>(R"({"LevelInfo": {"UserLevel": 3, "UserExp": 300},
        "InventoryModifiedInfo": {"IsAddPost": true, "UpdateStackList": {"1": {"PrevStack": 20, "NewStack": 26}}}})");
    // The reply is filled in completely, so only the result code can keep it from being applied.
    harvest.Result = RES_FARMING_HARVEST::eResult(1);
    me->UpdateByFarmingHarvest(harvest);
    EXPECT_EQ(State(), AfterLogin);
    harvest.Result = RES_FARMING_HARVEST::eResult::Success;
    me->UpdateByFarmingHarvest(harvest);
    // The stack takes the value of NewStack, 26; the two values aren't added up.
    EXPECT_EQ(State(), "Mori gold=500 level=3/300 deco=9 wood=26 hats=1 chairs=1");
    EXPECT_TRUE(me->PostBox->IsNewPost());

    auto cheat = Read<RES_CHEAT_COMMAND>(R"({"dbUser": {"Profile": {"Gold": 9000}, "LevelInfo": {"UserLevel": 4}}})");
    // The command decides which part of the record is used: GetGold takes the 9000 gold and leaves
    // the level at 3, although the record says 4.
    cheat.cheatCommand = RES_CHEAT_COMMAND::Command::GetGold;
    me->UpdateByCheat(cheat);
    RES_SETGOODS_BUY purchase;
    // This reply brings the price instead of the new balance, so the client subtracts it itself:
    // 9000 - 1000 = 8000.
    purchase.PriceDict = {{Ref_PriceType::GOLD, 1000}};
    me->UpdateBySetGoodsBuy(purchase);
    EXPECT_EQ(State(), "Mori gold=8000 level=3/300 deco=9 wood=26 hats=1 chairs=1");
}

TEST_F(Player, AnObtainedItemCountsOnceForEachOfItsBooks) {
    // The collected items have to be there before the totals are built from them. Wood then counts
    // 1 in book 70 and nothing in book 71.
    me->SetUserCollectionItemData({{Wood, Read<UserCollectionBookItem>(R"({"itemId": 1})")}});
    me->InitTotalCollectionItem();
    const auto progress = [&] {
        return std::pair(me->GetCollectionProgressValue(70), me->GetCollectionProgressValue(71));
    };
    EXPECT_EQ(progress(), std::pair(1, 0));
    EXPECT_TRUE(me->IsNewCollectionItem(Stone));
    // The wood is already in the collection, so another piece must not raise the flag for a new
    // item.
    me->Inventory->AddStackItem(Wood, 1);
    EXPECT_FALSE(Constants::GetNewItem);
    // Stone belongs to both books and raises each by one. The second call must not count it again.
    me->CheckCollectionStatus(Stone);
    me->CheckCollectionStatus(Stone);
    EXPECT_EQ(progress(), std::pair(2, 1));
    EXPECT_TRUE(Constants::GetNewItem && Constants::Success_Update_Collection_Achieve);
    // Obtaining an item raises the progress but doesn't make IsCollectedItem true, so one can't
    // stand in for the other.
    EXPECT_FALSE(me->IsCollectedItem(Stone));
}

TEST_F(Player, ClearingLeavesNothingOfThePlayer) {
    // These flags are static and the badge belongs to the menu, so they don't vanish with the
    // player object and must be reset by the clearing.
    Constants::GetNewItem = Constants::hasAchieveGSM = Constants::Success_Update_Collection_Achieve = true;
    CDMainMenu::Get()->SetGuideBook_ShowNewBadge(true);
    // A running timer is registered globally; if it stayed there after its owner was gone, the
    // next update would reach a destroyed object.
    me->GFInfo->InitTimer(100);
    const Ref<CDUser> before = me;

    // The old player is destroyed here, so me has to be pointed at the new one before State uses
    // it. The Ref taken before notices the destruction and tests false.
    me = &NewPlayer();
    EXPECT_FALSE(before);
    EXPECT_FALSE(me->IsInit);
    EXPECT_EQ(State(), " gold=0 level=0/0 deco=0 wood=0 hats=0 chairs=0");
    // The HUD stays alive and is only bound to the player, so it must be brought back to zero as
    // well.
    EXPECT_EQ(CDHudDisplay::Get()->Gold->DisplayValue(), 0);
    EXPECT_FALSE(Constants::GetNewItem || Constants::hasAchieveGSM || Constants::Success_Update_Collection_Achieve);
    EXPECT_FALSE(CDMainMenu::Get()->GuideBook_ShowNewBadge());
    EXPECT_EQ(CDTimer::CountRegistered(), 0u);
}

}  // namespace
