// Controls the camera that looks at the field. CameraCtrl.cpp lets the player drag, fling and zoom the view.
// CameraCtrlFocus.cpp moves the camera to objects. The field's VtFieldTileMgr gives the bounds and the zoom range. A
// zoom of 1 shows the art at its own size, and a larger zoom is closer.
#pragma once

#include <span>

#include "engine/gfx/Camera.h"
#include "engine/ui/Touch.h"

struct VtFieldGroupCaptureProperty;

// A saved state of the camera.
struct VtCameraProperty {
    float Zoomfactor = 0, ZoomScale = 0;
    glm::vec2 ZoomVector{0};
    glm::vec3 CamPosition{0};
};

enum class ZoomMaxType : int32_t { EDIT_SKIN = 0, CAPTURE = 1 };
ENUM_TYPE(ZoomMaxType)

// Decides what can move the view out of the scroll area. With None, only zooming can. With Momentum, nothing can. With
// MomentumAndSpring, only dragging can.
enum class CameraDragEffect : int32_t { None = 0, Momentum = 1, MomentumAndSpring = 2 };
ENUM_TYPE(CameraDragEffect)

// Eases the camera towards a point, one step for each call.
struct FollowCamera {
    void StartFollow(const glm::vec3& target, Node& cameraTransform, float speed, const glm::vec3& mOffset);

    glm::vec3 offset{0};
    float interpVelocity = 0;
};

class CameraCtrl final : public Component, public TouchReceiver {
    CLASS_TYPE(CameraCtrl)

public:
    static inline Ref<CameraCtrl> instance;  // null outside the scene MainRoom
    static inline Event<> OnZoomEvent;       // before every zoom step of the player
    // Two sizes of a pixel: in the world (on an 800 x 1280 screen, at zoom 1), and in the interface.
    static inline float PIXEL_SIZE = 0.01f, UI_PIXELSIZE = 1;

    // Sets the camera up for the loaded field.
    void init();
    // Makes the grid lines of the edit mode, or sets them up again.
    void initGridMaker();
    void initZoomScale();
    void CheckScreenComparePercent();
    void UpdatePixelSize();
    // Restores the zoom scale that init() has set.
    void Reset();
    float GetZoomFactor() const { return MainCamera->zoom; }
    // The zoom with which the field begins.
    float GetUsualZoom() const { return usualZoom; }

    // Drags the view. But if the touch began on the object that is selected in edit mode, drags this object instead.
    void OnDragCamera(glm::vec2 delta);
    // Moves the view by pixels. False when the view didn't move, or met the bounds.
    bool MoveDelta(glm::vec2 delta);
    // Zooms by one step; a positive delta zooms in. The zoom can leave its range, and springs back after the gesture.
    void OnZoom(float delta);
    void OnScroll(float delta) override;
    // Zooms when the mouse wheel is used over a field object.
    void OnWidgetZoom(float delta);
    // How much closer two fingers have come.
    static float GetDeltaMagnitudeDiff(glm::vec2 touchZero, glm::vec2 touchOne, glm::vec2 touchZeroPrevPos,
                                       glm::vec2 touchOnePrevPos);

    // Moves the view back into the scroll area, at once or by a spring. Returns whether the view was outside the area.
    bool ConstrainToBounds(bool immediate = true, float springPower = 13);
    // Returns how far the view sticks out of an area. If the view is larger than the area, returns how far the area
    // sticks out of the view.
    glm::vec3 CalculateConstrainOffset(const glm::vec3& topLeftPos, const glm::vec3& bottomRightPos) const;
    void SetScrollLimitPoint(Node* leftTop, Node* rightBottom);
    void SetOffset(const glm::vec3& offset);

    // Follows a target for a second and zooms in. A factor of 0 means followFocusTargetZoomfactorMax. coveredPart is
    // the part of the screen's height, from 0 to 1, that a panel covers from below. The target is centred above the
    // panel.
    void FocusTarget(Node& target, float customFocusZoomFactor, float coveredPart = 0);
    void CancelFocusTarget();
    // Jumps to a target. A factor of 0 keeps the present zoom.
    void FocusTargetInstant(Node& target, float zoomfactor);
    // Jumps to the player's avatar, which has just arrived in the square or the guild hall.
    void FocusArrival(Node& player);
    void FocusRoom(Node& player);  // jumps to the player, or centres the room if the screen is wide enough to show it
    // Glides to a target or a place, or as far as the bounds allow. Does nothing in a tutorial.
    void MoveTweenToTarget(Node& target, float moveTime) { MoveTweenToPlace(target.GetPosition(), moveTime); }
    void MoveTweenToPlace(glm::vec2 place, float moveTime);

    // Begins the crafting close-up of an area, given by its corners clockwise from the lower left.
    void FocusMoveByCorners(Node* target, std::span<const glm::vec3> corners);
    // End the crafting close-up.
    void RollBackCamera_Carft() { RollBackZoom_Craft(originPosition); }
    void RollBackZoom_Craft(glm::vec3 pos);
    // Shows a whole field: gradually for the skin editor, or at once for a photo.
    void SetCameraZoomMax(ZoomMaxType type, const VtFieldGroupCaptureProperty* fullshotProperty = nullptr);
    void RollBackZoom();      // restores the view when the skin editor closes
    void RollBackCaputure();  // restores the view after a photo of the whole field

    // In this mode, the view scrolls when the gather tool is dragged near an edge of the screen.
    void SetFarmGatherToolDragMode(bool mode);
    // Moves the view smoothly by an offset. A drag or a pinch stops the motion.
    void SetFarmGatherToolCameraLookPos(const glm::vec3& adjustPos, float speed);
    void ClearFarmGatherToolCameraLookPos();
    // Centres the view on the point of the field that lies under the widget `target`.
    void ConvertWorldToUI(const Node& target);

    // Whether a point is on the screen.
    bool IsContainCameraBound(const glm::vec3& pos) const;
    // Return the point of the world that is seen at a point of the screen.
    glm::vec3 GetPositionUIToWorld(glm::vec2 position) const { return MainCamera->ScreenToWorld({position, 0}); }
    glm::vec3 GetPositionUIToWorld() const { return GetPositionUIToWorld(Touch::LastPosition()); }
    glm::vec3 GetCenterPosition() const { return GetPositionUIToWorld({400, 240}); }
    // What a camera shows of the world.
    static Rect OrthographicBounds(const Camera& camera);
    // Whether the camera is still gliding, springing or focusing by itself.
    bool IsMoving() const;

    // Set by the .template file.
    glm::vec3 startingPosition{0, 6, -100};
    float MoveSpeed = 10;       // 10 keeps the field under the finger
    float momentumAmount = 35;  // how much of each drag step goes into the fling, in percent
    CameraDragEffect dragEffect = CameraDragEffect::MomentumAndSpring;
    float m_ZoomSpeed = 10, scrollWheelFactor = 0.25f;
    // The least and the greatest zoom: of the field, of the skin editor and of the photo mode.
    glm::vec2 m_ConvertZoomFactor{1}, m_ConvertZoomFactor_Skin{1}, m_ConvertZoomFactor_Capture{1};
    glm::vec2 ZoomBuffer{0.2f, 0.5f};                         // how far the zoom can go below and above its range
    float ZoomSpeed_Buffer_Out = 8, ZoomSpeed_Buffer_In = 8;  // how fast the zoom springs back into its range
    float m_PauseZoomFactor = 0;                              // at this zoom and farther out, sprites stand still
    // The view begins to follow a dragged object when the object is outside followStartRange, and stops when the object
    // is within followStopRange. Both are distances from the screen's centre, in percent of half the screen.
    float followStartRangeX = 70, followStartRangeY = 60, followStopRangePX = 5;
    float followSpeed = 5, followTargetSpeed = 10;
    glm::vec3 mOffset{0};
    float followTargetZoomfactorMax = 0.77f, followFocusTargetZoomfactorMax = 1;
    float FocusSpeed = 3.5f, ZoomSpeed_EditSkin = 2;
    ZoomMaxType CurrentZoommaxType = ZoomMaxType::EDIT_SKIN;
    glm::vec3 Position_Capture{1, -0.5f, -100};
    float ZoomFactor_Capture = 0.115f;

    Ref<Camera> MainCamera;
    Ref<Node> FarmnigChecker;
    float m_ZoomScale = 1;  // 1 / zoom at the last drag of the view
    glm::vec2 m_ZoomVector{1};
    float screenComparePercent = 1;  // the screen's size as a multiple of 800 x 1280
    glm::vec2 m_Momentum{0};
    bool nowZooming = false;        // a pinch or a turn of the wheel is going on
    bool OnZoomSpringMode = false;  // the view is zoomed out beyond the limit
    bool IsFarmGatherToolDragMode = false;
    // While startFollowTarget is true, the camera follows this node until the player drags the view.
    Ref<Node> followTarget;
    bool startFollowTarget = false;
    float coveredByPanel = 0;        // the part of the screen's height that a panel covers; set by FocusTarget
    bool isStartFocusConer = false;  // a crafting close-up is still zooming in

private:
    static constexpr std::string_view CancelFocusCall = "CancelFocusTarget";

    void OnCreated() override;
    void OnEnabled() override { UpdatePixelSize(); }
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnDestroyed() override;

    VtCameraProperty GetProperty() const;
    void SetZoomProperty(const VtCameraProperty& property);
    void SetProperty(const VtCameraProperty& property);
    void RefreshScrollLimit();
    void StopTween();
    void FollowScreenSize();
    // Fits the field's zoom range to the screen's shape, and returns the zoom with which the field begins.
    float FitZoomRange();
    // The least and the greatest zoom. A gesture can go beyond this range, but the zoom then springs back.
    glm::vec2 GetZoomRange() const;
    glm::vec2 GetPhotoZoomRange() const;
    bool KeepInBounds();
    void UpdateMomentum();
    void CheckPinch();
    void SpringBackZoom();
    void UpdateZoomSpringMode();
    void UpdateAnimationPause() const;

    void CheckEdgeFollow();
    glm::vec3 LeaveOutEntry(glm::vec3 place, bool isDragged);
    glm::bvec2 IsNearEdge(const glm::vec3& place) const;
    bool FollowNearEdge(const glm::vec3& point);
    void UpdateFocusTarget();
    void UpdateFraming();
    bool MoveZoomTowards(float target, float step);
    void GlideTo(const glm::vec3& position);
    void MoveTweenToComplete() { onTweenToTarget = false; }
    Routine LookAt(glm::vec3 target, float speed);

    Ref<Node> m_ScrollAreaLeftTop, m_ScrollAreaRightBottom;
    glm::vec2 screenHalfSize{0};
    float startingZoomFactor = 0, usualZoom = 1;
    glm::vec2 originZoomBuffer{0};
    int32_t lastTouchCount = 0;
    bool wheelTurned = false;  // the wheel was turned in this frame
    bool onPause = false;

    // The views that were saved on arrival in the field, when the game was last paused, and before a photo of the whole
    // field.
    VtCameraProperty OriginCamProperty;
    std::optional<VtCameraProperty> LastCamProperty, tempProp_Capture;
    // The state of the crafting close-up, and the view to which the camera returns afterwards.
    bool isCloseUp = false;      // stays true until the camera has zoomed out again
    float originZoomFactor = 0;  // 0 while nothing is saved
    glm::vec3 originPosition{0};

    FollowCamera followCam;
    float OrignfollowTargetZoomfactorMax = 0, FocusZoomfactor = 0;
    RoutineHandle lookRoutine;
    // Which motions of the camera are running.
    bool isStartFollow = false, onTweenToTarget = false, startZoomMax_EditSkin = false;
    bool startRollBackZoom = false, startRollBackZoom_Craft = false, startRollbackBuffer = false;
    // In the last frame: whether an object or the gather tool was dragged, and whether an object was held.
    bool wasDragged = false;
    bool wasHolding = false;
    // While the player places an object, the view may reach this far below the scroll area. So the object stays visible
    // above the furniture list.
    float roomBelow = 0;
    // For each axis, whether the drag is still near the screen edge where it began. See LeaveOutEntry.
    glm::bvec2 entersAcross{false};
};
