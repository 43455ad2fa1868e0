#include "engine/asset/Fields.h"
#include "WindowScreen.h"

DESCRIBE_EMPTY(NotingWindow, VtUIWindow)
DESCRIBE(PartsWindow, VtUIWindow, FIELD(name), FIELD(turn), FIELD(place))
HANDLERS(NotingWindow, HANDLER(OnUpdateInfo))
HANDLERS(PartsWindow, HANDLER(OnTurn))
