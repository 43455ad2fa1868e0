/*
 * Describes VtUIWindowRequest as a VtUIWindow with no observed members; both of its updates call
 * NotBuilt.
 */
#include "game/quest/VtUIWindowRequest.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowRequest, VtUIWindow)

void VtUIWindowRequest::SetByUpdateList(bool IsSaveScroll) { NotBuilt(); }

void VtUIWindowRequest::UpdateByRequestPush(const Text& requestId) { NotBuilt(); }
