#include "game/edit/CDEditMode.h"

#include "game/NotBuilt.h"
#include "game/player/CDProfile.h"

DESCRIBE(CDEditMode, Context, OBSERVED(IsEditMode), OBSERVED(MainProfileUrl), FIELD(EditProfile))

CDEditMode::CDEditMode() : EditProfile(std::make_shared<CDEditModeProfile>()) {}

void CDEditMode::ClearCopies() { NotBuilt(); }
