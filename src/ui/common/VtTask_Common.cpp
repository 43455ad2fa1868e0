/*
 * Wraps the wait indicator and scene loading as tasks. The show and hide tasks use the same key,
 * so one hide task ends the wait however many show tasks ran before it. The scene task keeps the
 * handle of its load, and ProgressUpdate reads the progress from it while _DoTask waits.
 */
#include "ui/common/VtTask_Common.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/Engine.h"
#include "ui/common/VtUIGlobalCommon.h"

DESCRIBE_EMPTY(VtTask_PacketWaitShow, VtTask_Base)
DESCRIBE_EMPTY(VtTask_PacketWaitHide, VtTask_Base)
DESCRIBE_EMPTY(VtTask_LoadingScene, VtTask_Base)

namespace {

void SetPacketWait(bool active) {
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    if (common && common->IsHavePacketWaitWindow())
        common->SetActivePacketWaitWindow(eVtLock::VtTask_PacketWait, active);
}

}  // namespace

Routine VtTask_PacketWaitShow::_DoTask(VtProgress) {
    SetPacketWait(true);
    co_return;
}

Routine VtTask_PacketWaitHide::_DoTask(VtProgress) {
    SetPacketWait(false);
    co_return;
}

VtTask_LoadingScene::VtTask_LoadingScene(std::string levelname, bool bAddtive, int myAmount, int childAmount)
    : m_LevelName(std::move(levelname)), m_Additive(bAddtive) {
    m_MyTaskAmount = myAmount;
    m_ChildTaskAmount = childAmount;
}

Routine VtTask_LoadingScene::_DoTask(VtProgress print) {
    m_ProgressPrint = print;
    m_Async = Engine::LoadScene(m_LevelName, m_Additive);
    // A load that can't start is logged, and the task still runs to its end.
    if (m_Async)
        co_await m_Async;
    else
        LogError("The scene can't be loaded: " + m_LevelName);
    co_await EndOfFrame();
    co_await NextFrame();
}

void VtTask_LoadingScene::ProgressUpdate() {
    // There is nothing to report before _DoTask has stored the handle, or when the load couldn't
    // start.
    if (m_Async && m_ProgressPrint) m_ProgressPrint->Output(std::clamp(m_Async->GetProgress(), 0.0f, 1.0f));
}

std::string VtTask_LoadingScene::DebugString() const {
    return Format("VtTask_LoadingScene(), LevelName={0}", m_LevelName);
}
