// The visual of a character, on the root of its template. VtGlobalUserMgr spawns it for a VtObjectHandler.
#pragma once

#include "engine/scene/Callback.h"
#include "game/field/grid/VtFieldAreaInfo.h"
#include "game/field/grid/VtFieldDepthTrigger.h"
#include "generated/enums/eVtCharKind.h"

class ICharLook;
class VtFieldStair;
class VtPlacementObject;

class VtObjectChar : public VtFieldDepthTrigger {
    CLASS_TYPE(VtObjectChar)

public:
    enum class eCreateType : int32_t { Instantiate = 0, UsePool = 1 };

    void OnSpawned() override;
    void OnDespawned() override;

    // Dresses the skeletons. Call this before the character is spawned, so that it never appears in another look.
    void Dress(const ICharLook& look) const;
    // InitObject applies the clothes and colours of a look. InitObjectColor applies only the colours.
    void InitObject(const ICharLook& look);
    void InitObjectColor(const ICharLook& look);
    // Lets the character walk on the spot, for the loading window.
    void InitByLoadingScene();
    // Plays StartAniState from its beginning, with StartAttachedSkin.
    void PlayStartAniState(bool allowLateUpdate);

    // The object at which the character is farming, or null. Setting it also updates the object's list of farmers.
    VtPlacementObject* FarmingTargetPlacementObject() const { return mFarmingTargetPlacementObject.Get(); }
    void SetFarmingTargetPlacementObject(VtPlacementObject* object);

    float CurrentSpeed() const override { return MoveSpeed; }
    std::string WalkAnimation() const override { return IsPet() ? "Pet_walk01" : "walk01"; }
    std::string StandAnimation() const override { return IsPet() ? "Pet_stand01" : "stand01"; }
    void CalculateAreaInfo() override;
    const VtFieldAreaInfo* GetMyAreaInfo() const override { return &AreaInfo; }
    // Returns NoSettingChar if a stair or a seat sets the character's sorting order. Also registers the character with
    // the stair that it stands on, and unregisters it from a stair that it has left.
    eLayerKind GetRoomLayerKind() override;
    bool IsDynamicObject() const override { return true; }
    const VtFieldDepthChecker* WorksAt() const override;
    bool IsUseDepthChecker() const override { return SpawnType() == eVtSpawnType::Field; }
    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) override;
    void SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) override;
    Color GetSpriteVisibleColor(eVisibleColor kind) const override;
    void SetSpriteVisibleColor(eVisibleColor kind, const Color& newVisibleColor) override;

    bool RayCast(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit) override;
    bool OnDownObject() override { return true; }
    bool OnReleaseObject(bool isCancel) override;

    // Set in the character's template file, and by its VtObjectHandler.
    float MoveSpeed = 5;  // world units a second
    std::string StartAniState = "stand01", StartAttachedSkin;
    bool m_AllowStartAniState = true;  // plays StartAniState in the character's first frame
    bool StartDirIsLeft = true, StartDirIsFront = true;
    bool IsUseDirSkin = false;  // there are skins that end in "_left" and "_right"

    // InitObject copies these two values from the character's look.
    eVtCharKind Char_Kind = eVtCharKind::Player;
    int32_t Char_ID = 0;
    bool IsPet() const { return Char_Kind == eVtCharKind::Pet; }

    eCreateType CreateType = eCreateType::Instantiate;
    Callback<> OnClickNPC, OnClickPlayer;  // a player without OnClickPlayer can't be touched

    // The area and the status of the tile that the character stands on.
    VtFieldAreaInfo AreaInfo;
    eVtTileStatus CurrentTileStatus = eVtTileStatus::None;
    Ref<VtFieldStair> StepOnStair;

private:
    void OnCreated() override;
    void OnInitSkelAnimControl() override;
    void OnEnabled() override;
    void OnFirstFrame() override;
    void OnLateFrame() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void StepOntoStair();
    void LeaveStair();
    void SetSkeletonDepth(const std::string& sortinglayerName, int32_t depth);

    eLayerKind LastLayerKind = eLayerKind::Furniture_Floor;
    Ref<VtPlacementObject> mFarmingTargetPlacementObject;
    Color FieldVisibleColor{1}, InGameVisibleColor{1};
};
