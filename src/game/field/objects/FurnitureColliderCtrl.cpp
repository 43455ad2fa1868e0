/*
 * Passes the enter and leave events of this node's collider on to a depth trigger. OnCreated finds
 * the trigger and subscribes, and Tell translates the other collider into the depth trigger above
 * it.
 */
#include "game/field/objects/FurnitureColliderCtrl.h"

#include "engine/asset/Fields.h"
#include "engine/physics/Collider.h"
#include "game/field/grid/VtFieldDepthTrigger.h"

DESCRIBE(FurnitureColliderCtrl, Component, FIELD(parentDepthTrigger))

void FurnitureColliderCtrl::OnCreated() {
    // A trigger that is already set takes precedence over the search.
    if (!parentDepthTrigger) parentDepthTrigger = GetAbove<VtFieldDepthTrigger>();
    Collider* collider = Get<Collider>();
    if (!collider) return;
    collider->entered.Add({this, [this](Collider& other) { Tell(&VtFieldDepthChecker::OnOverlapEnter, other); }});
    collider->left.Add({this, [this](Collider& other) { Tell(&VtFieldDepthChecker::OnOverlapExit, other); }});
}

// Takes the event as a member pointer, so both subscriptions share the null check.
void FurnitureColliderCtrl::Tell(void (VtFieldDepthChecker::*event)(VtFieldDepthChecker*),
                                 const Collider& other) const {
    if (parentDepthTrigger) (*parentDepthTrigger.*event)(other.GetAbove<VtFieldDepthTrigger>());
}
