/*
 * Plays the prologue step by step, each step with an optional picture, and moves on when an
 * animation ends or the player touches the screen. PlayPrologueStep hides the old step and starts
 * the new one, while OnLateFrame and OnAniComplete decide when PlayNextPrologueStep is due. One
 * step hands over to the account windows, and skipping leads either there or through a fade to the
 * loading step. Pause and fast-forward both set the global time scale, so their changes have to go
 * through SetPause and SetSkip.
 */
#include "game/tutorial/prologue/VtPrologueMgr.h"

#include "core/scene/VtCamera.h"
#include "core/scene/VtUtilTemplate.h"
#include "core/state/VtGameReset.h"
#include "core/state/VtGameStatus.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIRoot.h"
#include "game/field/skeletons/VtUISkelEventHandler.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/sound/VtUISoundManager.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtGlobalTimeMgr.h"
#include "game/tutorial/prologue/VtUIWindowPrologue.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

ENUM_VALUES(VtPrologueStep_eNextEvent, {"None", 0}, {"AnimationEnd", 1}, {"Touch", 2})
ENUM_VALUES(VtPrologueStep_eTouchBlock, {"None", 0}, {"AnimationEnd", 1}, {"CustomTime", 2})
DESCRIBE(VtPrologueStep, void, FIELD(m_PrologueAnim), FIELD(m_AnimName), FIELD(m_NextType), FIELD(m_TouchBlockType),
         FIELD(m_CustomTouchBlockTime), FIELD(m_isLoading), FIELD(m_NpcID))
DESCRIBE(VtPrologueMgr, Component, FIELD(m_kit2dCamera), FIELD(m_uiCamera), FIELD(m_PrologueWindowPrefab),
         FIELD(m_CreateAccountStepNumber), FIELD(m_StepList), FIELD(m_CharPosSlotName), FIELD(m_NpcPosSlotName),
         FIELD(m_UseSkip), FIELD(m_SkipTimeScale), FIELD(m_FadeSUIEventHandler), FIELD(m_SmallestViewWidth))

using NextEvent = VtPrologueStep::eNextEvent;
using TouchBlock = VtPrologueStep::eTouchBlock;

static const VtGameReset reset(VtGameReset::Player, VtPrologueMgr::SafeDestroy);

VtPrologueMgr* VtPrologueMgr::Get() {
    // While the engine is quitting, nothing new is created and the result can be null. Otherwise
    // OnCreated of the new object sets m_instance, which is why it is read again at the end.
    if (m_instance || Engine::IsQuitting()) return m_instance.Get();
    const std::string path = "Singleton/PrologueManager";
    if (const auto stored = VtUtil::ResourcesLoad<Template>(path, eBundleNameType::Singleton_Prologue, true))
        VtUtil::InstantiateTemplate(stored, path);
    return m_instance.Get();
}

bool VtPrologueMgr::isPrologue() {
    using enum eVtGameStatus;
    const eVtGameStatus status = VtGameStatus::Get();
    // Asks IsInstancing and not Get, because Get would create the manager just to answer the
    // question.
    return IsInstancing() && (status == Prologue || status == Prologue_AfterCreateAccount);
}

VtUIWindowPrologue* VtPrologueMgr::WindowPrologue() {
    return m_instance ? m_instance->m_PrologueWindow.Get() : nullptr;
}

void VtPrologueMgr::SafeDestroy() {
    if (!m_instance) return;
    m_instance->Release();
    m_instance->GetNode().DestroyNow();
}

void VtPrologueMgr::OnCreated() {
    m_instance = this;
    GetNode().KeepAcrossScenes();
    VtCamera::ApplySafeArea(m_kit2dCamera.Get());
    VtCamera::ApplySafeArea(m_uiCamera.Get());
}

// Restores the game's normal speed, in case the story was paused or fast-forwarded.
void VtPrologueMgr::OnDestroyed() {
    // The pause must end first, because SetSkip does nothing while m_pause is set.
    if (m_pause) SetPause(false);
    SetSkip(false);
    // Another manager may have registered itself since, and its entry must stay.
    if (m_instance == this) m_instance = nullptr;
}

void VtPrologueMgr::LoadPrologue() {
    if (std::exchange(m_isLoaded, true)) return;
    m_PrologueAnimList.clear();
    for (const VtPrologueStep& step : m_StepList) {
        Node* picture = step.m_PrologueAnim ? VtUtil::InstantiateTemplate(step.m_PrologueAnim) : nullptr;
        // A step without a picture gets a null entry, so that the indices match those of
        // m_StepList.
        m_PrologueAnimList.push_back(picture ? picture->Get<VtPrologueAnim>() : nullptr);
        if (!picture) continue;
        picture->SetParent(m_kit2dCamera ? &m_kit2dCamera->GetNode() : nullptr, false);
        picture->SetLocalPosition(glm::vec3(0));
        picture->SetLocalScale(glm::vec3(1));
        picture->SetActive(false);
    }
    if (m_uiCamera) m_PrologueWindow = m_PrologueWindowPrefab.GetWindow<VtUIWindowPrologue>(m_uiCamera.Get());
}

void VtPrologueMgr::PlayPrologue() {
    LoadPrologue();
    PlayPrologueStep(0);
    if (m_PrologueWindow) m_PrologueWindow->ResetEventObject();
}

void VtPrologueMgr::PlayPrologueStep(int32_t stepNum) {
    // Saved first because HidePrologue ends the fast-forward. This lets it carry on into the next
    // step while the finger stays down.
    const bool wasSkip = m_isSkip;
    HidePrologue();
    // A number past the end only hides the current step. This is how the story stops after the
    // last one: with 5 steps, step 5 shows nothing.
    if (stepNum < 0 || size_t(stepNum) >= m_StepList.size()) return;
    ShowPictures();
    m_nStep = stepNum;
    m_fPlayTime = 0;
    const VtPrologueStep& step = m_StepList[size_t(stepNum)];
    m_curAnim = size_t(stepNum) < m_PrologueAnimList.size() ? m_PrologueAnimList[size_t(stepNum)] : nullptr;
    m_isAnimPlaying = bool(m_curAnim);
    if (m_curAnim) {
        m_curAnim->GetNode().SetActive(true);
        // The controls must exist before the slot lookup and SetAniState below use them. If they
        // do already, this call does nothing.
        m_curAnim->InitAnimControl();
    }
    if (step.m_isLoading && m_PrologueWindow) {
        const auto find = [&](const std::string& slot) {
            return m_curAnim ? m_curAnim->GetSlotPosition(slot, step.m_AnimName) : glm::vec3(0);
        };
        VtUtil::SetActive(m_PrologueWindow->m_SkipBtnObject.Get(), false);
        m_PrologueWindow->BeginLoading(step, find(m_CharPosSlotName), find(m_NpcPosSlotName));
    }
    if (m_curAnim) {
        m_curAnim->SetAniState(step.m_AnimName);
        // HidePrologue removes the handler with the same object and method, so the two pairs must
        // stay equal.
        m_curAnim->SetEventAniComplete({this, &VtPrologueMgr::OnAniComplete});
    }
    // Only steps that end with a touch start blocked. IsStillBlocked lifts the block from
    // OnLateFrame, even for the block type None.
    m_isTouchBlocked = step.EndsWith(NextEvent::Touch);
    // The loading step runs at normal speed, and CheckFastForward leaves it alone too.
    SetSkip(wasSkip && !step.m_isLoading);
    // Must be set before UpdateTouchHint, because CurrentStep returns null until then.
    m_isPlaying = true;
    UpdateTouchHint();
}

// Enables the story's cameras. CreateAccount disables them.
void VtPrologueMgr::ShowPictures() {
    if (UICamera* touches = m_uiCamera ? m_uiCamera->Get<UICamera>() : nullptr) touches->SetEnabled(true);
    if (m_kit2dCamera) m_kit2dCamera->SetEnabled(true);
    FitPictures();
}

void VtPrologueMgr::FitPictures() {
    if (!m_kit2dCamera) return;
    const glm::vec2 screen = Screen::Size();
    // Zooms out when a narrow screen would show less than m_SmallestViewWidth. With an
    // orthographicSize of 5, a screen of 1000 x 2000 shows a width of 5, so a smallest width of 10
    // gives a zoom of 0.5. Wider views stop at 1.
    m_kit2dCamera->zoom =
        std::min(1.0f, m_kit2dCamera->orthographicSize * 2 * screen.x / screen.y / m_SmallestViewWidth);
}

void VtPrologueMgr::HidePrologue() {
    if (m_curAnim) {
        m_curAnim->GetNode().SetActive(false);
        // Without this, the end of a hidden picture's animation could still move the story on.
        m_curAnim->RemoveEventAniComplete({this, &VtPrologueMgr::OnAniComplete});
    }
    m_curAnim = nullptr;
    m_isPlaying = false;
    m_isTouchBlocked = false;
    SetSkip(false);
    UpdateTouchHint();
}

const VtPrologueStep* VtPrologueMgr::CurrentStep() const {
    // The index is valid here, because m_isPlaying is only set after PlayPrologueStep has checked
    // the range.
    return m_isPlaying ? &m_StepList[size_t(m_nStep)] : nullptr;
}

void VtPrologueMgr::UpdateTouchHint() {
    const VtPrologueStep* step = CurrentStep();
    if (m_PrologueWindow)
        m_PrologueWindow->SetActiveTouchObject(step && step->EndsWith(NextEvent::Touch) && !m_isTouchBlocked);
}

void VtPrologueMgr::OnLateFrame() {
    // Comes before the early return, so the pictures follow a change of the screen size even
    // during a pause.
    FitPictures();
    const VtPrologueStep* step = CurrentStep();
    if (!step || m_pause) return;
    // Comes before the block check, so the player can fast-forward while touches are still
    // blocked.
    CheckFastForward();
    if (IsStillBlocked() || !step->EndsWith(NextEvent::Touch)) return;
    // Only a touch that has just begun counts. Otherwise, a finger held down for fast-forward
    // would run through all touch steps.
    const bool isTouched = std::ranges::any_of(Touch::GetAll(), [&](const std::shared_ptr<TouchPoint>& touch) {
        return touch->phase == TouchPoint::Phase::Began && IsForStory(*touch);
    });
    if (isTouched) PlayNextPrologueStep();
}

// Whether a touch continues the story. A touch on the skip button, or on a message box over the story, doesn't.
bool VtPrologueMgr::IsForStory(const TouchPoint& touch) const {
    // A touch that hit no node belongs to the story.
    if (!touch.pressed) return true;
    const Node* skip = m_PrologueWindow ? m_PrologueWindow->m_SkipBtnObject.Get() : nullptr;
    return touch.pressed->IsBelow(GetNode()) && !(skip && touch.pressed->IsBelow(*skip));
}

bool VtPrologueMgr::IsStillBlocked() {
    if (!m_isTouchBlocked) return false;
    const VtPrologueStep& step = *CurrentStep();
    // The time grows only while the touch is blocked. With an m_CustomTouchBlockTime of 2, the
    // block holds at 1.9 and ends in the first frame that reaches 2.
    m_fPlayTime += Clock::FrameTime();
    m_isTouchBlocked = step.m_TouchBlockType == TouchBlock::CustomTime     ? m_fPlayTime < step.m_CustomTouchBlockTime
                       : step.m_TouchBlockType == TouchBlock::AnimationEnd ? m_isAnimPlaying
                                                                           : false;
    if (!m_isTouchBlocked) UpdateTouchHint();
    return m_isTouchBlocked;
}

void VtPrologueMgr::CheckFastForward() {
    constexpr double HoldSeconds = 0.15;
    if (CurrentStep()->m_isLoading) return;
    // A tap of up to 0.15 seconds is not a hold. The comparison with Ended relies on the order of
    // the phases in the enum.
    const bool isHeld = std::ranges::any_of(Touch::GetAll(), [&](const std::shared_ptr<TouchPoint>& touch) {
        return touch->phase < TouchPoint::Phase::Ended && IsForStory(*touch) &&
               Clock::RealTime() - touch->pressedAt > HoldSeconds;
    });
    // VtGlobalTimeMgr resets the game's speed in every frame, so set the speed again in every frame.
    if (isHeld || m_isSkip) SetSkip(isHeld);
}

void VtPrologueMgr::SetSkip(bool state) {
    // During a pause, setting the speed here would make the stopped story run again.
    if (m_pause) return;
    m_isSkip = m_UseSkip && state;
    Clock::SetTimeScale(m_isSkip ? m_SkipTimeScale : 1);
}

void VtPrologueMgr::OnAniComplete() {
    // Counts only the first end of an animation in each step. Clearing the flag also lets
    // IsStillBlocked lift a block of the type AnimationEnd.
    if (!std::exchange(m_isAnimPlaying, false)) return;
    if (const VtPrologueStep* step = CurrentStep(); step && step->EndsWith(NextEvent::AnimationEnd))
        PlayNextPrologueStep();
}

void VtPrologueMgr::PlayNextPrologueStep() {
    if (fade.IsRunning()) return;  // the home is about to be loaded
    if (VtUISoundManager* sounds = VtUISoundManager::Get()) sounds->PlaySound("page");
    // The status is part of the condition so that, once it is no longer Prologue, the same step
    // leads on to the next one.
    if (m_nStep == m_CreateAccountStepNumber && VtGameStatus::Get() == eVtGameStatus::Prologue) return CreateAccount();
    PlayPrologueStep(m_nStep + 1);
}

void VtPrologueMgr::CreateAccount() {
    HidePrologue();
    // Disable the story's cameras. Otherwise, the lists in the next windows would use these cameras for dragging.
    if (m_kit2dCamera) m_kit2dCamera->SetEnabled(false);
    if (UICamera* touches = m_uiCamera ? m_uiCamera->Get<UICamera>() : nullptr) touches->SetEnabled(false);
    if (m_PrologueWindow) m_PrologueWindow->ResetEventObject();
    VtUIWindow::CloseWindow(m_PrologueWindow.Get());
    VtUIMode::Init(eVtUIMode::AccountCreate);
    VtUIMode::Begin(eVtUIMode::AccountCreate, VtUIMode::useWindowTask);
}

// Asks whether to skip the story, which pauses while the message box is open.
void VtPrologueMgr::SkipPrologue() {
    if (m_pause || fade.IsRunning()) return;
    const VtString::ReceiveFun answered{this, [this](VtUIMessageBox*, Type_MessageBoxResult answer) {
                                            // The pause ends before anything else, because
                                            // HidePrologue, which runs when the next step starts,
                                            // can't reset the speed during a pause. After any
                                            // answer but yes, the story simply goes on.
                                            SetPause(false);
                                            if (answer != Type_MessageBoxResult::OkYes) return;
                                            IsSkipAll = true;
                                            // In the status Prologue, the skip leads to creating
                                            // the account. In any other status, it goes straight
                                            // to the loading step.
                                            if (VtGameStatus::Get() == eVtGameStatus::Prologue)
                                                CreateAccount();
                                            else
                                                PlayLoadingHome();
                                            if (m_PrologueWindow)
                                                VtUtil::SetActive(m_PrologueWindow->m_SkipBtnObject.Get(), false);
                                            VtPlatformMgr::Write_ActionLog(eActionLog::opening);
                                        }};
    // Pauses only if the message box was opened. Without one, no answer would ever end the pause.
    if (VtString::MsgBox(Ref_MessageBox::Opening_Skip_Confirm, answered)) SetPause(true);
}

void VtPrologueMgr::SetPause(bool pause) {
    // Cleared for a moment so that SetSkip isn't ignored. It ends the fast-forward and sets the
    // speed to 1, and the lines below then set the final state.
    m_pause = false;
    SetSkip(false);
    m_pause = pause;
    Clock::SetTimeScale(pause ? 0 : 1);
    // VtGlobalTimeMgr sets the speed too, so it has to know about the pause.
    if (VtGlobalTimeMgr::IsInstancing()) VtGlobalTimeMgr::Get()->SetPauseBySystemMenu(pause);
}

void VtPrologueMgr::PlayLoadingHome() {
    LoadPrologue();
    // Takes the first step marked as loading and passes on its index. If there is none, nothing
    // happens.
    const auto step = std::ranges::find(m_StepList, true, &VtPrologueStep::m_isLoading);
    if (step != m_StepList.end() && !fade.IsRunning())
        fade = Start(_PlayLoadingHome(int32_t(step - m_StepList.begin())));
}

Routine VtPrologueMgr::_PlayLoadingHome(int32_t stepNum) {
    constexpr float BeforeSeconds = 0.1f, FadeSeconds = 2;
    const auto targetOf = [](VtUISkelEventHandler& handler) {
        return handler.targetObject ? handler.targetObject.Get() : &handler.GetNode();
    };
    if (Ref<VtUISkelEventHandler> cover = VtUISkelEventHandler::GetHandler(m_FadeSUIEventHandler)) {
        co_await Seconds(BeforeSeconds);
        // The cover can be destroyed during a wait, so it is checked again after each one.
        if (cover) VtUtil::SetActiveWithTweenPlayerInChildren(targetOf(*cover), true, false);
        co_await NextFrame();
        // Hides the other handlers whose node name contains "sui_" one frame after the cover was
        // activated.
        for (const Ref<VtUISkelEventHandler>& other : VtUISkelEventHandler::GetHandlerAll())
            if (other && other != cover && other->GetNode().name.find("sui_") != std::string::npos)
                VtUtil::SetActiveWithTweenPlayerInChildren(targetOf(*other), false, false);
        co_await Seconds(FadeSeconds);
        if (cover) VtUtil::SetActive(targetOf(*cover), false);
    }
    // Without a cover, the loading step starts with no wait at all.
    PlayPrologueStep(stepNum);
}

void VtPrologueMgr::Release() {
    // CurrentStep returns null from here on, and m_curAnim is cleared before the pictures are
    // destroyed.
    m_isPlaying = false;
    m_curAnim = nullptr;
    for (const Ref<VtPrologueAnim>& picture : m_PrologueAnimList)
        if (picture) picture->GetNode().DestroyNow();
    m_PrologueAnimList.clear();
}
