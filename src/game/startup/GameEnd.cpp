#include "game/startup/GameEnd.h"

#include <optional>

#include "core/state/VtGameReset.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "game/edit/VtRequestEdit.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/options/VtUIWindowGameOption.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr double LongestSave = 3;
// If the layout can't be saved, the player must ask twice to end the game. A second request within DoubleClick seconds
// is ignored. After BoxCounts seconds, a request counts as the first one again.
constexpr double DoubleClick = 1, BoxCounts = 20;

std::optional<double> savingSince, toldAt;
const VtGameReset reset(VtGameReset::Application, [] {
    savingSince.reset();
    toldAt.reset();
});

}  // namespace

void GameEnd::Request(bool canStay) {
    if (savingSince || Engine::IsQuitting()) return;  // this function is called twice when a terminal closes
    const double now = Clock::RealTime(), sinceTold = toldAt ? now - *toldAt : BoxCounts;
    if (canStay && sinceTold < DoubleClick) return;
    VtUIWindowGameOption* options = VtUIMode::WindowGameOption().IfShown();
    if (options) options->SendAllowGift();
    if (VtUIWindowRoomBottomEdit::SaveWithoutQuestions() || (options && VtNetwork::IsRequesting()))
        savingSince = now;
    else if (canStay && sinceTold >= BoxCounts && VtUIWindowRoomBottomEdit::HasUnsaved())
        toldAt = now;
    else
        Engine::Quit();
}

bool GameEnd::IsSaving() { return savingSince.has_value(); }

void GameEnd::Update() {
    const bool isUnderWay = LayoutSave::IsDoing_OnEditComplete() || VtNetwork::IsRequesting();
    if (savingSince && (!isUnderWay || Clock::RealTime() - *savingSince >= LongestSave)) Engine::Quit();
}
