/*
 * Projects positions in the field through VtCamera::FieldCamera to get points on the screen. For a
 * tile, the point is computed from the grid. For objects, the pet and players, it is chosen on a
 * collider by trying several places until one is uncovered. Without a field, camera or figure, the
 * functions return empty results instead of failing. A point is valid only until the camera or the
 * target moves, so points must be looked up again after ScrollTo.
 */
#include "script/FieldTargets.h"

#include "core/scene/VtCamera.h"
#include "engine/base/Format.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Node.h"
#include "engine/ui/Touch.h"
#include "game/channel/ChannelPlayerInfo.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/scenery/VtFieldTamingMgr.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/field/VtPetManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/player.h"

namespace {

// Needs a FieldCamera, so the functions below check for one before they get here. The depth is
// dropped.
glm::vec2 OnScreen(const glm::vec3& inWorld) { return glm::vec2(VtCamera::FieldCamera->WorldToScreen(inWorld)); }

// Finds a screen position where neither a balloon above an object nor another object covers the collider. Prefers the
// collider's middle.
glm::vec2 FindFreePoint(const Collider& collider, const VtFieldDepthChecker* object = nullptr) {
    // Takes fractions of the collider's bounds in the world: with x from 2 to 4, the fraction 0.3
    // gives 2.6. The depth is always the middle.
    const auto pointAt = [&](float x, float y) {
        return OnScreen(glm::mix(collider.GetBounds().min, collider.GetBounds().max, glm::vec3(x, y, 0.5f)));
    };
    std::optional<glm::vec2> free;
    // Tries nine points. 0.5 comes first in both lists, so the middle is tried first. The others
    // keep away from the edges of the bounds, where the collider itself may be missing.
    for (const float y : {0.5f, 0.3f, 0.7f})
        for (const float x : {0.5f, 0.3f, 0.7f}) {
            const glm::vec2 point = pointAt(x, y);
            const Node* hit = Touch::HitTest(point);
            // A point under a balloon is dropped entirely and can't become the second choice
            // below.
            if (hit && hit->GetAbove<VtUIPanelFieldBalloon>()) continue;
            if (!object || VtFieldDepthChecker::ShotRayCastToDepthCheker(point, eVtRayCastKind::Normal) == object)
                return point;
            // Another object is in front here, but no balloon. The first such point is kept in
            // case no better one turns up.
            if (!free) free = point;
        }
    // If balloons cover all nine points, the middle is returned nevertheless, so a result doesn't
    // prove that the target can be touched.
    return free.value_or(pointAt(0.5f, 0.5f));
}

// The objects that ObjectManager has placed, and the bushes, which VtFieldTamingMgr places.
std::vector<VtPlacementObject*> ListObjects() {
    const auto placed = ObjectManager::instance->furnitures();
    std::vector<VtPlacementObject*> objects(placed.begin(), placed.end());
    // Without a field manager, the list has only the objects from ObjectManager.
    const VtFieldTileMgr* field = VtFieldTileMgr::Get();
    if (const VtFieldTamingMgr* bushes = field ? field->GetBelow<VtFieldTamingMgr>() : nullptr)
        std::ranges::copy(bushes->GetNode().GetAllBelow<VtPlacementObject>(), std::back_inserter(objects));
    // ListItems and FindItems use dbcItemData() without a check, so objects without item data must
    // be removed here.
    std::erase_if(objects, [](const VtPlacementObject* object) {
        return !object->GetNode().IsActiveInScene() || !object->dbcItemData();
    });
    return objects;
}

}  // namespace

std::vector<glm::vec2> FieldTargets::FindTile(glm::ivec2 tile) {
    VtFieldTileMgr* field = VtFieldTileMgr::Get();
    if (!field || !VtCamera::FieldCamera || !field->CheckInRealArea({tile.x, tile.y})) return {};
    // The average of this tile's position and that of its diagonal neighbour: for 25,21, the point
    // halfway to 26,22.
    const glm::vec3 low = field->GetWorldPosByTileCoord({tile.x, tile.y}, eVtFieldZValue::Original);
    const glm::vec3 high = field->GetWorldPosByTileCoord({tile.x + 1, tile.y + 1}, eVtFieldZValue::Original);
    return {OnScreen((low + high) / 2.0f)};
}

std::set<int32_t> FieldTargets::ListItems() {
    std::set<int32_t> items;
    if (!ObjectManager::instance || !VtCamera::FieldCamera) return items;
    for (const VtPlacementObject* object : ListObjects()) items.insert(object->dbcItemData()->ItemId);
    return items;
}

// Returns points on the objects' colliders, because the game uses the colliders to find out what was touched.
std::vector<glm::vec2> FieldTargets::FindItems(int32_t itemId) {
    if (!ObjectManager::instance || !VtCamera::FieldCamera) return {};
    std::vector<glm::vec2> points;
    for (const VtPlacementObject* object : ListObjects()) {
        if (object->dbcItemData()->ItemId != itemId) continue;
        // An object without a collider gets the position of its node, and nothing is checked for
        // covering it.
        const Collider* collider = object->GetBelow<Collider>();
        points.push_back(collider ? FindFreePoint(*collider, object) : OnScreen(object->GetNode().GetPosition()));
    }
    return points;
}

std::vector<glm::vec2> FieldTargets::FindPet() {
    const VtPetAICtrl* pet = VtPetManager::MyPetAICtrl.Get();
    // The pet, its handler and its figure can each be missing. Then the collider is null as well,
    // and one check below is enough.
    const VtObjectChar* figure = pet && pet->PetHandler ? pet->PetHandler->mCharObject.Get() : nullptr;
    const Collider* collider = figure ? figure->GetBelow<Collider>() : nullptr;
    if (!collider || !VtCamera::FieldCamera) return {};
    // No object is passed, so only balloons are avoided. Something else on the field may still
    // cover the pet.
    return {FindFreePoint(*collider)};
}

std::vector<std::string> FieldTargets::ListPlayers() {
    std::vector<std::string> nicknames;
    if (const VtChannelMgr* channel = VtChannelMgr::Current())
        for (const auto& [playerId, player] : channel->Players.ChannelPlayerInfos())
            if (!player->bMyChar) nicknames.push_back(player->PlayerInfo_.nickname);
    return nicknames;
}

std::optional<FieldTargets::Player> FieldTargets::FindPlayer(std::string_view nickname) {
    const VtChannelMgr* channel = VtChannelMgr::Current();
    if (!channel || !VtCamera::FieldCamera) return std::nullopt;
    for (const auto& [playerId, player] : channel->Players.ChannelPlayerInfos()) {
        const VtObjectHandler* avatar = player->ObjectHandler.Get();
        const Collider* collider = avatar && avatar->mCharObject ? avatar->mCharObject->GetBelow<Collider>() : nullptr;
        // A player whose figure or collider isn't there is passed over, so a nickname from
        // ListPlayers may still give no result. This check also ensures that the avatar and its
        // figure exist for the lines below.
        if (player->bMyChar || player->PlayerInfo_.nickname != nickname || !collider) continue;
        const TileCoord tile = avatar->mCharObject->MyCoord();
        std::string description =
            Format("{0},{1} {2}", tile.x, tile.y, avatar->SkelAnimControl()->CurrentAniStateName());
        if (player->PlayerData && player->PlayerData->avatar)
            for (const auto& [slot, worn] : player->PlayerData->avatar->Equips)
                description += " " + std::to_string(worn.ID);
        // Only a pet that is equipped is mentioned. Missing player data shortens the description
        // but doesn't prevent a result.
        if (player->PlayerData && player->PlayerData->petInfo && player->PlayerData->petInfo->isEquip)
            description += " pet" + std::to_string(player->PlayerData->petInfo->PetId);
        return Player{FindFreePoint(*collider), description};
    }
    return std::nullopt;
}

void FieldTargets::ScrollTo(glm::vec2 point) {
    CameraCtrl* camera = CameraCtrl::instance.Get();
    if (!camera) return;
    // Otherwise, the camera could go back to the target that it follows.
    camera->followTarget = nullptr;
    // The point is converted with the camera's old position, so this has to happen before the
    // camera moves.
    camera->GetNode().SetPosition(camera->GetPositionUIToWorld(point));
    camera->ConstrainToBounds();
    // Comes last, so that the balloons follow the position within the bounds.
    if (VtUIPanelFieldBalloon::instance) VtUIPanelFieldBalloon::instance->FollowCamera();
}
