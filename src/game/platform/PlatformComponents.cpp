/*
 * Registers the two components by name, and on creation keeps a node across scenes if the device's
 * platform is the chosen one.
 */
#include "game/platform/PlatformComponents.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Node.h"

ENUM_VALUES(DevicePlatform, {"Desktop", 0}, {"Android", 1}, {"IPhone", 2})
DESCRIBE_EMPTY(VtUIWindowPermissionPopup, VtUIWindow)
HANDLERS(VtUIWindowPermissionPopup, HANDLER(OnButton_Ok))
DESCRIBE(VtKeepAcrossScenesByPlatform, Component, FIELD(platform))

void VtKeepAcrossScenesByPlatform::OnCreated() {
    if (platform == Device::Get().platform) GetNode().KeepAcrossScenes();
}
