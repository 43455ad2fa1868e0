/*
 * Measures the time left against the server's clock on each frame and switches between the
 * countdown and the closed sign.
 */
#include "game/quest/guide/VtUIBookPeriod.h"

#include "core/state/VtNetworkState.h"
#include "core/time/VtUtilTime.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIBookPeriod, Component, FIELD(Counting), FIELD(Alarm), FIELD(Closed), FIELD(Time))

void VtUIBookPeriod::SetEnd(std::optional<Date> end) {
    endDate = end;
    GetNode().SetActive(end.has_value());
    Update();
}

void VtUIBookPeriod::Update() {
    if (!endDate) return;
    const TimeSpan left = *endDate - VtNetworkState::CalculateServerUtcNow();
    const bool isOver = left <= TimeSpan();
    VtUtil::SetActive(Closed.Get(), isOver);
    VtUtil::SetActive(Counting.Get(), !isOver);
    // With 5 hours left, Counting and Alarm are both on. At exactly 24 hours Alarm is still off,
    // and at zero only Closed shows.
    VtUtil::SetActive(Alarm.Get(), !isOver && left < std::chrono::hours(24));
    if (!isOver) VtUtil::SetLabelText(Time.Get(), VtUtil::GetRemainTime(*endDate));
}
