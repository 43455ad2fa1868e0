// What a tutorial lets the player touch, for the buttons and lists that ask before they act. VtTutorialManager keeps
// it up to date; Constants::IsStartTutorial says whether a tutorial runs at all.
#pragma once

#include <string>

class VtTutorialState {
public:
    static inline bool OnCameraMoving = false;           // the tutorial moves the camera
    static inline bool IsStopClick = false;              // only the target may be clicked
    static inline std::string Click_Target_Button_Name;  // the button that the present step waits for
    // The step needs its target's name after the click, too: nothing completes it, or an amount that is chosen there.
    static inline bool KeepsTargetNames = false;

    static bool IsRunning();
    // While the camera moves, or with more than one finger, nothing may be clicked.
    static bool IsClickRefused();
    // Whether an object has one of the names that the step waits for.
    static bool IsTarget(const std::string& name);
    // Whether a click on an object of this name may pass: always without a tutorial, else only on its target, with one
    // finger, while the camera stands.
    static bool IsClickAllowed(const std::string& name) {
        return !IsRunning() || (!IsClickRefused() && IsTarget(name));
    }
};

// On the object of a button that stands for something of the field: the id by which a tutorial knows it
// (Constants::TUTO_TargetItemId), or 0.
class VtTutorialTarget {
public:
    virtual ~VtTutorialTarget() = default;
    virtual int GetTutorialTargetId() const = 0;
};

// On a button's object: something that hears of the same click and asks for the target's name itself.
class VtTutorialClickReceiver {
public:
    virtual ~VtTutorialClickReceiver() = default;
};
