#include "ui/widgets/VtTutorialState.h"

#include "core/Constants.h"
#include "engine/ui/Touch.h"

bool VtTutorialState::IsClickAllowed(const std::string& name) {
    if (!Constants::IsStartTutorial) return true;
    if (OnCameraMoving || Touch::Count() > 1) return false;
    return name == Constants::TUTO_Target_ButtonName || name == Click_Target_Button_Name;
}
