// The interfaces of the loading window and of its data.
// The game implements them in VtUIWindowLoading and CDLoading.
#pragma once

#include "ui/window/VtUIWindowPrefab.h"

enum class eVtSceneType : int32_t;
enum class Ref_FieldGroup : int32_t;
enum class Type_LoadingType : int32_t;

class VtUILoadingWindow : public VtUIWindow {
    CLASS_TYPE(VtUILoadingWindow)

public:
    VtUILoadingWindow() { ApplyShowHideBatchProcessing = false; }

    // Prepares the window for what will be loaded. Call this function before the window is shown.
    virtual void InitByLoadingScene(eVtSceneType SceneType, Type_LoadingType loadingType) {}
    virtual void SetProgressValue(float value) {}  // 0 to 1
    virtual void SettingLoadingImage() {}
    // An animation to play before the window closes.
    virtual Routine OnAfterLoadingBeforeHide() { return {}; }
    // Whether the window is meant for this trip, for instance from the home to the villa.
    virtual bool IsForVisit(Ref_FieldGroup from, Ref_FieldGroup to) const { return false; }
};

class LoadingModel {
public:
    // The start and the destination of the last trip. VtUIWindowFieldLoading resets both to Max when the window closes.
    virtual Ref_FieldGroup VisitFromFieldGroupType() const = 0;
    virtual Ref_FieldGroup VisitToFieldGroupType() const = 0;
    virtual void SetTipStringByRandom() = 0;
    virtual void SetTipStringByPriority(float percentage) = 0;  // 0 to 1
    // Loads the loading windows for visits. Returns null (see List::IsNone) if the windows are loaded already.
    virtual List<VtUIWindowPrefab> TakeCustomLoadingWindows() = 0;
    // Whether sprites behind the loading window are still being loaded.
    virtual bool IsLoadingSprites() const = 0;
    // Resumes game time if the system menu has paused it.
    virtual void ResumeGameTime() = 0;
};
