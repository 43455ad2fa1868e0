/*
 * Describes the test windows' classes and the handler OnUpdateInfo.
 */
#include "engine/asset/Fields.h"
#include "WindowScreen.h"

DESCRIBE_EMPTY(NotingWindow, VtUIWindow)
DESCRIBE_EMPTY(OtherWindow, VtUIWindow)
HANDLERS(NotingWindow, HANDLER(OnUpdateInfo))
