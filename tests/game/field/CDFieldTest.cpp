/*
 * Fills a field model from server records, changes it through change sets, opened zones, skins and
 * eaters, and reads it back through its lists, indexes and point sums. The FieldModel tests share
 * a list of open zones and one field, and Fill must run before objects can be looked up. Tests
 * name objects by the unique key of their record, while the links between objects and the ignore
 * lists use client keys. The last test needs no field and checks the geometry of walls.
 */
#include "game/edit/CDRoomInfo.h"
#include "game/edit/CDSkinItem.h"
#include "game/farm/CDFarm.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/field/HomeTables.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/player/NewPlayer.h"
#include "game/social/profile/CDProfileImageSlot.h"
#include "generated/net/dbhome.h"
#include "generated/net/localhome.h"
#include "generated/net/packets.h"

namespace {

using namespace home;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;
using Changes = ModifiedInfo<int64_t, UserFieldObject>;
using enum Type_ItemPlaceSkinType;

class FieldModel : public ModelTest {
protected:
    void SetUp() override {
        ModelTest::SetUp();
        Open(Tables);
    }
    // Makes `field` a home field in which `zones` are open. With `visited`, the home is a friend's.
    void Fill(const List<UserFieldObject>& objects, bool visited = false) {
        field.SetByDB(FieldRecord(1, HomeField), zones, objects, visited);
    }
    CDFieldObject& Object(int64_t key) { return *field.GetFieldObjectByFieldObjectUniqueKey(key); }
    // Returns the unique key of the object on which the object `key` stands, or 0.
    int64_t BaseOf(int64_t key) {
        const auto parent = field.GetFieldObjectByClientKey(Object(key).Parent_ClientKey);
        return parent ? parent->FieldObject_UniqueKey() : 0;
    }
    std::array<int32_t, 3> Points(const List<int64_t>& ignore = {}) {
        std::array<int32_t, 3> sums{};
        field.CalculateDecoPoint(sums[0], sums[1], sums[2], ignore);
        return sums;
    }
    static int64_t ServerMsIn(std::chrono::seconds wait) {
        return (VtNetworkState::PacketRecvServerTime + wait).ToUnixMilliseconds();
    }

    // The first number is the zone's key and the third its id: key 1 has id 11, key 2 has id 12.
    // Fill passes this list on, so a test that needs other zones changes it before the call.
    List<UserZone> zones{ZoneRecord(1, 1, 11, 1), ZoneRecord(2, 1, 12, 2)};
    CDField field;
};

TEST_F(FieldModel, TakesTheObjectsOfItsOwnZonesInTheirOrder) {
    const List<UserFieldObject> records{
        ObjectRecord(1, Table, 2),   ObjectRecord(2, Table, 1), ObjectRecord(3, Table, 0), ObjectRecord(4, Table, 9),
        ObjectRecord(5, Unknown, 1), ObjectRecord(6, Bush, 1),  ObjectRecord(2, Vase, 2)};
    Fill(records);
    // The order follows the zones, not the records: 3 in zone 0, then 2 and 6 in zone 1, then 1 in
    // zone 2. Object 4 lies in zone 9, object 5 has an unknown item, and the second record with
    // key 2 is ignored.
    EXPECT_THAT(KeysOf(field.FieldObjectList()), ElementsAre(3, 2, 6, 1));
    EXPECT_TRUE(Object(6).HasStatus(CDFieldObject::eStatus::CollectFarm_Need_PosSetting));
    EXPECT_FALSE(field.IsLockZoneID(12));
    EXPECT_TRUE(field.IsLockZoneID(13));
    // A closed zone of this field has the key 0, while an id that belongs to another field gives
    // -1.
    EXPECT_EQ(field.GetZoneUniqueKeyByID(13), 0);
    EXPECT_EQ(field.GetZoneUniqueKeyByID(21), -1);

    Fill(records, true);
    EXPECT_THAT(KeysOf(field.FieldObjectList()), ElementsAre(3, 2, 1));

    // Object 3 has the zoneSeq 0, which is the key of all closed zones. So the list contains object 3 until all of the
    // room's zones are open.
    CDRoomInfo room;
    room.SetByDB(FieldRecord(5, HomeRoom), {});
    field.SetByDB(room, List<UserZone>{ZoneRecord(9, 5, 21, 1)}, records);
    EXPECT_THAT(KeysOf(field.FieldObjectList()), ElementsAre(4, 3));
    field.SetByDB(room, List<UserZone>{ZoneRecord(9, 5, 21, 1), ZoneRecord(8, 5, 22, 2)}, records);
    EXPECT_THAT(KeysOf(field.FieldObjectList()), ElementsAre(4));
}

TEST_F(FieldModel, LinksParentsButNotInCircles) {
    Fill({ObjectRecord(1, Vase, 1, 2), ObjectRecord(2, Table, 1), ObjectRecord(3, Table, 1, 3),
          ObjectRecord(4, Table, 1, 5), ObjectRecord(5, Table, 1, 6), ObjectRecord(6, Table, 1, 4),
          ObjectRecord(7, Vase, 1, 77)});
    // The links of 4, 5 and 6 would form a circle, so the last one, from 6 to 4, is not made.
    // Object 3 names itself and object 7 a missing parent, and both stay without a base.
    EXPECT_THAT((std::array{BaseOf(1), BaseOf(3), BaseOf(4), BaseOf(5), BaseOf(6), BaseOf(7)}),
                ElementsAre(2, 0, 5, 6, 0, 0));
    EXPECT_EQ(Object(6).Parent_UniqueKey, 4);
    EXPECT_THAT(KeysOf(field.GetChildFieldObject(Object(2))), ElementsAre(1));

    const Changes changes{.removed = {2}};
    field.SetByModifiedInfo(&changes, eModifiedOption::None);
    EXPECT_EQ(Object(1).Parent_ClientKey, 0);
}

TEST_F(FieldModel, AppliesChangesAndKeepsItsIndexesTrue) {
    UserFieldObject dish = ObjectRecord(3, Dish, 1);
    dish.remainedCount = 2;
    Fill({ObjectRecord(1, Oven, 1), ObjectRecord(2, Table, 1), dish});
    EXPECT_EQ(field.ObjectsOfItem(Oven).size(), 1u);
    const int64_t clientKey = Object(1).FieldObject_ClientKey;

    dish.remainedCount = 5;
    // Object 9 lies in a zone that is not open, and 8 and 66 are not in the field, so this
    // addition, this update and this removal are passed over.
    const Changes changes{.added = {{4, ObjectRecord(4, Oven, 2)}, {9, ObjectRecord(9, Oven, 9)}},
                          .updated = {{1, ObjectRecord(1, BetterOven, 1)}, {3, dish}, {8, ObjectRecord(8, Vase, 1)}},
                          .removed = {2, 66}};
    // With this option dish 3 keeps its 2 servings, although the record says 5.
    field.SetByModifiedInfo(&changes, eModifiedOption::IgnoreFoodRemainCount);
    EXPECT_THAT(KeysOf(field.FieldObjectList()), ElementsAre(1, 3, 4));
    EXPECT_EQ(Object(1).FieldObject_ClientKey, clientKey);
    EXPECT_EQ(Object(3).RemainCount, 2);
    EXPECT_THAT(KeysOf(field.ObjectsOfItem(Oven)), ElementsAre(4));
    EXPECT_THAT(KeysOf(field.ObjectsOfGroup(4)), ElementsAre(1, 4));
    EXPECT_THAT(field.GetFieldObjectsByItemId(Table), IsEmpty());

    // Unsaved objects share the key 0. A search for this key finds the first of these objects.
    const auto first = field.AddFieldObject(Dish, clientKey, true, 1, 2);
    const auto second = field.AddFieldObject(Plot, 12345, false, 3, 4);
    EXPECT_THAT((std::array{first->RemainCount, second->RemainCount}), ElementsAre(5, 3));
    // The first object stands on the oven with the given client key. The key 12345 belongs to no
    // object, so the second gets no parent.
    EXPECT_THAT((std::array{first->Parent_UniqueKey, second->Parent_ClientKey}), ElementsAre(1, 0));
    EXPECT_EQ(field.GetFieldObjectByFieldObjectUniqueKey(0), first);
    field.RemoveFieldObject(first.get());
    EXPECT_EQ(field.GetFieldObjectByFieldObjectUniqueKey(0), second);
    second->SetFieldObject_UniqueKey(50);
    EXPECT_EQ(field.GetFieldObjectByFieldObjectUniqueKey(50), second);
    EXPECT_FALSE(field.IsHaveFieldObjectByFieldObjectUniqueKey(0));
    EXPECT_THAT(KeysOf(field.ObjectsOfItem(Dish)), ElementsAre(3));
}

TEST_F(FieldModel, FollowsTheDeveloperModesRecords) {
    const auto local = [](int64_t key, int32_t itemId) {
        VtDBFieldObject object;
        object.FieldObject_UniqueKey = key;
        object.Item_ID = itemId;
        object.baseTileCoord_X = 6;
        return object;
    };
    VtDBField record;
    record.Field_ID = HomeField;
    record.FieldObjectDic = {{1, local(1, Dish)}, {2, local(2, Unknown)}};
    record.FieldObjectDic[1].EaterList.emplace_back().UserID = "ann";
    record.CollectFarmDic[3].CollectFarm_UniqueKey = 3;
    record.CollectFarmDic[3].Item_ID = Bush;
    VtDBZone& zone = record.ZoneDic[4];
    zone.Zone_UniqueKey = zone.Skin_Floor->Zone_UniqueKey = 4;
    zone.Zone_GroupID = 1;
    zone.Skin_Floor->Item_ID = Floor;
    field.SetByDB(record);
    EXPECT_THAT(KeysOf(field.FieldObjectList()), ElementsAre(1, 3));
    EXPECT_EQ(Object(1).GetBaseTileCoord(), (TileCoord{6, 0}));
    EXPECT_EQ(Object(1).EatingUserSlotList.at(0)->PlayerID(), "ann");
    EXPECT_EQ(Points()[0], 1000);

    VtPacketFieldModifiedInfo changes;
    changes.UpdateFieldObjectDic = {{5, local(5, Table)}};
    changes.RemoveCollectFarmList = {3};
    changes.RemoveZoneSkinItemList = {*zone.Skin_Floor};
    // One packet is applied in two steps, first its objects and then its skins. The 1000 points of
    // Floor go and the 7 of Table come.
    field.SetByModifiedInfo(&changes);
    field.SetByZoneSkinModifiedInfo(&changes);
    EXPECT_THAT(KeysOf(field.FieldObjectList()), ElementsAre(1, 5));
    EXPECT_EQ(Points()[0], 7);

    RES_OPEN_ZONE opened;
    opened.UnLockedFieldObjects = {local(6, Vase)};
    // The field has no zone 77, so the answer is ignored together with its objects until it names
    // zone 12.
    opened.Zone_ID = 77;
    field.UpdateByOpenZone(opened);
    EXPECT_FALSE(field.IsHaveFieldObjectByFieldObjectUniqueKey(6));
    opened.Zone_ID = 12;
    field.UpdateByOpenZone(opened);
    EXPECT_TRUE(field.IsHaveFieldObjectByFieldObjectUniqueKey(6));
    EXPECT_FALSE(field.IsLockZoneID(12));
}

TEST_F(FieldModel, SumsDecorationPointsAndTiles) {
    Fill({ObjectRecord(1, 200'000'000 + Table, 1), ObjectRecord(2, Vase, 1), ObjectRecord(3, Weeds, 1),
          ObjectRecord(4, Bush, 1), ObjectRecord(5, Vase, 1)});
    Object(5).LockedZone_ID = 13;
    // The table with the raised item id gives 7 + 1 and the first vase 20. The weeds count as -3
    // in the second sum, the bush gives nothing, and the vase in the closed zone 13 is left out.
    // Ignoring the first vase then turns 28 into 8.
    EXPECT_THAT(Points(), ElementsAre(7 + 1 + 20, -3, 0));
    EXPECT_THAT(Points({Object(2).FieldObject_ClientKey}), ElementsAre(8, -3, 0));

    Object(1).SetIsWrongPosition(true);
    // A wrongly placed object counts in the third sum, but not one whose start zone is in the
    // parking group, so only the table's 7 appear, without its extra point.
    Object(2).startZone_GroupID = CDParkingObject::Get()->ParkingZone_GroupID;
    Object(2).SetIsWrongPosition(true);
    EXPECT_EQ(Points()[2], 7);

    int32_t filled = 1, total = 0;
    field.CalculateDecoPenalty(filled, total);
    EXPECT_THAT((std::array{filled, total}), ElementsAre(1 + 4 + 1 + 1, 150));
}

TEST_F(FieldModel, ScoresExactlyTheSkinsThatLieInItsZones) {
    // Two different pairs of zone and floor share one key here, so a field that relied on the key
    // alone would lose one of the skins. Both must count: 2000 for OtherFloor and 1000 for Floor.
    ASSERT_EQ(CDField::GetSkinItemKey(3, OtherFloor), CDField::GetSkinItemKey(10003, Floor));
    zones = {ZoneRecord(3, 1, 11, 1, OtherFloor), ZoneRecord(10003, 1, 12, 2, Floor)};
    Fill({});
    EXPECT_EQ(Points()[0], 3000);

    // The item table says where a skin goes. The wallpaper goes to the wall, although the record says FLOORSKIN.
    EXPECT_TRUE(field.AddSkinItem(ZoneSkinInfo{3, FLOORSKIN, Wallpaper}));
    EXPECT_TRUE(field.AddSkinItem(ZoneSkinInfo{3, FLOORSKIN, Floor}));
    EXPECT_FALSE(field.AddSkinItem(ZoneSkinInfo{4, FLOORSKIN, Floor}));
    // In zone 3 Floor has replaced OtherFloor and Wallpaper adds 4000. With Floor in zone 10003
    // that makes 1000 + 4000 + 1000. The item id 0 then takes the floor out of zone 10003.
    EXPECT_EQ(Points()[0], 6000);
    EXPECT_TRUE(field.AddSkinItem(ZoneSkinInfo{10003, FLOORSKIN, 0}));
    CDField::Skin wall;
    ASSERT_TRUE(field.GetSkinItem(3, CEILINGSKIN, wall));
    EXPECT_EQ(Points({wall->Item_ClientKey})[0], 1000);
    EXPECT_TRUE(field.RemoveSkinItem(wall.get()));
    EXPECT_EQ(Points()[0], 1000);

    zones = {ZoneRecord(3, 1, 11, 1)};
    Fill({});
    EXPECT_EQ(Points()[0], 0);
    // In a friend's home a skin is laid in the zone but gives no points.
    Show(FieldType::FriendHome);
    EXPECT_TRUE(field.AddSkinItem(ZoneSkinInfo{3, FLOORSKIN, Floor}));
    EXPECT_EQ(field.GetZone(11)->Skin_Floor->Item_ID, Floor);
    EXPECT_EQ(Points()[0], 0);
}

TEST_F(FieldModel, CountsServingsByTheEaters) {
    const auto ate = [](int64_t dish, const char* eater, const char* nickname) {
        UserFoodTableEx record;
        record.userFieldObjectId = dish;
        record.eaterId = eater;
        record.eaterNickName = nickname;
        return record;
    };
    Fill({ObjectRecord(1, Dish, 1), ObjectRecord(2, Dish, 1)});
    // A dish of 5 servings with one eater has 4 left, which agrees with the number given here. For
    // object 2 the number 1 disagrees, so the count by eaters wins and the mismatch is reported.
    Object(1).SetFoodInfo("old", "Old", "", 4);
    EXPECT_THAT(crashReports, IsEmpty());
    Object(2).SetFoodInfo("bob", "Bob", "", 1);
    EXPECT_EQ(Object(2).RemainCount, 4);
    EXPECT_THAT(crashReports, ElementsAre(testing::HasSubstr("remainCount miss Matching")));

    List<UserFoodTableEx> records{ate(1, "npc.3", "Mo"), ate(9, "ann", "Ann"), ate(1, "gone", "")};
    // The records replace the eaters of dish 1, so "old" is gone and 5 - 2 = 3 servings remain.
    // Records that found their dish are taken out of the list, which leaves the one for the
    // missing object 9.
    EXPECT_THAT(KeysOf(field.SetFoodInfo(records, false)), ElementsAre(1));
    EXPECT_EQ(records.size(), 1u);
    EXPECT_EQ(Object(1).RemainCount, 3);
    EXPECT_TRUE(Object(1).EatingUserSlotList.at(0)->IsNpc());
    EXPECT_TRUE(Object(1).EatingUserSlotList.at(1)->IsInvalidUser());
    EXPECT_EQ(Object(2).EatingUserSlotList.size(), 1u);
    field.SetFoodInfo(records, true);
    EXPECT_THAT(Object(2).EatingUserSlotList, IsEmpty());
}

TEST_F(FieldModel, DerivesTheUpgradeState) {
    using enum eFieldObjectState;
    NewPlayer();
    // The state number counts only together with the item: state 1 means an upgrade for Oven, but
    // None for Table and UpgradeMax for LoneOven. Selling is barred just while an upgrade runs or
    // waits to be finished.
    const struct {
        int32_t item, state;
        std::chrono::seconds left;
        eFieldObjectState expected;
        bool canSell;
    } cases[] = {
        {Oven, 1, 60s, UpgradeProgress, false}, {Oven, 1, -1s, UpgradeFinish, false}, {Table, 1, 60s, None, true},
        {LoneOven, 1, 60s, UpgradeMax, true},   {Oven, 0, 0s, UpgradeReady, true},    {BetterOven, 0, 0s, None, true}};
    for (const auto& c : cases) {
        UserFieldObject record = ObjectRecord(1, c.item, 1);
        record.state = c.state;
        record.upgradeTime = ServerMsIn(c.left);
        Fill({record});
        EXPECT_EQ(Object(1).UpgradeState(), c.expected) << c.item;
        EXPECT_EQ(Object(1).IsSell(), c.canSell) << c.item;
        if (c.state) EXPECT_EQ(Object(1).UpgradeTime, VtTimeSystem::UtcNow() + c.left);
    }

    Object(1).SetUpgradeEndTime(2);
    EXPECT_FALSE(Object(1).CheckFinishUpgrade());
    Engine::Frame(2);
    EXPECT_TRUE(Object(1).CheckFinishUpgrade());
    EXPECT_FALSE(Object(1).CheckFinishUpgrade());
}

TEST_F(FieldModel, GrowsACropFromItsRecord) {
    Show(FieldType::Velmora);
    UserFieldObject plot = ObjectRecord(1, Plot, 1);
    plot.farmingDataId = 500;
    plot.harvestTime = ServerMsIn(70s);
    plot.buffedFarmAmount = 2;
    Fill({plot});
    const auto farm = Object(1).CurrentFarm();
    EXPECT_EQ(farm->BaseItemDic[70], 11);
    EXPECT_EQ(farm->CurrentStatus(), CDFarm::eStatus::Produce1);
    EXPECT_TRUE(Object(1).IsKeep());
    // 70 seconds are left at first, then 50, then none, which leads through Produce1, Produce2 and
    // Complete. The timers are run after each step of the clock, so that the status can follow it.
    for (const auto& [seconds, status] :
         {std::pair(20.0f, CDFarm::eStatus::Produce2), {50.0f, CDFarm::eStatus::Complete}}) {
        Engine::Frame(seconds);
        CDTimer::UpdateTimers();
        EXPECT_EQ(farm->CurrentStatus(), status);
    }
    EXPECT_FALSE(Object(1).IsKeep());

    UserFarmData reserved = plot;
    for (int64_t regTime : {5, 6, 5}) {
        reserved.regTime = regTime;
        Object(1).SetReservedFarmDataToCDFarm(reserved);
    }
    // The second reservation with regTime 5 does not add an entry, so there are two reservations
    // and the crop that is growing.
    EXPECT_EQ(Object(1).GetAllFarmingData().size(), 3u);
    Object(1).RemoveReservedFarmByRegTime(5);
    EXPECT_EQ(Object(1).ReservedFarmDataList.at(0)->ServerRecord()->regTime, 6);

    UserFieldObjectEx saved;
    Object(1).Clone()->ApplyToVO(saved);
    EXPECT_EQ(saved.clientKey, Object(1).FieldObject_ClientKey);
    EXPECT_EQ(saved.fieldObject->harvestTime, plot.harvestTime);
}

TEST_F(FieldModel, ACopyOfAnObjectSharesNothingAndThePasswordStaysSecret) {
    UserFieldObject record = ObjectRecord(1, Dish, 1);
    record.isSetPassword = true;
    record.password = {1, 2, 3, 4};
    Fill({record});
    Object(1).SetFoodInfo("ann", "Ann", "", 4);
    int timesChanged = 0;
    Object(1).OnStatusChanged = [&](CDFieldObject::eStatus, CDFieldObject::eStatus) { ++timesChanged; };

    const auto copy = Object(1).Clone();
    EXPECT_FALSE(copy->IsModifed(Object(1)));
    copy->FoodPassword[1] = 9;
    EXPECT_TRUE(copy->IsModifed(Object(1)));
    copy->EatingUserSlotList.at(0)->SetPlayerNickName("Bob");
    EXPECT_EQ(Object(1).EatingUserSlotList.at(0)->PlayerNickName(), "Ann");
    copy->SetIsWrongPosition(true);
    EXPECT_EQ(timesChanged, 0);
    // Taking over the copy's data keeps the object's own handler: the two calls together report
    // one change.
    Object(1).SetByOther(*copy);
    Object(1).SetIsWrongPosition(true);
    EXPECT_EQ(timesChanged, 1);
    EXPECT_FALSE(copy->IsModifed(Object(1)));

    // The members listed for the type must not name the password, even though the object has the
    // field FoodPassword.
    for (const Member& member : CDFieldObject::type.members)
        EXPECT_THAT(member.name, Not(testing::HasSubstr("Password")));
}

TEST_F(FieldModel, AWorkingCopyLeavesTheFieldAlone) {
    struct WorkingCopy : CDField {
        using CDField::CopyFrom;
    } copy;
    zones[0].floorSkinItemId = Floor;
    Fill({ObjectRecord(1, Table, 1)});
    copy.CopyFrom(field);
    copy.GetFieldObjectByClientKey(Object(1).FieldObject_ClientKey)->SetItem_ID(Vase);
    copy.AddSkinItem(ZoneSkinInfo{1, FLOORSKIN, OtherFloor});
    EXPECT_THAT(KeysOf(copy.ObjectsOfItem(Vase)), ElementsAre(1));
    EXPECT_EQ(copy.SkinObjectDic.size(), 1u);
    // Floor's 1000 and Table's 7 show that neither the Vase nor OtherFloor reached the original.
    EXPECT_EQ(Points()[0], 1007);
}

TEST(TileCoords, TellTheDirectionOfAWall) {
    using enum TileCoord::eWallKind;
    // From (0, 0) to (2, 5) the shorter side is 2, so mid0 lies 2 diagonal steps from the lower
    // corner, at (2, 2), and mid1 lies 2 steps back from the upper corner, at (0, 3). In these
    // cases a longer y side gives Right, a longer x side gives Left, and equal sides give Right
    // or, on the falling diagonal, None.
    const struct {
        TileCoord start, end, mid0, mid1;
        TileCoord::eWallKind kind;
    } cases[] = {{{0, 0}, {2, 5}, {2, 2}, {0, 3}, Right},
                 {{5, 2}, {0, 0}, {2, 2}, {3, 0}, Left},
                 {{0, 0}, {3, 3}, {3, 3}, {0, 0}, Right},
                 {{0, 5}, {5, 0}, {5, 5}, {0, 0}, None}};
    for (const auto& c : cases) {
        TileCoord mid0, mid1;
        EXPECT_EQ(TileCoord::GetWallKind(c.start, c.end, mid0, mid1), c.kind) << c.end.ToString();
        EXPECT_EQ(std::pair(mid0, mid1), std::pair(c.mid0, c.mid1)) << c.end.ToString();
    }
}

}  // namespace
