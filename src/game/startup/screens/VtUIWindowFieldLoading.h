// The loading window for a trip from one field group to another. On a trip between the home and the villa, the window
// shows the player in their own car or, during a visit, with the friend in the friend's car. Other trips show the usual
// picture.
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

    // Set by the layout.
    Ref_FieldGroup fromFieldGroupType, toFieldGroupType;
    Ref<Node> loadingGroup;                                       // the trip's scenery
    Ref<UIRect> depthTriggerTargetRect;                           // the area to which the animated figures are fitted
    List<Ref<VtFieldDepthTrigger>> loadingAnimationDepthTrigger;  // figures that play loadingAnimation
    Ref<VtObjectHandler> myCharObjectHandler, friendCharObjectHandler, carObjectHandler;
    Ref_AnimationLists loadingAnimation, carObjectAnimation;  // Max: no animation
    bool isFlipCarObject = false;
    float fadeOutDuration = 0.2f, fadeInDuration = 0.2f;
    float focusZoomFactor = 1;

    bool IsForVisit(Ref_FieldGroup from, Ref_FieldGroup to) const override {
        return from == fromFieldGroupType && to == toFieldGroupType;
    }
    // Whether this window is for the car trip between home and villa. Also shows the trip if isCheckOnly is false.
    bool IsDefineFieldGroupTypeProcess(bool isCheckOnly);
    // Shows the usual loading picture if `useBaseLoading` is set, else the characters and the car.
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

    // The minimum loading time that RestoreMinLoadingSeconds restores.
    std::optional<float> _prevMinLoadingSec;
};
