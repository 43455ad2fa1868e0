#include "engine/asset/Fields.h"
#include "ui/window/VtUIPlainWindow.h"
#include "WindowScreen.h"

DESCRIBE_EMPTY(NotingWindow, VtUIWindow)
DESCRIBE_NOT_BUILT(FutureWindow, VtUIWindow)
HANDLERS(NotingWindow, HANDLER(OnUpdateInfo))
