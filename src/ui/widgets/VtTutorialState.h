// Tells which button the player may click during a tutorial. The tutorial sets these values, and buttons and lists
// check them before they react to a click.
#pragma once

#include <string>

class VtTutorialState {
public:
    static inline bool OnCameraMoving = false;           // the tutorial moves the camera
    static inline bool IsStopClick = false;              // only the target may be clicked
    static inline std::string Click_Target_Button_Name;  // the button that the current step waits for
    // Whether the target may be clicked more than once. If so, the target's name stays set after a click.
    static inline bool KeepsTargetNames = false;

    static bool IsRunning();
    // Whether a tutorial refuses all clicks now, because the camera moves or a second finger is on the screen.
    static bool IsClickRefused();
    // Whether the tutorial waits for a click on an object with this name.
    static bool IsTarget(const std::string& name);
    // Whether a node with this name may be clicked now. If no tutorial is running, all nodes may be clicked.
    static bool IsClickAllowed(const std::string& name) {
        return !IsRunning() || (!IsClickRefused() && IsTarget(name));
    }
};

// For components on a button that represents an item, such as goods in the shop. A tutorial can name this item instead
// of the button: see Constants::TUTO_TargetItemId.
class VtTutorialTarget {
public:
    virtual ~VtTutorialTarget() = default;
    virtual int GetTutorialTargetId() const = 0;  // the item's id, or 0 for no item
};

// If a button's node has a component of this class, the button stays the tutorial's target after a click.
class VtTutorialClickReceiver {
public:
    virtual ~VtTutorialClickReceiver() = default;
};
