// The window over the pictures of the prologue. During the prologue's last step, it is also the loading screen for the
// player's home.
#pragma once

#include "core/tasks/VtProgressPrint.h"
#include "ui/window/VtUIWindow.h"

class Label;
class Typewriter;
class VtObjectHandler;
struct VtPrologueStep;

class VtUIWindowPrologue final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPrologue)

public:
    // Shows the new avatar, standing.
    void SetCharacterObjectHandler();
    void SetActiveTouchObject(bool state);
    // Hides the objects that the animations have shown.
    void ResetEventObject();
    // Starts to load the home. Meanwhile, the avatar and the villager walk on the spot, at these world positions.
    void BeginLoading(const VtPrologueStep& step, glm::vec3 posChar, glm::vec3 posNpc);

    void OnClick_LoadingDialogue();  // shows the next line
    void OnClick_SkipAll();

    void OnAwakeUI() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;
    void OnDestroyUI() override { OnHideAfter(); }

    // Set by the layout.
    List<Ref<Node>> m_EventObjectList;
    Ref<VtObjectHandler> m_CharStare, m_CharLoading, m_NpcLoading;
    Ref<Node> m_NpcTalkObject, m_TouchObject, m_SkipBtnObject;
    Ref<Label> m_NpcNameLabel, m_NpcTalkLabel;
    float m_fForceWaitingLoadTime = 10;    // the loading takes at least this many seconds
    float m_fChangeLoadingStringTime = 7;  // the villager's next line appears after this many seconds

private:
    void SetProgressBar(float rate);
    void LoadHome();
    Routine _ChangeLoadingString();

    std::shared_ptr<VtProgressPrint> m_ProgressPrint;
    int32_t m_nNpckID = 0;
    size_t m_nNpcTalkNum = 0;
    bool m_isLoading = false;
    Ref<Typewriter> m_TypewriterEffect;
    RoutineHandle changingLoadingString;
    float m_fAutoChangeTimer = 0;
};
