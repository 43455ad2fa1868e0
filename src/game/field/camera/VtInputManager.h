// Handles one-finger and mouse gestures on the field: a press on an object or the ground, a drag of the camera, and a
// release that runs the object's action or sends the avatar to the tile. Pinches belong to CameraCtrl.
#pragma once

#include "engine/ui/Touch.h"
#include "game/field/grid/TileCoord.h"

class VtFieldDepthChecker;
class VtPlacementObject;
struct VtFieldTileInfo;

enum class eVtInputEvent : int32_t {
    OnDown_Ground = 0,
    OnDown_FieldDepthChecker = 1,
    OnDownUp_Ground = 2,
    OnDownUp_FieldDepthChecker = 3,
    OnDragMove = 4
};

class VtInputManager final : public Component {
    CLASS_TYPE(VtInputManager)

public:
    using TouchPhase = TouchPoint::Phase;

    static inline Ref<VtInputManager> instance;  // null outside the scene MainRoom
    // Fires when the player touches the field. The second argument is the pressed object, or null.
    static inline Event<eVtInputEvent, VtFieldDepthChecker*> OnInputEvent;

    // Whether a press was on something other than the field. Without an argument, checks the last press.
    static bool IsOverUI(const Node* pressed = Touch::GetSelected());
    // Whether a press was on a speech balloon or on a balloon above an object.
    static bool IsOverDialog(const Node* pressed = Touch::GetSelected());
    // Whether the field reacts to presses. False while a batch of windows is being shown or hidden.
    static bool IsCheckInputProcess();
    // The finger that has been down longest, or the left mouse button. Null when there is none.
    static const TouchPoint* PrimaryPointer();

    // Handles one step of a gesture, with the finger or mouse at lastPos. A cancelled gesture doesn't count as a tap.
    void EventControll(TouchPhase mPhase, glm::vec2 delta);
    // In the flat view, coloured tiles replace the objects. If `pos` is on such a tile, this function shows the object
    // again and presses it.
    void ShotRayCast(glm::vec2 pos);
    // Ignores further movement of the current touch. Its release then doesn't count as a tap on the ground.
    void ClearLastTouchCount();

    bool GetStopTouch() const { return StopTouch_ByTutorial; }
    void SetStopTouch(bool flag) { StopTouch_ByTutorial = flag; }
    // The tile that is being pressed. Null if nothing is pressed, or if there is no tile at that point.
    VtFieldTileInfo* GetSelectTileInfo() const;

    // Set by the .template file.
    bool isMobile = true;      // if true, a second finger cancels the gesture
    float moveCheckRange = 8;  // how far, in pixels, a press may move without becoming a drag

    bool StopTouch_ByTutorial = false;  // if true, OnInputEvent never fires, and taps don't move the avatar
    TouchPhase phase = TouchPhase::Ended;
    bool OnTouch = false;
    glm::vec2 lastPos{0};  // where the finger or mouse was last held down
    float pressTime = 0;   // seconds since the press, or since the drag last moved
    Ref<VtFieldDepthChecker> selectDepthChecker;
    TileCoord selectTileCoord, selectFloorCoord;  // selectFloorCoord is the floor tile at the foot of a pressed wall
    // When the player taps a character in the square, the character's menu reads these three values.
    TileCoord lastselectTileCoord;                      // the tapped tile
    bool IsMovelastselectTileCoord = false;             // whether the avatar can walk to the tapped tile
    Ref<VtFieldDepthChecker> SquareObjectDepthChecker;  // an object that the tap also hit, such as a bench; or null

private:
    void OnCreated() override { instance = this; }
    void OnFrame() override;

    void ReadPointer(const TouchPoint& pointer);
    void EndGesture(TouchPhase how);
    void Press();
    VtFieldDepthChecker* FindPressed();
    void Drag(glm::vec2 delta);
    void CancelPress();
    void Release();
    void TapGround() const;
    void ShowMoveFailed() const;
    void Raise(eVtInputEvent event, VtFieldDepthChecker* object = nullptr) const;

    int32_t lastTouchCount = 0;  // if above 1, touches are ignored until all fingers are lifted
    bool hasSelectTile = false;
    bool isDragged = false;
    bool selectDepthCheckerCanceled = false;
    Ref<VtPlacementObject> lastSelectObject;  // the one object that the flat view shows as a picture, not as a tile
};
