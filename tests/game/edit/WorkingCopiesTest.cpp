// Tests the edit mode's working copies, and the save request that the game makes from their changes.
#include "core/settings/VtServerConstants.h"
#include "game/edit/EditCategoryStatus.h"
#include "game/edit/EditTest.h"
#include "game/edit/LayoutRequests.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/VtUtilItem.h"
#include "generated/net/guild.h"
#include "generated/net/localhome.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Changes copies of a home's objects, bag, skins and gold in edit mode, and checks what a save
// would send to the server. The constructor starts the game and enters edit mode; Store, Place,
// PutBack, Sell and SellFromList then work on the copies. Changes gathers the differences from the
// real home, and a Make...Req function turns them into a request. Request writes that request as
// text, so that a table can hold the expected results. Begin starts over with fresh copies.
class WorkingCopiesTest : public EditTest {
protected:
    WorkingCopiesTest() {
        Start();
        Begin();
    }
    static void Begin() { Edit().Init(Me(), CDEditMode::eKind::FieldEdit); }

    // PutBack still reads the object after this call, so the caller's handle must keep it alive
    // when the field has dropped it.
    static void Store(FieldObject object) {
        Bag().EditMode_AddItem(object->ItemData(), 0, object->Item_ID());
        Field().RemoveFieldObject(object.get());
    }
    // Takes the item out of the bag first, so the bag must hold one. The parent is named by its
    // client key, which also works for a parent that was itself placed a moment ago; 0 means no
    // parent.
    static FieldObject Place(int32_t itemId, FieldObject parent = nullptr) {
        EXPECT_TRUE(Bag().EditMode_RemoveItem(itemId));
        // Everything lands on tile (1, 1). A bed that is stored and placed again therefore counts
        // as moved.
        return Field().EditMode_PlaceItem(itemId, parent ? parent->FieldObject_ClientKey : 0, false, {1, 1});
    }
    // Puts an object into the bag, and places another one of the same item where the object stood.
    static FieldObject PutBack(FieldObject object) {
        Store(object);
        const FieldObject other = Place(object->Item_ID());
        // Without the old tile and flip, the request would also report a move.
        other->SetBaseTileCoord(object->GetBaseTileCoord());
        other->isFlip = object->isFlip;
        return other;
    }
    static void Sell(FieldObject object) {
        EXPECT_TRUE(Field().EditMode_SellFieldObject(*object, *Edit().EditProfile));
    }
    // Returns the answer instead of expecting success, so that a test can also check a refusal.
    static bool SellFromList(int32_t itemId, int32_t count) {
        return Bag().EditMode_SellItem(itemId, count, *Edit().EditProfile, 0);
    }

    static LayoutChanges Changes() {
        // Ends the skin edit before the changes are gathered. To change the skins or ask again, a
        // test calls ReopenSkinEdit.
        Skins().ConfirmSkinEdit();
        return {Field(), *Field().GetEditMode_ModifiedInfo(), Bag().GetEditMode_ModifiedInfo(), Skins()};
    }
    // Describes the request in words. Objects appear with their item ids, not with their own ids.
    static std::string Request() {
        const FieldEditReq req = MakeFieldEditReq(Changes());
        // Looks in the real home, which still has the objects that the edit stored or sold.
        const auto itemOf = [](int64_t id) { return Home().GetFieldObjectByFieldObjectUniqueKey(id)->Item_ID(); };
        std::string text;
        const auto describe = [&](const char* verb, const UserFieldObjectEx& entry) {
            const UserFieldObject& object = *entry.fieldObject;
            // An entry names its object in exactly one way: a new object by its client key, an
            // existing one by its id.
            EXPECT_EQ(entry.clientKey == 0, object.id != 0);
            text += Format("{0} {1}", verb, object.id != 0 ? itemOf(object.id) : object.itemId);
            // A parent that the server knows appears with its item id. A parent that was placed in
            // the same edit has only a client key, and reads "on new".
            if (object.parentId != 0) text += Format(" on {0}", itemOf(object.parentId));
            text += entry.clientParentKey != 0 ? " on new; " : "; ";
        };
        // The text follows the order of these lists and not the order of the player's actions.
        // Storing a table and then placing a lamp on its replacement reads "deploy 4005 on 4002;
        // move 4002; ".
        for (const UserFieldObjectEx& entry : req.deployNewFieldObjects) describe("deploy", entry);
        for (const UserFieldObjectEx& entry : req.moveFieldObjects) describe("move", entry);
        for (const int64_t id : req.storeFieldObjectIds) text += Format("store {0}; ", itemOf(id));
        for (const int64_t id : req.sellFieldObjectIds) text += Format("sell {0}; ", itemOf(id));
        for (const auto& [itemId, count] : req.sellInventoryStackItems)
            text += Format("sell {0} x {1}; ", itemId, count);
        for (const auto& [verb, skins] :
             {std::pair("put on", req.changeSkin), {"take off", req.storeSkin}, {"sell off", req.sellSkin}}) {
            EXPECT_EQ(skins.IsNone(), skins.empty());
            for (const ZoneSkinInfo& skin : skins) text += Format("{0} {1}; ", verb, skin.skinItemId);
        }
        return text;
    }
};

TEST_F(WorkingCopiesTest, TheRequestTellsTheNetChangeAndMakingItChangesNothing) {
    using namespace item;
    using enum Type_ItemPlaceSkinType;
    // If one chair leaves and another comes, the request reuses the real chair's id: two stored
    // and one placed give one move and one store. With a plot, the order counts: stored and then
    // placed is a move, but placed and then stored is a deploy and a store. Selling after storing
    // one chair takes the bag's own chair first, so a count of 1 still stores the real chair, and
    // a count of 2 sells it by its id.
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[] { First(Bed)->isFlip ^= true, First(Bed)->isFlip ^= true; }, ""},
        {[] { ++First(Bed)->baseTileCoord_X; }, "move 4001; "},
        {[] { Store(First(Bed)), Place(Bed); }, "move 4001; "},
        {[] { Store(First(Chair)), Store(First(Chair)), Place(Chair); }, "move 4003; store 4003; "},
        {[] { Store(First(Plot)), Place(Plot); }, "move 2100; "},
        {[] { Place(Chair), Store(First(Chair)); }, "move 4003; "},
        {[] { Place(Plot), Store(First(Plot)); }, "deploy 2100; store 2100; "},
        {[] { Place(Lamp, First(Table)); }, "deploy 4005 on 4002; "},
        {[] { Place(Lamp, Place(Table)); }, "deploy 4002; deploy 4005 on new; "},
        {[] { Store(First(Table)), Place(Lamp, Place(Table)); }, "deploy 4005 on 4002; move 4002; "},
        {[] { Place(Lamp, PutBack(First(Table))); }, "deploy 4005 on 4002; "},
        {[] { Sell(First(Bed)), Sell(Place(Chair)); }, "sell 4001; sell 4003 x 1; "},
        {[] { Store(First(Chair)), SellFromList(Chair, 1); }, "store 4003; sell 4003 x 1; "},
        {[] { Store(First(Chair)), SellFromList(Chair, 2); }, "sell 4003; sell 4003 x 1; "},
        {[] { PutSkinOn(CheckedFloor); }, "put on 4202; "},
        {[] { PutSkinOn(CheckedFloor), TakeSkinOff(FLOORSKIN, false); }, ""},
        {[] { PutSkinOn(CheckedFloor), TakeSkinOff(FLOORSKIN, true); }, "sell 4202 x 1; "},
        {[] { SellFromList(StripedWall, 1); }, "sell 4212 x 1; "},
    };
    // Taken once before the first case. A change that leaks out of the copies shows in the case
    // that caused it.
    const State real = RealState();
    const int32_t points = Me().GetCalculateDecoPoint();
    for (const auto& [change, request] : cases) {
        SCOPED_TRACE(request);
        Begin();
        change();
        // Recorded before the request is made, so that the comparison below notices if making it
        // changes the copies.
        const State working = WorkingState();
        EXPECT_EQ(Request(), request);
        // The first request confirmed the skin edit, so it must be open again before the second
        // try.
        Skins().ReopenSkinEdit();
        EXPECT_EQ(Request(), request) << "a second try";
        EXPECT_SAME(WorkingState(), working);
        EXPECT_SAME(RealState(), real);
        EXPECT_EQ(Me().GetCalculateDecoPoint(), points);
    }
}

TEST_F(WorkingCopiesTest, TheRequestNeverNamesInventedObjects) {
    // The flags must be set before Begin, because the copies are made there.
    for (const int32_t itemId : {item::Bed, item::Table}) Home().ObjectsOfItem(itemId).front()->IsInvented = true;
    Begin();
    ++First(item::Table)->baseTileCoord_X;
    EXPECT_FALSE(Field().EditMode_SellFieldObject(*First(item::Bed), *Edit().EditProfile));
    // Removes the bed without putting it into the bag. Even so, the request must not ask the
    // server to store it.
    Field().RemoveFieldObject(First(item::Bed).get());
    Place(item::Lamp, First(item::Table));
    // The lamp stands on the invented table, but is sent without a parent. The table's move and
    // the bed's removal are left out too.
    EXPECT_EQ(Request(), "deploy 4005; ");
}

TEST_F(WorkingCopiesTest, DroppedSkinChangesAreForgotten) {
    PutSkinOn(item::CheckedFloor);
    EXPECT_TRUE(Field().GetEditMode_SkinItem_ModifiedInfo());
    Edit().Rollback(Me(), CDEditMode::eKind::FieldEdit);
    EXPECT_FALSE(Field().GetEditMode_SkinItem_ModifiedInfo());
    EXPECT_EQ(Request(), "");
}

TEST_F(WorkingCopiesTest, ADiffWithoutCopiesFails) {
    Edit().End(CDEditMode::eKind::FieldEdit);
    Edit().ClearCopies();
    // Changes dereferences this result, so it can't be called when there are no copies.
    EXPECT_FALSE(Field().GetEditMode_ModifiedInfo());
}

TEST_F(WorkingCopiesTest, TheRequestsOfDevelopersAndGuildsCarryTheSameChanges) {
    // One change of each kind: an object sold, one stored, one placed, and three of a stack sold
    // from the list.
    Sell(First(item::Bed));
    Store(First(item::Plant));
    const FieldObject chair = Place(item::Chair);
    SellFromList(item::Fence, 3);
    const LayoutChanges changes = Changes();

    const REQ_FIELD_EDIT local = MakeDeveloperFieldEditReq(changes);
    EXPECT_EQ(local.FieldObjectKeyPairs.size(), Field().FieldObjectDic().size());
    EXPECT_EQ(local.InvenToFieldObjects.at(0).FieldObject_ClientKey, chair->FieldObject_ClientKey);
    EXPECT_EQ(local.FieldObjectToInvens.at(0).Item_ID, item::Plant);
    // The sold bed has left the field, so its id is read from the real home.
    EXPECT_EQ(local.FieldObjectSells.at(0).FieldObject_UniqueKey,
              Home().ObjectsOfItem(item::Bed)[0]->FieldObject_UniqueKey());
    EXPECT_EQ(local.InvenStackItemSells.at(0).Item_Count, 3);

    // Read now, because PutBack replaces the table with another object.
    const int64_t table = First(item::Table)->FieldObject_UniqueKey();
    Place(item::Lamp, PutBack(First(item::Table)));
    const REQ_FIELD_EDIT stacked = MakeDeveloperFieldEditReq(Changes());
    // The lamp was placed last, so it is the last entry. Its parent is a client key, which the key
    // pairs must lead back to the old table's id.
    const int64_t parent = stacked.InvenToFieldObjects.back().Parent_ClientKey;
    EXPECT_TRUE(std::ranges::any_of(stacked.FieldObjectKeyPairs, [&](const VtPacketFieldObjectKeyPair& pair) {
        return pair.FieldObject_ClientKey == parent && pair.FieldObject_UniqueKey == table;
    }));

    const GuildFieldEditReq guild = MakeGuildFieldEditReq(changes, 77);
    EXPECT_EQ(guild.deployNewFieldObjects.at(0).fieldObject->itemId, item::Chair);
    EXPECT_EQ(guild.storeFieldObjectIds.size(), 1u);
    EXPECT_EQ(guild.editTime, 77);
}

TEST_F(WorkingCopiesTest, GradedItemsKeepTheirStacksAndSellForMore) {
    // The grade is added in front of the item id: 300'004'003 is chair 4003 with grade 3.
    constexpr int32_t gradedChair = 300'000'000 + item::Chair;  // a chair of grade 3, which sells for 30 percent more
    const Row<DBC_ItemData> chair = DBC_ItemData::GetData(item::Chair, true);
    const int64_t gold = Edit().EditProfile->Gold();
    for (int i = 0; i < 3; ++i) Bag().EditMode_AddItem(chair, 0, gradedChair);
    // The stack holds three, so a sale of four is refused as a whole. The sum below shows that it
    // paid nothing.
    EXPECT_FALSE(SellFromList(gradedChair, 4));
    EXPECT_TRUE(SellFromList(gradedChair, 2));
    Sell(Place(gradedChair));
    // Two chairs are sold from the list and one from the field. Each price is rounded down before
    // it is multiplied: at a price of 5, a chair brings 6 and three bring 18, not 19.
    EXPECT_EQ(Edit().EditProfile->Gold() - gold, 3 * (chair->SellPriceValue * 13 / 10));
    EXPECT_EQ(Me().Profile->Gold(), gold);
}

TEST_F(WorkingCopiesTest, SlotsAreCountedAfterEveryChange) {
    const Row<DBC_ItemData> fence = DBC_ItemData::GetData(item::Fence, true),
                            bed = DBC_ItemData::GetData(item::Bed, true);
    const int32_t stackSize = VtUtil::GetItemMaxStack(fence);
    // All free slots, plus the room left in the fences' own stack. With stacks of 99, two free
    // slots and 10 fences, this is 2 * 99 + 99 - 10 = 287.
    const int32_t fitting =
        Bag().RemainInventorySlotCount * stackSize + stackSize - Bag().GetStackItemCount(item::Fence);
    EXPECT_TRUE(Bag().IsCheck_InventorySlot(fence, fitting, 0));
    EXPECT_FALSE(Bag().IsCheck_InventorySlot(fence, fitting + 1, 0));
    Bag().AddStackItem(item::Fence, fitting);
    EXPECT_FALSE(Bag().IsCheck_InventorySlot(bed, 1, 0));

    ObjectManager::instance->m_CurFieldType = FieldType::Association;
    EXPECT_TRUE(Bag().IsCheck_InventorySlot(bed, 1, 0)) << "the guild's stock has no limit";
    // The limit must be back before the last check, which expects that a sold stack has made room.
    ObjectManager::instance->m_CurFieldType = FieldType::Velmora;

    // A whole stack's worth of fences frees one slot, whatever is left in the last stack.
    SellFromList(item::Fence, stackSize);
    EXPECT_TRUE(Bag().IsCheck_InventorySlot(bed, 1, 0));
}

TEST_F(WorkingCopiesTest, ListsFollowCategoryPlaceAndKeyword) {
    using enum EditSearchType;
    using enum CDEditMode_eKind;
    const auto lists = [](int32_t itemId, CDEditMode_eKind kind, EditSearchType category, int32_t places,
                          std::string word = "") {
        return std::ranges::any_of(Bag().GetInventoryItemsBySearchType(kind, category, places, word),
                                   [&](const auto& stack) { return stack->Item_ID == itemId; });
    };
    constexpr int32_t all = EditSelectType::ALL;
    EXPECT_TRUE(lists(item::Chair, FieldEdit, FURNITURE, all));
    EXPECT_FALSE(lists(item::Dish, FieldEdit, FURNITURE, all));
    EXPECT_TRUE(lists(item::Dish, FieldEdit, FOOD, EditCategoryStatus(FOOD).SelectType()));
    EXPECT_TRUE(lists(item::Plot, FieldEdit, FARMCRAFT, EditCategoryStatus(FARMCRAFT).SelectType()));
    EXPECT_FALSE(lists(item::CheckedFloor, FieldEdit, TOTAL, all));
    EXPECT_FALSE(lists(item::Fence, FieldEdit, TOTAL, EditSelectType::INDOOR | EditSelectType::WALL));
    EXPECT_FALSE(lists(item::Chair, FieldEdit, TOTAL, EditSelectType::NONE));
    // Spaces around the keyword don't count. The word is Korean for "chair", so the table below
    // isn't found.
    EXPECT_TRUE(lists(item::Chair, FieldEdit, TOTAL, all, "  의자 "));
    EXPECT_FALSE(lists(item::Table, FieldEdit, TOTAL, all, "의자"));
    EXPECT_TRUE(lists(item::Chair, RoomEdit, TOTAL, all));
    EXPECT_FALSE(lists(item::Fence, RoomEdit, TOTAL, all));
    EXPECT_FALSE(lists(item::Dish, RoomEdit, FOOD, all));
}

TEST_F(WorkingCopiesTest, ObjectsCanBePlacedUpToTheHomesLimit) {
    float penalty = 0;
    // The last argument caps the answer: there is room for more beds, but two were asked for.
    EXPECT_EQ(Edit().GetCalculateDecoPenaltyPossibleCount(item::Bed, penalty, 2), 2);
    // Item 0 has no limit of its own, so the cap comes back unchanged.
    EXPECT_EQ(Edit().GetCalculateDecoPenaltyPossibleCount(0, penalty, INT32_MAX), INT32_MAX);
    // The home's limit must lie below the cap of 1000, or the check after the loop would fail.
    const int32_t fitting = Edit().GetCalculateDecoPenaltyPossibleCount(item::Bed, penalty, 1000);
    for (int32_t placed = 0; placed < fitting; ++placed) {
        EXPECT_FALSE(Edit().GetCalculateDecoPenalty(item::Bed, penalty));
        Field().AddFieldObject(item::Bed, 0, false, 0, 0);
    }
    EXPECT_TRUE(Edit().GetCalculateDecoPenalty(item::Bed, penalty));
    // One more than was placed, because the home began with a bed.
    EXPECT_EQ(Edit().GetItemCurrentCount(item::Bed), fitting + 1);

    // Objects without any zone are over the limit. The penalty must still be a finite number,
    // which a plain division by zero wouldn't give.
    Field().ZoneDic.clear();
    EXPECT_TRUE(Edit().GetCalculateDecoPenalty(0, penalty));
    EXPECT_TRUE(std::isfinite(penalty));
    Field().ClearAll();
    EXPECT_FALSE(Edit().GetCalculateDecoPenalty(0, penalty));
}

}  // namespace
