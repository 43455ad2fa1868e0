/*
 * Counts the users of each atlas, so that its material is in memory only while it is needed.
 * Register loads the material for the first user and gives it to the atlas. UnRegister takes it
 * away after the last user and puts the atlas on ZeroUserInfoList. OnFrame destroys the materials
 * of atlases that stay there too long, then raises OnReleased. Each Register needs one matching
 * UnRegister, or the count never returns to 0.
 */
#include "ui/render/VtUIAtlasMaterialMgr.h"

#include "core/Hooks.h"
#include "core/scene/VtUtilObject.h"
#include "core/scene/VtUtilTemplate.h"
#include "core/state/VtGameReset.h"
#include "engine/asset/Assets.h"
#include "engine/base/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "generated/enums/Type_AtlasType.h"
#include "ui/render/VtUIAtlasManager.h"

DESCRIBE_EMPTY(VtUIAtlasMaterialMgr, Component)

using DestroyType = VtUIAtlasMaterialInfo::eDestroyType;

Ref<VtUIAtlasMaterialMgr> VtUIAtlasMaterialMgr::m_Instance;
// Atlases without users whose material is still loaded, each listed once. OnFrame drops those that
// are used again.
std::vector<Ref<UIAtlas>> VtUIAtlasMaterialMgr::ZeroUserInfoList;
// Keys of the form "bundle/path". A key in this set isn't loaded again until ClearAll.
std::set<std::string> VtUIAtlasMaterialMgr::LoadFailHashSet;
// Forgets failed loads, because the next download may contain a material that was missing.
static const VtGameReset reset(VtGameReset::Content, VtUIAtlasMaterialMgr::ClearAll);

VtUIAtlasMaterialInfo::VtUIAtlasMaterialInfo() : UserZeroTime(Clock::UtcTicks()) {}

double VtUIAtlasMaterialInfo::UserZeroElapsedSeconds() const {
    // Subtracts whole ticks before the conversion, so no precision is lost. If the device's clock
    // is set back, the result can be negative, which delays the unloading.
    return double(Clock::UtcTicks() - UserZeroTime) / Clock::TicksPerSecond;
}

void VtUIAtlasMaterialInfo::UnRegister() {
    if (m_UserCount == 0) return;
    // Only the step from 1 to 0 sets the time, so extra calls don't restart the wait.
    if (--m_UserCount == 0) UserZeroTime = Clock::UtcTicks();
}

void VtUIAtlasMaterialInfo::DestoryInfo() {
    if (!LoadedMaterial) return;
    // Destroy the textures at once. Otherwise, a load in this frame could get textures that are about to be destroyed.
    for (const int property : {VtUtil::PropertyID_MainTex, VtUtil::PropertyID_MaskTex})
        if (const Ref<Texture> texture = LoadedMaterial->GetTexture(property)) texture->Destroy();
    // The textures above are reached through this material, so it must be destroyed after them.
    // `stored` is the asset it was cloned from and needs its own call.
    VtUtil::DestroyMaterial(LoadedMaterial);
    if (stored) stored->Destroy();
}

// Creates the manager on first use. Returns null if there is none and the engine is quitting.
VtUIAtlasMaterialMgr* VtUIAtlasMaterialMgr::Get() {
    if (!m_Instance && !Engine::IsQuitting()) {
        Node& made = Node::Create("VtUIAtlasMaterialMgr");
        made.KeepAcrossScenes();
        m_Instance = made.Add<VtUIAtlasMaterialMgr>();
    }
    return m_Instance.Get();
}

Event<const std::string&, const std::string&>& VtUIAtlasMaterialMgr::OnReleased() {
    // Made on the first call, so code that runs during static initialization can already
    // subscribe.
    static Event<const std::string&, const std::string&> event;
    return event;
}

void VtUIAtlasMaterialMgr::Register(UIAtlas* atlas) {
    if (!atlas) return;
    VtUIAtlasMaterialInfo& info = atlas->UIAtlasMaterialInfo();
    const bool isShine = atlas->atlasType == AtlasType::ShineAtlas;
    if (atlas->IsTwin()) {
        const Ref<UIAtlas> base = atlas->GetReplacement();
        // A twin draws with its base atlas, so the base gets a user too. This comes first, so that
        // the base has loaded its material before its shine or gray texture is set. A null base is
        // ignored.
        Register(base.Get());
        info.Register();
        if (base) isShine ? base->SetShineTexture() : base->SetGrayTexture();
        return;
    }
    if (info.MaterialDestroyType == DestroyType::NoUse) return;
    info.Register();
    LoadMaterial(info);
    // If the atlas is used again during the wait, the material is still loaded and only has to be
    // given back to the atlas.
    if (info.LoadedMaterial && info.LoadedMaterial != atlas->GetSpriteMaterial())
        atlas->SetSpriteMaterial(info.LoadedMaterial, true);
}

void VtUIAtlasMaterialMgr::UnRegister(UIAtlas* atlas) {
    if (!atlas) return;
    VtUIAtlasMaterialInfo& info = atlas->UIAtlasMaterialInfo();
    const bool isShine = atlas->atlasType == AtlasType::ShineAtlas;
    if (atlas->IsTwin()) {
        const Ref<UIAtlas> base = atlas->GetReplacement();
        // With two plain sprites and one gray twin on a counted base, the counts are 3 and 1. When
        // the twin's sprite goes, they become 2 and 0: the gray texture is removed, but the base
        // keeps its material.
        UnRegister(base.Get());
        info.UnRegister();
        if (base && info.IsUserZero() && IsAllowRegister())
            isShine ? base->RemoveShineTexture() : base->RemoveGrayTexture();
        return;
    }
    if (info.MaterialDestroyType == DestroyType::NoUse) return;
    info.UnRegister();
    // The count is already lowered here, so it matches the calls to Register even if
    // IsAllowRegister() is false.
    if (!info.IsUserZero() || !IsAllowRegister()) return;
    // The atlas must not hold on to a material that OnFrame may destroy.
    atlas->SetSpriteMaterial(nullptr, true);
    // DontDestroy keeps its material loaded. The atlas can still be in the list if it was used and
    // released again before the next OnFrame, so look for it first.
    if (info.LoadedMaterial && info.MaterialDestroyType == DestroyType::AutoDestroy &&
        std::find(ZeroUserInfoList.begin(), ZeroUserInfoList.end(), Ref<UIAtlas>(atlas)) == ZeroUserInfoList.end())
        ZeroUserInfoList.push_back(atlas);
}

static Ref<UIAtlas> FindIcons(std::string_view spriteName) {
    const VtUIAtlasManager* manager = VtUIAtlasManager::Get();
    return manager ? manager->FindIconAtlas(Type_AtlasType::ICONATLAS, spriteName) : nullptr;
}

// The name is looked up on each call, so a pair of calls only matches if both find the same atlas.
// Without a manager or an atlas, nothing happens.
void VtUIAtlasMaterialMgr::Register(std::string_view spriteName) { Register(FindIcons(spriteName).Get()); }
void VtUIAtlasMaterialMgr::UnRegister(std::string_view spriteName) { UnRegister(FindIcons(spriteName).Get()); }

void VtUIAtlasMaterialMgr::LoadMaterial(VtUIAtlasMaterialInfo& info) {
    const std::string key = info.MaterialAssetBundleName + "/" + info.MaterialResourcesPath;
    // Does nothing if the material is loaded, has no bundle name or has failed before.
    if (info.LoadedMaterial || info.MaterialAssetBundleName.empty() || LoadFailHashSet.contains(key)) return;
    Get();  // creates the manager, which later unloads the material
    const bool fromBundle = bool(Hooks::loadFromBundle);
    const Ref<Asset> stored = fromBundle
                                  ? Hooks::loadFromBundle(info.MaterialResourcesPath, info.MaterialAssetBundleName,
                                                          false, false, Material::type)
                                  : Assets::Load("@" + key, Material::type);
    info.stored = static_cast<Material*>(stored.Get());
    // The sprites use a clone, so the changes to its shader and render queue don't affect the
    // stored asset.
    info.LoadedMaterial = InstantiateMaterial(info.stored, info.ShaderName);
    info.LoadType =
        fromBundle ? VtUIAtlasMaterialInfo::eLoadType::AssetBundle : VtUIAtlasMaterialInfo::eLoadType::Resources;
    if (info.LoadedMaterial) return;
    // Remember the failure, so that later sprites don't repeat the load and the warning.
    LoadFailHashSet.insert(key);
    LogWarning("There is no material " + key + " for an atlas");
}

Ref<Material> VtUIAtlasMaterialMgr::InstantiateMaterial(const Ref<Material>& mat, std::string_view shaderName) {
    if (!mat) return nullptr;
    const Ref<Material> copy = mat->Clone();
    copy->kept = true;
    copy->renderQueue = 3000;
    // An empty name keeps the shader of the loaded material.
    if (!shaderName.empty()) copy->SetShader(Shader::Find(shaderName));
    return copy;
}

void VtUIAtlasMaterialMgr::ClearAll() {
    // An atlas removed here keeps its material until its count falls to 0 once more.
    ZeroUserInfoList.clear();
    LoadFailHashSet.clear();
}

void VtUIAtlasMaterialMgr::OnFrame() {
    // Returning true takes the atlas off the list, and false lets it wait for another frame.
    std::erase_if(ZeroUserInfoList, [](const Ref<UIAtlas>& atlas) {
        if (!atlas) return true;
        VtUIAtlasMaterialInfo& info = atlas->UIAtlasMaterialInfo();
        // The atlas has users again, or a wait of 0 or less has turned unloading off. The material
        // stays loaded in both cases.
        if (!info.IsUserZero() || UnLoadWaitSeconds <= 0) return true;
        // With a wait of 30 seconds, the material survives at exactly 30 and is destroyed in the
        // first frame after that.
        if (info.UserZeroElapsedSeconds() <= UnLoadWaitSeconds) return false;
        info.DestoryInfo();
        OnReleased()(info.MaterialAssetBundleName, info.MaterialResourcesPath);
        return true;
    });
}

void VtUIAtlasMaterialMgr::OnQuit() { m_Instance = nullptr; }
