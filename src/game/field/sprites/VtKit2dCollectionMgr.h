// Knows the sprite collections that are in use, by name, without keeping them loaded.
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

    static inline std::map<std::string, int32_t> RegisterDic;  // asset ids, since a Ref would keep the assets loaded
};
