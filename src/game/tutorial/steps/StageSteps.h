// The steps that set the scene: the camera, fades, windows, and what the villagers say.
#pragma once

#include "game/tutorial/steps/VtTask_TutorialStep.h"
#include "generated/enums/TFadeType.h"
#include "generated/enums/TFollowTargetType.h"
#include "generated/enums/TTalkType.h"
#include "generated/enums/TUIType.h"

class Node;

// Makes the field's camera follow a character or an object, or stop following it. While the camera follows, the player
// can't click anything.
class VtTask_TutorialStep_Camera final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_Camera)

public:
    Routine _DoTask(VtProgress print) override;

    bool IsAttatchCamera = false;
    TFollowTargetType AttachCameraTargetType = TFollowTargetType::AVARTAR;
    int32_t TargetNPCId = 0;
    int32_t TargetObjectId = 0;  // the item id of a placed object
    std::string TargetName;      // the name of an object in the scene
    int32_t CameraOffset_X = 0, CameraOffset_Y = 0;
    float ZoomFactor = 0;  // 0 keeps the zoom

private:
    Node* FindTarget() const;
};

struct TutorialColor {
    float r = 0, g = 0, b = 0, a = 1;
    RECORD_TYPE(TutorialColor)
};

// Fades the screen out or in, which takes `duration` seconds. Then waits for another `duration` seconds.
class VtTask_TutorialStep_FadeInOut final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_FadeInOut)

public:
    VtTask_TutorialStep_FadeInOut();
    Routine _DoTask(VtProgress print) override;

    TFadeType FadeType = TFadeType::FADE_IN;
    float duration;
    TutorialColor color;
};

// Opens or closes a window or a UI mode.
class VtTask_TutorialStep_OpenUI final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_OpenUI)

public:
    Routine _DoTask(VtProgress print) override;

    bool CloseWindow = false;
    bool IsFullScreenGuide = false;  // the step also enables the buttons that the tutorial has disabled
    TUIType Target_UI_Type = TUIType::None;
    std::string Target_UI_Mode_Str, Target_UI_Substate_Str, Target_UI_Window_Str;

private:
    void PrepareMarket() const;
};

// Lets a villager say a line, in a speech balloon or in the comment window. The line stays until another step closes
// it.
class VtTask_TutorialStep_Talk final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_Talk)

public:
    Routine _DoTask(VtProgress print) override;

    bool isStop = false;  // the step only closes the speech balloon and the window
    int32_t NPCId = 0;
    TTalkType TalkType = TTalkType::TalkBallon;
    std::string NPCName, Message;  // filled when the step runs
    float DisplayTime = 0;         // only used by the tool that edits tutorials
    float offset_Y = 0;            // how far the comment window is above the middle of the screen
    int32_t SelectIndex = 0;       // the text's index in VtTutorialManager::stringKeyList

private:
    void ShowComment() const;
    void ShowBalloon();
};
