#include "game/edit/CDEditMode.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDEditMode, Context)

void CDEditMode::ClearCopies() { NotBuilt(); }
