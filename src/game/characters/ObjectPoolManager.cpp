/*
 * Creates placed objects and character handlers from templates and takes them back again. Placed
 * objects go through Spawn and ReleaseObject, which can also work without the pool when
 * UseSpawnPool is false. Handlers use the pool regardless of that flag, and lentHandlers records
 * those handed out, so that DespawnAll can let each NPC clean up after itself. OnCreated has to
 * run before anything else, because it sets up the pool.
 */
#include "game/characters/ObjectPoolManager.h"

#include "core/scene/VtUtilTemplate.h"
#include "core/settings/Constants.h"
#include "engine/asset/Messages.h"
#include "engine/asset/ObjectPool.h"
#include "game/characters/VtNPCAICtrl.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtCharKind.h"

DESCRIBE_EMPTY(ObjectPoolManager, Component)

namespace {

const glm::vec3 NPC_DEFAULT_POSITION{0, 6, -25};
const glm::vec3 FURNITURE_DEFAULT_POSITION{0, 6, -25}, CARPET_DEFAULT_POSITION{0, 6, -15};

Ref<Template> LoadCharacterTemplate(const std::string& name) {
    return VtUtil::ResourcesLoad<Template>(std::string(Constants::TEMPLATE_CHARACTER) + name,
                                           eBundleNameType::Character, false, true);
}

}  // namespace

void ObjectPoolManager::OnCreated() {
    mObjectPool = GetNode().GetOrAdd<ObjectPool>();
    instance = this;
}

VtPlacementObject* ObjectPoolManager::Spawn(Node* target, const std::shared_ptr<CDFieldObject>& furniture,
                                            eVtSpawnType spawnType) {
    const std::string name = furniture->TemplateName();
    const eBundleNameType bundle = furniture->TemplateBundleNameType();
    Node* copy = nullptr;
    // An object that the pool already knows by name needs no template load.
    if (UseSpawnPool && mObjectPool->Has(name)) {
        copy = mObjectPool->Spawn(name);
    } else if (const Ref<Template> source = VtUtil::ResourcesLoad<Template>(name, bundle, false, UseCachingLoad)) {
        copy = UseSpawnPool ? mObjectPool->Spawn(source.Get()) : &source->Copy(nullptr);
        // The pool has no part in this branch, so the message is sent from here. ReleaseObject
        // sends its counterpart, OnDespawned.
        if (!UseSpawnPool) Messages::SendBelow(*copy, "OnSpawned");
    }
    VtPlacementObject* object = copy ? copy->Get<VtPlacementObject>() : nullptr;
    if (!object) {
        // A copy without the needed component is given back, so that it doesn't stay behind in the
        // scene.
        if (copy) ReleaseObject(*copy);
        return nullptr;
    }
    object->SetSpawnType(spawnType);
    object->InitAnimation();
    object->LoadedBundleNameType = bundle;
    object->LoadedTemplateName = name;
    // The id mixes the item's id with the hash of the template's name, so two items that share a
    // template still get different ids.
    object->SetMeshCashingInfo(true, false, int32_t(eVtCharKind::FieldObject),
                               furniture->Item_ID() ^ int32_t(std::hash<std::string>()(name)));
    copy->SetPosition(object->ObjectKind == eVtFieldObjectKind::Carpet ? CARPET_DEFAULT_POSITION
                                                                       : FURNITURE_DEFAULT_POSITION);
    if (target) copy->SetParent(target);
    object->SetContextData(furniture);
    object->LoadData();
    return object;
}

void ObjectPoolManager::Despawn(VtPlacementObject* fur) {
    if (fur) ReleaseObject(fur->GetNode());
}

// Asks the pool first whatever the flag says, so an object that was pooled before UseSpawnPool was
// switched off still goes back to the pool.
void ObjectPoolManager::ReleaseObject(Node& copy) {
    // If UseSpawnPool is false, the object doesn't belong to the pool, and must be destroyed.
    if (mObjectPool->Despawn(copy) || UseSpawnPool) return;
    Messages::SendBelow(copy, "OnDespawned");
    copy.Destroy();
}

VtObjectHandler* ObjectPoolManager::SpawnNPCHandler(Node* parent, glm::vec3 pos) {
    return SpawnHandler(LoadCharacterTemplate("NPC_Handler"), parent, pos);
}

VtObjectHandler* ObjectPoolManager::SpawnFriendHandler(Node* parent, glm::vec3 pos) {
    return SpawnHandler(VtUtil::LoadTemplate(std::string(Constants::TEMPLATE_NPC) + "FriendVisitRoom"), parent, pos);
}

VtObjectHandler* ObjectPoolManager::SpawnPlayerHandler() {
    return SpawnHandler(VtUtil::LoadTemplate(std::string(Constants::TEMPLATE_NPC) + "ChannelPlayer"), nullptr, {});
}

VtObjectHandler* ObjectPoolManager::SpawnPetHandler(Node* parent, glm::vec3 pos) {
    return SpawnHandler(LoadCharacterTemplate("Pet_Handler"), parent, pos);
}

VtObjectHandler* ObjectPoolManager::SpawnHandler(const Ref<Template>& source, Node* parent, glm::vec3 pos) {
    Node* copy = mObjectPool->Spawn(source.Get(), parent);
    if (!copy) return nullptr;
    VtObjectHandler* handler = copy->Get<VtObjectHandler>();
    if (!handler) {
        mObjectPool->Despawn(*copy);
        return nullptr;
    }
    // A handler meant to stand exactly at the origin must be moved after the spawn, because zero
    // puts it at (0, 6, -25).
    copy->SetPosition(pos == glm::vec3(0) ? NPC_DEFAULT_POSITION : pos);
    lentHandlers.push_back(handler);
    return handler;
}

void ObjectPoolManager::DespawnHandler(VtObjectHandler* handler) {
    if (!handler) return;
    std::erase(lentHandlers, handler);
    // The next spawn may hand out the same handler, so nothing of its present character may
    // remain.
    handler->ResetForPool();
    mObjectPool->Despawn(handler->GetNode());
}

void ObjectPoolManager::DespawnAll() {
    // Takes the list out of the member first, because DespawnHandler erases from lentHandlers, and
    // that would upset a loop over the member itself.
    for (const Ref<VtObjectHandler>& handler : std::exchange(lentHandlers, {})) {
        // An NPC leaves through its own controller, which stops its AI and resets its data. The
        // `false` keeps the next quest NPC from starting. References that have become null end up
        // in DespawnHandler, which ignores them.
        if (VtNPCAICtrl* npc = handler ? handler->Get<VtNPCAICtrl>() : nullptr)
            npc->DeSpwanSelf(false);
        else
            DespawnHandler(handler.Get());
    }
    // Takes back what the loop didn't cover, such as the pooled placed objects.
    mObjectPool->DespawnAll();
}

void ObjectPoolManager::DestroyAllDespawned() {
    if (UseSpawnPool) mObjectPool->DestroyIdle();
}
