#include "game/field/camera/CameraCtrl.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CameraCtrl, Component)

void CameraCtrl::init() { NotBuilt(); }

void CameraCtrl::initGridMaker() { NotBuilt(); }

void CameraCtrl::FocusTarget(Node& target, float customFocusZoomFactor) { NotBuilt(); }

void CameraCtrl::FocusTargetInstant(Node& target, float zoomfactor) { NotBuilt(); }
