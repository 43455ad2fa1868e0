// Tests how the player moves between the home, the villa, the rooms and the square.
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "game/ChangedRow.h"
#include "game/channel/VtSquareMgr.h"
#include "game/characters/VtNPCManager.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDRoomInfo.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/change/VtFieldChange.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/grid/VtFieldZone.h"
#include "game/field/HomeTest.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/scenery/VtFieldTamingMgr.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/CDLevelInfo.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/QuestActions.h"
#include "game/shop/VtUtilPrice.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/sound/Heard.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_FieldSpawnTileCoord.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/net/chat.h"
#include "generated/net/field.h"
#include "generated/net/reward.h"
#include "generated/net/shop.h"
#include "standin/game/homes/HomeFields.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

namespace {

// Plays as the rich account. A test first changes the player's records, for instance with Own,
// then starts the game and travels with Go or through the windows. Finish waits for the end of a
// trip, and ExpectIn checks that the home's data, the tiles, the objects, the window mode and the
// avatar agree on where the player is.
struct FieldTrip : HomeTest {
    // The first four are ids of fields, the last two ids of items.
    static constexpr int32_t HomeId = 1, Attic = 11, Square = 100, Villa = 300, Car = 4301, ParkingSign = 8008;

    FieldTrip() { LogIn(Account::Rich); }
    // Gives the player a field, and returns the field's key. Call this before the game starts.
    int32_t Own(int32_t fieldId) {
        // The key differs from the field's id: the requests for a visit take the key, while
        // ExpectIn and GetFieldByFieldID take the id.
        int32_t key = 0;
        ChangePlayer([&](RequestContext& context) {
            key = AddField(*context.player.fields, *DBC_FieldList::GetData(fieldId, true)).fieldSeq;
        });
        return key;
    }
    void Finish() {
        // The change of field and the loading window are separate states, and both must be over
        // before a test may look at the field.
        Until([] { return !VtFieldChange::IsChanging() && !VtUIGlobalCommon::Get()->IsLoadingMode(); });
        Settle();
    }
    // Runs a request to its end. A test that looks at the middle of a trip calls VtTask::Request
    // itself and Finish later.
    void Go(Routine request) {
        VtTask::Request(std::move(request));
        Finish();
    }
    static void ExpectIn(int32_t fieldId, FieldType type, eVtUIMode mode) {
        EXPECT_EQ(Home().CurrentFieldID(), fieldId);
        EXPECT_EQ(VtFieldTileMgr::Get()->FieldID, fieldId);
        EXPECT_EQ(Objects().CurFieldType(), type);
        EXPECT_EQ(VtUIMode::Current(), mode);
        EXPECT_TRUE(Avatar().IsObjectActive());
        // An avatar that arrived on a blocked tile could not walk away, so the place is checked
        // along with the field.
        EXPECT_TRUE(VtFieldTileMgr::Get()->IsWalkableTile(AvatarTile())) << AvatarTile().ToString();
        for (const auto& visitor : VtObjectHandler::GetHandlers(VtObjectHandler::eDisplay::VisitChar)) {
            if (!visitor || !visitor->mCharObject) continue;  // back in the object pool
            const TileCoord tile = visitor->mCharObject->MyCoord();
            EXPECT_TRUE(VtFieldTileMgr::Get()->IsWalkableTile(tile)) << "a visitor at " << tile.ToString();
        }
    }
    static void ExpectAtHome() { ExpectIn(HomeId, FieldType::Velmora, eVtUIMode::Room); }
    // Takes the player's way through the menu, so it needs a field whose menu offers the square.
    void EnterSquare() {
        Play("tap Room_Hud_Menu/Menu\ntap Room_Hud_Menu/Square");
        Finish();
    }
    // Starts the sign's first action without a touch. at(0) throws if the field has no sign. The
    // trip doesn't begin yet: the question that may follow is left to the test.
    void UseParkingSign() {
        Objects().GetFurnituresByItemId(ParkingSign).at(0)->ActionCtrls().at(0)->DoActionStart(&Avatar(), {}, false);
        Settle();
    }
};

}  // namespace

TEST_F(FieldTrip, TheObjectsThatComeWithAZoneStandWhereTheyMay) {
    const int32_t villa = Own(Villa);
    ChangePlayer([&](RequestContext& context) {
        UserFieldData& home = *context.player.fields;
        const int32_t homeKey = home.zones[0].fieldSeq;
        // Gives the player the zones of the home and the villa that are still missing, so that the
        // objects of those zones are checked too. The count skips zones the player has, which
        // would otherwise be there twice.
        for (const Row<DBC_ZoneList> zone : DBC_ZoneList::GetAll())
            if ((zone->FieldId == HomeId || zone->FieldId == Villa) &&
                std::ranges::count(home.zones, zone->ZoneId, &UserZone::zoneId) == 0)
                AddZone(home, zone->FieldId == Villa ? villa : homeKey, *zone);
    });
    const auto expectAllInPlace = [] {
        for (const auto& [key, record] : Field().FieldObjectDic())
            EXPECT_FALSE(record->IsWrongPosition())
                << record->Item_ID() << " at " << record->GetBaseTileCoord().ToString();
    };
    Start();
    expectAllInPlace();
    UseParkingSign();
    // The same check runs again in the villa, because the records belong to the current field.
    Play("tap MainField_Visit_Ask/Ok");
    Finish();
    ASSERT_EQ(Home().CurrentFieldID(), Villa);
    expectAllInPlace();
}

TEST_F(FieldTrip, TheVillaComesWithTheCarThatDrivesThere) {
    Start();
    const int64_t gold = Player().info->gameData->gold;
    UseParkingSign();
    // Using the sign costs nothing by itself; it just leads to the question.
    EXPECT_EQ(Player().info->gameData->gold, gold);
    Play("tap MainField_Visit_Ask/Ok");
    Finish();
    ExpectIn(Villa, FieldType::Velmora, eVtUIMode::Room);
    // The place to arrive is three tiles wide and two deep: x from 27 to 29, y 22 or 23.
    EXPECT_TRUE(AvatarTile().x >= 27 && AvatarTile().x < 30 && AvatarTile().y >= 22 && AvatarTile().y < 24);
    EXPECT_EQ(Objects().GetItemCount(Car), 1);
    EXPECT_EQ(Objects().GetItemCount(Table), 1);
    for (const auto& [key, record] : Field().FieldObjectDic()) EXPECT_FALSE(record->IsWrongPosition());
    const size_t furnished = Objects().furnitures().size();
    const int32_t points = CDUser::Mine()->Profile->DecoPoint();
    Go(VtRequest::_MainField_Buy(DBC_ShopGoods::GetData(5000, true), DBC_FieldList::GetData(Villa, true)));
    // The trip has already bought the villa, and that is the one request counted here. The second
    // purchase must end before it reaches the server.
    EXPECT_EQ(CountAsked<BuyFieldReq>(), 1);

    // After the restart the villa is built from the server's data, so furniture or points that
    // existed only in the running game would be missing below.
    Play("restart");
    ExpectIn(Villa, FieldType::Velmora, eVtUIMode::Room);
    EXPECT_EQ(Objects().furnitures().size(), furnished);
    EXPECT_EQ(CDUser::Mine()->Profile->DecoPoint(), points);
    Go(VtRequest::_Field_Visit(1));
    ExpectAtHome();
    // Each record of the home must have its object again, without leftovers from the villa.
    EXPECT_EQ(Objects().furnitures().size(), Field().FieldObjectDic().size());
}

TEST_F(FieldTrip, AVillaWhoseFurnitureCouldNotBeLoadedGetsItOnTheFirstVisit) {
    Play("line 2");
    VtTask::Request(VtRequest::_MainField_Buy(DBC_ShopGoods::GetData(5000, true), DBC_FieldList::GetData(Villa, true)));
    game.Wait(3);  // the villa is bought, but the request for its furniture hasn't reached the server yet
    // The failure hits the request for the furniture, which is still on its way, so the villa is
    // owned but empty.
    Play("fail NIMBO_NOTEXISTDATA\nwait 3\nline good");
    const auto villa = Home().GetFieldByFieldID(Villa);
    ASSERT_TRUE(villa && villa->FieldObjectDic().empty());
    Go(VtRequest::_Field_Visit(villa->Field_UniqueKey));
    EXPECT_EQ(Objects().GetItemCount(Table), 1);
    Play("compare");
}

TEST_F(FieldTrip, TheVillaIsNotForSaleBelowItsLevel) {
    // The level is kept in two records, and both are set so that they agree.
    Player().info->gameData->level = Player().info->profile->level = 9;
    Start();
    UseParkingSign();
    EXPECT_TRUE(VtUIMode::WindowOpenCondition().IsShown());
    EXPECT_EQ(CountAsked<BuyFieldReq>(), 0);
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Room);
}

TEST_F(FieldTrip, TheFieldThatIsBeingLeftTakesNoTapsAndNoAnswers) {
    const int32_t villa = Own(Villa);
    Start();
    Play("line 2");
    // Leaves a question open at home. Its answer would call the function that fails the test, so
    // the trip has to remove the box without answering it.
    VtUtil::AskToPay(Ref_PriceType::CASH, 1, [] { ADD_FAILURE() << "the home's question was answered"; });
    VtTask::Request(VtRequest::_Field_Visit(villa));
    game.Wait(1);
    // One second into the slow trip the old field is still there, so taps must be locked out.
    // After the arrival the lock has to be gone again.
    EXPECT_TRUE(VtUIGlobalCommon::Get()->IsAnyGlobalInputLock());
    Finish();
    ExpectIn(Villa, FieldType::Velmora, eVtUIMode::Room);
    EXPECT_FALSE(VtUIGlobalCommon::Get()->IsAnyGlobalInputLock());
    EXPECT_FALSE(VtUIGlobalCommon::Get()->IsHaveMsgBox(Ref_MessageBox::Cash_Pay_Ask));
}

TEST_F(FieldTrip, TheNextFieldIsSeenInTheNormalViewWithItsBalloons) {
    Own(Villa);
    Start();
    // The flat view and the shortcut balloon both belong to the field that is being left. Neither
    // may carry over, but the balloon panel itself must be active after the trip.
    Objects().SetViewMode_Flat();
    VtUIPanelFieldBalloon& balloons = *VtUIPanelFieldBalloon::instance;
    balloons.SettingShortCutBalloon(Home().CurrentField()->GetFieldObjectsByItemId(ParkingSign));
    EXPECT_EQ(balloons.GetKeys(Ref_BalloonIconType::SHORTCUT).size(), 1);
    Go(VtRequest::_Field_Visit(Home().GetFieldByFieldID(Villa)->Field_UniqueKey));
    EXPECT_EQ(Objects().CurrentViewMode, ViewModeType::NORMAL);
    EXPECT_TRUE(balloons.GetNode().IsActiveInScene());
    EXPECT_TRUE(balloons.GetKeys(Ref_BalloonIconType::SHORTCUT).empty());
}

TEST_F(FieldTrip, VillagersWhoBringAQuestWaitUntilThePlayerIsHome) {
    constexpr int32_t Mira = 3, Otto = 4, Quest = 1000, FirstApples = 1001;
    Own(Villa);
    Start();
    Go(VtRequest::_Field_Visit(Home().GetFieldByFieldID(Villa)->Field_UniqueKey));
    // Both villagers are called while the player is in the villa, so they are put off instead of
    // appearing there.
    VtNPCManager::Get()->SpwanQuestNPC(Mira, Quest);
    VtNPCManager::Get()->SpwanQuestNPC(Otto, FirstApples);
    EXPECT_FALSE(VtNPCManager::Get()->GetSpawnedNPCByNpcID(Mira));
    // The quest ends while Otto is still waiting, so he has to be dropped from those who appear at
    // home.
    EXPECT_TRUE(CDUser::Mine()->Quest->RemoveQuest(FirstApples));
    Go(VtRequest::_Field_Visit(Home().GetFieldByFieldID(HomeId)->Field_UniqueKey));
    EXPECT_TRUE(VtNPCManager::Get()->GetSpawnedNPCByNpcID(Mira));
    EXPECT_FALSE(VtNPCManager::Get()->GetSpawnedNPCByNpcID(Otto)) << "his quest is over";
    // Keeps x and y of the camera and compares them after three seconds, time enough for a turn
    // towards a villager to show.
    const glm::vec2 view = CameraCtrl::instance->GetNode().GetPosition();
    Play("wait 3");
    EXPECT_EQ(view, glm::vec2(CameraCtrl::instance->GetNode().GetPosition()))
        << "the camera turns to nobody who had to wait";
}

TEST_F(FieldTrip, TheVillaOffersWhatCanBeDoneThere) {
    ASSERT_GT(Own(Villa), 0);
    // At home the menu does offer the rooms. Without this step the check for their absence in the
    // villa would prove little.
    Play("tap Room_Hud_Menu/Menu\nexpect Room_Hud_Menu/Rooms\nback");
    Go(VtRequest::_Field_Visit(Home().GetFieldByFieldID(Villa)->Field_UniqueKey));
    Play(R"(tap Room_Hud_Menu/Menu
            expect Room_Hud_Menu/Square
            expect !Room_Hud_Menu/Rooms
            shot villa-menu.png
            back
            tap Room_Hud_Menu/Decorate
            expect Room_Hud_BottomEdit/Zones
            expect !Room_Hud_BottomEdit/Entries/Skins
            shot villa-decorate.png)");
    // The player is in the villa, but the edit mode also counts the beds at home.
    EXPECT_EQ(CDEditMode::Get()->GetItemCurrentCount(Bed), CDUser::Mine()->GetItemCurrentCount(Bed));
    // Rules out that the two counts above agree merely because both are zero.
    EXPECT_GT(CDEditMode::Get()->GetItemCurrentCount(Bed), 0);
}

TEST_F(FieldTrip, WithoutACarTheSignOpensTheGarage) {
    Own(Villa);
    // With 0 no car is parked, so the sign can't ask about a trip and opens the garage instead.
    Player().info->gameData->garageObjectId = 0;
    Start();
    UseParkingSign();
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Garage_Main);
    // Parks the car by its unique key. This closes the garage, and the sign then asks its usual
    // question.
    Go(VtRequest::_ParkingObjectChange(Objects().GetFurnituresByItemId(Car).at(0)->FieldObject_UniqueKey()));
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Room);
    UseParkingSign();
    Play("expect MainField_Visit_Ask");
}

TEST_F(FieldTrip, ALongPressOnTheParkedCarOpensTheGarage) {
    // On other objects a long press starts the hold timer and the edit mode. The parked car must
    // lead to the garage without either.
    Play("hold item:4301 1.3");
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Garage_Main);
    EXPECT_FALSE(Objects().isEditMode || Objects().isShowTimer);
}

TEST_F(FieldTrip, ThePlayerIsAloneInTheSquareAndComesHome) {
    // No channel can be joined, so the player enters the square without other players instead of
    // being turned away.
    Server().channels.isJoinable = false;
    EnterSquare();
    ExpectIn(Square, FieldType::Square, eVtUIMode::Square);
    EXPECT_TRUE(CDHudDisplay::Get()->IsSquare());
    // Walks away from the place of arrival. If the pause loaded the square again, the avatar would
    // stand at that place and the tiles would differ.
    Play("tap tile:23,14\nwait 5");
    const TileCoord here = AvatarTile();
    Play("pause 60");
    Finish();
    EXPECT_EQ(AvatarTile(), here) << "the square isn't loaded again";
    // The chat's status is asked for twice in all, although the square was entered once.
    EXPECT_EQ(CountAsked<GetChatStatusReq>(), 2);

    Play("fail NIMBO_NOTEXISTDATA");
    VtRequest::UserVisit("nobody", false);
    Finish();
    ExpectIn(Square, FieldType::Square, eVtUIMode::Square);

    // Closes the error first. Then back asks whether to leave the square: Close turns that down,
    // and Ok after the second back accepts it.
    Play("tap QvGameServer_Error/One\nback\ntap Select_Move_Space3/Close\nback\ntap Select_Move_Space3/Ok");
    Finish();
    ExpectAtHome();
    EXPECT_FALSE(CDHudDisplay::Get()->IsSquare());
}

TEST_F(FieldTrip, TheSquareHasSeveralPlacesToArriveInAndTheHomeOne) {
    Own(Villa);
    Start();
    const auto placesOf = [](int32_t from, int32_t to) {
        std::set<int32_t> columns;
        // The place of arrival is drawn at random, so one call tells little. With four columns at
        // the most, sixty draws are enough in practice to see each of them.
        for (int i = 0; i < 60; ++i)
            columns.insert(
                VtFieldChange::GetFieldSpawn(Home().GetFieldByFieldID(from).get(), *Home().GetFieldByFieldID(to))->x);
        return columns;
    };
    // Turns row 16 of the table FieldSpawnTileCoord into one more place where players arrive.
    ChangedRow<DBC_FieldSpawnTileCoord> second(16);
    // One column wide, so the changed row can add just column 40 to the result.
    second.row.StartPosTileX = 40;
    second.row.StartPosWidth = 1;
    second.row.FromFieldId = HomeId;
    second.row.ToFieldId = Square;
    EXPECT_EQ(placesOf(HomeId, Square), (std::set{19, 20, 21, 40}));
    second.row.FromFieldId = Villa;
    second.row.ToFieldId = HomeId;
    // The same row now leads from the villa to the home, yet column 40 doesn't occur: unlike the
    // square, the home uses one place.
    EXPECT_EQ(placesOf(Villa, HomeId), (std::set{20, 21, 22}));
}

TEST_F(FieldTrip, FromTheSquareACarDrivesToTheVilla) {
    Own(Villa);
    EnterSquare();
    // In this window the button named Cancel is the one that leads to the villa.
    Play("tap Square_Hud_Group_RT/Home\ntap Select_Move_Space4/Cancel");
    Finish();
    ExpectIn(Villa, FieldType::Velmora, eVtUIMode::Room);
    // The drive also has to change the main field on the server, not just what is shown.
    EXPECT_EQ(ServerWallet().mainFieldId, Home().CurrentFieldUniqueKey());
}

TEST_F(FieldTrip, NotEverybodyMayEnterTheSquare) {
    Start();
    const ChangedRow<DBC_FieldList> square(Square);
    // Tries to join, closes the message that is expected, and checks that the player is still at
    // home. The tap fails if another message came up.
    const auto expectRefusal = [&](const std::string& message) {
        VtSquareMgr::Get()->_ChannelJoin(0, true);
        Play("tap " + message + "/One");
        ExpectAtHome();
    };
    const int32_t level = CDUser::Mine()->LevelInfo->UserLevel();
    // The conditions are tested in turn, and each is met before the next one. A required level
    // equal to the player's is refused, and one below it is enough, so the player's level has to
    // be higher.
    square.row.ReqUserLv = level;
    expectRefusal("Suqare01_Not_Enough_Level");
    square.row.ReqUserLv = level - 1;
    constexpr int32_t onlyInTheSquare = 4581;
    const ChangedRow<DBC_ItemData> bench(onlyInTheSquare);
    bench.row.UiLinkType = Ref_UiLinkType::GUILD;
    square.row.ReqVelmoraObjectIdListArray = {Car, onlyInTheSquare};
    expectRefusal("Suqare01_Not_Enough_Objects");
    // The car alone is a condition that the player meets, so the check goes on to the kind of
    // account.
    square.row.ReqVelmoraObjectIdListArray = {Car};
    VtPlatformMgr::Get()->CurrentIDPCode = VtPlatformMgr::eIDPCode::Device;
    expectRefusal("Suqare01_Not_Enter_GuestUser");
}

TEST_F(FieldTrip, ABushInTheSquareIsSearchedAndMovesOn) {
    EnterSquare();
    VtFieldTileMgr& tiles = *VtFieldTileMgr::Get();
    const auto bushes = tiles.GetBelow<VtFieldTamingMgr>()->GetNode().GetAllBelow<VtPlacementObject>();
    ASSERT_EQ(bushes.size(), 4u);
    VtPlacementObject& bush = *bushes[0];
    const TileCoord tile = bush.MyCoord();
    // The tile under the bush carries the forest status, so the bush and the map have to agree on
    // where it is.
    EXPECT_TRUE(bush.IsSpriteActive() && tiles.GetTileInfo(tile)->IsStatusByArea(eVtTileStatus::Forest));
    EXPECT_TRUE(bush.OnReleaseObject(false));
    Until([&] { return bush.MyCoord() != tile; });
    // A squared distance of 2 at the most means the avatar stands on the bush's old tile or next
    // to it, diagonals included: 1 + 1 = 2. So the avatar walked there before the bush moved on.
    EXPECT_LE(AvatarTile().SqrMagnitude(tile), 2);
}

TEST_F(FieldTrip, AFieldCanBeBoughtOnlyAsOftenAsItHasPrices) {
    Own(Villa);
    Start();
    // The villa is owned already, so the purchase has to stop before a request is sent.
    Go(VtRequest::_MainField_Buy(DBC_ShopGoods::GetData(5000, true), DBC_FieldList::GetData(Villa, true)));
    EXPECT_EQ(CountAsked<BuyFieldReq>(), 0);
}

TEST_F(FieldTrip, ARoomIsEnteredAndLeft) {
    const int32_t attic = Own(Attic);
    const int64_t chair = Put(Chair, {3, 3});
    // Moves the chair into the attic. This relies on the order above: Own added the attic's zone
    // last, and Put added the chair last.
    Player().fields->velmoraFieldObjects.back().zoneSeq = Player().fields->zones.back().zoneSeq;
    Start();
    EXPECT_FALSE(Shown(chair));
    const size_t atHome = Objects().furnitures().size();
    // Keeps the client key of a bed at home, which is later named as the object that is in the
    // way.
    const int64_t blocker = Objects().GetFurnituresByItemId(Bed).at(0)->FieldObject_ClientKey();

    Go(VtRequest::_Room_Visit(attic));
    ExpectIn(Attic, FieldType::Room, eVtUIMode::SubRoom_Edit_Menu);
    EXPECT_THAT(Objects().furnitures(), testing::ElementsAre(Shown(chair)));
    Go(VtRequest::_Room_Leave(0));
    ExpectAtHome();
    EXPECT_EQ(Objects().furnitures().size(), atHome);

    Go(VtRequest::_Room_Visit(attic));
    // With a key instead of 0, leaving the room also picks up that object at home, so the player
    // can move it at once.
    Go(VtRequest::_Room_Leave(blocker));
    ASSERT_TRUE(Objects().attachObject());
    EXPECT_EQ(Objects().attachObject()->FieldObject_ClientKey(), blocker);
}

TEST_F(FieldTrip, ARoomsDecorationPointsStayInTheRoom) {
    const int32_t attic = Own(Attic);
    Start();
    // me refers to the profile that stays in use throughout, so the points are read anew at each
    // check.
    const CDProfile& me = *CDUser::Mine()->Profile;
    const int32_t atHome = me.DecoPoint();
    ASSERT_GT(atHome, 0);
    Go(VtRequest::_Room_Visit(attic));
    EXPECT_EQ(me.DecoPoint(), 0);
    EnterSquare();
    // The trip goes from the room straight to the square. The points must be the home's again, not
    // the room's 0.
    EXPECT_EQ(me.DecoPoint(), atHome);
}

TEST_F(FieldTrip, AZoneThatIsGivenInARoomOpensAtHome) {
    constexpr int32_t Orchard = 4;
    const int32_t attic = Own(Attic);
    Start();
    Go(VtRequest::_Room_Visit(attic));
    GivenReward given;
    given.reward.Make().rewardType = Reward::REWARD_TYPE_OPENFIELD;
    given.reward->zoneId = Orchard;
    UserZoneEx& zone = given.userZoneEx.Make();
    // The zone belongs to field 1, the home, while the player is in the attic. The chair below
    // needs the zone's key as well, or it would not belong to the new zone.
    zone.zoneSeq = 900;
    zone.fieldSeq = 1;
    zone.zoneId = Orchard;
    zone.fieldObjects.push_back(RecordOf(Chair, {40, 20}));
    zone.fieldObjects[0].zoneSeq = zone.zoneSeq;
    CDUser::Mine()->SetByReward_Nimbo(given);
    Settle();
    // The reward arrives in the room, where its chair must not appear. The zone and the chair are
    // to be seen after the return.
    EXPECT_TRUE(Objects().furnitures().empty());

    Go(VtRequest::_Room_Leave(0));
    EXPECT_TRUE(VtFieldTileMgr::Get()->GetFieldZone(Orchard)->IsOpened());
    EXPECT_TRUE(Shown(zone.fieldObjects[0].id));
}

TEST_F(FieldTrip, MusicThatIsSwitchedOnAgainPlaysInARoomToo) {
    const int32_t attic = Own(Attic);
    Start();
    Go(VtRequest::_Room_Visit(attic));
    // The first tap switches the music off, and the wait lets it fall silent. Then the switch has
    // to bring it back although the player isn't at home.
    Play(R"(open Setting_main
            tap Setting_main/Music/Switch
            wait 2)");
    EXPECT_THAT(Heard(), testing::Not(testing::Contains("home")));
    Play("tap Setting_main/Music/Switch\nwait 3");
    EXPECT_THAT(Heard(), testing::Contains("home"));
}

TEST_F(FieldTrip, ARefusalLeavesThePlayerWhereTheyWere) {
    const int32_t attic = Own(Attic), villa = Own(Villa);
    Start();
    // The room's request is refused. This error must leave the player at home without a message
    // box.
    Play("fail NIMBO_NOTEXISTDATA");
    Go(VtRequest::_Room_Visit(attic));
    EXPECT_FALSE(ScriptedGame::GetTopBox());
    ExpectAtHome();

    Play("fail NIMBO_USERCANCELED");
    Go(VtRequest::_Field_Visit(villa));
    ExpectAtHome();

    // This answer doesn't count as a refusal: the player reaches the villa all the same.
    Play("fail ALREADY_EXIST_EQUIPPED_ITEM");
    Go(VtRequest::_Field_Visit(villa));
    ExpectIn(Villa, FieldType::Velmora, eVtUIMode::Room);

    // An invalid session can't be passed over in silence, so here a message has to appear.
    Play("fail INVALID_SESSION_USER_ID");
    Go(VtRequest::_Room_Visit(attic));
    EXPECT_TRUE(ScriptedGame::GetTopBox());
}

TEST_F(FieldTrip, OnlyOneMoveRunsAtATimeAndANewLoginEndsIt) {
    const int32_t attic = Own(Attic), villa = Own(Villa);
    Start();
    // The second move reports this error when it is turned away, which is expected here.
    AllowError("bRoomFieldLoading = true");
    VtTask::Request(VtRequest::_Room_Visit(attic));
    // Stops in the middle of the first move: the type of field has changed, but the trip isn't
    // over. The second move must end without asking the server.
    Until([] { return ObjectManager::GetCurFieldType() == FieldType::Room; });
    VtTask::StartRoutine(VtRequest::_Field_Visit(villa));
    EXPECT_EQ(CountAsked<ChangeMainFieldIdReq>(), 0);

    VtGameStatus::Set(eVtGameStatus::ReLogin);
    Until([] { return VtGameStatus::Get() == eVtGameStatus::Playing; });
    Finish();
    ExpectAtHome();
    // The interrupted move must not leave its mark behind, or this visit would be turned away as a
    // second move.
    Go(VtRequest::_Room_Visit(attic));
    ExpectIn(Attic, FieldType::Room, eVtUIMode::SubRoom_Edit_Menu);
}

// The "Go" button of a quest's step works wherever the player is.
TEST_F(FieldTrip, AStoryLeadsFromTheVillaToWhatTheHomeHasForSale) {
    constexpr int32_t VegetableHill = 3, AtticZone = 12;
    Own(Villa);
    Start();
    Go(VtRequest::_Field_Visit(Home().GetFieldByFieldID(Villa)->Field_UniqueKey));
    // This zone can be bought from the villa, so the player stays there and the home still gets
    // it.
    QuestActions::OpenPlace({Ref_StepType::EXPAND_ZONE, VegetableHill, ""}, {});
    Play(R"(until ZoneOpen_ready
            tap ZoneOpen_ready/Gold
            until ZoneOpen_result
            tap ZoneOpen_result/Confirm
            until Room_Hud_Menu)");
    ExpectIn(Villa, FieldType::Velmora, eVtUIMode::Room);
    EXPECT_TRUE(Home().IsCheckZoneOpen(VegetableHill));

    QuestActions::OpenPlace({Ref_StepType::EXPAND_ZONE, AtticZone, ""}, {});
    Play("until MainField_Visit_Ask\ntap MainField_Visit_Ask/Ok");
    Finish();
    ExpectAtHome();
    // The trip home doesn't continue the step. The player has to press the button again, and now
    // the room's purchase window opens.
    QuestActions::OpenPlace({Ref_StepType::EXPAND_ZONE, AtticZone, ""}, {});
    Play("until Buy_Room_Main/Buy\nback\ncompare");
}

TEST_F(FieldTrip, AStoryLeadsToACarBeforeItLeadsToTheVilla) {
    constexpr int32_t OtherCar = 4302, Terrace = 41;
    ChangePlayer([&](RequestContext& context) {
        // Takes away the cars in the places where the step could find one: on the field, in the
        // garage and in the inventory.
        std::erase_if(context.player.fields->velmoraFieldObjects,
                      [](const UserFieldObject& object) { return object.itemId == Car; });
        context.player.info->gameData->garageObjectId = 0;
        context.player.info->stackItemInventory.Remove(OtherCar);
    });
    Start();
    QuestActions::OpenPlace({Ref_StepType::EXPAND_ZONE, Terrace, ""}, {});
    Play(R"(until Shop_Main
            tap text:"통통 자동차"
            tap invenroty_popup_info/Buy
            until !invenroty_popup_info
            tap Shop_Main/Close
            until !Shop_Main)");
    // The same step now finds a car that is bought but not parked, so it leads to the sign, and
    // the sign opens the garage.
    QuestActions::OpenPlace({Ref_StepType::EXPAND_ZONE, Terrace, ""}, {});
    Play("wait 1\ntap item:8008\nuntil Garage_Main/GarageSlot");
}

TEST_F(FieldTrip, AFieldThatCantBeShownLeadsBackHome) {
    Start();
    AllowError("9999");
    const auto nowhere = std::make_shared<CDField>();
    nowhere->Field_ID = 9999;
    // Starts from the destination for an own field and overwrites its type and mode, so the change
    // fails while it is heading for a room. It has to end at home, with the home's own mode.
    VtFieldChange::Destination destination = VtFieldChange::ToOwnField(nowhere);
    destination.type = FieldType::Room;
    destination.mode = eVtUIMode::SubRoom_Edit_Menu;
    VtFieldChange::Begin("test")->Load(eVtLoadingOption::MainLoadingWindow, std::move(destination));
    Finish();
    ExpectAtHome();
}
