/*
 * Maps the names of sprite collections to asset ids, and looks up the asset again each time it is
 * needed. A content reset frees the meshes of the listed collections, then empties the list.
 */
#include "game/field/sprites/VtKit2dCollectionMgr.h"

#include "core/state/VtGameReset.h"
#include "game/field/sprites/kit2dSpriteCollectionData.h"

static const VtGameReset reset(VtGameReset::Content, [] {
    // Must run before UnRegisterAll, because it reaches the collections through the list.
    VtKit2dCollectionMgr::DestroyAllCommonMesh();
    VtKit2dCollectionMgr::UnRegisterAll();
});

kit2dSpriteCollectionData* VtKit2dCollectionMgr::Find(const std::string& name) {
    const auto known = RegisterDic.find(name);
    return known == RegisterDic.end() ? nullptr : static_cast<kit2dSpriteCollectionData*>(Asset::Find(known->second));
}

void VtKit2dCollectionMgr::Register(kit2dSpriteCollectionData& collection) {
    if (!Find(collection.name)) RegisterDic[collection.name] = collection.GetId();
}

void VtKit2dCollectionMgr::UnRegister(kit2dSpriteCollectionData& collection) {
    // A collection that Register turned down because its name was taken must not remove the one
    // that holds the name.
    if (Find(collection.name) == &collection) RegisterDic.erase(collection.name);
}

void VtKit2dCollectionMgr::UnRegisterAll() { RegisterDic.clear(); }

void VtKit2dCollectionMgr::DestroyAllCommonMesh() {
    for (const auto& [name, id] : RegisterDic)
        if (kit2dSpriteCollectionData* collection = Find(name)) collection->DestroyCommonMesh();
}
