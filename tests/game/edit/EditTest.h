// The fixture for tests of furnishing, with the home of Account::Rich. RealState describes the client's home, and
// ServerState describes the server's home. After a save, they must be equal.
#pragma once

#include "engine/base/Format.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeField.h"
#include "game/edit/CDEditModeInventory.h"
#include "game/edit/CDSkinItem.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/GameTest.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/sound/CDMusicBox.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"
#include "generated/net/field.h"
#include "standin/game/player/PlayerState.h"

namespace item {
// An unscoped enum with a fixed int32_t base, so that the names convert without a cast to the item
// ids that the game's functions take.
enum : int32_t {
    Plot = 2100,
    Bed = 4001,
    Table = 4002,
    Chair = 4003,
    Lamp = 4005,
    Plant = 4008,
    Fence = 4101,
    Mailbox = 4121,
    MusicBox = 4124,
    CheckedFloor = 4202,
    StripedWall = 4212,
    Dish = 4401,
    Teapot = 4604,
    ParkingSign = 8008
};
}

// Works with three copies of a home: the client's real one, the copy that an edit changes, and the
// server's. Each is reduced to a State, so that two of them can be compared as text although they
// are made of different types.
class EditTest : public GameTest {
protected:
    using FieldObject = CDField::FieldObject;
    // One line for each object, skin, item and balance. Keys are left out, because new objects get their keys from the
    // server.
    using State = std::multiset<std::string>;

    EditTest() { LogIn(Account::Rich); }

    // These accessors look their object up at each call and don't check for null. Home() is the
    // real field and Field() is the edit's copy, so it matters which of them a test reads.
    static CDUser& Me() { return *CDUser::Mine(); }
    static CDField& Home() { return *Me().Home->CurrentField(); }
    static CDEditMode& Edit() { return *CDEditMode::Get(); }
    static CDEditModeField& Field() { return *Edit().EditField; }
    static CDEditModeInventory& Bag() { return *Edit().EditInventory; }
    static VtFieldSkinManager& Skins() { return *VtFieldSkinManager::instance; }
    // The edited field must have such an object, because front() of an empty list is undefined.
    static FieldObject First(int32_t itemId) { return Field().ObjectsOfItem(itemId).front(); }
    // The key is read from the real home but is also used on the edit's field, so the zone must
    // have the same key in both.
    static int32_t CottageKey() { return Home().GetZoneUniqueKeyByID(2); }

    // Call this before the game starts. Returns the id of the music box.
    int64_t SwitchMusicBoxOn() {
        // The value of the assignment is the id, so one statement stores and returns it. The home
        // must have a music box, because the result of find isn't compared with the end.
        return Player().info->gameData->bgmObjectId =
                   std::ranges::find(Player().fields->velmoraFieldObjects, item::MusicBox, &UserFieldObject::itemId)
                       ->id;
    }
    static bool IsMusicBoxHeard() { return CDMusicBox::Get()->GetCurrentMusicboxClientKey() != 0; }

    // The cottage's floor or wall, as the skin editor passes it to the skin manager.
    static CDField::Skin CottageSkin(Type_ItemPlaceSkinType type) {
        CDField::Skin skin;
        Field().GetSkinItem(CottageKey(), type, skin);
        return skin;
    }
    static void TakeSkinOff(Type_ItemPlaceSkinType type, bool sells) {
        sells ? Skins().OnEdit_SkinSlotToSell(CottageSkin(type))
              : Skins().OnEdit_SkinSlotToInven(CottageSkin(type), false, false);
    }
    static void PutSkinOn(int32_t itemId) {
        // The item's data decides whether the floor or the wall changes. The old skin is moved to
        // the bag before the new one is set up in its slot.
        const Type_ItemPlaceSkinType type = DBC_ItemData::GetData(itemId, true)->PlaceSkinType;
        const ZoneSkinInfo skin{.zoneSeq = CottageKey(), .type = type, .skinItemId = itemId};
        TakeSkinOff(type, false);
        Skins().OnEdit_InvenToSkinSlotSetup(std::make_shared<CDSkinItem>(skin), false);
    }

    static State StateOf(const CDField& field, const CDInventory& bag, const CDProfile& wallet) {
        State state{Format("gold {0} cash {1} hearts {2}", wallet.Gold(), wallet.Cash(), wallet.Heart())};
        // A null object gives an empty text, so an object without a parent is described by its own
        // place alone.
        const auto place = [](const FieldObject& object) {
            return object ? Place(object->Item_ID(), object->baseTileCoord_X, object->baseTileCoord_Y, object->isFlip)
                          : "";
        };
        // A line has the object's place and then its parent's, because a child's tile is counted
        // from its parent. A teapot on the first tile of a table at 21,20 gives [4604 at 0,0][4002
        // at 21,20].
        for (const auto& [key, object] : field.FieldObjectDic())
            if (IsKept(object->Item_ID()))
                state.insert(place(object) + place(field.GetFieldObjectByClientKey(object->Parent_ClientKey)));
        for (const auto& [id, zone] : field.ZoneDic)
            if (zone->Zone_UniqueKey != 0) state.insert(Zone(id, zone->Skin_Floor->Item_ID, zone->Skin_Wall->Item_ID));
        std::map<int32_t, int32_t> counts;
        for (const auto& stack : bag.StackItemList) counts[stack->Item_ID] += stack->Item_Count();
        for (const auto& [itemId, count] : counts) state.insert(Stack(itemId, count));
        return state;
    }
    static State RealState() { return StateOf(Home(), *Me().Inventory, *Me().Profile); }
    static State WorkingState() { return StateOf(Field(), Bag(), *Edit().EditProfile); }
    State ServerState() {
        const UserGameData& wallet = *Player().info->gameData;
        // The client has a single cash balance, so the server's free and paid cash are added: 30
        // and 20 give cash 50.
        State state{
            Format("gold {0} cash {1} hearts {2}", wallet.gold, wallet.cashFree + wallet.cashPay, wallet.heart)};
        // The places are collected in a first pass, because a child may come before its parent in
        // the list. A parentId without an entry yields an empty text, just as a null parent does
        // in StateOf.
        std::map<int64_t, std::string> places;
        const UserFieldData& home = *Player().fields;
        for (const UserFieldObject& object : home.velmoraFieldObjects)
            places[object.id] = Place(object.itemId, object.posX, object.posY, object.isFlip);
        for (const UserFieldObject& object : home.velmoraFieldObjects)
            if (IsKept(object.itemId)) state.insert(places[object.id] + places[object.parentId]);
        for (const UserZone& zone : home.zones)
            state.insert(Zone(zone.zoneId, zone.floorSkinItemId, zone.wallSkinItemId));
        for (const auto& [itemId, stack] : Player().info->stackItemInventory) state.insert(Stack(itemId, stack.count));
        return state;
    }
    // The lines that only one of two states has.
    static std::vector<std::string> Differences(const State& a, const State& b) {
        std::vector<std::string> lines;
        // The algorithm needs sorted input, which a multiset provides. Duplicates count: if one
        // state has a line twice and the other has it once, the line is reported once.
        std::ranges::set_symmetric_difference(a, b, std::back_inserter(lines));
        return lines;
    }

private:
    // Whether the client keeps an object on the tile that the server has stored. False for gathering spots, because the
    // client chooses their tiles.
    static bool IsKept(int32_t itemId) {
        return DBC_ItemData::GetData(itemId, true)->FarmType != Type_FarmType::COLLECTTYPE;
    }
    static std::string Place(int32_t itemId, int32_t x, int32_t y, bool isFlip) {
        return Format("[{0} at {1},{2}{3}]", itemId, x, y, isFlip ? " flipped" : "");
    }
    static std::string Zone(int32_t id, int32_t floor, int32_t wall) {
        return Format("zone {0}: {1} {2}", id, floor, wall);
    }
    static std::string Stack(int32_t itemId, int32_t count) { return Format("{0} x {1}", itemId, count); }
};

// A macro, so that a failure is reported at the line of the test. The message lists the differing
// lines, but not which state each comes from.
#define EXPECT_SAME(a, b) EXPECT_THAT(Differences(a, b), testing::IsEmpty())
