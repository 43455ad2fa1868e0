// Plays the prologue, the story that a new player sees first. Each step shows a moving picture. After the step
// m_CreateAccountStepNumber, the player creates the account. During the last step, VtUIWindowPrologue loads the home.
//
// VtGlobalGameStatusMgr starts the prologue. At the end, VtTask_EndPrologue destroys this manager and the pictures. The
// template "Singleton/PrologueManager" lists the steps.
#pragma once

#include "engine/scene/Component.h"
#include "game/tutorial/prologue/VtPrologueStep.h"
#include "ui/window/VtUIWindowPrefab.h"

class Camera;
class VtUIWindowPrologue;
struct TouchPoint;

class VtPrologueMgr final : public Component {
    CLASS_TYPE(VtPrologueMgr)

public:
    // Returns the manager, and creates it on the first call. Returns null if there is no story, or if the game quits.
    static VtPrologueMgr* Get();
    static bool IsInstancing() { return bool(m_instance); }
    // Whether the prologue is running.
    static bool isPrologue();
    // The window over the pictures; null without a manager or a window.
    static VtUIWindowPrologue* WindowPrologue();
    // Removes the manager, if there is one, and what it has loaded.
    static void SafeDestroy();

    // Creates the pictures and the window. Later calls do nothing.
    void LoadPrologue();
    void PlayPrologue();
    // Shows the step with this number. Shows nothing if there is no such step.
    void PlayPrologueStep(int32_t stepNum);
    // Shows the next step. If the player has to create the account first, opens the windows for the account instead.
    void PlayNextPrologueStep();
    // Fades to the step that loads the home.
    void PlayLoadingHome();
    void HidePrologue();

    // Starts or stops the fast-forward, which lasts while a finger is held down.
    void SetSkip(bool state);
    // Asks whether to leave out the rest of the story.
    void SkipPrologue();
    void Release();

    std::string NickName;    // the new player's name, as shown in the prologue's texts
    bool IsSkipAll = false;  // the player has chosen to skip the story

    // Set in the .template file.
    Ref<Camera> m_kit2dCamera, m_uiCamera;
    VtUIWindowPrefab m_PrologueWindowPrefab;
    int32_t m_CreateAccountStepNumber = 0;  // the account is created after this step
    List<VtPrologueStep> m_StepList;
    std::string m_CharPosSlotName, m_NpcPosSlotName;  // where the avatar and the NPC walk during the loading
    bool m_UseSkip = false;
    float m_SkipTimeScale = 2;
    std::string m_FadeSUIEventHandler = "sui_Sprite_Fade";
    float m_SmallestViewWidth = 7.2f;  // in world units; a narrow screen zooms out to show this width

protected:
    void OnCreated() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    void ShowPictures();
    // Zooms out if the screen is too narrow for the pictures. Called in every frame, as the window can be resized.
    void FitPictures();
    void CreateAccount();
    const VtPrologueStep* CurrentStep() const;
    void OnAniComplete();
    void SetPause(bool pause);
    void CheckFastForward();
    bool IsStillBlocked();
    void UpdateTouchHint();
    bool IsForStory(const TouchPoint& touch) const;
    Routine _PlayLoadingHome(int32_t stepNum);

    static inline Ref<VtPrologueMgr> m_instance;

    int32_t m_nStep = 0;
    bool m_isPlaying = false;  // the step m_nStep is on the screen
    Ref<VtPrologueAnim> m_curAnim;
    bool m_isAnimPlaying = false;  // the animation of m_curAnim has not ended yet
    std::vector<Ref<VtPrologueAnim>> m_PrologueAnimList;
    float m_fPlayTime = 0;
    bool m_isLoaded = false;
    bool m_isTouchBlocked = false;  // the story ignores touches
    bool m_isSkip = false;
    bool m_pause = false;  // while the player is asked whether to skip the story
    Ref<VtUIWindowPrologue> m_PrologueWindow;
    RoutineHandle fade;
};
