// The local server's answer when the player has rearranged the objects of the home or a room.
#include "core/collections/VtKeyGenerator.h"
#include "data/rules/ItemGrade.h"
#include "game/devtools/localdb/LocalFieldObjects.h"
#include "game/devtools/localdb/LocalHome.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/localhome.h"

using namespace LocalDB;

namespace {

// Maps the client's keys of the objects to the server's keys. Objects from the bag get new server keys.
KeyPairDic MakeKeys(const List<VtPacketFieldObjectKeyPair>& pairs) {
    // A pair with a server key above 0 keeps it, and any other gets a new one. For example, client
    // key 7 with server key 501 maps to 501, while client key 8 with 0 maps to a fresh key.
    KeyPairDic keys;
    for (const VtPacketFieldObjectKeyPair& pair : pairs)
        keys.Set(pair.FieldObject_ClientKey,
                 pair.FieldObject_UniqueKey > 0 ? pair.FieldObject_UniqueKey : VtKeyGenerator::Instance().NewKey());
    return keys;
}

// Takes the skin off its zone. False when the zone has another skin.
bool TakeSkin(VtDBField& field, const VtPacketInvenToZoneSkinItem& skin) {
    // The item's PlaceSkinType and the zone together select the place to look at. The skin is
    // removed only if that place holds exactly the requested item. An unknown item id also gives
    // false.
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(skin.Item_ID, false);
    const VtDBSkinItem* place = item ? GetSkinItem(field, skin.SkinItem_ZoneUniqueKey, item->PlaceSkinType) : nullptr;
    return place && place->Item_ID == skin.Item_ID && RemoveSkinItem(field, skin);
}

// Carries out an edit. Objects that leave the field are handled first, since they may be placed again. False if an
// object or item is missing.
bool Apply(VtDBUser& user, VtDBField& field, const REQ_FIELD_EDIT& req, RES_FIELD_EDIT& res) {
    using enum Ref_StepType;
    VtDBInventory& inventory = *user.Inventory;
    if (!RemoveFieldObject(field, req.FieldObjectToInvens)) return false;
    for (const VtPacketFieldObjectToInven& object : req.FieldObjectToInvens) {
        AddItemToInventory(user, object.Item_ID, 1);
        NoteDeed(user, res, STORE_ITEM, object.Item_ID);
    }
    // This overload also gets the user. The loop after it only notes the sales and adds no money
    // itself.
    if (!RemoveFieldObject(user, field, req.FieldObjectSells)) return false;
    for (const VtPacketFieldObjectSell& object : req.FieldObjectSells) NoteDeed(user, res, SELL_ITEM, object.Item_ID);
    for (const VtPacketZoneToInvenSkinItem& skin : req.ZoneToInvenSkinItems) {
        if (!TakeSkin(field, skin)) return false;
        AddItemToInventory(user, skin.Item_ID, 1);
        NoteDeed(user, res, STORE_ITEM, skin.Item_ID);
    }
    for (const VtPacketZoneToSellSkinItem& skin : req.ZoneToSellSkinItems) {
        if (!TakeSkin(field, skin)) return false;
        // The row can be read without a null test, because TakeSkin returns true only if it has
        // found the row.
        const DBC_ItemData& item = *DBC_ItemData::GetData(skin.Item_ID, false);
        VtNetFunction::AddMoney(*user.Profile, item.SellPriceType, GradedSellPrice(item.SellPriceValue, skin.Item_ID));
        NoteDeed(user, res, SELL_ITEM, skin.Item_ID);
    }
    for (const VtPacketInvenStackItemSell& sale : req.InvenStackItemSells)
        if (!SellStack(user, res, sale.Item_ID, sale.Item_Count)) return false;
    for (const VtPacketInvenUniqItemSell& sale : req.InvenUniqItemSells)
        if (!SellCloth(user, res, sale.Item_UniqueKey)) return false;

    // Everything that goes into the bag has been added by now, so an item that was stored in this
    // edit can be placed again in the same edit. One item is taken per object: three of the same
    // id need three in the bag.
    for (const VtPacketInvenToFieldObject& object : req.InvenToFieldObjects)
        if (!SubtractItem(inventory, object.Item_ID)) return false;
    // The skin is put up only after one has been taken from the bag.
    for (const VtPacketInvenToZoneSkinItem& skin : req.InvenToZoneSkinItems)
        if (!SubtractItem(inventory, skin.Item_ID) || !AddSkinItem(field, skin)) return false;
    // New keys are made only once nothing can fail any more. Adding and moving share this map, and
    // adding comes first, so a move can refer to an object that was placed in the same edit.
    const KeyPairDic keys = MakeKeys(req.FieldObjectKeyPairs);
    AddFieldObject(user, field, keys, req.InvenToFieldObjects);
    MoveFieldObject(field, keys, req.FieldObjectMoves);
    for (const VtPacketFieldObjectMove& object : req.FieldObjectMoves) NoteDeed(user, res, MOVE_ITEM, object.Item_ID);
    return true;
}

VtCmdResult FieldEdit(const REQ_FIELD_EDIT& req) {
    return AnswerPlayer<RES_FIELD_EDIT>(req, [&](VtDBUser& user, RES_FIELD_EDIT& res) {
        VtDBField* field = GetFieldByUniqueKey(user, req.FieldUniqueKey);
        if (!field) return Ref_CmdResult::DB_FIELD_FIND_FALED;
        // The change record is made and labelled before Apply runs, and is copied into the reply
        // afterwards.
        field->ModifiedInfo.Make().Field_UniqueKey = field->Field_UniqueKey;
        field->ModifiedInfo->Field_ID = field->Field_ID;
        // Apply stops at the first failure without undoing its earlier steps, so `user` may be
        // partly changed when this refuses.
        if (!Apply(user, *field, req, res)) return Ref_CmdResult::INVALID_PARAM;
        // A reference into the player's home: UpdateRoomDeco updates the stored room, and the
        // reply takes its values after that.
        VtDBRoomInfo& room = user.Home->RoomDic[field->Field_UniqueKey];
        UpdateRoomDeco(*field, room);
        res.FieldModifiedInfo = field->ModifiedInfo;
        res.Roominfo = room;
        return Ref_CmdResult::SUCCESS;
    });
}

// Built at program start. It is the only way out of this file for FieldEdit, which has internal
// linkage.
const LocalRules rules{FieldEdit};

}  // namespace
