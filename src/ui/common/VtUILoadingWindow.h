// Loading windows and their model, as a loading run sees them. The game implements both: VtUIWindowLoading and
// CDLoading.
#pragma once

#include "ui/window/VtUIWindowPrefab.h"

enum class eVtSceneType : int32_t;
enum class Ref_FieldGroup : int32_t;
enum class Type_LoadingType : int32_t;

class VtUILoadingWindow : public VtUIWindow {
    CLASS_TYPE(VtUILoadingWindow)

public:
    VtUILoadingWindow() { ApplyShowHideBatchProcessing = false; }

    // Gets ready for a run, before it is shown.
    virtual void InitByLoadingScene(eVtSceneType SceneType, Type_LoadingType loadingType) {}
    virtual void SetProgressValue(float value) {}  // 0 to 1
    virtual void SettingLoadingImage() {}
    // What it still plays before it is closed.
    virtual Routine OnAfterLoadingBeforeHide() { return {}; }
    // Whether it is made for visits from one group of fields to another.
    virtual bool IsForVisit(Ref_FieldGroup from, Ref_FieldGroup to) const { return false; }
};

class LoadingModel {
public:
    // The visit that is going on; Max for none.
    virtual Ref_FieldGroup VisitFromFieldGroupType() const = 0;
    virtual Ref_FieldGroup VisitToFieldGroupType() const = 0;
    virtual void SetTipStringByRandom() = 0;
    virtual void SetTipStringByPriority(float percentage) = 0;  // 0 to 1
    // The windows for visits, when they have been made anew from the bundles; none while those in use hold.
    virtual List<VtUIWindowPrefab> TakeCustomLoadingWindows() = 0;
    // Game time that the system menu has stopped goes on.
    virtual void ResumeGameTime() = 0;
};
