#include "core/state/Singleton.h"

ENUM_VALUES(AutoRemove, {"None", 0}, {"InitEditor", 1}, {"ScriptReload", 2}, {"EditorToPlay", 4}, {"PlayToEditor", 8})
DESCRIBE(VtManagerSingleton, Component, FIELD(mAutoRemoveType))
DESCRIBE_EMPTY(VtKeepAcrossScenes, Component)

void VtManagerSingleton::ExecuteAutoRemove(AutoRemove removeType, const Type& managers) {
    for (VtManagerSingleton* manager : Engine::FindAll<VtManagerSingleton>(true))
        if (!manager->GetNode().IsDestroyed() && manager->GetType().Is(managers) && manager->IsAutoRemove(removeType))
            manager->GetNode().DestroyNow();
}
