// The game's sprite collection, which a ".sprites" file describes (see content/art/README.md). Materials that are
// stored outside the collection are loaded on demand (see VtKit2dMaterialMgr).
#pragma once

#include "engine/gfx/SpriteCollection.h"
#include "game/field/sprites/IKit2dMaterialUser.h"
#include "game/field/sprites/VtKit2dMaterialInfo.h"

class UIAtlas;
class VtKit2dMeshInfo;

// Where the materials of a collection are.
enum class eVtMaterialLinkType : int32_t {
    Normal = 0,             // the materials are in the collection itself
    PathName_EachFile = 1,  // each material in a bundle of its own
    PathName_Group = 2,     // all materials in one bundle
    WidgetAtlas = 3         // the materials of a UIAtlas's child atlases
};
ENUM_TYPE(eVtMaterialLinkType)

class kit2dSpriteCollectionData final : public SpriteCollection {
    CLASS_TYPE(kit2dSpriteCollectionData)

public:
    enum class eShaderType : int32_t { Unknown = 0, Blend = 1, Additive = 2, Multiply = 3 };

    static Ref<kit2dSpriteCollectionData> Make();
    ~kit2dSpriteCollectionData() override;

    // On the first call, initializes the collection and registers it with VtKit2dCollectionMgr. Returns *this.
    kit2dSpriteCollectionData& inst();
    // Derives the shader type from ShaderName. If the materials are outside the collection, also derives each
    // material's path from its name.
    void Init();
    void InitMaterialInfo();

    // The sprite with the given name, or null.
    const SpriteDefinition* GetSpriteDefinition(std::string_view spriteName) const { return Find(spriteName); }
    // The record of a material id, or null.
    VtKit2dMaterialInfo* GetMaterialLinkInfo(int num);

    // Registers a user of a sprite's material, and loads the material if it isn't loaded yet. With callOnLoaded, `user`
    // is notified even if the material is ready before this function returns.
    void RegisterMaterialUser(IKit2dMaterialUser& user, std::string_view spriteName, bool callOnLoaded);
    // Unregisters the user from all materials, and then registers it for these sprites. An empty list changes nothing.
    void RegisterMaterialUser(IKit2dMaterialUser& user, std::span<const std::string> spriteNames, bool callOnLoaded);
    // Unregisters a user from all materials. Does nothing while VtKit2dMaterialMgr::IsAllowUnRegister is off.
    void UnRegisterMaterialUser(IKit2dMaterialUser& user) { UnRegister(user.GetInstanceID()); }
    void AddUser(Component& user, int spriteId) override;
    void RemoveUser(Component& user) override;

    // Gives an atlas page a copy of `mat`, or no material if `mat` is null. If settingDefinition is set, the page's
    // sprites get the copy, too.
    void SetLoadedMaterial(int materialId, const Ref<Material>& mat, bool settingDefinition,
                           VtKit2dMaterialInfo::eLoadType loadType);
    // Destroys a page's textures. If onlyTexture is false, also destroys its material (see DestoryInfo).
    void DestroyMaterial(VtKit2dMaterialInfo& info, bool onlyTexture);

    // Returns a sprite's mesh record, and creates a missing record. Returns null for an unknown id.
    VtKit2dMeshInfo* MeshInfo(int spriteId);
    Ref<Mesh> GetCommonMesh(int spriteId) override;
    void DestroyCommonMesh();

    eVtMaterialLinkType MaterialLink = eVtMaterialLinkType::Normal;
    std::string MaterialResourcesPath;              // the folder of the materials
    std::string MaterialAssetBundleName;            // the materials' bundle, if they share one
    std::vector<VtKit2dMaterialInfo> MaterialInfo;  // the records of the atlas pages, by material id
    bool IsCreateLowTexture = false;                // the atlas pages also exist at half their size
    bool AllowCommonMesh = false;                   // renderers of one sprite share a mesh unless tinted or scaled
    std::string ShaderName;                         // the shader for all materials; if empty, they keep their own
    eShaderType ShaderType = eShaderType::Unknown;
    Ref<UIAtlas> widgetRootAtlas;

private:
    kit2dSpriteCollectionData();

    void Register(const VtKit2dMaterialInfo::User& user, const SpriteDefinition* sprite, bool callOnLoaded);
    bool RegisterWithAtlas(const VtKit2dMaterialInfo::User& user, VtKit2dMaterialInfo& info);
    void UnRegister(int32_t userId);
    void ReleaseAtlas(int materialId);
    UIAtlas* GetChildAtlas(int materialId) const;
    std::string MaterialPathOf(const VtKit2dMaterialInfo& info) const;
    std::string BundleNameOf(const VtKit2dMaterialInfo& info) const;

    bool initShaderType = false;
    bool isRegistered = false;
    std::map<int, std::unique_ptr<VtKit2dMeshInfo>> mMeshInfo;  // the shared meshes, by sprite id
};
