/*
 * Passes a change of a tab's toggle on to the window that lists the items, and invenField decides
 * between the guild's storage and the bag.
 */
#include "game/items/VtUIInventoryTabHandler.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Toggle.h"
#include "game/guild/hall/VtUIWindowGuildInventory.h"
#include "game/items/VtUIWindowInventory.h"
#include "ui/window/VtUIMode.h"

ENUM_VALUES(UIFieldType, {"Velmora", 0}, {"Association", 1})
DESCRIBE(VtUIInventoryTabHandler, Component, FIELD(m_TabType), FIELD(invenField))
HANDLERS(VtUIInventoryTabHandler, HANDLER(UpdateTabByType))

void VtUIInventoryTabHandler::UpdateTabByType() {
    // A toggle that has just been switched off must not select its tab. Without a Toggle on the
    // node, the call goes through.
    if (const Toggle* toggle = Get<Toggle>(); toggle && !toggle->GetValue()) return;
    if (invenField == UIFieldType::Association) {
        if (VtUIWindowGuildInventory* storage = VtUIMode::WindowGuildInventory())
            storage->UpdateInventoryTabByType(m_TabType);
    } else if (VtUIWindowInventory* bag = VtUIMode::WindowInventory()) {
        bag->UpdateInventoryTabByType(m_TabType);
    }
}
