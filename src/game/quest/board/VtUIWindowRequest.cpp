#include "game/quest/board/VtUIWindowRequest.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowRequest, VtUIWindow)

void VtUIWindowRequest::SetByUpdateList(bool IsSaveScroll) { NotBuilt(); }

void VtUIWindowRequest::UpdateByRequestPush(const Text& requestId) { NotBuilt(); }

void VtUIWindowRequest::RemoveRequestByBlock(const Text& playerId) { NotBuilt(); }

void VtUIWindowRequest::SetFocusIndicator(eVtIndicatorOption option) { NotBuilt(); }

void VtUIWindowRequest::CheckFocusIndicator() { NotBuilt(); }
