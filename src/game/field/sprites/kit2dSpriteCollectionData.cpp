/*
 * Connects sprites to materials that may be stored elsewhere, and tracks who uses them. A
 * registration finds the record of the sprite's page, adds the user, and then either loads through
 * VtKit2dMaterialMgr or takes the material of a child atlas. Both ways lead to SetLoadedMaterial,
 * which puts a copy into the collection. Atlas materials are released here with their last user,
 * while VtKit2dMaterialMgr unloads the others. Collections whose MaterialLink is Normal skip all
 * this. Separately, mMeshInfo holds meshes that renderers of the same sprite can share.
 */
#include "game/field/sprites/kit2dSpriteCollectionData.h"

#include "core/scene/VtUtilTree.h"
#include "core/text/Without.h"
#include "engine/asset/PackFile.h"
#include "engine/scene/Component.h"
#include "game/field/sprites/VtKit2dCollectionMgr.h"
#include "game/field/sprites/VtKit2dMaterialMgr.h"
#include "game/field/sprites/VtKit2dMeshInfo.h"
#include "ui/render/UIAtlas.h"
#include "ui/render/VtRendererClippingByWidget.h"
#include "ui/render/VtUIAtlasMaterialMgr.h"

ENUM_VALUES(eVtMaterialLinkType, {"Normal", 0}, {"PathName_EachFile", 1}, {"PathName_Group", 2}, {"WidgetAtlas", 3})
DESCRIBE_EMPTY(kit2dSpriteCollectionData, SpriteCollection)

namespace {

using ShaderKind = kit2dSpriteCollectionData::eShaderType;

// The first word found in this order wins, and case matters. For example, a name that contains
// BlendVertexColor gives Blend.
ShaderKind ShaderTypeOf(std::string_view shaderName) {
    for (const auto& [word, kind] : {std::pair("Blend", ShaderKind::Blend), std::pair("Additive", ShaderKind::Additive),
                                     std::pair("Multiply", ShaderKind::Multiply)})
        if (shaderName.find(word) != std::string_view::npos) return kind;
    return ShaderKind::Unknown;
}

}  // namespace

// Defined here and not in the header, because destroying the elements of mMeshInfo needs the
// complete type VtKit2dMeshInfo.
kit2dSpriteCollectionData::kit2dSpriteCollectionData() = default;

Ref<kit2dSpriteCollectionData> kit2dSpriteCollectionData::Make() { return new kit2dSpriteCollectionData; }

kit2dSpriteCollectionData::~kit2dSpriteCollectionData() {
    DestroyCommonMesh();
    for (size_t id = 0; id < MaterialInfo.size(); ++id) {
        ReleaseAtlas(int(id));
        DestroyMaterial(MaterialInfo[id], false);
    }
}

kit2dSpriteCollectionData& kit2dSpriteCollectionData::inst() {
    if (isRegistered) return *this;
    // Set before the calls below, so that a nested call of inst() returns at once.
    isRegistered = true;
    VtKit2dCollectionMgr::Register(*this);
    Init();
    return *this;
}

void kit2dSpriteCollectionData::Init() {
    if (!std::exchange(initShaderType, true)) ShaderType = ShaderTypeOf(ShaderName);
    InitMaterialInfo();
    // Materials outside the collection get this shader later, in SetLoadedMaterial.
    if (MaterialLink != eVtMaterialLinkType::Normal || ShaderName.empty()) return;
    for (const Ref<Material>& material : materials)
        if (material) material->SetShader(Shader::Find(ShaderName));
}

void kit2dSpriteCollectionData::InitMaterialInfo() {
    if (MaterialLink == eVtMaterialLinkType::Normal) return;
    materials.resize(MaterialInfo.size());
    for (size_t id = 0; id < MaterialInfo.size(); ++id) {
        VtKit2dMaterialInfo& info = MaterialInfo[id];
        // An Index of 0 or more marks a finished record, so repeated calls leave it unchanged.
        if (info.Index >= 0) continue;
        info.Index = int32_t(id);
        info.MaterialResourcesPath = MaterialPathOf(info);
        info.MaterialAssetBundleName = BundleNameOf(info);
    }
}

VtKit2dMaterialInfo* kit2dSpriteCollectionData::GetMaterialLinkInfo(int num) {
    if (num < 0 || size_t(num) >= MaterialInfo.size()) return nullptr;
    VtKit2dMaterialInfo& info = MaterialInfo[size_t(num)];
    if (info.Index >= 0) return &info;
    info.Index = num;
    // Unlike InitMaterialInfo, this keeps a path or bundle name that is already set.
    if (info.MaterialResourcesPath.empty()) info.MaterialResourcesPath = MaterialPathOf(info);
    if (info.MaterialAssetBundleName.empty()) info.MaterialAssetBundleName = BundleNameOf(info);
    return &info;
}

std::string kit2dSpriteCollectionData::MaterialPathOf(const VtKit2dMaterialInfo& info) const {
    // If the pages exist in two sizes, a folder for the size comes before the name: folder Npc and
    // name A give Npc/Low/A or Npc/High/A, and otherwise Npc/A.
    const char* quality = !IsCreateLowTexture ? "/" : VtKit2dMaterialMgr::UseLowTexture ? "/Low/" : "/High/";
    return Without(MaterialResourcesPath, "Assets/ResourcesAssetBundle/") + quality + info.MaterialName;
}

std::string kit2dSpriteCollectionData::BundleNameOf(const VtKit2dMaterialInfo& info) const {
    if (MaterialLink != eVtMaterialLinkType::PathName_EachFile) return MaterialAssetBundleName;
    // The name is put into lower case first, because the text passed to Without is in lower case.
    return Without("raw_" + PackFile::Lower(info.MaterialName), " material");
}

void kit2dSpriteCollectionData::RegisterMaterialUser(IKit2dMaterialUser& user, std::string_view spriteName,
                                                     bool callOnLoaded) {
    if (!spriteName.empty()) Register(user, Find(spriteName), callOnLoaded);
}

void kit2dSpriteCollectionData::RegisterMaterialUser(IKit2dMaterialUser& user, std::span<const std::string> spriteNames,
                                                     bool callOnLoaded) {
    if (spriteNames.empty()) return;
    // While IsAllowUnRegister is off, this has no effect, and the user keeps its earlier materials
    // as well.
    UnRegisterMaterialUser(user);
    for (const std::string& spriteName : spriteNames) RegisterMaterialUser(user, spriteName, callOnLoaded);
}

void kit2dSpriteCollectionData::AddUser(Component& user, int spriteId) { Register(user, Get(spriteId), true); }

// Does nothing while the component's node moves to another parent: the component still needs its material.
void kit2dSpriteCollectionData::RemoveUser(Component& user) {
    if (!VtUtil::IsParentChangeMode) UnRegister(user.GetId());
}

void kit2dSpriteCollectionData::Register(const VtKit2dMaterialInfo::User& user, const SpriteDefinition* sprite,
                                         bool callOnLoaded) {
    if (!sprite || MaterialLink == eVtMaterialLinkType::Normal) return;
    VtKit2dMaterialInfo* info = GetMaterialLinkInfo(sprite->materialId);
    if (!info) return;
    // If the registration returns false, nothing is loaded and nobody is notified.
    if (!(MaterialLink == eVtMaterialLinkType::WidgetAtlas ? RegisterWithAtlas(user, *info) : info->Register(user)))
        return;
    // A missing material is left to VtKit2dMaterialMgr, which also notifies. Otherwise the
    // material is already there, and the user is notified here. Atlas materials take the second
    // way, since RegisterWithAtlas has already set them.
    if (MaterialLink != eVtMaterialLinkType::WidgetAtlas && !info->LoadedMaterial)
        VtKit2dMaterialMgr::Register(*this, info->Index, user.listener, callOnLoaded);
    else if (callOnLoaded && user.listener)
        user.listener->OnMaterialSetting(*this, sprite->name, *info);
}

bool kit2dSpriteCollectionData::RegisterWithAtlas(const VtKit2dMaterialInfo::User& user, VtKit2dMaterialInfo& info) {
    UIAtlas* atlas = GetChildAtlas(info.Index);
    if (!atlas || !info.Register(user)) return false;
    // The atlas is taken once for all users of the page: with three users, there is one Register
    // here, and one UnRegister when the last of them leaves.
    if (!std::exchange(info.holdsAtlas, true)) VtUIAtlasMaterialMgr::Register(atlas);
    if (!info.LoadedMaterial)
        SetLoadedMaterial(info.Index, atlas->GetSpriteMaterial(), true, VtKit2dMaterialInfo::eLoadType::WidgetAtlas);
    return true;
}

void kit2dSpriteCollectionData::UnRegister(int32_t userId) {
    if (!VtKit2dMaterialMgr::IsAllowUnRegister || MaterialLink == eVtMaterialLinkType::Normal) return;
    // A user can be registered for several pages, so all are searched.
    for (size_t id = 0; id < MaterialInfo.size(); ++id) {
        MaterialInfo[id].UnRegister(userId);
        if (MaterialInfo[id].holdsAtlas && MaterialInfo[id].IsUserZero()) ReleaseAtlas(int(id));
    }
}

void kit2dSpriteCollectionData::ReleaseAtlas(int materialId) {
    VtKit2dMaterialInfo& info = MaterialInfo[size_t(materialId)];
    if (!std::exchange(info.holdsAtlas, false)) return;
    DestroyMaterial(info, false);
    VtUIAtlasMaterialMgr::UnRegister(GetChildAtlas(materialId));
}

UIAtlas* kit2dSpriteCollectionData::GetChildAtlas(int materialId) const {
    // A negative id turns into a huge size_t and so fails the range check.
    if (!widgetRootAtlas || size_t(materialId) >= widgetRootAtlas->GetChildAtlasList().size()) return nullptr;
    return widgetRootAtlas->GetChildAtlasList()[size_t(materialId)].Get();
}

void kit2dSpriteCollectionData::SetLoadedMaterial(int materialId, const Ref<Material>& mat, bool settingDefinition,
                                                  VtKit2dMaterialInfo::eLoadType loadType) {
    VtKit2dMaterialInfo* info = GetMaterialLinkInfo(materialId);
    if (!info) return;
    if (!mat) {
        info->LoadedMaterial = nullptr;
        return SetMaterial(materialId, nullptr);
    }
    info->LoadType = loadType;
    // After _ForceUnLoadAll, the existing material object is refilled and not replaced, so that
    // references to it stay valid.
    if (info->CurrentStatus == VtKit2dMaterialInfo::eState::WaitReLoading && info->LoadedMaterial) {
        info->LoadedMaterial->CopyProperties(*mat);
        return VtRendererClippingByWidget::ApplySharedMaterialProperties(info->LoadedMaterial, mat);
    }
    info->LoadedMaterial = VtUIAtlasMaterialMgr::InstantiateMaterial(mat, ShaderName);
    info->LoadedMaterial->name = mat->name + " (Clone)";
    if (settingDefinition) return SetMaterial(materialId, info->LoadedMaterial);
    // Without settingDefinition, only the list of materials gets the copy. The list may have to
    // grow to the size of MaterialInfo, but is never shortened here.
    materials.resize(std::max(materials.size(), MaterialInfo.size()));
    materials[size_t(materialId)] = info->LoadedMaterial;
}

void kit2dSpriteCollectionData::DestroyMaterial(VtKit2dMaterialInfo& info, bool onlyTexture) {
    info.DestoryInfo(onlyTexture, MaterialLink == eVtMaterialLinkType::PathName_EachFile &&
                                      VtKit2dMaterialMgr::AllowDestroyAssetMaterial);
    // The destroyed material may exist until the end of the frame. So take it away from the sprites now.
    if (!onlyTexture) SetMaterial(info.Index, nullptr);
}

VtKit2dMeshInfo* kit2dSpriteCollectionData::MeshInfo(int spriteId) {
    const SpriteDefinition* sprite = Get(spriteId);
    if (!sprite) return nullptr;
    // Creates an empty entry for a new sprite id. If the mesh of an existing record was destroyed,
    // the whole record is replaced, so a pointer from an earlier call may no longer be valid.
    std::unique_ptr<VtKit2dMeshInfo>& record = mMeshInfo[spriteId];
    if (record && record->mesh) return record.get();
    if (record) ++VtKit2dMeshInfo::ReCreateCount;
    record = VtKit2dMeshInfo::CreateMeshInfo(*sprite);
    return record.get();
}

Ref<Mesh> kit2dSpriteCollectionData::GetCommonMesh(int spriteId) {
    const VtKit2dMeshInfo* record = AllowCommonMesh ? MeshInfo(spriteId) : nullptr;
    return record ? record->mesh : nullptr;
}

// The destructors of the records destroy the meshes. Pointers that MeshInfo returned become
// invalid.
void kit2dSpriteCollectionData::DestroyCommonMesh() { mMeshInfo.clear(); }
