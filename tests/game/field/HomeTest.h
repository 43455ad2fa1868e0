// The fixture for tests of the player's home in the running game.
#pragma once

#include "core/collections/VtKeyGenerator.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/GameTest.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "generated/net/field.h"

class HomeTest : public GameTest {
protected:
    static constexpr int32_t Bed = 4001, Table = 4002, Chair = 4003, Plant = 4008, Fence = 4101, MusicBox = 4124;

    // ClearHome and Put change the home on the server. Call them before the game starts. The yard runs from (16, 16) to
    // (27, 27), and the cottage from (16, 30) to (25, 39).
    void ClearHome() { Player().fields->velmoraFieldObjects.clear(); }
    int64_t Put(int32_t itemId, TileCoord tile, int64_t parentId = 0) {
        return Player().fields->velmoraFieldObjects.emplace_back(RecordOf(itemId, tile, parentId)).id;
    }
    // Places an object with a crop that was sown `age` seconds ago and takes `seconds` to ripen. Call this before the
    // game starts.
    int64_t PutGrowing(int32_t itemId, TileCoord tile, int32_t farmId, int64_t seconds, int64_t age) {
        const int64_t id = Put(itemId, tile);
        ChangePlayer([&](RequestContext& context) {
            UserFieldObject& object = context.player.fields->velmoraFieldObjects.back();
            object.farmingDataId = farmId;
            object.seedTime = context.now.ToUnixMilliseconds() - age * 1000;
            object.harvestTime = object.seedTime + seconds * 1000;
        });
        return id;
    }
    static UserFieldObject RecordOf(int32_t itemId, TileCoord tile, int64_t parentId = 0) {
        UserFieldObject object;
        object.id = VtKeyGenerator::Instance().NewKey();
        object.zoneSeq = tile.y < 30 ? 1 : 2;
        object.itemId = itemId;
        object.posX = tile.x;
        object.posY = tile.y;
        object.parentId = parentId;
        return object;
    }

    static ObjectManager& Objects() { return *ObjectManager::instance; }
    static VtPlacementObject* Shown(int64_t uniqueKey) {
        return Objects().GetFurnitureByFieldObjectUniqueKey(uniqueKey);
    }
    static CDHome& Home() { return *CDUser::Mine()->Home; }
    static CDField& Field() { return *Home().CurrentField(); }
    static VtObjectHandler& Avatar() { return *VtObjectHandler::UniqueRoomCharHandler; }
    static TileCoord AvatarTile() { return Avatar().mCharObject->MyCoord(); }
};
