/*
 * Shows the avatar during the story, and turns into a loading screen when BeginLoading sets
 * m_isLoading. From then on, a timer and the player's clicks both start the routine that changes
 * the villager's line. LoadHome queues the loading tasks, whose progress comes back through
 * m_ProgressPrint into CDLoading, the window's data context. The last of these tasks removes the
 * prologue.
 */
#include "game/tutorial/prologue/VtUIWindowPrologue.h"

#include "core/tasks/VtTask.h"
#include "core/tasks/VtTaskStock.h"
#include "core/text/VtEnum.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/gfx/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Label.h"
#include "game/characters/VtObjectHandler.h"
#include "game/startup/screens/CDAccountCreate.h"
#include "game/startup/screens/CDLoading.h"
#include "game/startup/VtGlobalTimeMgr.h"
#include "game/startup/VtTask_PreLoadingGameData.h"
#include "game/tutorial/prologue/VtPrologueMgr.h"
#include "game/tutorial/prologue/VtTask_Prologue.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/eVtSceneType.h"
#include "generated/enums/eVtWindowGroup.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "net/VtNetworkTypeChecker.h"
#include "ui/common/VtTask_Common.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/window/VtTask_Windows.h"

DESCRIBE(VtUIWindowPrologue, VtUIWindow, FIELD(m_EventObjectList), FIELD(m_CharStare), FIELD(m_CharLoading),
         FIELD(m_NpcLoading), FIELD(m_NpcTalkObject), FIELD(m_TouchObject), FIELD(m_SkipBtnObject),
         FIELD(m_NpcNameLabel), FIELD(m_NpcTalkLabel), FIELD(m_fForceWaitingLoadTime),
         FIELD(m_fChangeLoadingStringTime))
HANDLERS(VtUIWindowPrologue, HANDLER(OnClick_LoadingDialogue), HANDLER(OnClick_SkipAll))

namespace {

// Converts a position in the field to one in the UI, by way of the viewport that both cameras
// share: a point in the middle of the field camera's view lands in the middle of the UI camera's
// view. The figure keeps its own z, and so its depth in the UI. Without the story or one of the
// cameras, it stays where the layout put it.
void Place(VtObjectHandler& figure, const glm::vec3& fieldPosition) {
    const VtPrologueMgr* story = VtPrologueMgr::Get();
    if (!story || !story->m_kit2dCamera || !story->m_uiCamera) return;
    const glm::vec3 seen = story->m_kit2dCamera->WorldToViewport(fieldPosition);
    const glm::vec2 point(story->m_uiCamera->ViewportToWorld(seen));
    figure.GetNode().SetPosition({point, figure.GetNode().GetPosition().z});
}

// The look comes from CDAccountCreate, the same data with which VtTask_LoadingPrologue loaded the
// avatar's assets in advance.
void ShowNewPlayer(VtObjectHandler& figure, Ref_AnimationLists state) {
    figure.InitCustomObject(CDAccountCreate::Get());
    figure.SettingStartAnimInfo(state, "", ePlayType::Normal);
}

}  // namespace

void VtUIWindowPrologue::OnAwakeUI() {
    SetContext(CDLoading::Get());
    m_isLoading = false;
    // Stays null if the label has no typewriter effect; the lines then appear without it.
    m_TypewriterEffect = m_NpcTalkLabel ? m_NpcTalkLabel->Get<Typewriter>() : nullptr;
}

void VtUIWindowPrologue::SetCharacterObjectHandler() {
    if (m_CharStare) ShowNewPlayer(*m_CharStare, Ref_AnimationLists::stare01);
}

void VtUIWindowPrologue::SetActiveTouchObject(bool state) {
    VtUtil::SetActiveWithTweenPlayerInChildren(m_TouchObject.Get(), state, false);
}

void VtUIWindowPrologue::ResetEventObject() {
    for (const Ref<Node>& object : m_EventObjectList)
        if (object) object->SetActive(false);
}

void VtUIWindowPrologue::OnClick_SkipAll() {
    if (VtPrologueMgr* story = VtPrologueMgr::Get()) story->SkipPrologue();
}

void VtUIWindowPrologue::BeginLoading(const VtPrologueStep& step, glm::vec3 posChar, glm::vec3 posNpc) {
    // Only the first call gets past this line, so the home isn't queued twice. The flag must be
    // set this early because OnClick_LoadingDialogue, called below, does nothing without it.
    if (std::exchange(m_isLoading, true)) return;
    if (VtNetworkTypeChecker* checker = VtNetworkTypeChecker::Get()) checker->Start();
    // The routine that OnClick_LoadingDialogue starts reads both the line number and the
    // villager's id, so set them before the call.
    m_nNpcTalkNum = 0;
    m_nNpckID = step.m_NpcID;
    OnClick_LoadingDialogue();
    if (m_CharLoading) {
        Place(*m_CharLoading, posChar);
        ShowNewPlayer(*m_CharLoading, Ref_AnimationLists::walk01);
    }
    if (m_NpcLoading) {
        Place(*m_NpcLoading, posNpc);
        // The type and the id tell the handler which villager to show, so they come before
        // SpawnObject. The animation follows once there is a figure to play it.
        m_NpcLoading->SetDisplayType(VtObjectHandler::eDisplay::Npc);
        m_NpcLoading->DisplayNpcID = m_nNpckID;
        m_NpcLoading->SpawnObject();
        m_NpcLoading->SettingStartAnimInfo(Ref_AnimationLists::walk01);
    }
    // The tasks share this object and can report after the window has gone, so the callback tests
    // self first.
    if (!m_ProgressPrint)
        m_ProgressPrint = std::make_shared<VtProgressPrint>([self = Ref(this)](float rate, bool) {
            if (self) self->SetProgressBar(rate);
        });
    m_ProgressPrint->Output(1);
    LoadHome();
}

// Turns a rate from 0 to 1 into percent: 0.25 becomes 25 of 100.
void VtUIWindowPrologue::SetProgressBar(float rate) {
    CDLoading::Get()->SetCurPercent(rate * 100);
    CDLoading::Get()->SetMaxPercent(100);
}

// Loads the new player's home while the villager talks, so that the home is ready when the story ends.
void VtUIWindowPrologue::LoadHome() {
    using enum eVtWindowGroup;
    constexpr int WaitAmount = 5000, GroupAmount = 5000, SceneAmount = 1000, StartAmount = 10000;
    std::vector<VtTaskPtr> tasks{std::make_shared<VtTask_FakeProgressPrint>(1.0f, WaitAmount),
                                 std::make_shared<VtTask_PreLoadingGameData>(1000)};
    for (const eVtWindowGroup group : {Room, Craft, Farming, Popup, Dye, ZoneOpen, Request, Quest})
        tasks.push_back(std::make_shared<VtTask_MakeWindowGroup>(GroupAmount, std::vector{group}));
    tasks.push_back(std::make_shared<VtTask_FakeProgressPrint>(m_fForceWaitingLoadTime, WaitAmount));
    tasks.push_back(std::make_shared<VtTask_LoadingScene>(VtEnum::eVtSceneType_GetName(eVtSceneType::MainRoom), false,
                                                          SceneAmount, StartAmount));
    // Must stay at the end of the list: it waits until the home can be shown, which needs the
    // scene from the task before it, and then it removes the prologue.
    tasks.push_back(std::make_shared<VtTask_EndPrologue>());
    if (VtGlobalTimeMgr::IsInstancing()) VtGlobalTimeMgr::Get()->SetPauseBySystemMenu(false);

    const std::string key = "VtUIWindowSynopsis.LoadingScene";
    // If the group can't be started, the same tasks are still queued, but through
    // AddTaskAtNextList. The progress print, otherwise passed to BeginTaskGroup, then has to be
    // applied separately.
    if (VtTask::BeginTaskGroup(key, m_ProgressPrint)) {
        VtTask::AddTaskAtLastList(tasks);
        VtTask::PlayTaskGroup(key);
    } else {
        VtTask::AddTaskAtNextList(tasks);
        VtTask::ApplyProgressPrint(m_ProgressPrint);
    }
}

void VtUIWindowPrologue::OnClick_LoadingDialogue() {
    // Ignores clicks while a change is still running, so that fast tapping can't skip lines or
    // start two routines that work on the same bubble.
    if (!m_isLoading || changingLoadingString.IsRunning()) return;
    // Restarts the waiting time for a click too, so each new line gets its full time on the
    // screen.
    m_fAutoChangeTimer = 0;
    changingLoadingString = Start(_ChangeLoadingString());
}

void VtUIWindowPrologue::OnUpdateUI() {
    if (!m_isLoading) return;
    m_fAutoChangeTimer += Clock::FrameTime();
    // If a change is still running, the call has no effect and the timer isn't reset, so the next
    // frame tries again.
    if (m_fAutoChangeTimer >= m_fChangeLoadingStringTime) OnClick_LoadingDialogue();
}

Routine VtUIWindowPrologue::_ChangeLoadingString() {
    // The time for the bubble to close, and again for it to open. A change thus takes about 0.4
    // seconds, or 0.2 if no bubble was open.
    constexpr float BubbleSeconds = 0.2f;
    if (!m_NpcTalkObject) co_return;
    if (m_NpcTalkObject->IsActive()) {
        VtUtil::SetActiveWithTweenPlayer(m_NpcTalkObject.Get(), false);
        co_await Seconds(BubbleSeconds);
    }
    // The bubble is tested again because it can be destroyed during the wait above. Without any
    // lines, it stays hidden.
    const CDLoading::Tips* lines = CDLoading::Get()->TipStringOpening1();
    if (lines && !lines->empty() && m_NpcTalkObject) {
        // Brings the number into the range of the current list, which may be shorter than the one
        // used last time. With three lines, the order is 0, 1, 2, 0.
        m_nNpcTalkNum %= lines->size();
        const Row<DBC_NpcData> npc = DBC_NpcData::GetData(m_nNpckID, false);
        if (m_NpcNameLabel && npc) m_NpcNameLabel->SetText(npc->GetNpcName());
        if (m_NpcTalkLabel) m_NpcTalkLabel->SetText(VtString::GetWithFormat((*lines)[m_nNpcTalkNum], ""));
        VtUtil::SetActiveWithTweenPlayer(m_NpcTalkObject.Get(), true);
        // Restarts the effect only after the new text is set and the bubble is active, so that it
        // types this line from the beginning.
        if (m_TypewriterEffect) m_TypewriterEffect->Restart();
        m_nNpcTalkNum = (m_nNpcTalkNum + 1) % lines->size();
    }
    // Keeps the routine running while the bubble opens, and OnClick_LoadingDialogue ignores clicks
    // for that long.
    co_await Seconds(BubbleSeconds);
}

// Stops the checker only if BeginLoading has run. OnDestroyUI calls this method as well, so it can
// run twice for one window, and the checker may already be gone by then.
void VtUIWindowPrologue::OnHideAfter() {
    if (m_isLoading && VtNetworkTypeChecker::IsInstancing()) VtNetworkTypeChecker::Get()->Stop();
}
