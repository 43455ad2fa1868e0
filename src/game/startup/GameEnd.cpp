#include "game/startup/GameEnd.h"

#include <optional>

#include "core/state/VtGameReset.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "game/edit/VtRequestEdit.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"

namespace {

constexpr double LongestSave = 3;

std::optional<double> requestedAt;
const VtGameReset reset(VtGameReset::Application, [] { requestedAt.reset(); });

}  // namespace

void GameEnd::Request() {
    if (requestedAt || !VtUIWindowRoomBottomEdit::SaveWithoutQuestions()) return Engine::Quit();
    requestedAt = Clock::RealTime();
}

void GameEnd::Update() {
    if (requestedAt && (!LayoutSave::IsDoing_OnEditComplete() || Clock::RealTime() - *requestedAt >= LongestSave))
        Engine::Quit();
}
