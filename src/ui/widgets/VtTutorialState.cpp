#include "ui/widgets/VtTutorialState.h"

#include "core/settings/Constants.h"
#include "engine/ui/Touch.h"

bool VtTutorialState::IsRunning() { return Constants::IsStartTutorial; }

// Touch::GetAll includes the finger that has just clicked. If there is a second finger, the click is refused.
bool VtTutorialState::IsClickRefused() { return OnCameraMoving || Touch::GetAll().size() > 1; }

bool VtTutorialState::IsTarget(const std::string& name) {
    return name == Constants::TUTO_Target_ButtonName || name == Click_Target_Button_Name;
}
