// The two requests of an object's upgrade: the first pays for it and starts it, the second ends it.
#pragma once

#include "engine/scene/Routine.h"

class CDFieldObject;
enum class Ref_CraftType : int32_t;

namespace VtRequest {

// Pays for an upgrade and starts it. On success all windows close, and the object shows its progress.
Routine _UpgradeItem(std::shared_ptr<CDFieldObject> object);
// Ends an upgrade. If IsPass is true, the player pays to skip the remaining time. On success the result window opens.
Routine _UpgradeItemResult(std::shared_ptr<CDFieldObject> object, Ref_CraftType craftType, bool IsPass);

}  // namespace VtRequest
