// Lists the loaded sprite collections by name. DestroyAllCommonMesh uses the list to free shared meshes.
#pragma once

class kit2dSpriteCollectionData;

class VtKit2dCollectionMgr {
public:
    // Adds a collection. Does nothing while another collection of that name is alive.
    static void Register(kit2dSpriteCollectionData& collection);
    static void UnRegister(kit2dSpriteCollectionData& collection);
    static void UnRegisterAll();
    // Frees the meshes that sprites share. Sprites that are still shown make their mesh again.
    static void DestroyAllCommonMesh();

private:
    static kit2dSpriteCollectionData* Find(const std::string& name);

    // The collections' ids by name. Refs would prevent the collections from being unloaded.
    static inline std::map<std::string, int32_t> RegisterDic;
};
