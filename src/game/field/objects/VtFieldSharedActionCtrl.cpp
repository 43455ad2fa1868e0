/*
 * Keeps one VtFieldSharedActionCtrl per Index in IndexToObjectDic: the first to be created
 * registers itself, and a later one with the same Index is disabled.
 */
#include "game/field/objects/VtFieldSharedActionCtrl.h"

#include "game/NotBuilt.h"

DESCRIBE(VtFieldSharedActionCtrl, VtFieldActionCtrl, FIELD(Index))

void VtFieldSharedActionCtrl::OnCreated() {
    VtFieldActionCtrl::OnCreated();
    if (GetActionCtrl(Index))
        SetEnabled(false);
    else
        IndexToObjectDic[Index] = this;
}

void VtFieldSharedActionCtrl::OnDestroyed() {
    const VtFieldSharedActionCtrl* registered = GetActionCtrl(Index);
    // A disabled duplicate must not take the registered object out of the table.
    if (!registered || registered == this) IndexToObjectDic.erase(Index);
}

VtFieldSharedActionCtrl* VtFieldSharedActionCtrl::GetActionCtrl(int32_t index) {
    const auto found = IndexToObjectDic.find(index);
    return found == IndexToObjectDic.end() ? nullptr : found->second.Get();
}

bool VtFieldSharedActionCtrl::IsAttachImmediate(VtObjectHandler& handler) { return NotBuilt(true); }
