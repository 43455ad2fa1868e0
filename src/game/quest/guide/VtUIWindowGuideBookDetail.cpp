#include "game/quest/guide/VtUIWindowGuideBookDetail.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowGuideBookDetail, VtUIWindow)

void VtUIWindowGuideBookDetail::RefreshRewardView(int32_t achieveId) { NotBuilt(); }
