/*
 * Places and moves guides on the screen. One component stores a tile and an offset and converts
 * them to a screen position again in each late frame, so its marker stays on the tile when the
 * camera moves. The other moves its object frame by frame from the call of MoveTo until the time
 * is up.
 */
#include "game/tutorial/VtTutorialArrowCtrl.h"

#include "core/scene/VtCamera.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Angles.h"
#include "engine/scene/Clock.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"

DESCRIBE_EMPTY(VtTutorialArrowCtrl, Component)
DESCRIBE(VtTutorialDragCtrl, Component, FIELD(targetPos), FIELD(duration))

void VtTutorialArrowCtrl::Attach(TileCoord coord, glm::vec2 worldOffset) {
    myCoord = coord;
    offset = worldOffset;
    isAttatchField = true;
    Follow();
}

void VtTutorialArrowCtrl::Follow() {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    // Without an attached tile, the tile manager or either camera, the marker keeps its last
    // position.
    if (!isAttatchField || !tiles || !VtCamera::mHudCamera || !VtCamera::FieldCamera) return;
    targetPos = tiles->GetWorldPosByTileCoord(myCoord, eVtFieldZValue::Zero) + tiles->TileCenterDir();
    GetNode().SetPosition(VtCamera::FieldPos_To_UIPos({targetPos + offset, 0}, true));
}

// Repeated calls don't flip the marker back: a scale.x of 2 or -2 becomes 2 for LEFT and -2 for
// RIGHT. Other directions leave it unchanged.
void VtTutorialArrowCtrl::SetDirection(TArrowDirection direction) {
    glm::vec3 scale = GetNode().GetLocalScale();
    if (direction == TArrowDirection::LEFT) scale.x = std::abs(scale.x);
    if (direction == TArrowDirection::RIGHT) scale.x = -std::abs(scale.x);
    GetNode().SetLocalScale(scale);
}

void VtTutorialArrowCtrl::SetArrowAngle(float degrees) { GetNode().SetRotation(Angles::ToTurn({0, 0, degrees})); }

// A call during a movement replaces that movement and starts the time from zero.
void VtTutorialDragCtrl::MoveTo(glm::vec3 target, float seconds) {
    targetPos = target;
    duration = seconds;
    elapsed = 0;
    isMoving = true;
}

void VtTutorialDragCtrl::OnFrame() {
    if (!isMoving) return;
    GetNode().SetPosition(GetNode().GetPosition() + targetPos * duration * Clock::FrameTime());
    elapsed += Clock::FrameTime();
    isMoving = elapsed < duration;
}
