// The animations of buttons and other widgets.
#pragma once

#include "ui/tween/VtUITweenTransformData.h"

class VtUITweenAnimData final : public VtUITweenTransformData {
    CLASS_TYPE(VtUITweenAnimData)

public:
    // The bits of DrawOption: which members a layout editor displays.
    enum eOption : int32_t {
        AniName = 1,
        WorldFlag = 2,
        UnitTransform = 4,
        UnitValue = 8,
        Method = 16,
        Curve = 32,
        Bezier = 64
    };

    VtUITweenAnimData() : VtUITweenTransformData(eCalculateType::None) {}

    bool UseData = false;  // if false, the record is ignored
    int32_t DrawOption = UnitValue | Method | Curve;
    std::string SoundTypeName;  // a UI sound, played when the animation begins

    void PlaySound() const { PlaySound(SoundTypeName); }
    // Plays the named sound; "None" plays nothing.
    static void PlaySound(const std::string& soundTypeName);
};

struct VtUITweenButtonData {
    std::string TweenName;
    bool IsEditorRemove = false;  // nothing has used this record yet, so DicToArray may drop it
    VtUITweenAnimData normalData, hoverData, pressedData, disableData, clickData;
    RECORD_TYPE(VtUITweenButtonData)

    // Whether one of the animations changes the colour.
    bool IsTweenColor() const;
};

struct VtUITweenWidgetData {
    std::string TweenName;
    bool IsEditorRemove = false;
    VtUITweenAnimData showData, showActionData, hideData, hideActionData;
    RECORD_TYPE(VtUITweenWidgetData)
};

struct VtUITweenSelfData {
    std::string TweenName;
    bool IsEditorRemove = false;
    VtUITweenAnimData enableData, disableData, loopData;
    RECORD_TYPE(VtUITweenSelfData)
};

// References to the animations of a VtUITweenWidgetData and of a VtUITweenSelfData.
struct VtUITweenWidgetDataProxy {
    const VtUITweenAnimData &showData, &showActionData, &hideData, &hideActionData;
};
struct VtUITweenSelfProxy {
    const VtUITweenAnimData &enableData, &disableData;
};
