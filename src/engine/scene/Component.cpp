/*
 * Decides when a component runs and how it is torn down. SetEnabled, the node's activity and Tear
 * all go through UpdateRunning, which calls OnEnabled or OnDisabled only when `running` really
 * changes.
 */
#include "engine/scene/Component.h"

#include "engine/scene/Engine.h"

constinit const Type Component::type = [] {
    Type type = describe::Class<Component, Object>("Component", {});
    type.construct = nullptr;
    return type;
}();
static const describe::Registration registration(Component::type);

Component::~Component() = default;

void Component::SetEnabled(bool on) {
    if (enabled == on) return;
    enabled = on;
    UpdateRunning();
}

void Component::UpdateRunning() {
    const bool canRun = enabled && created && !torn && node->IsActiveInScene();
    if (canRun == running) {
        // A disabled component can still have routines, so they stop with the node even if
        // `running` stays false.
        if (!node->IsActiveInScene()) StopAll();
        return;
    }
    running = canRun;
    if (running) {
        Engine::Guard("OnEnabled", [this] { OnEnabled(); });
        // OnEnabled may have disabled the component again.
        if (running) Engine::Enlist(*this);
    } else {
        if (!node->IsActiveInScene()) StopAll();
        Engine::Guard("OnDisabled", [this] { OnDisabled(); });
    }
}

bool Component::CanRunRoutines() const { return !torn && node && node->IsActiveInScene(); }

void Component::Tear() {
    if (torn) return;
    // OnDisabled comes before OnDestroyed, and before `torn` is set.
    enabled = false;
    UpdateRunning();
    torn = true;
    StopAll();
    CancelCalls();
    if (created) Engine::Guard("OnDestroyed", [this] { OnDestroyed(); });
    StopAll();
    Retire();
    Engine::Bury(*this);
}
