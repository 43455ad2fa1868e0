/*
 * Checks the model of a player's home: which fields are loaded, which one is current, and how
 * replies from the server change zones, objects and points. A test usually adjusts the records in
 * data, calls Load to hand them to CDHome, and then applies replies and reads the result through
 * lookups by key, id or item. Many records share numbers on purpose, because the player's fields,
 * the guild hall and the square each have keys of their own. The home also invents a mailbox and
 * its zone, which has to give way when the server uses the same keys.
 */
#include "game/edit/CDRoomInfo.h"
#include "game/edit/CDSkinItem.h"
#include "game/field/HomeTables.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/player/CDHome.h"
#include "generated/net/dbhome.h"
#include "generated/net/guild.h"
#include "generated/net/localhome.h"
#include "generated/net/packets.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"

namespace {

using namespace home;
using testing::ElementsAre;
using testing::IsEmpty;
using Changes = ModifiedInfo<int64_t, UserFieldObject>;

// Kept apart from Tables so that a test can also open the tables without this row.
const std::string ParkingZone = "INSERT INTO ZoneList (ZoneId, FieldId, ZoneGroupId) VALUES (35, 1, 35);";

class HomeModel : public ModelTest {
protected:
    // The villa's fieldSeq equals the guild hall's fieldId. CDHome must not confuse the villa with the guild hall.
    void SetUp() override {
        ModelTest::SetUp();
        Open(Tables + ParkingZone);
        // Fields 7 and GuildHall are main fields, and the other three are rooms. The third
        // argument is the decoration value on record, which stands in for a room's objects as long
        // as they aren't loaded.
        data.fields = {FieldRecord(7, HomeField), FieldRecord(GuildHall, VillaField), FieldRecord(8, HomeRoom, 100),
                       FieldRecord(9, HomeRoom, 200), FieldRecord(10, VillaRoom, 400)};
        data.zones = {ZoneRecord(1, 7, 11, 1), ZoneRecord(2, 7, 12, 2), ZoneRecord(3, GuildHall, 51, 1),
                      ZoneRecord(4, 8, 21, 1)};
        // Objects 1 and 2 stand in zone 1 of the home, objects 3 and 4 in zone 3 of the villa. No
        // object is given for the room, as its objects arrive with a visit.
        data.velmoraFieldObjects = {ObjectRecord(1, Table, 1), ObjectRecord(2, Mine, 1), ObjectRecord(3, Vase, 3),
                                    ObjectRecord(4, BetterOven, 3)};
    }
    void Load(int32_t mainKey = 7) { home.SetByDB(data, {}, false, mainKey); }
    // Needs Load first, because the field that is found is dereferenced. It is the HomeField even
    // when the player's main field is the villa.
    CDField& Main() { return *home.GetFieldByFieldID(HomeField); }
    // Enters room 8, whose single zone has key 4, so the objects passed in should name zone 4.
    void VisitRoom(const List<UserFieldObject>& objects) {
        GetFieldObjectListRes res;
        res.fieldSeq = 8;
        res.userZones = {data.zones[3]};
        res.fieldObjects = objects;
        home.SettingRoomField(res);
    }
    // A reply about the guild hall. Its zone has the same key as the player's first zone.
    template <class Reply>
    static Reply GuildReply() {
        Reply res;
        res.guildFieldList = {{.fieldId = GuildHall}};
        res.guildZoneList = {{.zoneSeq = 1, .zoneGroupId = 1}};
        return res;
    }
    void EnterGuild() {
        auto res = GuildReply<EnterGuildLoungeRes>();
        // The weeds have key 1 in zone 1, exactly like the player's table, so a lookup that mixes
        // up the two owners shows at once.
        res.guildFieldObjectMap = {{1, ObjectRecord<GuildFieldObject>(1, Weeds, 1)}};
        home.SetByGuildDB(res);
    }
    // Returns the positive part of the sum alone. The other two outputs are required by the calls
    // but dropped.
    int32_t Points(bool currentOnly, const List<int32_t>& ignoredFields = {}) {
        int32_t plus = 0, minus = 0, wrong = 0;
        if (currentOnly)
            home.CalculateDecoPointCurrentField(plus, minus, wrong, ignoredFields);
        else
            home.CalculateDecoPoint(plus, minus, wrong, ignoredFields);
        return plus;
    }

    UserFieldData data;
    CDHome home;
};

TEST_F(HomeModel, LoadsMainFieldsAndTheSquareAndKnowsEveryRoom) {
    data.userFarmSlotDataMap = {{1, {1, 5, 6, 7}}};
    UserReservedFarmingData crop;
    crop.userFieldObjectId = 2;
    data.reservedFarmDataList = {{2, {crop}}};
    Load(GuildHall);
    // A main key of 0 keeps the main field chosen by the previous load, here the villa. In a home
    // that was never loaded it gives the HomeField.
    Load(0);

    // The home, the villa and the square. Rooms are known by their records and counted by
    // GetFieldHavCount, but have no field until they are visited.
    EXPECT_EQ(home.FieldCount(), 3);
    EXPECT_EQ(home.CurrentFieldID(), VillaField);
    EXPECT_EQ(home.CurrentRoominfo()->RoomName(), "villa");
    EXPECT_EQ(home.GetFieldHavCount(HomeRoom), 2);
    EXPECT_TRUE(home.HasRoom());
    EXPECT_FALSE(home.GetFieldByFieldID(HomeRoom));
    EXPECT_THAT(KeysOf(home.CurrentField()->FieldObjectList()), ElementsAre(3, 4));
    // GetZoneUniqueKey looks in the current field, the villa, and gives -1 for a zone of the home.
    // GetZone also finds zones of other fields.
    EXPECT_EQ(home.GetZoneUniqueKey(11), -1);
    EXPECT_EQ(home.GetZone(11)->Zone_UniqueKey, 1);
    EXPECT_TRUE(home.IsCheckZoneOpen(12));
    EXPECT_FALSE(home.IsCheckZoneOpen(13));

    const auto square = home.GetFieldByFieldID(SquareField)->FieldObjectList();
    ASSERT_EQ(square.size(), 2u);
    EXPECT_EQ(square[1]->Parent_ClientKey, square[0]->FieldObject_ClientKey);

    EXPECT_EQ(home.GetFieldObjectByFieldObjectUniqueKey(2)->ReservedFarmDataList.size(), 1u);
    EXPECT_EQ(home.GetUserFarmSlotDataById(1)->slotSize, 7);
    EXPECT_FALSE(home.GetUserFarmSlotDataById(3));
    // Object 2 has no slot record, yet it gets data with 2 slots, while the vase with key 3 gets
    // none.
    const auto slots = home.GetUserFarmSlotDataById(2);
    EXPECT_EQ(slots->slotSize, 2);
    const UserFarmSlotData bought{2, 4, 9, 3};
    home.SetUserFarmSlotData(&bought);
    // The pointer was taken before the purchase, so seeing 3 here proves that the data is updated
    // in place and that pointers held elsewhere stay current.
    EXPECT_EQ(slots->slotSize, 3);

    // Data without any fields must not wipe a home that is already loaded.
    home.SetByDB(UserFieldData(), {}, false, 7);
    EXPECT_EQ(home.FieldCount(), 3);
}

TEST_F(HomeModel, AddsTheZoneThatEveryHomeHasUnderAFreeKey) {
    const struct {
        bool hasRow;
        int32_t lastSeq, lastZoneId, expectedSeq;
    } cases[] = {{true, 20, 13, 21}, {true, 5, 13, 16}, {true, 20, 35, 20}, {false, 20, 13, 16}, {false, 16, 13, 17}};
    // With the table row, the invented key is one above the highest in use but at least 16: 20
    // gives 21, and 5 gives 16. Without the row it is the first free key from 16 on, so 20 leaves
    // 16 free, and a taken 16 gives 17. Where the server itself sends zone 35, its key 20 is used.
    for (const auto& c : cases) {
        Open(Tables + (c.hasRow ? ParkingZone : ""));
        // Drops the zone that the previous case has appended.
        data.zones.resize(4);
        data.zones.push_back(ZoneRecord(c.lastSeq, 7, c.lastZoneId, c.lastZoneId == 35 ? 35 : 3));
        Load();
        const auto mailboxes = Main().GetFieldObjectsByItemId(Mailbox);
        ASSERT_EQ(mailboxes.size(), 1u) << c.lastSeq;
        EXPECT_EQ(mailboxes[0]->Zone_UniqueKey, c.expectedSeq) << c.lastSeq;
        EXPECT_EQ(mailboxes[0]->GetBaseTileCoord(), (TileCoord{1, 42}));
        // The zone counts as invented in each case except the one where the records already
        // contain zone 35.
        EXPECT_EQ(Main().GetZoneByUniqueKey(c.expectedSeq)->IsInvented, c.lastZoneId != 35);
    }
}

TEST_F(HomeModel, InventedKeysNeitherClashNorReachTheServer) {
    data.velmoraFieldObjects.push_back(ObjectRecord(1234, Table, 1));
    Load();
    const auto mailbox = Main().GetFieldObjectsByItemId(Mailbox).at(0);
    // The mailbox normally gets 1234. That key is taken by the table here, so it moves on to 1235.
    EXPECT_EQ(mailbox->FieldObject_UniqueKey(), 1235);
    const auto vase = Main().AddFieldObject(Vase, mailbox->FieldObject_ClientKey, false, 0, 0);
    UserFieldObject sentMailbox, sentVase;
    mailbox->ApplyToVO(sentMailbox);
    vase->ApplyToVO(sentVase);
    // Invented keys are sent as 0: the mailbox's own id, its zone, and the parent of a vase that
    // stands on it.
    EXPECT_THAT((std::array<int64_t, 3>{sentMailbox.id, sentMailbox.zoneSeq, sentVase.parentId}), testing::Each(0));

    // The client has invented keys for the mailbox and its zone. Now the server sends other objects with these keys.
    OpenZoneRes opened;
    opened.zone = ZoneRecord(16, 7, 13, 3);
    opened.fieldObjects = Changes{.added = {{1235, ObjectRecord(1235, Weeds, 16)}}};
    home.UpdateByOpenZone(opened);
    // The server's zone and object now own keys 16 and 1235. The invented zone has moved to
    // another key and the mailbox has followed it. The vase keeps its place because it is tied to
    // the mailbox by client key, which doesn't change.
    EXPECT_EQ(home.GetZoneByUniqueKey(16)->Zone_ID, 13);
    EXPECT_EQ(home.GetZoneByUniqueKey(mailbox->Zone_UniqueKey)->Zone_ID, 35);
    EXPECT_EQ(home.GetFieldObjectByFieldObjectUniqueKey(1235)->Item_ID(), Weeds);
    EXPECT_EQ(vase->Parent_ClientKey, mailbox->FieldObject_ClientKey);
}

TEST_F(HomeModel, RepairsTheZonesOfObjectsAndReportsOnce) {
    UserFieldObject preset = ObjectRecord(5, Vase, 0);
    preset.posX = 4;
    preset.posY = 5;
    data.velmoraFieldObjects = {preset, ObjectRecord(6, Vase, 0), ObjectRecord(7, Table, 70),
                                ObjectRecord(8, Table, 80)};
    Load();
    std::vector<int32_t> zoneKeys;
    for (int64_t key : {5, 6, 7, 8})
        zoneKeys.push_back(Main().GetFieldObjectByFieldObjectUniqueKey(key)->Zone_UniqueKey);
    // Objects 5 and 6 both come without a zone. The position 4, 5 puts object 5 into zone 2, while
    // object 6 has no position that helps. Zones 70 and 80 don't exist, so their objects get 0 as
    // well.
    EXPECT_THAT(zoneKeys, ElementsAre(2, 0, 0, 0));
    // The list of known zones is logged once, ahead of the first bad object, and includes the
    // invented key 16. Each bad object adds a line of its own, but a single report is sent for all
    // of them.
    EXPECT_THAT(crashLog,
                ElementsAre("-- Has ZoneSeq List...!! 1, 2, 3, 4, 16, ",
                            "FieldObject Has invalid ZoneSeq...!! zoneSeq = 70, field uniqueKey = 7, itemId = 10",
                            testing::HasSubstr("zoneSeq = 80")));
    EXPECT_THAT(crashReports, ElementsAre("FieldObject Has invalid ZoneSeq...!!"));
}

TEST_F(HomeModel, TheCurrentFieldFollowsThePlayer) {
    Load(0);
    EXPECT_EQ(home.CurrentFieldID(), HomeField);

    GetFieldObjectListRes unknownRoom;
    unknownRoom.fieldSeq = 99;
    // No field has the key 99, so the reply is ignored and the player stays where they were.
    home.SettingRoomField(unknownRoom);
    EXPECT_FALSE(home.isInRoom());
    VisitRoom({ObjectRecord(9, Vase, 4)});
    const auto room = home.CurrentField();
    EXPECT_TRUE(home.isInRoom());
    EXPECT_EQ(home.GetFieldByUniqueKey(8), room);
    EXPECT_EQ(room->FieldObjectDic().size(), 1u);

    ChangeMainFieldIdRes moved;
    moved.mainFieldId = GuildHall;
    home.SettingMainField(moved);
    EXPECT_EQ(home.CurrentFieldID(), VillaField);
    // Moving to another main field leaves the room and empties it. The test's own pointer keeps
    // the field alive, so this can be checked.
    EXPECT_THAT(room->FieldObjectDic(), IsEmpty());

    home.SetCurrentFieldID(SquareField);
    EXPECT_TRUE(home.IsInCommonField());
    // An unknown id isn't refused: the current field becomes null until SettingCurrentField
    // returns the player to the main field, which is now the villa.
    home.SetCurrentFieldID(12345);
    EXPECT_FALSE(home.CurrentField());
    home.SettingCurrentField(Type_FieldType::Field, false);
    EXPECT_THAT(KeysOf(home.CurrentField()->FieldObjectList()), ElementsAre(3, 4));
}

TEST_F(HomeModel, KeepsTheKeysOfTheGuildAndTheSquareApartFromThePlayers) {
    Load();
    EnterGuild();
    EXPECT_EQ(home.CurrentFieldID(), HomeField);
    // The number GuildHall is the villa's unique key and also the guild hall's field id. A search
    // by unique key has to find the villa.
    EXPECT_EQ(home.GetFieldByUniqueKey(GuildHall)->Field_ID, VillaField);
    home.SetCurrentFieldID(GuildHall);
    EXPECT_FALSE(home.CurrentRoominfo());

    const Changes own{.added = {{6, ObjectRecord(6, Table, 1)}}, .removed = {1}};
    // The player's own changes arrive while they stand in the guild hall. Key 1 must be removed
    // from the home, not from the hall, where the weeds have the same key.
    home.SetByModifiedInfo(&own);
    EXPECT_THAT(KeysOf(home.CurrentField()->FieldObjectList()), ElementsAre(1));
    EXPECT_EQ(home.GetFieldByFieldID(SquareField)->FieldObjectDic().size(), 2u);
    EXPECT_THAT(KeysOf(Main().GetFieldObjectsByItemId(Table)), ElementsAre(6));

    GuildFieldEditRes edited;
    edited.fieldSeq = GuildHall;
    // Key 3 also belongs to the vase in the villa, which must not be replaced by the guild's oven.
    edited.fieldObjects.Make().added = {{3, ObjectRecord<GuildFieldObject>(3, Oven, 1)}};
    home.UpdateByFieldEdit(edited);
    EXPECT_THAT(KeysOf(home.CurrentField()->FieldObjectList()), ElementsAre(1, 3));
    EXPECT_THAT(KeysOf(home.GetFieldObjectsByItemGroupId(4)), ElementsAre(4));  // the player's own oven

    home.SetByGuildDB(GuildReply<DonateItemRes>());
    EXPECT_TRUE(home.isInAssociation());
    EXPECT_THAT(home.CurrentField()->FieldObjectDic(), IsEmpty());
    // The home, the villa, the square and the guild hall. The second guild reply has refilled the
    // hall, without objects, instead of adding another field.
    EXPECT_EQ(home.FieldCount(), 4);
}

TEST_F(HomeModel, SumsPointsByWhereThePlayerStands) {
    Load();
    // The home's objects give 7 and the villa's 20. The three rooms aren't loaded and count with
    // the values on record.
    EXPECT_EQ(Points(false), 7 + 20 + 100 + 200 + 400);
    // Ignoring a field id drops each field that has it, so both home rooms go along with the
    // villa, and the room of the villa remains.
    EXPECT_EQ(Points(false, {VillaField, HomeRoom}), 7 + 400);
    // The current field counts together with its own rooms. The villa and its room are left out.
    EXPECT_EQ(Points(true), 7 + 100 + 200);
    int32_t filled = 0, total = 0;
    home.CalculateDecoPenalty(filled, total);
    EXPECT_THAT((std::array{filled, total}), ElementsAre(5, 350));
    EXPECT_FALSE(home.IsCheckPlacementObject(4, 2));

    VisitRoom({ObjectRecord(9, Vase, 4)});
    // Inside a room, even the full sum covers that room alone: one vase worth 10. The upgrade to
    // level 2 doubles it.
    EXPECT_EQ(Points(false), 10);
    FieldUpgradeRes upgraded;
    upgraded.upgradedUserField = UserField{.fieldSeq = 8, .level = 2};
    home.UpdateByRoomUpgrade(upgraded);
    EXPECT_EQ(Points(false), 20);

    // The check that failed at home passes on the square, while asking for 3 instead of 2 still
    // fails.
    home.SetCurrentFieldID(SquareField);
    EXPECT_TRUE(home.IsCheckPlacementObject(4, 2));
    EXPECT_FALSE(home.IsCheckPlacementObject(4, 3));
}

TEST_F(HomeModel, AppliesEditsSwapsAndPurchases) {
    Load();
    FieldEditRes edited;
    edited.fieldSeq = 7;
    edited.fieldObjects = Changes{.removed = {2}};
    // The skin is addressed by the zone's unique key, 1, which is zone 11 in the lookup below.
    edited.changeSkin = {{1, Type_ItemPlaceSkinType::FLOORSKIN, Floor}};
    edited.userField = FieldRecord(7, HomeField, 55);
    home.UpdateByFieldEdit(edited);
    EXPECT_FALSE(Main().IsHaveFieldObjectByFieldObjectUniqueKey(2));
    EXPECT_EQ(home.GetZone(11)->Skin_Floor->Item_ID, Floor);
    EXPECT_EQ(home.CurrentRoominfo()->m_LimitedDeco, 55);

    VisitRoom({ObjectRecord(9, Vase, 4)});
    SwapZoneRes swapped;
    swapped.velmoraFieldSeq = 7;
    swapped.roomFieldSeq = 8;
    swapped.velmoraFieldZones = {{1, ZoneRecord(1, 7, 11, 1, OtherFloor)}};
    // Objects keep their keys when they change places. The vase is added here and removed from the
    // room, and the table goes the other way, so both lists have to be applied to the right field.
    swapped.velmoraFieldObjects = Changes{.added = {{9, ObjectRecord(9, Vase, 1)}}, .removed = {1}};
    swapped.roomFieldObjects = Changes{.added = {{1, ObjectRecord(1, Table, 4)}}, .removed = {9}};
    home.UpdateByRoomSwap(swapped);
    EXPECT_THAT(KeysOf(home.CurrentField()->FieldObjectList()), ElementsAre(1));
    EXPECT_EQ(home.GetZoneUniqueKey(21), 4);
    EXPECT_THAT(KeysOf(Main().FieldObjectList()), ElementsAre(1234, 9));
    EXPECT_EQ(Main().GetZone(11)->Skin_Floor->Item_ID, OtherFloor);
    // The reply lists just zone 1, but the invented zone of the home must stay open after the
    // swap.
    EXPECT_FALSE(Main().IsLockZoneID(35));

    BuyFieldRes bought;
    bought.field = FieldRecord(11, VillaField);
    bought.zones = {ZoneRecord(30, 11, 51, 1)};
    home.AddRoomInfo(bought);
    // The player now has two villas with the same field id, so the new one is looked up by its
    // unique key, 11.
    home.AddField(bought);
    EXPECT_EQ(home.GetFieldHavCount(VillaField), 2);
    EXPECT_EQ(home.GetFieldByUniqueKey(11)->GetZoneUniqueKeyByID(51), 30);
}

TEST_F(HomeModel, RepliesWithoutTheirPartsChangeNothing) {
    Load();
    // Fills in the target just for those reply types that have such a member. The replies then
    // name a field that exists, so what is tested is the missing contents and not an unknown
    // field.
    const auto aimed = []<class Reply>(Reply res) {
        if constexpr (requires { res.fieldSeq; }) res.fieldSeq = 7;
        if constexpr (requires { res.velmoraFieldSeq; }) res.velmoraFieldSeq = res.roomFieldSeq = 7;
        if constexpr (requires { res.Field_ID; }) res.Field_ID = HomeField;
        if constexpr (requires { res.FieldModifiedInfo; }) res.FieldModifiedInfo = nullptr;
        return res;
    };
    home.UpdateByFieldEdit(aimed(FieldEditRes()));
    home.UpdateByFieldEdit(aimed(GuildFieldEditRes()));
    home.UpdateByFieldEdit(aimed(RES_FIELD_EDIT()));
    home.UpdateByRoomSwap(aimed(SwapZoneRes()));
    home.UpdateByRoomSwap(RES_ROOM_SWAP());
    home.UpdateByRoomUpgrade(aimed(FieldUpgradeRes()));
    home.UpdateByOpenZone(aimed(OpenZoneRes()));
    home.UpdateByFarmingComplete(aimed(CompleteFarmingObjectRes()));
    home.UpdateByFarmingHarvest(aimed(RES_FARMING_HARVEST()));
    home.SettingRoomField(RES_ROOM_VISIT());
    home.SettingMainField(RES_FIELD_VISIT());
    home.AddField(BuyFieldRes());
    EXPECT_TRUE(home.SetFoodInfo({}, true).IsNone());
    // Still what Load has left: the table, the mine and the mailbox in the home, and three fields.
    EXPECT_THAT(KeysOf(home.CurrentField()->FieldObjectList()), ElementsAre(1, 2, 1234));
    EXPECT_EQ(home.FieldCount(), 3);
}

TEST_F(HomeModel, LoadsTheDeveloperModesRecord) {
    Load();
    VtDBHome record;
    record.FieldDic[2].Field_UniqueKey = record.RoomDic[2].Field_UniqueKey = 2;
    record.FieldDic[2].Field_ID = record.RoomDic[2].Field_ID = HomeField;
    record.RoomDic[2].RoomName = "mine";
    home.SetByDB(record, 0);
    // The record takes the place of the home loaded before, whose rooms don't linger: three fields
    // become two and HasRoom turns false. With a main key of 0, the record's field becomes the
    // current one.
    EXPECT_EQ(home.FieldCount(), 2);
    EXPECT_EQ(home.CurrentFieldUniqueKey(), 2);
    EXPECT_EQ(home.CurrentRoominfo()->RoomName(), "mine");
    EXPECT_FALSE(home.HasRoom());
}

}  // namespace
