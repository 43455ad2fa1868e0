// Tells what a tutorial lets the player touch; buttons and lists ask before they act. VtTutorialManager keeps it up to
// date; Constants::IsStartTutorial says whether a tutorial is running.
#pragma once

#include <string>

class VtTutorialState {
public:
    static inline bool OnCameraMoving = false;           // the tutorial moves the camera
    static inline bool IsStopClick = false;              // only the target may be clicked
    static inline std::string Click_Target_Button_Name;  // the button that the present step waits for
    // Whether the target may be clicked more than once. If so, a click doesn't clear its name.
    static inline bool KeepsTargetNames = false;

    static bool IsRunning();
    // Whether nothing may be clicked now: while the camera moves, or with more than one finger on the screen.
    static bool IsClickRefused();
    // Whether an object has one of the names that the step waits for.
    static bool IsTarget(const std::string& name);
    // Whether a click on a node of this name is allowed. During a tutorial only the target may be clicked, with one
    // finger, while the camera is still.
    static bool IsClickAllowed(const std::string& name) {
        return !IsRunning() || (!IsClickRefused() && IsTarget(name));
    }
};

// Gives a button the id of the item that it stands for, such as goods in the shop; 0 for none. A tutorial can name the
// id as its target (Constants::TUTO_TargetItemId). Implemented by a component beside the button.
class VtTutorialTarget {
public:
    virtual ~VtTutorialTarget() = default;
    virtual int GetTutorialTargetId() const = 0;
};

// If a button's node has a component of this class, the button stays the tutorial's target after a click.
class VtTutorialClickReceiver {
public:
    virtual ~VtTutorialClickReceiver() = default;
};
