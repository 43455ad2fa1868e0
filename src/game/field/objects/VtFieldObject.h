// The base of every object that stands on the tile grid: furniture, carpets, plots, stairs.
#pragma once

#include "game/field/grid/VtFieldDepthTrigger.h"

class VtFieldActionCtrl;

class VtFieldObject : public VtFieldDepthTrigger {
    CLASS_TYPE(VtFieldObject)

public:
    // Prepares a new copy for display in a window: no additive sprites, no adjusted bounds, no action controls.
    static void PrepareForUI(Node& copy);
    // Marks a copy as shown in a window, under the id by which VtPrefabPool keeps it.
    static void SetSpawnedForUI(Node& copy, int32_t SpawnUI_ItemID);

    // Its action spots; and those that are enabled and free.
    std::vector<VtFieldActionCtrl*> ActionCtrls() const;
    std::vector<VtFieldActionCtrl*> GetUsableActionCtrls() const;
    void SetIsFlip(bool flip);

    int32_t SpawnUI_ItemID = 0;
};
