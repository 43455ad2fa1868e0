/*
 * Two coroutines enclose the prologue. The first prepares the story, the windows of the account
 * creation and the avatar's assets, and reports its progress to the caller. The second checks in
 * every frame whether the home can be shown, and only then destroys the manager and unloads what
 * the pictures used.
 */
#include "game/tutorial/prologue/VtTask_Prologue.h"

#include "core/settings/Constants.h"
#include "core/state/VtGameStatus.h"
#include "engine/device/Device.h"
#include "game/characters/VtObjectChar.h"
#include "game/field/sprites/VtKit2dMaterialMgr.h"
#include "game/startup/content/VtUtilBundle.h"
#include "game/startup/screens/CDAccountCreate.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "game/tutorial/prologue/VtPrologueMgr.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/window/VtUIGlobalWindowMgr.h"
#include "ui/window/VtUIModeData.h"

DESCRIBE_EMPTY(VtTask_LoadingPrologue, VtTask_Base)
DESCRIBE_EMPTY(VtTask_EndPrologue, VtTask_Base)

namespace {

// Returns an empty list if the window manager or the mode's data is missing. The loading then goes
// straight on to the avatar.
std::vector<eVtWindowType> WindowsOfAccountCreation() {
    std::vector<eVtWindowType> types;
    const VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    if (const VtUIModeData* mode = windows ? windows->GetModeData(eVtUIMode::AccountCreate) : nullptr)
        for (const VtUIModeWindowInfo& info : mode->ShowWindowInfos) types.push_back(info.WindowType);
    return types;
}

// Whether the home can be shown: the tutorial is ready, or the game has started without one.
bool IsHomeReady() {
    const VtTutorialManager* tutorial = VtTutorialManager::GET();
    if (!tutorial || tutorial->IsTutorialReady) return true;
    const eVtGameStatus status = VtGameStatus::Get();
    const bool hasStarted = status == eVtGameStatus::PlayingTutorial || status == eVtGameStatus::Playing;
    // While Constants::IsStartTutorial is set, the status alone is not enough, and only
    // IsTutorialReady counts.
    return hasStarted && !Constants::IsStartTutorial;
}

}  // namespace

Routine VtTask_LoadingPrologue::_DoTask(VtProgress print) {
    // The share of the progress for the windows: four windows report 0.2, 0.4, 0.6 and 0.8, and
    // the avatar brings it to 1.
    constexpr float WindowShare = 0.8f;
    if (VtPrologueMgr* story = VtPrologueMgr::Get()) story->LoadPrologue();
    const std::vector<eVtWindowType> types = WindowsOfAccountCreation();
    for (size_t made = 0; made < types.size();) {
        if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get()) windows->MakeWindow(types[made]);
        if (print) print->Output(float(++made) / float(types.size()) * WindowShare);
        co_await NextFrame();
    }
    // Loads the assets of the new avatar.
    if (VtGlobalUserMgr* users = VtGlobalUserMgr::Get())
        if (VtObjectChar* character = users->SpawnCharacter(*CDAccountCreate::Get(), true))
            users->DespawnCharacter(character);
    if (print) print->Output(1);
    co_await EndOfFrame();
}

Routine VtTask_EndPrologue::_DoTask(VtProgress) {
    // Just before a tutorial starts, IsHomeReady may briefly return true. So wait for several true results in a row.
    constexpr int FramesInDoubt = 3;
    // A false result sets the count back to 0. For example, true, true, false, true, true, true
    // ends the wait after six frames; three is the minimum.
    for (int ready = 0; ready < FramesInDoubt; ready = IsHomeReady() ? ready + 1 : 0) co_await NextFrame();
    // The manager goes first, as its pictures use the collection and the bundle that are unloaded
    // next.
    VtPrologueMgr::SafeDestroy();
    VtKit2dMaterialMgr::UnLoadCollection("opening");
    VtUtil::UnloadAssetBundle(eBundleNameType::sp_Opening);
    Asset::DestroyUnused();
    Device::Get().ReleaseMemory();
}
