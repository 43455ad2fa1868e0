// Draws a character, a pet or an animated object. It dresses and dyes the skeleton, and builds a mesh for its pose. The
// subclass SkeletonAnimation moves the skeleton.
#pragma once

#include "engine/gfx/Renderer.h"
#include "game/dress/VtPartsSkinInfo.h"
#include "game/dress/VtSkeletonDyeingInfo.h"
#include "game/dress/VtSkinEffectInfo.h"
#include "game/field/skeletons/SkeletonMeshBuilder.h"
#include "game/field/sprites/IKit2dMaterialUser.h"
#include "generated/enums/eVtSpawnType.h"

class SkeletonDataAsset;
class VtRendererClippingByWidget;
struct VtSkeletonMeshInfo;

// Which list of parts a skeleton has.
enum class SkeletonRenderer_eSkeleton : int32_t { None = 0, Character = 1, Pet = 2 };
ENUM_TYPE(SkeletonRenderer_eSkeleton)

class SkeletonRenderer : public Renderer, public IKit2dMaterialUser, private VtSkel::SkeletonOwner {
    CLASS_TYPE(SkeletonRenderer)

public:
    using eParts = SkeletonRenderer_eParts;
    using eDyeingPartKind = SkeletonRenderer_eDyeingPartKind;
    using eSkeleton = SkeletonRenderer_eSkeleton;
    using eDyeingType = VtSkel::Attachment::eDyeingType;
    static constexpr int MaxDyeingPartType = int(eDyeingPartKind::Max);

    ~SkeletonRenderer() override;

    // If there is no skeleton yet, makes one from the asset. Then puts the skins on the skeleton.
    virtual void Reset();
    // Stops drawing until the next Reset, and stops using the texture pages.
    void Clear();
    bool IsValid() const { return mValid; }
    // The skeleton; null until a Reset has found the data.
    VtSkel::Skeleton* GetSkeleton() const { return skeleton.get(); }

    // Sets the main skin's name. If the name has changed and `reset` is true, a Reset runs before the next drawing.
    void SetInitSkin(std::string_view skinName, bool reset);
    // Sets the name of a part's skin. If the name has changed and `reset` is true, a Reset runs before the next
    // drawing. Does nothing for a part that the skeleton type lacks.
    void SetPartsSkin(eParts partsEnum, std::string_view skinName, bool reset);
    // If a Reset is due before the next drawing, runs the Reset now and returns true.
    bool ResetIfDue();
    // What a part wears. Null or empty for a part that the skeleton type lacks.
    const VtPartsSkinInfo* GetPartsSkinInfo(eParts parts) const;
    Text GetPartsSkinName(eParts parts) const;
    bool IsPartsSkinName(eParts parts, std::string_view itemName) const;
    // Fills PartsSkinInfos with the parts of a skeleton type. Returns whether PartsSkinInfos has changed.
    bool SettingPartsSkinInfo(eSkeleton skeletonType);
    // Puts the skins on again if `force` is set or a skin's name has changed.
    void ResetSkin(bool force);
    void ApplySkinEffects() { OnChangeSkinEffects(*this, SkinEffectInfos); }

    // These functions set a part's dye. Call SettingLayerColor afterwards to make the change visible.
    void SettingDyeingPartsInfo(eDyeingPartKind dyeingType, Type_ColorKindType colorKind, const Color& compareColor,
                                VtCharColorTable::eApplyKind applyKind, int32_t customIndex);
    void SetColorKind(eDyeingPartKind dyeingType, Type_ColorKindType colorKind);
    void SetCompareColor(eDyeingPartKind dyeingType, const Color& compareColor);
    // Dyes a part with the palette `customIndex`, or with the part's CompareColor if `customIndex` is 0.
    void SetCustomColorIndex(eDyeingPartKind dyeingType, int32_t customIndex);
    // Sets the part's CompareColor to a colour from ColorTable. `index` is the colour's place among the colours of the
    // part's ColorKind.
    void SettingCompareColorByIndex(eDyeingPartKind dyeingType, int32_t index);
    void SettingLayerColor();
    // The dye record of a part; null for Max.
    VtSkeletonDyeingInfo* GetDyeingInfo(eDyeingPartKind dyeingType);
    // The dye record for an attachment. Null for an accessory that isn't worn.
    VtSkeletonDyeingInfo* GetDyeingInfo(eDyeingType dyeingType, std::string_view itemName);
    // Returns the part's record in DyeingInfoList. Adds the record if it is missing.
    VtSkeletonDyeingInfo& MakeDyeingInfo(eDyeingPartKind dyeingPartType);
    static eDyeingType GetDyeingType(eDyeingPartKind dyeingPartType);

    // Builds the mesh. This happens by itself after every frame's updates, so call BuildMesh only to show a new pose at
    // once.
    void BuildMesh();
    // Makes the renderer build the mesh again, even if the pose hasn't changed.
    void InitLateUpdateCheckCount();
    void SetSpriteDepth(std::string_view sortinglayerName, int32_t depth);
    void SetSpawnType(eVtSpawnType spawnType) { SpawnType = spawnType; }
    // The middle of a slot's attachment, in the renderer's space. For an empty slot, the position of the slot's bone.
    glm::vec3 GetSlotCenter(const VtSkel::Slot* targetSlot) const;

    // Call this after adding a VtRendererClippingByWidget. The skeleton is then clipped to the component's rectangles.
    void InitClippingByWidget();
    bool IsWidgetDrawRectMode() const;
    int WidgetDrawRectClipCount() const;

    void RegisterSpriteCollection();    // starts using the texture pages
    void UnRegisterSpriteCollection();  // stops using the texture pages
    void ClearMaterials();              // destroys the materials for additive drawing

    // Sets the keys under which VtSkeletonMeshCashingMgr keeps this renderer's meshes.
    void SetMeshCashingInfo(bool useCashing, int32_t kind, int32_t instID);
    void ClearMeshCashingInfo();  // deletes the cached meshes
    // In debug mode, the renderer shows one chosen frame of the mesh cache, regardless of the animation's time.
    void SetCashingDebugMode(bool on);
    void SetCashingDebugFrame(int32_t frame);

    std::string GetMeterialUserName() const override;
    int32_t GetInstanceID() const override { return GetId(); }
    void OnMaterialSetting(kit2dSpriteCollectionData&, std::string_view, VtKit2dMaterialInfo&) override {}
    void OnMaterialLoaded(kit2dSpriteCollectionData&, VtKit2dMaterialInfo&) override;
    bool IsDebug() const override { return IsDebugMode; }

    // Whether the renderer stops updating the mesh while the pose doesn't change.
    static inline bool UseLateUpdateLimit = true;

    Event<SkeletonRenderer&> OnReset;
    Event<SkeletonRenderer&, const std::vector<VtSkinEffectInfo>&> OnChangeSkinEffects;

    // Set in the .template file.
    Ref<SkeletonDataAsset> skeletonDataAsset;
    std::string initialSkinName;
    eSkeleton SkeletonType = eSkeleton::None;
    List<VtPartsSkinInfo> PartsSkinInfos;
    Ref<VtCharColorTable> ColorTable;  // if null, nothing is dyed
    List<VtSkeletonDyeingInfo> DyeingInfoList;
    float zSpacing = 0;  // the distance in z from one draw position to the next
    bool renderMeshes = true, immutableTriangles = false, calculateNormals = false, calculateTangents = false;
    bool logErrors = false, IsDebugMode = false;

    Color TintColor{1};                     // tints the base layer of undyed attachments
    bool MaterialNull_Is_DrawSkip = false;  // draws nothing while any material is missing
    eVtSpawnType SpawnType = eVtSpawnType::None;
    std::string FirstInitialSkinName;  // the value of initialSkinName at creation

protected:
    void OnCreated() override;
    void OnLateFrame() override { BuildMesh(); }
    void UpdateMesh() override;

    // Whether the skeleton is stopped because a window covers the field.
    bool IsUpdateStopped() const;
    bool IsRebuildLimitReached() const {
        return UseLateUpdateLimit && LateUpdateLimitCount >= 1 && LateUpdateCheckCount >= LateUpdateLimitCount;
    }

    std::unique_ptr<VtSkel::Skeleton> skeleton;
    float LastMaxDuration = std::numeric_limits<float>::lowest();  // 0 for a still pose

    bool IsCashingMode = false, IsHaveCashingTrack = false;
    int32_t CashingAnimID = 0, CashingFrame = 0, CashingMaxFrame = 0;

private:
    friend class SkeletonMeshBuilder;
    struct AdditiveMaterial {
        Ref<Material> page, additive;
    };

    void UsePages();
    void UseSprite(const VtSkel::Attachment& attachment) override;
    std::string_view GetMainSkinName() const;
    void CompleteParts();
    void RequestReset(bool reset);
    void ListToDic();
    Ref<Material> GetAdditiveMaterial(Material& page);
    bool ApplyCashingInfo(const VtSkeletonMeshInfo* info);

    SkeletonMeshBuilder builder{*this};
    bool mValid = false;
    bool mIsSkinChanged = false, mIsResetBeforeUpdate = false;
    bool arePagesUsed = false;
    int32_t LateUpdateLimitCount = -1, LateUpdateCheckCount = 0;
    Color LastTintColor{1};
    Ref<VtRendererClippingByWidget> ClippingByWidget;
    PropertyBlock MyMatPropBlock;
    std::vector<AdditiveMaterial> myMaterials;

    std::string LastInitialSkinName;
    std::vector<VtSkinEffectInfo> SkinEffectInfos;
    std::vector<size_t> DyeingInfoArray;  // the position of each dye part in DyeingInfoList; made on first use

    int32_t CashingKind = 0, CashingInstID = 0;
    std::optional<int32_t> CashingDebugFrame;
};
