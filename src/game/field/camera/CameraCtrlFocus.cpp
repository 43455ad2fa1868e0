// Moves the camera where the game wants it: following, focusing and framing.
#include "core/scene/VtCamera.h"
#include "core/settings/Constants.h"
#include "engine/scene/Clock.h"
#include "engine/ui/MoveTween.h"
#include "engine/ui/Touch.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/edit/EditAreaCtrl.h"
#include "game/edit/EditRing.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/scenery/VtFieldGroupCaptureProperty.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr float FocusSeconds = 1;
constexpr float ReturnSeconds = 0.3f;   // how long the view takes to return to its bounds after an object is put down
constexpr float SettleSpeed = 25;       // for scrolling to an object that was put down
constexpr float SkinEditMargin = 0.6f;  // around the walls and floors, in world units
// How much ground a photo may show beyond the scroll area, in world units. x must stay below VIEW_MARGIN in fieldbaker,
// and y below the option `photo` in content/fields.
constexpr glm::vec2 GroundBeyondScrollArea{6, 18};
constexpr float ZonesInScrollArea = 0.85f;  // the fraction of the scroll area's width that the zones take up

// Returns the area that the skin editor shows: all walls and floors of the open zones, with a margin. Null if there are
// no such walls or floors.
std::optional<Rect> FindSkinFrame() {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles) return std::nullopt;
    glm::vec2 low(FLT_MAX), high(-FLT_MAX);
    for (const VtFieldArea* area : tiles->GetAreaList(false, {eVtFieldAreaKind::Floor, eVtFieldAreaKind::Wall}))
        for (const glm::vec3& corner : tiles->GetAreaWorldCorners(area->Info, 1, true)) {
            low = glm::min(low, glm::vec2(corner) - SkinEditMargin);
            high = glm::max(high, glm::vec2(corner) + SkinEditMargin);
        }
    if (low.x > high.x) return std::nullopt;
    return Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

float GetSkinEditZoom(const Camera& camera, glm::vec2 range) {
    const std::optional<Rect> frame = FindSkinFrame();
    if (!frame) return range.x;
    const glm::vec2 fit = camera.zoom * CameraCtrl::OrthographicBounds(camera).Size() / frame->Size();
    return std::max(std::min({fit.x, fit.y, range.y}), range.x);
}

// Whether the furniture list covers an object that was just put down, or leaves too little room for the object's ring
// of buttons.
bool IsBehindList(const VtPlacementObject& held) {
    const VtUIWindowRoomBottomEdit* edit = VtUIMode::WindowRoomBottomEdit().IfShown();
    const Node* list = edit ? edit->BottomInven.Get() : nullptr;
    return list && list->IsActiveInScene() &&
           IsBehindPanel(VtCamera::FieldPos_To_UIPos(held.GetColliderCenter(), true), *list,
                         edit->ListTop + RingRadius / 2);
}

void SetCraftingMode(bool on) {
    if (VtUIWindowCraftingDetail* list = VtUIMode::WindowCraftingDetail().IfMade()) list->isCraftingMode = on;
}

}  // namespace

void FollowCamera::StartFollow(const glm::vec3& target, Node& cameraTransform, float speed, const glm::vec3& mOffset) {
    const glm::vec3 position = cameraTransform.GetPosition();
    const glm::vec3 way(glm::vec2(target + offset - position), 0);
    offset = mOffset * 0.1f;
    interpVelocity = glm::length(way) * speed;
    // A long frame must not carry the camera past its target.
    cameraTransform.SetPosition(position + way * std::min(0.25f * speed * Clock::FrameTime(), 1.0f));
}

void CameraCtrl::FocusTarget(Node& target, float customFocusZoomFactor, float coveredPart) {
    if (Constants::IsStartTutorial) VtTutorialState::OnCameraMoving = true;
    CancelCalls(CancelFocusCall);
    const float factor = customFocusZoomFactor > 0 ? customFocusZoomFactor : followFocusTargetZoomfactorMax;
    OrignfollowTargetZoomfactorMax = std::exchange(followTargetZoomfactorMax, factor != 0 ? factor : MainCamera->zoom);
    followTarget = target;
    startFollowTarget = true;
    coveredByPanel = coveredPart;
    CallLater(FocusSeconds, [this] { CancelFocusTarget(); }, CancelFocusCall);
}

void CameraCtrl::CancelFocusTarget() {
    startFollowTarget = false;
    coveredByPanel = 0;
    followTargetZoomfactorMax = OrignfollowTargetZoomfactorMax;
    // While this flag is set, the player can't click anything. So clear it even if the tutorial has ended meanwhile.
    VtTutorialState::OnCameraMoving = false;
}

void CameraCtrl::UpdateFocusTarget() {
    if (!startFollowTarget || !followTarget) return;
    if (originZoomFactor == 0) {
        originZoomFactor = MainCamera->zoom;
        originPosition = GetNode().GetPosition();
    }
    const glm::vec3 belowTarget{0, OrthographicBounds(*MainCamera).height * coveredByPanel / 2, 0};
    followCam.StartFollow(followTarget->GetPosition() - belowTarget, GetNode(), followTargetSpeed, mOffset);
    const float zoom =
        std::max(std::min(MainCamera->zoom + Clock::FrameTime(), followTargetZoomfactorMax), m_ConvertZoomFactor.x);
    if (std::exchange(MainCamera->zoom, zoom) == zoom) m_Momentum = glm::vec2(0);
    UpdateAnimationPause();
    ConstrainToBounds();
}

void CameraCtrl::FocusTargetInstant(Node& target, float zoomfactor) {
    RefreshScrollLimit();
    if (zoomfactor > 0) MainCamera->zoom = zoomfactor;
    GetNode().SetPosition({glm::vec2(target.GetPosition()), GetNode().GetPosition().z});
    ConstrainToBounds();
}

void CameraCtrl::FocusArrival(Node& player) {
    FocusTargetInstant(player, 0);
    OriginCamProperty = GetProperty();  // when the skin editor closes, the camera returns to this view
}

void CameraCtrl::FocusRoom(Node& player) {
    FocusTargetInstant(player, 0);
    if (m_ScrollAreaLeftTop && m_ScrollAreaRightBottom) {
        const glm::vec2 leftTop = m_ScrollAreaLeftTop->GetPosition(),
                        rightBottom = m_ScrollAreaRightBottom->GetPosition();
        if (OrthographicBounds(*MainCamera).width >= rightBottom.x - leftTop.x)
            GetNode().SetPosition({(leftTop + rightBottom) / 2.0f, GetNode().GetPosition().z});
    }
    OriginCamProperty = GetProperty();  // when the skin editor closes, the camera returns to this view
}

void CameraCtrl::MoveTweenToPlace(glm::vec2 place, float moveTime) {
    if (Constants::IsStartTutorial) return;
    const glm::vec3 start = GetNode().GetPosition();
    GetNode().SetPosition({place, start.z});
    ConstrainToBounds();
    const glm::vec3 goal = GetNode().GetPosition();
    GetNode().SetPosition(start);
    onTweenToTarget = true;
    MoveTween::Begin(GetNode(), goal, moveTime, TweenMethod::EaseOutQuad, {}, {this, &CameraCtrl::MoveTweenToComplete});
}

// Scrolls while the held object, or the gather tool, is near an edge of the screen.
void CameraCtrl::CheckEdgeFollow() {
    if (Constants::IsStartTutorial || !m_ScrollAreaLeftTop || !m_ScrollAreaRightBottom) return;
    VtPlacementObject* held = ObjectManager::instance ? ObjectManager::instance->attachObject() : nullptr;
    if (!held) roomBelow = 0;
    if (std::exchange(wasHolding, held != nullptr) && !held && ConstrainToBounds(false, 0))
        MoveTweenToPlace(GetNode().GetPosition(), ReturnSeconds);
    if (!held) {
        const glm::vec3 finger = IsFarmGatherToolDragMode ? GetPositionUIToWorld() : GetNode().GetPosition();
        const glm::vec3 tool = LeaveOutEntry(finger, IsFarmGatherToolDragMode);
        // Scrolling must stop when the player lets go of the tool. Otherwise, the next drag would begin with a scroll.
        if (!IsFarmGatherToolDragMode || ConstrainToBounds())
            isStartFollow = false;
        else
            FollowNearEdge(tool);
        return;
    }

    const bool isDragged = ObjectManager::instance->IsDragging();
    const glm::vec3 centre = LeaveOutEntry(held->GetColliderCenter(), isDragged);
    // While fingers touch the screen, the field scrolls only if the player is dragging the held object and isn't
    // pinching.
    if (Touch::Count() > 0) isStartFollow = false;
    if (Touch::Count() > 0 && (!isDragged || (Touch::Count() > 1 && nowZooming))) return;
    if (!isDragged && IsBehindList(*held)) isStartFollow = true;
    const bool hasMoved = FollowNearEdge(centre);
    // Keeps the object under a resting finger while the field scrolls. Otherwise, the object would jump as soon as the
    // finger moves again.
    if (isDragged) ObjectManager::instance->OnDrag(glm::vec2(0));
    if (hasMoved && !held->isClickThisItem && EditAreaCtrl::instance)
        EditAreaCtrl::instance->SetArrrowsPosition(held->GetPositionForArrow());
}

// Ignores the screen edge where a drag began, until the drag has left this edge. Otherwise, a drag from a list would
// scroll the field.
glm::vec3 CameraCtrl::LeaveOutEntry(glm::vec3 place, bool isDragged) {
    const glm::bvec2 near = IsNearEdge(place);
    const bool begins = !std::exchange(wasDragged, isDragged) && isDragged;
    for (int axis = 0; axis < 2; ++axis) {
        entersAcross[axis] = isDragged && near[axis] && (begins || entersAcross[axis]);
        if (entersAcross[axis]) place[axis] = GetNode().GetPosition()[axis];
    }
    return place;
}

glm::bvec2 CameraCtrl::IsNearEdge(const glm::vec3& place) const {
    const glm::vec2 offCentre(MainCamera->WorldToScreen(place) - MainCamera->WorldToScreen(GetNode().GetPosition()));
    const glm::vec2 startRange = screenHalfSize * glm::vec2(followStartRangeX, followStartRangeY) / 100.0f;
    return glm::greaterThan(glm::abs(offCentre), startRange);
}

// Scrolls towards a point that is near an edge of the screen. True when the camera has moved.
bool CameraCtrl::FollowNearEdge(const glm::vec3& point) {
    const glm::vec2 offCentre(MainCamera->WorldToScreen(point) - MainCamera->WorldToScreen(GetNode().GetPosition()));
    if (glm::any(IsNearEdge(point))) isStartFollow = true;
    if (glm::length(offCentre) < screenHalfSize.x * followStopRangePX / 100) isStartFollow = false;
    if (!isStartFollow) return false;

    const glm::vec3 leftTop = m_ScrollAreaLeftTop->GetPosition(), rightBottom = m_ScrollAreaRightBottom->GetPosition();
    const glm::vec3 before = CalculateConstrainOffset(leftTop, rightBottom);
    followCam.StartFollow(point, GetNode(), wasDragged ? followSpeed : SettleSpeed, mOffset);
    const glm::vec3 after = CalculateConstrainOffset(leftTop, rightBottom);
    // Undoes the part of the movement that took the view beyond the scroll area.
    glm::bvec3 isOutwards = glm::greaterThan(glm::abs(after), glm::abs(before));
    // The view may go below the scroll area to show an object that the furniture list covers.
    if (!wasDragged && after.y < 0) isOutwards.y = false;
    SetOffset(glm::mix(glm::vec3(0), before - after, isOutwards));
    roomBelow = std::max(-CalculateConstrainOffset(leftTop, rightBottom).y, 0.0f);
    return true;
}

void CameraCtrl::FocusMoveByCorners(Node* target, std::span<const glm::vec3> corners) {
    isStartFocusConer = target && corners.size() >= 4;
    if (!isStartFocusConer) return;
    followTarget = nullptr;
    startFollowTarget = true;
    const float width = std::max(std::abs(corners[2].x - corners[0].x), 1e-5f);
    FocusZoomfactor = MainCamera->GetExtents().width * MainCamera->zoom / width;
    startRollBackZoom_Craft = false;
    // Only the first of several close-ups saves the view to which the camera will return.
    if (!std::exchange(isCloseUp, true) || originZoomFactor <= 0) {
        originZoomFactor = MainCamera->zoom;
        originPosition = GetNode().GetPosition();
    }
    SetCraftingMode(true);
    GlideTo({glm::vec2(corners[1] + corners[3]) / 2.0f, originPosition.z});
}

void CameraCtrl::RollBackZoom_Craft(glm::vec3 pos) {
    isStartFocusConer = false;  // ends the zoom towards the close-up
    startRollBackZoom_Craft = true;
    if (originZoomFactor > 0) GlideTo(pos);  // 0 if no view was saved
}

void CameraCtrl::SetCameraZoomMax(ZoomMaxType type, const VtFieldGroupCaptureProperty* fullshotProperty) {
    if (type == ZoomMaxType::EDIT_SKIN) {
        if (const std::optional<Rect> frame = FindSkinFrame())
            GetNode().SetPosition({frame->Center(), GetNode().GetPosition().z});
        nowZooming = startRollbackBuffer = startRollBackZoom = false;
        startZoomMax_EditSkin = true;
        return;
    }
    if (onTweenToTarget) StopTween();
    tempProp_Capture = GetProperty();
    GetNode().SetPosition(fullshotProperty ? fullshotProperty->CamPosition : Position_Capture);
    MainCamera->zoom = fullshotProperty ? fullshotProperty->ZoomFactor : ZoomFactor_Capture;
    if (!fullshotProperty || !m_ScrollAreaLeftTop || !m_ScrollAreaRightBottom) return;
    // A narrow screen zooms out until all zones of the field fit in, but never beyond the drawn ground.
    const glm::vec2 leftTop = m_ScrollAreaLeftTop->GetPosition(), rightBottom = m_ScrollAreaRightBottom->GetPosition();
    const glm::vec2 area{rightBottom.x - leftTop.x, leftTop.y - rightBottom.y},
        ground = area + 2.0f * GroundBeyondScrollArea;
    const Rect view = OrthographicBounds(*MainCamera);
    MainCamera->zoom *= std::max(
        {std::min(view.width / (area.x * ZonesInScrollArea), 1.0f), view.width / ground.x, view.height / ground.y});
}

void CameraCtrl::RollBackZoom() {
    if (OriginCamProperty.Zoomfactor <= 0) return;
    GlideTo(OriginCamProperty.CamPosition);
    startZoomMax_EditSkin = false;
    startRollBackZoom = true;
}

void CameraCtrl::RollBackCaputure() {
    SetProperty(std::exchange(tempProp_Capture, std::nullopt).value_or(OriginCamProperty));
}

// The photo mode can zoom out farther than normal play, but must never show anything beyond the drawn ground. If the
// view is larger than the scroll area, the player can drag the view until one of its edges meets the area's edge. The
// view then extends beyond the area only on the opposite side. So `ground` includes the margin GroundBeyondScrollArea
// once, not once for each side.
glm::vec2 CameraCtrl::GetPhotoZoomRange() const {
    const glm::vec2 range = m_ConvertZoomFactor_Capture;
    if (!m_ScrollAreaLeftTop || !m_ScrollAreaRightBottom || !ObjectManager::instance ||
        ObjectManager::instance->InRoom())
        return range;
    const glm::vec2 leftTop = m_ScrollAreaLeftTop->GetPosition(), rightBottom = m_ScrollAreaRightBottom->GetPosition();
    const glm::vec2 ground = glm::vec2{rightBottom.x - leftTop.x, leftTop.y - rightBottom.y} + GroundBeyondScrollArea;
    const glm::vec2 least = OrthographicBounds(*MainCamera).Size() * MainCamera->zoom / ground;
    return {std::max(range.x, std::min(std::max(least.x, least.y), m_ConvertZoomFactor.x)), range.y};
}

// Advances the motion that is changing the zoom. Only one such motion runs at a time.
void CameraCtrl::UpdateFraming() {
    const float step = Clock::FrameTime() * ZoomSpeed_EditSkin;
    if (isStartFocusConer) {
        isStartFocusConer = !MoveZoomTowards(FocusZoomfactor, FocusSpeed * 0.01f);
    } else if (startZoomMax_EditSkin) {
        const bool isForSkin = CurrentZoommaxType == ZoomMaxType::EDIT_SKIN;
        startZoomMax_EditSkin = !MoveZoomTowards(
            isForSkin ? GetSkinEditZoom(*MainCamera, m_ConvertZoomFactor_Skin) : m_ConvertZoomFactor_Capture.x, step);
        ConstrainToBounds();
    } else if (startRollBackZoom) {
        float& saved = OriginCamProperty.Zoomfactor;
        saved = std::max(std::min(saved, m_ConvertZoomFactor.y), m_ConvertZoomFactor.x);
        if (!MoveZoomTowards(saved, step)) return;
        startRollBackZoom = false;
        SetZoomProperty(OriginCamProperty);
    } else if (startRollBackZoom_Craft) {
        // If the application's window has become wider meanwhile, the original zoom may now be too small.
        if (originZoomFactor > 0 && !MoveZoomTowards(std::max(originZoomFactor, GetZoomRange().x), step)) return;
        ConstrainToBounds();
        startRollBackZoom_Craft = isCloseUp = false;
        originZoomFactor = 0;
        originPosition = glm::vec3(0);
        SetCraftingMode(false);
    } else if (startRollbackBuffer) {
        SpringBackZoom();
    }
}

// Changes the zoom by one step towards a target. Returns whether the zoom has reached the target.
bool CameraCtrl::MoveZoomTowards(float target, float step) {
    float& zoom = MainCamera->zoom;
    zoom = std::abs(target - zoom) <= step ? target : zoom + std::copysign(step, target - zoom);
    UpdateAnimationPause();
    return zoom == target;
}

void CameraCtrl::GlideTo(const glm::vec3& position) {
    onTweenToTarget = false;
    m_Momentum = glm::vec2(0);
    MoveTween::Begin(GetNode(), position, FocusSpeed * 0.01f, TweenMethod::EaseOutQuad);
}

void CameraCtrl::SetFarmGatherToolDragMode(bool mode) {
    IsFarmGatherToolDragMode = mode;
    ClearFarmGatherToolCameraLookPos();
}

void CameraCtrl::SetFarmGatherToolCameraLookPos(const glm::vec3& adjustPos, float speed) {
    ClearFarmGatherToolCameraLookPos();
    lookRoutine = Start(LookAt(GetNode().GetPosition() + adjustPos, speed));
}

void CameraCtrl::ClearFarmGatherToolCameraLookPos() { lookRoutine.Stop(); }

Routine CameraCtrl::LookAt(glm::vec3 target, float speed) {
    for (;;) {
        const glm::vec3 position = GetNode().GetPosition(), way = target - position;
        if (std::abs(way.x) <= 0.001f && std::abs(way.y) <= 0.001f) co_return;
        GetNode().SetPosition(position + way * std::clamp(Clock::UnscaledFrameTime() * speed, 0.0f, 1.0f));
        co_await NextFrame();
    }
}

void CameraCtrl::ConvertWorldToUI(const Node& target) {
    const Camera* from = VtCamera::FindCameraForLayer(target.GetLayer());
    if (!from) return;
    const glm::vec3 point = MainCamera->ScreenToWorld(from->WorldToScreen(target.GetPosition()));
    GetNode().SetPosition({glm::vec2(point), GetNode().GetPosition().z});
}
