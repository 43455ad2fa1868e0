// The three toggles with which the perfume windows choose a slot.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Callback.h"

class Toggle;

namespace PerfumeToggles {

// Whenever the player switches a toggle on, calls onChosen with the toggle's index.
void Watch(const List<Ref<Toggle>>& toggles, Callback<int32_t> onChosen);
// Switches one toggle on and the others off, without calling their callbacks.
void Show(const List<Ref<Toggle>>& toggles, int32_t index);

}  // namespace PerfumeToggles
