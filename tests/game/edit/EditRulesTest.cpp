// What the stand-in server accepts as a layout.
#include "game/edit/EditTest.h"
#include "standin/game/GuildHall.h"

namespace {

class EditRulesTest : public EditTest {
protected:
    EditRulesTest() { Start(); }

    template <class REQ>
    Ref_CmdResult Ask(const REQ& req) {
        Ref_CmdResult result = Ref_CmdResult::SUCCESS;
        ChangePlayer([&](Visit& visit) {
            try {
                (*Rules::Find(req.GetUrl()))(visit, JsonMapper::ToJson(req));
            } catch (const Refusal& refusal) {
                result = refusal.code;
            }
        });
        return result;
    }
    static int64_t Id(int32_t itemId) { return Home().ObjectsOfItem(itemId).front()->FieldObject_UniqueKey(); }
    template <class Entry = UserFieldObjectEx>
    static Entry New(int32_t itemId, int64_t key = 1, int64_t parentKey = 0) {
        Entry entry;
        entry.clientKey = key;
        entry.clientParentKey = parentKey;
        entry.fieldObject.Make().itemId = itemId;
        return entry;
    }
    static UserFieldObjectEx Moved(int32_t itemId, int64_t parentId = 0, int32_t zoneSeq = 0) {
        UserFieldObjectEx entry = New(itemId, 0);
        entry.fieldObject->id = Id(itemId);
        entry.fieldObject->parentId = parentId;
        entry.fieldObject->zoneSeq = zoneSeq;
        return entry;
    }
    static ZoneSkinInfo Floor(int32_t itemId) { return {CottageKey(), Type_ItemPlaceSkinType::FLOORSKIN, itemId}; }
};

TEST_F(EditRulesTest, ARefusedLayoutChangesNothing) {
    using namespace item;
    using enum Ref_CmdResult;
    using Req = FieldEditReq;
    const std::pair<std::function<void(Req&)>, Ref_CmdResult> cases[] = {
        {[](Req& req) { req.fieldSeq = 99; }, UNKNOWN_FIELD},
        {[](Req& req) { req.storeFieldObjectIds = {12345}; }, UNKNOWN_FIELD_OBJECT},
        {[](Req& req) { req.storeFieldObjectIds = {Id(Plant)}; }, UNKNOWN_FIELD_OBJECT},  // and sold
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
        req.sellFieldObjectIds = {Id(Plant)};
        spoil(req);
        EXPECT_EQ(Ask(req), code) << JsonMapper::ToJson(req);
        EXPECT_SAME(ServerState(), before);
    }
}

TEST_F(EditRulesTest, TheBagAndTheHomeHaveLimits) {
    UserInfo& info = *Player().info;
    info.stackItemInventory[item::Fence].count = 1000;
    FieldEditReq req;
    req.fieldSeq = Home().Field_UniqueKey;
    for (int key = 1; key <= 1000; ++key) req.deployNewFieldObjects.push_back(New(item::Fence, key));
    EXPECT_EQ(Ask(req), Ref_CmdResult::INVALID_DECO_COMPLEXITY);

    info.currentSlotCountOfStackItemInventory = 1;
    req.deployNewFieldObjects.clear();
    req.storeFieldObjectIds = {Id(item::Bed)};
    EXPECT_EQ(Ask(req), Ref_CmdResult::OVER_MAX_SLOT_SIZE);
    req.storeFieldObjectIds = {Id(item::Chair)};
    EXPECT_EQ(Ask(req), Ref_CmdResult::SUCCESS) << "it joins a stack";
}

TEST_F(EditRulesTest, TheGuildsFieldIsSavedOnceForEachEditTime) {
    GuildFieldEditReq req;
    req.fieldSeq = 200;
    req.deployNewFieldObjects = {New<GuildFieldObjectEx>(item::Table, 1), New<GuildFieldObjectEx>(item::Lamp, 2, 1)};
    req.deployNewFieldObjects[0].fieldObject->posX = 4;
    req.changeSkin = {{7, Type_ItemPlaceSkinType::FLOORSKIN, item::CheckedFloor}};
    EXPECT_EQ(Ask(req), Ref_CmdResult::GUILD_MEMBER_NOT_JOINED);

    GuildHall& hall = Player().Own<GuildHall>();
    hall = {.guildId = "g1",
            .fields = {{.fieldSeq = 200}},
            .zones = {{.zoneSeq = 7, .fieldSeq = 200}},
            .stock = {{item::Table, 2}, {item::Lamp, 1}, {item::CheckedFloor, 1}}};
    ASSERT_EQ(Ask(req), Ref_CmdResult::SUCCESS);
    ASSERT_EQ(hall.objects.size(), 2u);
    EXPECT_EQ(hall.objects[0].posX, 4);
    EXPECT_EQ(hall.objects[1].parentId, hall.objects[0].id);
    EXPECT_EQ(hall.zones[0].floorSkinItemId, item::CheckedFloor);
    EXPECT_EQ(hall.stock, (Dict<int32_t, int32_t>{{item::Table, 1}}));
    EXPECT_EQ(Ask(req), Ref_CmdResult::GUILD_INVALID_STATE);
}

}  // namespace
