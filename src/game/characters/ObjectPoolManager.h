// The field's pool of placed objects and of character handlers.
#pragma once

#include "engine/scene/Component.h"

class ObjectPoolManager final : public Component {
    CLASS_TYPE(ObjectPoolManager)

public:
    static inline Ref<ObjectPoolManager> instance;  // null outside the field's scene

    static inline bool UseSpawnPool = true;
    static inline bool UseCachingLoad = true;          // templates stay loaded
    static inline bool IsDestroyAllDespawned = false;  // idle instances go before a field is loaded

    void DestroyAllDespawned();

private:
    void OnCreated() override { instance = this; }
};
