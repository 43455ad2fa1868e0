// The loading window for the trips from one group of fields to another. Between the home and the villa the player
// drives there in his own car, and in a friend's home the friend comes along; other trips look like any loading. Such
// windows come with the bundles (VtUICustomLoadingWindowMgr).
#pragma once

#include "game/startup/screens/VtUIWindowLoading.h"

class ICharLook;
class UIRect;
class VtFieldActionCtrl;
class VtFieldDepthTrigger;
class VtObjectHandler;
enum class Ref_AnimationLists : int32_t;

class VtUIWindowFieldLoading final : public VtUIWindowLoading {
    CLASS_TYPE(VtUIWindowFieldLoading)

public:
    VtUIWindowFieldLoading();

    // ---- What the layout gives
    Ref_FieldGroup fromFieldGroupType, toFieldGroupType;
    Ref<Node> loadingGroup;                                       // the trip's scenery
    Ref<UIRect> depthTriggerTargetRect;                           // what the figures are fitted to
    List<Ref<VtFieldDepthTrigger>> loadingAnimationDepthTrigger;  // figures that play loadingAnimation
    Ref<VtObjectHandler> myCharObjectHandler, friendCharObjectHandler, carObjectHandler;
    Ref_AnimationLists loadingAnimation, carObjectAnimation;  // Max for none
    bool isFlipCarObject = false;
    float fadeOutDuration = 0.2f, fadeInDuration = 0.2f;
    float focusZoomFactor = 1;

    bool IsForVisit(Ref_FieldGroup from, Ref_FieldGroup to) const override {
        return from == fromFieldGroupType && to == toFieldGroupType;
    }
    // Whether it is the trip with the car; starts it, unless it is only asked.
    bool IsDefineFieldGroupTypeProcess(bool isCheckOnly);
    // The usual picture, or the figures and the car.
    void SetActiveLoadingObjects(bool useBaseLoading);

    void InitByLoadingScene(eVtSceneType SceneType, Type_LoadingType loadingType) override;
    Routine OnAfterLoadingBeforeHide() override;
    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideAfter() override;
    void OnDestroyUI() override;

private:
    void SettingLoadingVillaAnimation();
    Routine _PlayTrip();
    static void SettingCharacterObject(std::shared_ptr<const ICharLook> charLook, VtObjectHandler* objectHandler);
    void SettingCarObject();
    static void AttachCharacterToFieldActionCtrl(const std::vector<VtFieldActionCtrl*>& fieldActionCtrls,
                                                 const std::vector<Ref<VtObjectHandler>>& riders);
    void SetMinLoadingSeconds(float seconds);
    void RestoreMinLoadingSeconds();

    // What loadings lasted at least before this window changed it for its trip.
    std::optional<float> _prevMinLoadingSec;
};
