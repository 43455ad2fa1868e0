// Tests how the player opens zones, and buys, upgrades and swaps rooms.
#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/rules/ZoneOpenPrice.h"
#include "game/ChangedRow.h"
#include "game/edit/CDRoomInfo.h"
#include "game/edit/EditTest.h"
#include "game/edit/rooms/CDRoomSwap.h"
#include "game/edit/rooms/VtRequestRoom.h"
#include "game/edit/rooms/VtUIWindowRoomSwap.h"
#include "game/edit/zones/CDUIZoneOpen.h"
#include "game/edit/zones/VtUIWindowZoneOpenReady.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtFieldZone.h"
#include "game/field/objects/ObjectManager.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/field.h"
#include "generated/net/shop.h"
#include "standin/game/homes/Decoration.h"
#include "standin/game/homes/HomeFields.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

namespace {

// Plays taps on the room and zone windows, then compares what the client shows with what the
// server has stored. Data changed before the start is what the game loads; data changed on the
// server afterwards leaves the client with the old picture, which the closed-zone test depends on.
// In the swap tests the bed from the cottage and the lamp from the attic trade places, so counting
// them tells where the contents of each field went. After a swap, the points, the input locks and
// the stored state have to agree as well.
constexpr int32_t Attic = 11, Orchard = 4, Stove = 4511, Timber = 1041;

// The helpers have a fixed order. OwnAttic changes stored data and Offer starts the game itself,
// so a test that needs both calls OwnAttic first.
class RoomsTest : public EditTest {
protected:
    // Gives the player an attic with a lamp, and removes the cottage's stove. Call it before the game starts.
    void OwnAttic() {
        ChangePlayer([](RequestContext& context) {
            UserFieldData& home = *context.player.fields;
            AddField(home, *DBC_FieldList::GetData(Attic, true));
            // The attic's zone was appended last, so zones.back() means that zone here and below.
            // With both skins cleared, a swap has to bring a bare floor into the cottage, which
            // the swap test looks for.
            home.zones.back().wallSkinItemId = home.zones.back().floorSkinItemId = 0;
            // The stove's row is turned into the lamp, so the number of objects stays the same.
            // The result of the search isn't checked: the starting home must contain a stove.
            UserFieldObject& object = *std::ranges::find(home.velmoraFieldObjects, Stove, &UserFieldObject::itemId);
            object.itemId = item::Lamp;
            object.zoneSeq = home.zones.back().zoneSeq;
            object.posX = object.posY = 2;
            // This comes last so that the attic's points take in the lamp and the cleared skins.
            UpdateRoomDecoPoints(home.fields.back(), home);
        });
    }
    // The room is looked up again on each call, so a test can use it after a restart or an upgrade
    // without holding on to old data.
    static CDHome::RoomInfo Room() { return Me().Home->GetRoomInfoByFieldID(Attic); }
    void Offer(int32_t zoneId) {
        Start();
        VtUIMode::WindowZoneOpenReady()->ShowZoneOpenReady(zoneId);
        Settle();
    }
    static bool IsOrchardOpen() { return VtFieldTileMgr::Get()->GetFieldZone(Orchard)->IsOpened(); }
    // A swap that is refused, or that overlaps a visit, must leave behind neither an input lock
    // nor the window that waits for the server.
    static void ExpectFreeInput() {
        EXPECT_FALSE(VtUIGlobalCommon::Get()->IsAnyGlobalInputLock() ||
                     VtUIGlobalCommon::Get()->IsShowPacketWaitWindow());
    }
};

}  // namespace

TEST_F(RoomsTest, ARoomWithoutANameOfItsOwnIsCalledInThePlayersLanguage) {
    OwnAttic();
    // The restart comes after the change of language, so the home is loaded again and the name is
    // read from the English texts.
    Play(R"(language en
            restart)");
    EXPECT_EQ(Room()->RoomName(), "Starry Attic");
}

TEST_F(RoomsTest, TheCashPriceOfAZoneCoversItsPricesAndWhatIsMissing) {
    using enum Ref_PriceType;
    Start();
    // Item 999999 in the last case has no data. The error this causes is expected and mustn't fail
    // the test.
    AllowError("999999");
    // One case needs 102 beds and holds 2. The 100 missing beds must come to exactly this value,
    // so each counts for a hundredth of it. The price of -5 gold and the 9 action points in the
    // same case add nothing.
    const int32_t bedPrice = DBC_ItemData::GetData(item::Bed, true)->BuyPriceValue;
    // Types and values belong together by position, and so do items, needed and held. The rate is
    // a percentage, and cash is empty where no offer can be made.
    const struct {
        List<Ref_PriceType> types;
        List<int32_t> values, items, needed;
        std::vector<int32_t> held;
        int32_t rate;
        std::optional<int32_t> cash;
    } cases[] = {
        {{GOLD}, {1000}, {}, {}, {}, 100, 10},
        {{HEART, CASH}, {35, 3}, {}, {}, {}, 100, 7},
        {{HEART, CASH}, {35, 3}, {}, {}, {}, 150, 11},
        {{HEART, CASH}, {35, 3}, {}, {}, {}, 0, 7},
        {{GOLD, ACTIONPOINT}, {-5, 9}, {item::Bed}, {102}, {2}, 100, bedPrice},
        {{GOLD}, {100}, {item::Bed, item::Bed}, {5, -3}, {9, 0}, 100, 1},
        {{CASH}, {INT32_MAX}, {item::Bed}, {INT32_MAX}, {0}, 150, INT32_MAX},
        {{GOLD}, {100}, {item::Bed}, {5}, {}, 100, std::nullopt},
        {{GOLD}, {100}, {999999}, {5}, {0}, 100, std::nullopt},
    };
    // By the expected values, 1000 gold come to 10 cash, and 35 hearts with 3 cash come to 4 + 3 =
    // 7, because a part of a coin is rounded up. A rate of 150 turns 7 into 10.5, which is rounded
    // up to 11, while a rate of 0 gives the same 7 as 100.
    for (const auto& test : cases) {
        DBC_ZoneList zone;
        zone.BuyPriceTypeArray = test.types;
        zone.BuyPriceValueArray = test.values;
        zone.ReqItemIdArray = test.items;
        zone.ReqItemValueArray = test.needed;
        VtServerConstants::Get().SetZONE_OPEN_CASH_RATE(test.rate);
        VtNetZoneOpenPayInfo prices;
        // There is no offer if an amount held is missing from the list or an item has no data.
        // Holding more than is needed lowers nothing: with 9 beds for 5, the 100 gold still cost
        // 1. A sum too large for int32_t ends at INT32_MAX.
        const bool isOffered = VtNetFunction::CalculateZoneOpenPayInfo(zone, test.held, prices);
        // The message is the index of the case, since the pointer difference counts from the start
        // of the array.
        EXPECT_EQ(isOffered ? std::optional(prices.PassCashValue) : std::nullopt, test.cash) << &test - cases;
    }
}

TEST_F(RoomsTest, GoldNeedsTheMaterialsAndCashPaysForThem) {
    // One piece of timber is too little for the gold button, whose tap must leave the window open
    // for the cash button. The cash payment still uses up this one piece, so the count ends at 0.
    Player().info->stackItemInventory[Timber].count = 1;
    Offer(Orchard);
    // The price is read while the window is still open, and the cash before it is spent; both are
    // needed for the comparison below.
    const int64_t cash = Me().Profile->Cash(), price = CDUIZoneOpen::Get()->CashValue();
    Play(R"(tap at:ZoneOpen_ready/Gold
            tap ZoneOpen_ready/Cash
            tap Cash_Pay_Ask/Ok
            until ZoneOpen_result
            tap ZoneOpen_result/Confirm)");
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Room);
    EXPECT_EQ(Me().Profile->Cash(), cash - price);
    EXPECT_EQ(Me().Inventory->GetMyItemCount(Timber), 0);
    EXPECT_TRUE(IsOrchardOpen());
    EXPECT_EQ(ObjectManager::instance->GetItemCount(4111), 1) << "what waited in the zone";
    EXPECT_SAME(RealState(), ServerState());
}

TEST_F(RoomsTest, ActionPointsOpenNoZone) {
    Offer(Orchard);
    // The handler is called directly. It has to end in the window about missing energy without
    // sending a request, which the count of 0 confirms.
    VtUIMode::WindowZoneOpenReady()->OnButton_OpenWithActionPoint();
    Play("tap NotEnough_Energy/Cancel");
    EXPECT_FALSE(IsOrchardOpen());
    EXPECT_EQ(CountAsked<OpenZoneReq>(), 0);
}

TEST_F(RoomsTest, ARefusalBringsNoResultWindow) {
    OwnAttic();
    Offer(Orchard);
    // One snapshot serves all three refusals: opening a zone, upgrading and swapping. It is
    // compared at the very end, so a trace left by any of them would show there.
    const State before = RealState();
    // The wait gives a result window time to appear by mistake. Without it, the check could pass
    // simply because it came too early.
    Play("fail NOT_ENOUGH_ITEM\ntap ZoneOpen_ready/Gold\nwait 8\nexpect !ZoneOpen_result");
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::ZoneOpen);
    EXPECT_FALSE(IsOrchardOpen());
    Play("restart\ntap Room_Hud_Menu/Menu\ntap Room_Hud_Menu/Rooms\ntap Buy_Room_Main/Upgrade");
    Play("fail NOT_ENOUGH_ITEM\ntap SubRoom_Popup_Room_Upgrade/Upgrade\nwait 8\nexpect !ZoneOpen_result");
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::SubRoom_List);
    EXPECT_EQ(Room()->m_Level, 1);
    Play("restart\ntap Room_Hud_Menu/Menu\ntap Room_Hud_Menu/Rooms\ntap Buy_Room_Main/Swap");
    Play("fail CANNOT_SWAP_FIELD\ntap SubRoom_Result/Swap");
    ExpectFreeInput();
    EXPECT_SAME(RealState(), before);
}

TEST_F(RoomsTest, RoomsCostMoreEachTimeUntilTheyAreSoldOutAndAreNewForOneVisit) {
    // The first attic costs 3000 gold and the second 40 cash, which explains the balances below.
    // After two, the entry is locked and a tap only explains why. The mark for new rooms shows on
    // the first look at the player's own rooms and is gone after changing tabs and coming back.
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Rooms
            tap Buy_Room_Main/Buy
            tap BuyRoom_BuyConfirm/Ok
            expect Buy_Room_Main/Buy 40
            tap Buy_Room_Main/Buy
            tap BuyRoom_BuyConfirm/Ok
            tap Buy_Room_Main/Locked
            tap BuyRoom_NomoreBuyError/One
            tap Buy_Room_Main/Tabs/Mine
            expect Buy_Room_Main/Owned/New
            tap Buy_Room_Main/Tabs/Shop
            tap Buy_Room_Main/Tabs/Mine
            expect !Buy_Room_Main/New)");
    EXPECT_EQ(Me().Home->GetFieldHavCount(Attic), 2);
    EXPECT_EQ(Me().Profile->Gold(), 1'000'000 - 3000);
    EXPECT_EQ(Me().Profile->Cash(), 3000 - 40);
}

TEST_F(RoomsTest, ARoomIsLockedOnlyWhileTheHomeLacksItsZone) {
    // A low level alone must not lock the room. The same window is then opened again with zone 2
    // closed, so the zone is what makes the difference.
    Player().info->gameData->level = 2;
    Play("tap Room_Hud_Menu/Menu\ntap Room_Hud_Menu/Rooms\nexpect !Buy_Room_Main/Locked\nback");
    Home().GetZone(2)->ZoneState = eVtZoneState::Closed;
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Rooms
            expect !Buy_Room_Main/Buy
            tap Buy_Room_Main/Locked
            tap BuyRoom_DontBuyError/One)");
}

TEST_F(RoomsTest, TheServerSellsNoRoomWhoseZoneIsClosed) {
    Start();
    // The zone is removed after the start, so the client still believes it is open and offers the
    // room. That way the request really goes out and the server has to refuse it, taking no gold.
    std::erase_if(Player().fields->zones, [](const UserZone& zone) { return zone.zoneId == 2; });
    Play("tap Room_Hud_Menu/Menu\ntap Room_Hud_Menu/Rooms\ntap Buy_Room_Main/Buy\ntap BuyRoom_BuyConfirm/Ok");
    EXPECT_EQ(CountAsked<BuyFieldReq>(), 1);
    EXPECT_EQ(Me().Home->GetFieldHavCount(Attic), 0);
    EXPECT_EQ(Player().info->gameData->gold, 1'000'000);
}

TEST_F(RoomsTest, AnUpgradeTakesItsMaterialsAndEndsAtTheHighestLevel) {
    OwnAttic();
    // The first upgrade takes 15 of the 20 pieces. The 5 that are left show up as 5/30 for the
    // next level, which can't be bought yet, so the popup stays open.
    Player().info->stackItemInventory[Timber].count = 20;
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Rooms
            tap Buy_Room_Main/Upgrade
            tap SubRoom_Popup_Room_Upgrade/Upgrade
            until ZoneOpen_result 250
            tap ZoneOpen_result/Confirm
            tap Buy_Room_Main/Upgrade
            expect SubRoom_Popup_Room_Upgrade/A/Amount 5/30
            tap at:SubRoom_Popup_Room_Upgrade/NotYet
            expect SubRoom_Popup_Room_Upgrade)");
    EXPECT_EQ(Room()->m_Level, 2);
    // The level is set by hand on the client to reach the end of the list without paying for
    // another upgrade.
    Room()->m_Level = 3;
    EXPECT_FALSE(Room()->NextUpgrade() || Room()->IsPossibleUpgrade());
}

TEST_F(RoomsTest, ASwapBringsWhatItsWindowPromisedAndASecondUndoesIt) {
    OwnAttic();
    // The floor and the graded table give the cottage points of different kinds. The number
    // promised by the window has to match the server's with both of them.
    std::ranges::find(Player().fields->zones, 2, &UserZone::zoneId)->floorSkinItemId = item::CheckedFloor;
    std::ranges::find(Player().fields->velmoraFieldObjects, item::Table, &UserFieldObject::itemId)->itemId +=
        5 * ReformGradeStep;  // grade 5 gives 1.5 times a plain table's decoration points
    Start();
    const State before = RealState();
    // The same script is played twice. The second run must restore everything, including the
    // positions, the skins and the table's grade.
    const char* swap = R"(tap Room_Hud_Menu/Menu
                          tap Room_Hud_Menu/Rooms
                          tap Buy_Room_Main/Swap
                          tap SubRoom_Result/Swap
                          until Room_Hud_Menu)";
    Play(swap);
    EXPECT_EQ(CDRoomSwap::Get()->NextDecoPoint(), Me().Profile->ServerDecoInfo->currentDecoPoint);
    EXPECT_EQ(ObjectManager::instance->GetItemCount(item::Bed), 0);
    ASSERT_EQ(Home().ObjectsOfItem(item::Lamp).size(), 1u);
    // The lamp stood at 2, 2 in the attic. In the home it stands at 18, 32, which is a shift of 16
    // and 30.
    EXPECT_EQ(Home().ObjectsOfItem(item::Lamp)[0]->GetBaseTileCoord(), (TileCoord{18, 32}));
    // The attic's bare floor came over in exchange for the checked one.
    EXPECT_EQ(Home().GetZone(2)->Skin_Floor->Item_ID, 0);
    ExpectFreeInput();
    Play(swap);
    EXPECT_SAME(RealState(), before);
}

TEST_F(RoomsTest, WhatStandsInARoomCountsAsOwned) {
    OwnAttic();
    Start();
    const auto expectAll = [&] {
        for (const int32_t itemId : {item::Lamp, item::Bed}) {
            const auto placed =
                std::ranges::count(Player().fields->velmoraFieldObjects, itemId, &UserFieldObject::itemId);
            // The two counts differ by what is placed, so the difference must equal the number of
            // stored rows with this item, whichever field they lie in. This is checked at home,
            // inside the room and after a swap, because the client shows a different field each
            // time.
            EXPECT_EQ(Me().GetItemCurrentCount(itemId, false) - Me().GetItemCurrentCount(itemId, true), placed);
        }
    };
    expectAll();
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Rooms
            tap Buy_Room_Main/Enter
            until SubRoom_Edit_Menu/Leave)");
    expectAll();
    Play(R"(tap SubRoom_Edit_Menu/Leave
            until Room_Hud_Quest
            tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Rooms
            tap Buy_Room_Main/Swap
            tap SubRoom_Result/Swap
            until Room_Hud_Menu)");
    expectAll();
}

TEST_F(RoomsTest, TheRoomIsBackInViewAfterItsWallsAndFloorWereChosen) {
    OwnAttic();
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Rooms
            tap Buy_Room_Main/Enter
            until SubRoom_Edit_Menu/Leave)");
    const auto view = [] { return glm::vec2(CameraCtrl::instance->GetNode().GetPosition()); };
    // The position is taken after the room has been entered, so it is the view that closing the
    // skin editor must bring back.
    const glm::vec2 before = view();
    Play(R"(tap Room_Hud_Menu/Decorate
            tap Room_Hud_BottomEdit/Skins
            wait 2
            back
            wait 2)");
    EXPECT_LT(glm::distance(view(), before), 0.01f);
}

TEST_F(RoomsTest, ASwapIsCarriedOutEvenWhileTheRoomIsBeingEntered) {
    OwnAttic();
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Rooms
            tap Buy_Room_Main/Swap
            line 1)");
    // Starts a visit and a swap at the same time. Players can't do this, because a visit locks the input.
    VtTask::Request(VtRequest::_Room_Visit(Room()->Field_UniqueKey));
    VtUIMode::WindowRoomSwap()->OnClick_RoomSwap();
    Play(R"(until SubRoom_Edit_Menu/Leave
            wait 10
            tap SubRoom_Edit_Menu/Leave
            until Room_Hud_Menu)");
    ExpectFreeInput();
    EXPECT_EQ(ObjectManager::instance->GetItemCount(item::Bed), 0) << "it stands in the room";
    Play("compare");
}

TEST_F(RoomsTest, ASwapAsksBeforeItTakesThePlayingMusicBoxAway) {
    OwnAttic();
    // The box stands in the part of the home that is swapped, so the swap would carry it off while
    // it plays.
    const int64_t boxId = SwitchMusicBoxOn();
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Rooms
            tap Buy_Room_Main/Swap
            tap SubRoom_Result/Swap
            tap EditeMode_MusicBox_ASK/Cancel)");
    EXPECT_TRUE(IsMusicBoxHeard());
    // After the refusal the swap still knows about the playing box, so the next tap on Swap asks
    // again.
    EXPECT_TRUE(CDRoomSwap::Get()->GetActiveMusicBoxActionCtrl());
    EXPECT_EQ(Player().info->gameData->bgmObjectId, boxId);
    Play("tap SubRoom_Result/Swap\ntap EditeMode_MusicBox_ASK/Ok\nuntil Room_Hud_Menu");
    EXPECT_TRUE(Home().ObjectsOfItem(item::MusicBox).empty());
    // The music must end because the box left, and the music box must not be left switched off,
    // which would be a different state.
    EXPECT_FALSE(IsMusicBoxHeard() || CDMusicBox::Get()->IsBGMOff());
    EXPECT_FALSE(CDRoomSwap::Get()->GetActiveMusicBoxActionCtrl());
    EXPECT_EQ(Me().Profile->MusicObjectKey(), 0);
}

TEST_F(RoomsTest, WhatCannotMoveIntoARoomStopsTheSwap) {
    using enum CDRoomSwap::ResultType;
    OwnAttic();
    Start();
    CDRoomSwap& swap = *CDRoomSwap::Get();
    const FieldObject bed = Home().ObjectsOfItem(item::Bed)[0];
    const ChangedRow<DBC_ItemData> fence(item::Fence);
    // The changes add up, since none is taken back between the steps. Each result must therefore
    // win over the ones before it: the wrong position is reported even though the points are still
    // too low. The last step replaces the dish with the stove.
    const std::pair<std::function<void()>, CDRoomSwap::ResultType> steps[] = {
        {[] {}, Success},
        {[&] { fence.row.DecoPoint = -1000; }, Error_DecoPoint},
        {[] { Room()->m_UseTileCount = 1000; }, Error_DecoPenalty},
        {[&] { bed->SetIsWrongPosition(true); }, Error_WorngPosition},
        {[&] { bed->endZone_GroupID = 1; }, Error_CrossFuniture},
        {[&] { bed->SetItem_ID(item::Dish); }, Error_Food},
        {[&] { bed->SetItem_ID(Stove); }, Error_Craft},
    };
    for (const auto& [change, result] : steps) {
        change();
        EXPECT_EQ(swap.CheckRoomSwap(Room()), result == Success);
        EXPECT_EQ(swap.m_Result, result);
    }
    // The error names the object to blame, here the bed, which has become a stove.
    EXPECT_EQ(swap.m_ErrorObjectClientKey, bed->FieldObject_ClientKey);
    EXPECT_FALSE(swap.CheckRoomSwap(Me().Home->CurrentRoominfo())) << "the home itself";
    EXPECT_EQ(swap.m_Result, Unknown);
}

TEST_F(RoomsTest, AnObjectWhosePointsTheHomeNeedsStaysInItsRoom) {
    constexpr int32_t hive = 2304;  // 26 hives cost 104 decoration points; the home has only 50, plus 8 from the lamp
    OwnAttic();
    ChangePlayer([](RequestContext& context) {
        UserFieldData& home = *context.player.fields;
        // Skins and other objects would add points of their own. They are cleared so that the
        // hives and the lamp decide the outcome.
        for (UserZone& zone : home.zones) zone.wallSkinItemId = zone.floorSkinItemId = 0;
        std::erase_if(home.velmoraFieldObjects,
                      [&](const UserFieldObject& object) { return object.zoneSeq != home.zones.back().zoneSeq; });
        for (int32_t i = 0; i < 26; ++i) {
            UserFieldObject& object = home.velmoraFieldObjects.emplace_back();
            object = {};
            object.id = i + 1;
            object.zoneSeq = home.zones.front().zoneSeq;
            object.itemId = hive;
            // The hives stand in rows of ten. Number 25, the last one, lands at 21, 18.
            object.posX = 16 + i % 10;
            object.posY = 16 + i / 10;
        }
    });
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Rooms
            tap Buy_Room_Main/Enter
            until SubRoom_Edit_Menu/Swap
            tap Room_Hud_Menu/Decorate
            tap item:4005
            tap Room_Menu_Focus_Edit/Keep
            tap Room_Hud_BottomEdit/Save
            tap MessageBox/One
            expect Room_Hud_BottomEdit)");
    // The client finds out by itself that the points don't suffice. The edit stays open and no
    // request is sent.
    EXPECT_EQ(CountAsked<FieldEditReq>(), 0);
}

TEST_F(RoomsTest, ARoomIsPaperedAndSwappedFromInside) {
    OwnAttic();
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Rooms
            tap Buy_Room_Main/Enter
            until SubRoom_Edit_Menu/Swap
            tap Room_Hud_Menu/Decorate
            tap Room_Hud_BottomEdit/Entries/Skins
            tap Room_Hud_BottomEdit/Skins/List/EditSlot
            tap invenroty_popup_info/Use
            tap btn_add_skin_floor
            tap Room_Hud_BottomEdit/SkinButtons/Confirm
            tap Room_Hud_BottomEdit/Save
            until SubRoom_Edit_Menu/Swap
            tap SubRoom_Edit_Menu/Swap
            tap SubRoom_Result/Swap
            until !SubRoom_Edit_Exchange)");
    EXPECT_TRUE(Me().Home->isInRoom());
    // The objects on view are those of the room here, so the bed is expected once; seen from the
    // home it would be gone.
    EXPECT_EQ(ObjectManager::instance->GetItemCount(item::Bed), 1);
    EXPECT_EQ(CDRoomSwap::Get()->NextDecoPoint(), Me().Profile->ServerDecoInfo->currentDecoPoint);
    Play("tap SubRoom_Edit_Menu/Leave\nuntil Room_Hud_RightTop");
    // The floor laid in the attic before the swap is now in the cottage. So the swap worked with
    // the saved skins and not with the ones from before the edit.
    EXPECT_EQ(Home().GetZone(2)->Skin_Floor->Item_ID, item::CheckedFloor);
    EXPECT_EQ(Me().Profile->DisplayDecoPoint(), Me().Profile->ServerDecoInfo->currentDecoPoint);
}
