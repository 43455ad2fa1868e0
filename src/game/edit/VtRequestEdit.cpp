#include "game/edit/VtRequestEdit.h"

#include "core/VtGameReset.h"

bool VtRequest::m_isAddInventoryEditMode = false;
static const VtGameReset reset(VtGameReset::Player, [] { VtRequest::m_isAddInventoryEditMode = false; });
