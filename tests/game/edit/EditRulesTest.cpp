// Tests which furniture layouts the stand-in server accepts.
#include "game/edit/EditTest.h"
#include "game/RefusalOf.h"
#include "standin/game/people/GuildHall.h"

namespace {

// The requests are built by hand and not through the edit mode, so they can hold layouts that the
// game itself might not send.
class EditRulesTest : public EditTest {
protected:
    EditRulesTest() { Start(); }

    template <class REQ>
    Ref_CmdResult Ask(const REQ& req) {
        Player();
        return RefusalOf(game, req);
    }
    // Takes the first object of this item in the home. There must be one, since front() of an
    // empty list is undefined.
    static int64_t Id(int32_t itemId) { return Home().ObjectsOfItem(itemId).front()->FieldObject_UniqueKey(); }
    // Makes an entry for an object that isn't placed yet. The client key names it within the
    // request, and another new entry can stand on it by giving that key as its parent key.
    template <class Entry = UserFieldObjectEx>
    static Entry New(int32_t itemId, int64_t key = 1, int64_t parentKey = 0) {
        Entry entry;
        entry.clientKey = key;
        entry.clientParentKey = parentKey;
        entry.fieldObject.Make().itemId = itemId;
        return entry;
    }
    // Makes an entry for an object that the home already has. It is known by its id, so its client
    // key is 0.
    static UserFieldObjectEx Moved(int32_t itemId, int64_t parentId = 0, int32_t zoneSeq = 0) {
        UserFieldObjectEx entry = New(itemId, 0);
        entry.fieldObject->id = Id(itemId);
        entry.fieldObject->parentId = parentId;
        entry.fieldObject->zoneSeq = zoneSeq;
        return entry;
    }
    // Works on a copy and returns it, so the calls can be nested around New or `old`.
    static UserFieldObjectEx At(UserFieldObjectEx entry, int32_t x, int32_t y, bool isFlip = false) {
        entry.fieldObject->posX = x;
        entry.fieldObject->posY = y;
        entry.fieldObject->isFlip = isFlip;
        return entry;
    }
    // The kind is always a floor, so passing a wallpaper gives a request whose item doesn't match
    // its kind.
    static ZoneSkinInfo Floor(int32_t itemId) { return {CottageKey(), Type_ItemPlaceSkinType::FLOORSKIN, itemId}; }
};

TEST_F(EditRulesTest, ARefusedLayoutChangesNothing) {
    using namespace item;
    using enum Ref_CmdResult;
    using Req = FieldEditReq;
    // Each function spoils one thing in a request that would otherwise sell the plant. The lamp
    // can't go onto the plant because the same request sells it, and the two chairs that name each
    // other as parent have no bottom. One table is in stock, but two are asked for.
    const std::pair<std::function<void(Req&)>, Ref_CmdResult> cases[] = {
        {[](Req& req) { req.fieldSeq = 99; }, UNKNOWN_FIELD},
        {[](Req& req) { req.storeFieldObjectIds = {12345}; }, UNKNOWN_FIELD_OBJECT},
        {[](Req& req) { req.storeFieldObjectIds = {Id(Plant)}; }, UNKNOWN_FIELD_OBJECT},  // the request also sells it
        {[](Req& req) { req.storeFieldObjectIds = {Id(ParkingSign)}; }, INVALID_FIELD_OBJECT},
        {[](Req& req) { req.moveFieldObjects = {Moved(ParkingSign)}; }, INVALID_FIELD_OBJECT},
        {[](Req& req) { req.sellFieldObjectIds = {Id(Mailbox)}; }, INVALID_ITEM},
        {[](Req& req) { req.deployNewFieldObjects = {New(Bed)}; }, NOT_ENOUGH_ITEM},
        {[](Req& req) { req.deployNewFieldObjects = {New(Table, 1), New(Table, 2)}; }, NOT_ENOUGH_ITEM},
        {[](Req& req) { req.deployNewFieldObjects = {New(CheckedFloor)}; }, INVALID_ITEM},
        {[](Req& req) { req.deployNewFieldObjects = {New(Chair, 1), New(Chair, 1)}; }, NIMBO_INVALIDPARAMETER},
        {[](Req& req) { req.deployNewFieldObjects = {New(Chair, 1, 2), New(Chair, 2, 1)}; }, NIMBO_INVALIDPARAMETER},
        {[](Req& req) { req.moveFieldObjects = {Moved(Lamp, Id(Plant))}; }, UNKNOWN_FIELD_OBJECT},
        {[](Req& req) { req.moveFieldObjects = {Moved(Bed, 0, 99)}; }, INVALID_ZONE},
        {[](Req& req) { req.sellInventoryStackItems = {{Fence, 21}}; }, NOT_ENOUGH_ITEM},
        {[](Req& req) { req.sellInventoryStackItems = {{Fence, -1}}; }, NIMBO_INVALIDPARAMETER},
        {[](Req& req) { req.changeSkin = {Floor(StripedWall)}; }, INVALID_ITEM},
        {[](Req& req) { req.sellSkin = {Floor(CheckedFloor)}; }, INVALID_ITEM},
    };
    const State before = ServerState();
    for (const auto& [spoil, code] : cases) {
        FieldEditReq req;
        req.fieldSeq = Home().Field_UniqueKey;
        // A valid part that goes along with the mistake. If the server applied a request step by
        // step, the plant would be gone and the states would differ. A case may replace this list
        // with its own.
        req.sellFieldObjectIds = {Id(Plant)};
        spoil(req);
        EXPECT_EQ(Ask(req), code) << JsonMapper::ToJson(req);
        EXPECT_SAME(ServerState(), before);
    }
}

TEST_F(EditRulesTest, OnlyWhatIsNewOrMovedMustStandOnFreeTiles) {
    using namespace item;
    using enum Ref_CmdResult;
    constexpr int32_t rug = 4006, picture = 4221, cow = 2302, closedZone = 8;
    // Without its entry among the player's zones, this zone counts as closed.
    std::erase_if(Player().fields->zones, [](const UserZone& zone) { return zone.zoneId == closedZone; });
    for (const int32_t itemId : {cow, int32_t(Teapot)}) Player().info->stackItemInventory[itemId].count = 1;
    // The cottage's floor covers the tiles 16,30 to 25,39. The cottage's table reaches over the edge of the floor, and
    // the bed overlaps the table.
    const int32_t cottage = CottageKey();
    enum : int64_t { tableId = 1, bedId, lampId };
    // Used both for the objects that the server starts with and for the entries that move them.
    // The ids are fixed here because the test replaces the home's objects, so Moved can't look
    // them up.
    const auto old = [&](int64_t id, int32_t itemId, int32_t x, int32_t y, int64_t parentId = 0) {
        UserFieldObjectEx entry = At(New(itemId, 0), x, y);
        entry.fieldObject->id = id;
        entry.fieldObject->parentId = parentId;
        entry.fieldObject->zoneSeq = cottage;
        return entry;
    };
    // Puts an entry on top of a stored object. Its position then counts from that object's corner:
    // the lamp at 1,0 on the table at 25,35 stands on the tile 26,35.
    const auto on = [](UserFieldObjectEx entry, int64_t parentId) {
        entry.fieldObject->parentId = parentId;
        return entry;
    };
    // Objects are checked against the finished layout, so the chair may take 25,35 once the table
    // has left it. An object that hasn't really moved isn't checked: the lamp that stays at 26,35
    // without its table is accepted, though that is off the floor. The table may stay at 25,35 for
    // the same reason, but moving it to 25,32 counts as a new place and fails.
    const std::tuple<const char*, List<UserFieldObjectEx>, Ref_CmdResult> cases[] = {
        {"free", {At(New(Chair), 20, 35)}, SUCCESS},
        {"off the grid", {At(New(Chair), 48, 20)}, INVALID_FIELD_OBJECT},
        {"on a path", {At(New(Chair), 20, 14)}, INVALID_ZONE},
        {"partly outside", {At(New(Table), 25, 30)}, INVALID_ZONE},
        {"in a closed zone", {At(New(Chair), 35, 35)}, INVALID_ZONE},
        {"on an old object", {At(New(Chair), 25, 35)}, INVALID_FIELD_OBJECT},
        {"on a new object", {At(New(Table, 1), 20, 35), At(New(Chair, 2), 21, 36)}, INVALID_FIELD_OBJECT},
        {"on a carpet", {At(New(rug, 1), 20, 35), At(New(Chair, 2), 21, 36)}, SUCCESS},
        {"a plot is no carpet", {At(New(Plot, 1), 20, 20), At(New(Chair, 2), 20, 20)}, INVALID_FIELD_OBJECT},
        {"a plot on a rug", {At(New(rug, 1), 20, 35), At(New(Plot, 2), 21, 36)}, INVALID_FIELD_OBJECT},
        {"on the left wall", {At(New(picture), 20, 41)}, SUCCESS},
        {"on the right wall", {At(New(picture), 27, 35, true)}, SUCCESS},
        {"facing away from its wall", {At(New(picture), 20, 41, true)}, INVALID_ZONE},
        {"an animal on a path", {At(New(cow), 20, 14)}, SUCCESS},
        {"an animal in a closed zone", {At(New(cow), 35, 35)}, INVALID_ZONE},
        {"on a misplaced table", {on(At(New(Teapot), 0, 1), tableId)}, SUCCESS},
        {"beside the table's top", {on(At(New(Teapot), 0, 2), tableId)}, INVALID_FIELD_OBJECT},
        {"on a taken part of it", {on(At(New(Teapot), 1, 0), tableId)}, INVALID_FIELD_OBJECT},
        {"on what is stacked", {on(New(Teapot), lampId)}, INVALID_FIELD_OBJECT},
        {"on nothing", {on(New(Teapot), 99)}, UNKNOWN_FIELD_OBJECT},
        {"misplaced, and sent as it is", {old(tableId, Table, 25, 35)}, SUCCESS},
        {"misplaced, and moved no better", {old(tableId, Table, 25, 32)}, INVALID_ZONE},
        {"left where its table was", {old(tableId, Table, 20, 35), old(lampId, Lamp, 26, 35)}, SUCCESS},
        {"onto tiles that another leaves",
         {old(tableId, Table, 20, 32), old(bedId, Bed, 20, 35), At(New(Chair), 25, 35)},
         SUCCESS},
    };
    const auto stock = Player().info->stackItemInventory;
    for (const auto& [name, entries, code] : cases) {
        // An accepted case uses up items and changes the layout, so the stock and the objects are
        // both put back before each case.
        Player().info->stackItemInventory = stock;
        Player().fields->velmoraFieldObjects = {*old(tableId, Table, 25, 35).fieldObject,
                                                *old(bedId, Bed, 25, 36).fieldObject,
                                                *old(lampId, Lamp, 1, 0, tableId).fieldObject};
        FieldEditReq req;
        req.fieldSeq = Home().Field_UniqueKey;
        // Only new entries have a client key other than 0, so the key tells which list an entry
        // belongs to.
        for (const UserFieldObjectEx& entry : entries)
            (entry.clientKey != 0 ? req.deployNewFieldObjects : req.moveFieldObjects).push_back(entry);
        EXPECT_EQ(Ask(req), code) << name;
    }
}

TEST_F(EditRulesTest, TheBagAndTheHomeHaveLimits) {
    UserInfo& info = *Player().info;
    // Enough fences for all the new ones, so that the refusal comes from the limit of the home and
    // not from the stock.
    info.stackItemInventory[item::Fence].count = 1000;
    FieldEditReq req;
    req.fieldSeq = Home().Field_UniqueKey;
    // Every fence needs its own key, since a repeated key is refused with another code. They all
    // have the same position, so the expected code also shows that the limit is tested before the
    // tiles.
    for (int key = 1; key <= 1000; ++key) req.deployNewFieldObjects.push_back(New(item::Fence, key));
    EXPECT_EQ(Ask(req), Ref_CmdResult::INVALID_DECO_COMPLEXITY);

    // With one slot allowed, the bed would need a new one and is refused. The chair adds to a
    // stack that is already there and needs none.
    info.currentSlotCountOfStackItemInventory = 1;
    req.deployNewFieldObjects.clear();
    req.storeFieldObjectIds = {Id(item::Bed)};
    EXPECT_EQ(Ask(req), Ref_CmdResult::OVER_MAX_SLOT_SIZE);
    req.storeFieldObjectIds = {Id(item::Chair)};
    EXPECT_EQ(Ask(req), Ref_CmdResult::SUCCESS) << "it joins a stack";
}

TEST_F(EditRulesTest, AnObjectWhoseDecorationPointsAreNeededCannotBePutAway) {
    constexpr int32_t hive = 2304;  // lowers the home's decoration points by 4
    List<UserFieldObject>& objects = Player().fields->velmoraFieldObjects;
    // A copy, because the list that holds the chair is replaced in the next line.
    const UserFieldObject chair = *std::ranges::find(objects, item::Chair, &UserFieldObject::itemId);
    objects = {chair};
    // The thirty hives take away 30 * 4 = 120 points, so the home is short of points before the
    // request. They are copies of the chair and share its place, which does no harm as they are
    // neither new nor moved.
    for (int64_t id = 1; id <= 30; ++id) {
        objects.push_back(chair);
        objects.back().id = id;
        objects.back().itemId = hive;
    }
    FieldEditReq req;
    req.fieldSeq = Home().Field_UniqueKey;
    req.storeFieldObjectIds = {chair.id};
    EXPECT_EQ(Ask(req), Ref_CmdResult::INVALID_DECO_POINT);
    // The chair is still put away, but the table brings more points than the chair did. A home
    // that is short is accepted as long as the request doesn't make it worse.
    req.deployNewFieldObjects = {At(New(item::Table), 20, 35)};
    EXPECT_EQ(Ask(req), Ref_CmdResult::SUCCESS) << "the home lacks fewer points than before";
}

TEST_F(EditRulesTest, ALaterSaveOfTheHallKeepsWhatStillFits) {
    using enum Ref_CmdResult;
    GuildFieldEditReq req;
    req.fieldSeq = 200;
    // The lamp's parent key 1 is the client key of the table, so it stands on an object that has
    // no id yet.
    req.deployNewFieldObjects = {New<GuildFieldObjectEx>(item::Table, 1), New<GuildFieldObjectEx>(item::Lamp, 2, 1)};
    req.deployNewFieldObjects[0].fieldObject->posX = req.deployNewFieldObjects[0].fieldObject->posY = 14;
    req.changeSkin = {{7, Type_ItemPlaceSkinType::FLOORSKIN, item::CheckedFloor}};
    // The player has no guild so far, and the same request is accepted once the hall below is set
    // up.
    EXPECT_EQ(Ask(req), GUILD_MEMBER_NOT_JOINED);

    GuildHall& hall = Player().Own<GuildHall>();
    hall = {.guildId = "g1",
            .fields = {{.fieldSeq = 200, .fieldId = 200}},
            .zones = {{.zoneSeq = 7, .fieldSeq = 200, .zoneId = 27}},
            .stock = {{item::Table, 2}, {item::Lamp, 1}, {item::CheckedFloor, 1}}};
    ASSERT_EQ(Ask(req), SUCCESS);
    ASSERT_EQ(hall.objects.size(), 2u);
    EXPECT_EQ(hall.objects[0].posX, 14);
    // The server has replaced the client key with the id that it gave the table.
    EXPECT_EQ(hall.objects[1].parentId, hall.objects[0].id);
    EXPECT_EQ(hall.zones[0].floorSkinItemId, item::CheckedFloor);
    // One of the two tables is left. Items that reach 0 are no longer listed.
    EXPECT_EQ(hall.stock, (Dict<int32_t, int32_t>{{item::Table, 1}}));

    // The next requests come from guild members who still see the old hall.
    req.changeSkin.clear();
    // Drops the lamp, so only the table remains, still at 14,14 where the first one stands.
    req.deployNewFieldObjects.pop_back();
    EXPECT_EQ(Ask(req), GUILD_INVALID_STATE) << "the place is taken";
    req.deployNewFieldObjects[0].fieldObject->posX = 18;
    EXPECT_EQ(Ask(req), SUCCESS);
    // Moves the table to a free place again, so that only the empty stock can be the reason for
    // the refusal.
    req.deployNewFieldObjects[0].fieldObject->posY = 17;
    EXPECT_EQ(Ask(req), GUILD_INVALID_STATE) << "no table is left";

    GuildFieldEditReq tidy;
    tidy.fieldSeq = 200;
    tidy.storeFieldObjectIds = {hall.objects[0].id, hall.objects[1].id};
    tidy.storeSkin = {{7, Type_ItemPlaceSkinType::FLOORSKIN, item::CheckedFloor}};
    // The second request names objects and a floor that the first has already put away. It is
    // accepted all the same, but must not add anything to the stock a second time.
    for (const char* who : {"the first", "the second"}) {
        EXPECT_EQ(Ask(tidy), SUCCESS) << who;
        EXPECT_EQ(hall.stock, (Dict<int32_t, int32_t>{{item::Table, 1}, {item::Lamp, 1}, {item::CheckedFloor, 1}}));
    }
    // The table that the second save placed at 18,14 was not named in the request, so it stays.
    EXPECT_EQ(hall.objects.size(), 1u);
}

}  // namespace
