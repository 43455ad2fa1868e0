// The field's pool of placed objects and of VtObjectHandlers, which control characters. The characters' visuals come
// from another pool, in VtGlobalUserMgr.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

class CDFieldObject;
class ObjectPool;
class Template;
class VtObjectHandler;
class VtPlacementObject;
enum class eVtSpawnType : int32_t;

class ObjectPoolManager final : public Component {
    CLASS_TYPE(ObjectPoolManager)

public:
    static inline Ref<ObjectPoolManager> instance;  // null outside the scene MainRoom

    static inline bool UseSpawnPool = true;            // placed objects are pooled, not made anew
    static inline bool UseCachingLoad = true;          // templates stay loaded
    static inline bool IsDestroyAllDespawned = false;  // whether to destroy idle instances before a field is loaded

    // Spawns the visual of a placed object, and binds it to the object's record. Null if the template is missing or has
    // no VtPlacementObject.
    VtPlacementObject* Spawn(Node* target, const std::shared_ptr<CDFieldObject>& furniture, eVtSpawnType spawnType);
    void Despawn(VtPlacementObject* fur);

    // These functions return a handler that has no figure yet, or null if the template is missing. The caller sets the
    // figure's ids or look, and then spawns it. A zero `pos` stands for the default position.
    VtObjectHandler* SpawnNPCHandler(Node* parent = nullptr, glm::vec3 pos = {});
    VtObjectHandler* SpawnFriendHandler(Node* parent = nullptr, glm::vec3 pos = {});
    VtObjectHandler* SpawnPlayerHandler();  // for another player in a shared field
    VtObjectHandler* SpawnPetHandler(Node* parent = nullptr, glm::vec3 pos = {});
    void DespawnNPC(VtObjectHandler* npc) { DespawnHandler(npc); }
    void DespawnFriend(VtObjectHandler* npc) { DespawnHandler(npc); }
    void DespawnPlayer(VtObjectHandler* player) { DespawnHandler(player); }
    void DespawnPet(VtObjectHandler* pet) { DespawnHandler(pet); }

    void DespawnAll();
    // Destroys the idle instances.
    void DestroyAllDespawned();

private:
    void OnCreated() override;
    VtObjectHandler* SpawnHandler(const Ref<Template>& source, Node* parent, glm::vec3 pos);
    void DespawnHandler(VtObjectHandler* handler);
    void ReleaseObject(Node& copy);

    Ref<ObjectPool> mObjectPool;
    std::vector<Ref<VtObjectHandler>> lentHandlers;
};
