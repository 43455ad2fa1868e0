// What a tutorial lets the player touch, for the buttons and lists that ask before they act. VtTutorialManager derives
// from it and keeps it up to date; whether a tutorial runs at all says Constants::IsStartTutorial.
#pragma once

#include <string>

class VtTutorialState {
public:
    static inline bool OnCameraMoving = false;            // the tutorial moves the camera
    static inline bool IsStopClick = false;               // only the target may be clicked
    static inline std::string Click_Target_Button_Name;   // the button that the present step waits for
    // Told of every button that was clicked while a tutorial runs.
    static inline void (*CheckTutorial_ButtonClick)(const std::string& name) = nullptr;

    // Whether a click on an object of this name may pass: always without a tutorial, else only on its target, with one
    // finger, while the camera stands.
    static bool IsClickAllowed(const std::string& name);
};
