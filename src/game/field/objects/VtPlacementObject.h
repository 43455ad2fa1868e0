// An object that the player has placed from an item. It shows a CDFieldObject and takes the player's touches;
// ObjectManager owns it.
#pragma once

#include "game/field/objects/VtFieldObject.h"
#include "game/field/render/ePlayType.h"

enum class Ref_AnimationLists : int32_t;

// What an object is doing. Its VtPlacementAnimInfo names the animation of each.
enum class eVtPlacementAnimState : int32_t { None = 0, UI_Inventory = 1, UI_Shop = 2 };

class VtPlacementObject : public VtFieldObject {
    CLASS_TYPE(VtPlacementObject)

public:
    // The key by which ObjectManager holds it.
    int64_t FieldObject_ClientKey() const;

    void SetIndicatorCharMove(class VtIndicatorCharMove* indicator) {}
    void SetAniState(Ref_AnimationLists animation);
    void SetAniState(eVtPlacementAnimState state, bool force, ePlayType playType = ePlayType::AutoSetting);
};
