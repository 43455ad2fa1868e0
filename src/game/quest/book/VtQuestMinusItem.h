// Shows an item and the count that was handed in for a quest, and hides itself after its animation.
// VtUIPanelResultObjMgr spawns it.
#pragma once

#include "engine/scene/Component.h"

class Label;
class Sprite;
class VtUIItemIcon;
class VtUITweenAnimPlayer;

class VtQuestMinusItem final : public Component {
    CLASS_TYPE(VtQuestMinusItem)

public:
    void OnSpawned();
    void SetItem(int32_t ItemID, int32_t count);
    void OnDespawned();

    Ref<VtUIItemIcon> itemicon;
    Ref<VtUITweenAnimPlayer> tweenPlayer;
    Ref<Label> lacount;
    Ref<Sprite> spriteTemp;  // shown only if itemicon shows an object, such as furniture
    float WaitTime = 0.5f;   // how many seconds the quest's rewards wait for this effect
};
