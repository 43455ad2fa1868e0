// Functions for benchmarks that run the game in the player's home.
#pragma once

#include "bench/game/Compare.h"
#include "bench/game/DrawnGame.h"
#include "core/collections/VtKeyGenerator.h"
#include "game/characters/ObjectPoolManager.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldDepthChecker.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "generated/net/field.h"
#include "generated/net/player.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

inline void StartAtHome(ScriptedGame& game, const std::function<void(RequestContext&)>& change) {
    game.LogIn(Account::Rich);
    game.World().Change(game.World().services.playerId, change);
    game.Launch();
    game.RunToFirstInput();
}

// Shows a tile in the middle of the screen.
inline void LookAt(TileCoord tile, float zoom) {
    Node& place = Node::Create("Place");
    place.SetPosition(VtFieldTileMgr::Get()->GetWorldPosByTileCoord(tile, eVtFieldZValue::Object));
    CameraCtrl::instance->FocusTargetInstant(place, zoom);
    place.DestroyNow();
}

// Like LookAt, but zoomed out as far as the game allows.
inline void LookFromAfar(TileCoord tile) { LookAt(tile, CameraCtrl::instance->m_ConvertZoomFactor.x); }

// The home's long lane: its first row, its number of rows, and the tile in its middle.
constexpr int32_t LaneY = 13, LaneWidth = 3;
constexpr TileCoord LaneMiddle{25, LaneY + 1};

// Removes all objects, and then places fences, chairs, lamps and plants in rows. The first rows are next to the lane,
// which stays free.
inline void Furnish(RequestContext& context, int32_t count) {
    constexpr int32_t items[] = {4101, 4003, 4005, 4008}, side = 46;
    List<UserFieldObject>& objects = context.player.fields->velmoraFieldObjects;
    objects.clear();
    for (int32_t i = 0; i < count; ++i) {
        const int32_t row = i / side;
        UserFieldObject& object = objects.emplace_back();
        object.id = VtKeyGenerator::Instance().NewKey();
        object.zoneSeq = 1;
        object.itemId = items[i % std::size(items)];
        object.posX = i % side;
        object.posY = row >= 2 * LaneY ? row + LaneWidth : row % 2 ? LaneY - 1 - row / 2 : LaneY + LaneWidth + row / 2;
    }
}

inline std::vector<VtObjectHandler*> SpawnWalkers(int32_t count) {
    constexpr int32_t villager = 3;
    std::vector<VtObjectHandler*> walkers;
    for (int32_t i = 0; i < count; ++i) {
        VtObjectHandler* walker = walkers.emplace_back(ObjectPoolManager::instance->SpawnNPCHandler());
        walker->DisplayNpcID = villager;
        walker->SpawnObject();
    }
    return walkers;
}

// Places the walkers near the middle of the lane, and sends half of them in each direction. Walkers must start in view,
// or they would jump to the view's edge.
inline void StartWalks(const std::vector<VtObjectHandler*>& walkers) {
    for (int32_t i = 0; i < int32_t(walkers.size()); ++i) {
        const int32_t y = LaneY + i % LaneWidth, x = LaneMiddle.x + (i - int32_t(walkers.size()) / 2) / 2;
        walkers[size_t(i)]->mCharObject->SetPositionByTileCoord({x, y}, false);
        walkers[size_t(i)]->Move({i % 2 ? 45 : 4, y});
    }
}

// Measures how many seconds it takes to set up a home, from an empty pool to the first depth sort. Returns the time of
// the fastest run.
inline double SetUpSeconds(int32_t count) {
    ScriptedGame game;
    StartAtHome(game, [count](RequestContext& context) { Furnish(context, count); });
    double best = std::numeric_limits<double>::max();
    for (int run = 0; run < 21; ++run) {
        ObjectManager::instance->ResetField();
        ObjectPoolManager::instance->DestroyAllDespawned();
        game.Wait(0.1);
        const auto setUp = [] {
            Routines::Free().Start(
                VtTask_Base::Run(std::make_shared<VtTask_SettingField>(CDUser::Mine()->Home->CurrentField(),
                                                                       eVtSettingFieldOption::CharIsShow),
                                 nullptr));
            VtFieldDepthChecker::UpdateSettingDepth();
        };
        best = std::min(best, Seconds(setUp));
    }
    return best;
}
