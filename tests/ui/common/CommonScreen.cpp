/*
 * Registers the observed values, base classes and button handler of the replacement classes that
 * CommonScreen.h declares for the layouts.
 */
#include "CommonScreen.h"

#include "engine/asset/Fields.h"

DESCRIBE(LoadingContext, Context, OBSERVED(CurPercent), OBSERVED(MaxPercent), OBSERVED(TipDesc), OBSERVED(VersionText),
         OBSERVED(NetworkConnectionType))
DESCRIBE_EMPTY(VtUIWindowLoading, VtUILoadingWindow)
DESCRIBE_EMPTY(VtUIWindowPermissionPopup, VtUIWindow)
HANDLERS(VtUIWindowPermissionPopup, HANDLER(OnButton_Ok))
