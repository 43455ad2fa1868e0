#include "game/edit/WorkingBar.h"

#include "engine/scene/Clock.h"
#include "game/craft/VtUIWindowCraftingLoading.h"
#include "game/edit/zones/VtUIWindowZoneOpenResult.h"
#include "ui/window/VtUIMode.h"

Routine VtRequest::_ShowWorkResult() {
    constexpr double MostSeconds = 3;  // the queue must go on, even if something keeps the window open
    VtUIWindowCraftingLoading::Close();
    const double until = Clock::UnscaledTime() + MostSeconds;
    while (VtUIMode::WindowCraftingLoading().IsShown() && Clock::UnscaledTime() < until) co_await NextFrame();
    if (VtUIWindowZoneOpenResult* window = VtUIMode::WindowZoneOpenResult()) window->ShowZoneOpenResult();
}
