#include "game/field/camera/CameraCtrl.h"

#include "core/scene/VtCamera.h"
#include "core/scene/VtUtilTemplate.h"
#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "engine/device/Device.h"
#include "engine/gfx/Screen.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "engine/ui/MoveTween.h"
#include "engine/ui/Spring.h"
#include "engine/ui/UIRoot.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/field/camera/DragAreaCtrl.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtRoomGridMaker.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "ui/window/VtUIMode.h"

ENUM_VALUES(ZoomMaxType, {"EDIT_SKIN", 0}, {"CAPTURE", 1})
ENUM_VALUES(CameraDragEffect, {"None", 0}, {"Momentum", 1}, {"MomentumAndSpring", 2})
DESCRIBE(CameraCtrl, Component, FIELD(startingPosition), FIELD(MoveSpeed), FIELD(momentumAmount), FIELD(dragEffect),
         FIELD(m_ZoomSpeed), FIELD(scrollWheelFactor), FIELD(m_ConvertZoomFactor), FIELD(m_ConvertZoomFactor_Skin),
         FIELD(m_ConvertZoomFactor_Capture), FIELD(ZoomBuffer), FIELD(ZoomSpeed_Buffer_Out), FIELD(ZoomSpeed_Buffer_In),
         FIELD(m_PauseZoomFactor), FIELD(followStartRangeX), FIELD(followStartRangeY), FIELD(followStopRangePX),
         FIELD(followSpeed), FIELD(followTargetSpeed), FIELD(mOffset), FIELD(followTargetZoomfactorMax),
         FIELD(followFocusTargetZoomfactorMax), FIELD(FocusSpeed), FIELD(ZoomSpeed_EditSkin), FIELD(CurrentZoommaxType),
         FIELD(Position_Capture), FIELD(ZoomFactor_Capture))

namespace {

constexpr glm::vec2 BaseScreenSize{800, 1280};
constexpr float FieldAspect = 720.0f / 1280;  // each Field_Zoomfactor is chosen for a screen of this shape
constexpr float NearestRoomStart = 1.6f;      // a room's starting zoom is at most this many times Field_Zoomfactor
// Outside rooms, the starting zoom is at most the greater of NearestStart and Field_Zoomfactor. It is higher only if
// the view would otherwise be wider than the scroll area.
constexpr float NearestStart = 0.6f;
constexpr float LeastZoom = 0.125f;
constexpr float ZoomPerPinchPixel = 0.0005f;
constexpr float ZoomSnap = 0.001f;
constexpr float LeastMomentum = 0.01f, MomentumDamping = 9;
constexpr float BoundsTolerance = 1e-4f;  // rounding may leave a constrained view this far outside the bounds

bool IsZero(glm::vec2 value) { return glm::dot(value, value) < 1e-10f; }

bool IsInSkinEditor() { return ObjectManager::instance && ObjectManager::instance->isSkinEditMode; }

bool IsZoomedFreely() { return !IsInSkinEditor() && VtUIMode::Current() != eVtUIMode::Screenshot; }

// How far the view is misplaced along one axis. A view that is smaller than the area belongs inside the area. A larger
// view has to contain the whole area.
float Overhang(float viewMin, float viewMax, float areaMin, float areaMax) {
    const float fromMin = viewMin - areaMin, fromMax = viewMax - areaMax;
    return std::max(std::min(fromMin, fromMax), 0.0f) + std::min(std::max(fromMin, fromMax), 0.0f);
}

// Whether a finger was put on the field. Speech balloons, balloons above objects and the ring around a selected object
// also count as the field, because they can cover much of it.
bool IsOnField(const TouchPoint& finger) {
    const Node* pressed = finger.pressed.Get();
    return !VtInputManager::IsOverUI(pressed) || VtInputManager::IsOverDialog(pressed) ||
           (pressed && pressed->GetAbove<DragAreaCtrl>());
}

}  // namespace

void CameraCtrl::OnCreated() {
    instance = this;
    VtCamera::FieldCamera = MainCamera = GetNode().GetOrAdd<Camera>();
    startingZoomFactor = MainCamera->zoom;
    originZoomBuffer = ZoomBuffer;
    OrignfollowTargetZoomfactorMax = followTargetZoomfactorMax;
    init();
}

void CameraCtrl::OnDestroyed() { SpriteAnimator::SetAllPaused(false); }

void CameraCtrl::init() {
    onPause = false;
    const VtFieldTileMgr* field = VtFieldTileMgr::Get();
    const bool hasOwnStart = field && !IsZero(field->Field_CameraStart);
    GetNode().SetPosition(hasOwnStart ? glm::vec3(field->Field_CameraStart, startingPosition.z) : startingPosition);
    VtCamera::ApplySafeArea(MainCamera.Get());
    CheckScreenComparePercent();
    UpdatePixelSize();

    MainCamera->zoom = FitZoomRange();
    if (field) ZoomBuffer = IsZero(field->Field_ZoomBuffer) ? originZoomBuffer : field->Field_ZoomBuffer;
    initZoomScale();
    ConstrainToBounds();
    OriginCamProperty = GetProperty();

    // No motion carries over from the previous field.
    isStartFocusConer = startZoomMax_EditSkin = startRollBackZoom = startRollBackZoom_Craft = false;
    startRollbackBuffer = isCloseUp = false;
    tempProp_Capture.reset();
    m_Momentum = glm::vec2(0);
    StopTween();
    UpdateAnimationPause();

    if (!FarmnigChecker) FarmnigChecker = VtUtil::InstantiateTemplate("FarmingChecker");
    Touch::SetFallThrough(&GetNode());
    initGridMaker();
}

float CameraCtrl::FitZoomRange() {
    float start = startingZoomFactor > 0 ? startingZoomFactor : MainCamera->zoom;
    if (const VtFieldTileMgr* field = VtFieldTileMgr::Get()) {
        if (!IsZero(field->Field_ZoomLimit)) m_ConvertZoomFactor = field->Field_ZoomLimit;
        if (field->Field_Zoomfactor > 0) {
            // On a tall screen, the camera starts farther out, so that the field's width fits. On a wide screen, it
            // starts nearer, to show less of what surrounds a room or a small home.
            const bool isInRoom = ObjectManager::instance && ObjectManager::instance->InRoom();
            const float width = screenHalfSize.x / screenHalfSize.y / FieldAspect, zoom = field->Field_Zoomfactor;
            start = std::min(zoom * width, isInRoom ? zoom * NearestRoomStart : std::max(zoom, NearestStart));
            m_ConvertZoomFactor.x = std::min(m_ConvertZoomFactor.x, start);
        }
    }
    RefreshScrollLimit();
    // The view must not become wider than the scroll area, except in a room.
    if (!m_ScrollAreaLeftTop || !m_ScrollAreaRightBottom || !ObjectManager::instance ||
        ObjectManager::instance->InRoom())
        return usualZoom = start;
    const float area = m_ScrollAreaRightBottom->GetPosition().x - m_ScrollAreaLeftTop->GetPosition().x;
    const float least = area > 0 ? OrthographicBounds(*MainCamera).width * MainCamera->zoom / area : 0;
    m_ConvertZoomFactor.x = std::max(m_ConvertZoomFactor.x, std::min(least, m_ConvertZoomFactor.y));
    return usualZoom = std::max(start, m_ConvertZoomFactor.x);
}

void CameraCtrl::initGridMaker() {
    VtRoomGridMaker* maker = VtRoomGridMaker::Get();
    if (!maker)
        if (const Node* made = VtUtil::InstantiateTemplate("GridMaker")) maker = made->Get<VtRoomGridMaker>();
    if (maker) maker->init();
}

void CameraCtrl::initZoomScale() {
    m_ZoomScale = 1 / MainCamera->zoom;
    m_ZoomVector = glm::vec2(m_ZoomScale);
}

void CameraCtrl::CheckScreenComparePercent() {
    const glm::vec2 pixels = MainCamera->GetPixelRect().Size();
    screenHalfSize = pixels / 2.0f;
    screenComparePercent = (pixels.x / BaseScreenSize.x + pixels.y / BaseScreenSize.y) / 2;
}

void CameraCtrl::UpdatePixelSize() {
    PIXEL_SIZE = MainCamera->GetPixelSize() * MainCamera->zoom * screenComparePercent;
    if (const UIRoot* root = VtCamera::mHudCamera ? VtCamera::mHudCamera->GetAbove<UIRoot>() : nullptr)
        UI_PIXELSIZE = root->GetPixelSize();
}

void CameraCtrl::Reset() {
    m_ZoomScale = OriginCamProperty.ZoomScale;
    m_ZoomVector = OriginCamProperty.ZoomVector;
}

VtCameraProperty CameraCtrl::GetProperty() const {
    return {MainCamera->zoom, m_ZoomScale, m_ZoomVector, GetNode().GetPosition()};
}

void CameraCtrl::SetZoomProperty(const VtCameraProperty& property) {
    MainCamera->zoom = property.Zoomfactor;
    m_ZoomScale = property.ZoomScale;
    m_ZoomVector = property.ZoomVector;
}

void CameraCtrl::SetProperty(const VtCameraProperty& property) {
    SetZoomProperty(property);
    GetNode().SetPosition(property.CamPosition);
}

void CameraCtrl::OnPause(bool paused) {
    onPause = paused;
    if (paused)
        LastCamProperty = GetProperty();
    else if (LastCamProperty)
        SetProperty(*LastCamProperty);
    else
        init();
}

void CameraCtrl::OnFrame() {
    if (onPause) return StopTween();
    if (tempProp_Capture) return;  // keeps the view still while a whole field is photographed
    RefreshScrollLimit();
    FollowScreenSize();
    UpdateMomentum();
    CheckPinch();
    CheckEdgeFollow();
    UpdateFocusTarget();
    UpdateFraming();
}

// Fits the view to a desktop window that was resized. Keeps the zoom that the player has chosen, if possible.
void CameraCtrl::FollowScreenSize() {
    if (MainCamera->GetPixelRect().Size() / 2.0f == screenHalfSize) return;
    const bool isFirstView = MainCamera->zoom == FitZoomRange();
    CheckScreenComparePercent();
    UpdatePixelSize();
    const float start = FitZoomRange();
    MainCamera->zoom = isFirstView && IsZoomedFreely() ? start : std::max(MainCamera->zoom, GetZoomRange().x);
    ConstrainToBounds();
    if (IsInSkinEditor()) SetCameraZoomMax(ZoomMaxType::EDIT_SKIN);
}

void CameraCtrl::StopTween() {
    MoveTween::StopAll();
    onTweenToTarget = false;
}

void CameraCtrl::OnDragCamera(glm::vec2 delta) {
    if (Constants::TUTO_LOCK_CAMERADRAG) return;
    if (onTweenToTarget) StopTween();
    startFollowTarget = false;
    followTarget = nullptr;
    ClearFarmGatherToolCameraLookPos();

    ObjectManager* objects = ObjectManager::instance.Get();
    const VtPlacementObject* held = objects ? objects->attachObject() : nullptr;
    if (held && (held->isClickThisItem || objects->IsDragging()) && objects->isEditMode && objects->selectedFurniture)
        objects->OnDrag(delta);
    else
        MoveDelta(delta);
}

bool CameraCtrl::MoveDelta(glm::vec2 delta) {
    initZoomScale();
    RefreshScrollLimit();
    const glm::vec2 offset = -delta * PIXEL_SIZE * (MoveSpeed * 0.1f / screenComparePercent) * m_ZoomVector;
    if (IsZero(offset)) return false;
    SetOffset({offset, 0});
    m_Momentum += 0.67f * (offset * momentumAmount * 0.01f);
    return dragEffect == CameraDragEffect::MomentumAndSpring || !KeepInBounds();
}

// If the view lies outside the bounds, pulls it back, ends a fling and returns true.
bool CameraCtrl::KeepInBounds() {
    if (!ConstrainToBounds()) return false;
    m_Momentum = glm::vec2(0);
    return true;
}

void CameraCtrl::UpdateMomentum() {
    if (glm::length(m_Momentum) <= LeastMomentum || KeepInBounds()) return;
    glm::vec3 momentum(m_Momentum, 0);
    const glm::vec3 offset = Spring::Dampen(momentum, MomentumDamping, Clock::UnscaledFrameTime());
    m_Momentum = momentum;
    // While a finger touches the field, the momentum fades, but doesn't move the field.
    if (VtInputManager::PrimaryPointer()) return;
    SetOffset(offset);
    KeepInBounds();
}

void CameraCtrl::RefreshScrollLimit() {
    const VtFieldTileMgr* field = VtFieldTileMgr::Get();
    if (!field) return;
    const auto [leftTop, rightBottom] = field->GetScrollLimit();
    SetScrollLimitPoint(leftTop, rightBottom);
}

void CameraCtrl::SetScrollLimitPoint(Node* leftTop, Node* rightBottom) {
    m_ScrollAreaLeftTop = leftTop;
    m_ScrollAreaRightBottom = rightBottom;
}

void CameraCtrl::SetOffset(const glm::vec3& offset) {
    GetNode().SetLocalPosition(GetNode().GetLocalPosition() + offset);
}

bool CameraCtrl::ConstrainToBounds(bool immediate, float springPower) {
    if (!m_ScrollAreaLeftTop || !m_ScrollAreaRightBottom) return false;
    glm::vec3 offset =
        CalculateConstrainOffset(m_ScrollAreaLeftTop->GetPosition(), m_ScrollAreaRightBottom->GetPosition());
    if (offset.y < 0) offset.y = std::min(offset.y + roomBelow, 0.0f);
    if (glm::length(offset) < BoundsTolerance) return false;
    if (onTweenToTarget) StopTween();
    if (immediate)
        SetOffset(-offset);
    else if (springPower > 0)
        SpringPosition::Begin(GetNode(), GetNode().GetPosition() - offset, springPower).inWorld = true;
    return true;
}

glm::vec3 CameraCtrl::CalculateConstrainOffset(const glm::vec3& topLeftPos, const glm::vec3& bottomRightPos) const {
    const Rect view = OrthographicBounds(*MainCamera);
    return {Overhang(view.x, view.Right(), topLeftPos.x, bottomRightPos.x),
            Overhang(view.y, view.Top(), bottomRightPos.y, topLeftPos.y), 0};
}

// The skin editor and the photo mode have their own zoom ranges.
glm::vec2 CameraCtrl::GetZoomRange() const {
    if (IsInSkinEditor()) return m_ConvertZoomFactor_Skin;
    return IsZoomedFreely() ? m_ConvertZoomFactor : GetPhotoZoomRange();
}

void CameraCtrl::OnZoom(float delta) {
    OnZoomEvent();
    const bool isNormal = IsZoomedFreely();
    const glm::vec2 range = GetZoomRange();
    const float least = isNormal ? std::max(range.x - ZoomBuffer.x, LeastZoom) : range.x;
    const float step = m_ZoomSpeed * 0.1f * screenComparePercent * delta;
    MainCamera->zoom = std::max(std::min(MainCamera->zoom + step, range.y + ZoomBuffer.y), least);

    UpdateAnimationPause();
    if (isNormal) UpdateZoomSpringMode();
    if (dragEffect != CameraDragEffect::None) KeepInBounds();
}

void CameraCtrl::OnScroll(float delta) {
    if (Constants::IsStartTutorial || !IsRunning()) return;
    wheelTurned = true;
    OnZoom(scrollWheelFactor * delta);
}

void CameraCtrl::OnWidgetZoom(float delta) {
    if (Device::Get().platform == DevicePlatform::Desktop)
        OnScroll(delta);
    else
        OnZoom(delta);
}

float CameraCtrl::GetDeltaMagnitudeDiff(glm::vec2 touchZero, glm::vec2 touchOne, glm::vec2 touchZeroPrevPos,
                                        glm::vec2 touchOnePrevPos) {
    return glm::distance(touchZeroPrevPos, touchOnePrevPos) - glm::distance(touchZero, touchOne);
}

// Zooms while two fingers pinch. After a pinch or a turn of the mouse wheel, the zoom springs back into its range.
void CameraCtrl::CheckPinch() {
    const bool hasWheelTurned = std::exchange(wheelTurned, false);
    if (Constants::IsStartTutorial) return;
    TouchPoint* fingers[2] = {};
    int32_t count = 0;
    for (const auto& touch : Touch::GetAll()) {
        if (touch->id < 0 || touch->phase >= TouchPoint::Phase::Ended) continue;
        if (count < 2) fingers[count] = touch.get();
        ++count;
    }
    // Don't zoom yet in the frame in which the second finger touches the screen.
    const bool isPinch = std::exchange(lastTouchCount, count) != 1 && count == 2 &&
                         (!VtInputManager::IsOverUI() || (IsOnField(*fingers[0]) && IsOnField(*fingers[1])));

    if (isPinch || hasWheelTurned) {
        nowZooming = true;
        startRollbackBuffer = false;
    } else if (std::exchange(nowZooming, false)) {
        startRollbackBuffer = !VtFieldSkinManager::IsEditing();
    }
    if (!isPinch) return;
    ClearFarmGatherToolCameraLookPos();
    TouchPoint &a = *fingers[0], &b = *fingers[1];
    // A pinch must not end in a click on a button below the fingers.
    if (a.dragging || b.dragging) a.click = b.click = TouchPoint::Click::None;
    OnZoom(GetDeltaMagnitudeDiff(a.position, b.position, a.position - a.delta, b.position - b.delta) *
           -ZoomPerPinchPixel);
    if (ObjectManager::instance) ObjectManager::instance->OnDrag(glm::vec2(0));
}

void CameraCtrl::SpringBackZoom() {
    float& zoom = MainCamera->zoom;
    const glm::vec2 range = GetZoomRange();
    const float limit = std::max(std::min(zoom, range.y), range.x);
    const float speed = zoom < limit ? ZoomSpeed_Buffer_Out : ZoomSpeed_Buffer_In;
    zoom = glm::mix(zoom, limit, std::clamp(Clock::FrameTime() * speed, 0.0f, 1.0f));
    if (std::abs(zoom - limit) < ZoomSnap) {
        zoom = limit;
        startRollbackBuffer = false;
        if (IsZoomedFreely()) UpdateZoomSpringMode();
    }
    UpdateAnimationPause();
    ConstrainToBounds();
}

// While the view is zoomed out beyond its limit, ripe crops play a more striking animation.
void CameraCtrl::UpdateZoomSpringMode() {
    const bool isBelowRange = MainCamera->zoom < m_ConvertZoomFactor.x;
    if (std::exchange(OnZoomSpringMode, isBelowRange) == isBelowRange || !ObjectManager::instance) return;
    ObjectManager::instance->SetFarmingCompleteObjAnimation(isBelowRange ? Ref_AnimationLists::farm_idle03
                                                                         : Ref_AnimationLists::farm_stand03);
}

void CameraCtrl::UpdateAnimationPause() const { SpriteAnimator::SetAllPaused(MainCamera->zoom <= m_PauseZoomFactor); }

bool CameraCtrl::IsContainCameraBound(const glm::vec3& pos) const {
    const glm::vec3 seen = MainCamera->WorldToViewport(pos);
    return seen.z >= 0 && seen.x >= 0 && seen.x <= 1 && seen.y >= 0 && seen.y <= 1;
}

Rect CameraCtrl::OrthographicBounds(const Camera& camera) {
    const Rect extents = camera.GetExtents();
    const glm::vec3 centre = camera.GetNode().GetPosition();
    return {centre.x + extents.x, centre.y + extents.y, extents.width, extents.height};
}

bool CameraCtrl::IsMoving() const {
    return glm::length(m_Momentum) > LeastMomentum || nowZooming || onTweenToTarget || isStartFocusConer ||
           startZoomMax_EditSkin || startRollBackZoom || startRollBackZoom_Craft || startRollbackBuffer ||
           (followTarget && HasCall(CancelFocusCall));
}
