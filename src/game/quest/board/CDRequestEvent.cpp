// The event in which villagers pay more for what they request. Its times are compared with the server's clock.
#include "core/diagnostics/VtUtilCrash.h"
#include "core/state/VtNetworkState.h"
#include "core/tasks/VtTask.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/objects/ObjectManager.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtRequestBoard.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "game/quest/board/VtUIWindowRequestEventTooltip.h"
#include "game/quest/board/VtUIWindowRequestInfo.h"
#include "ui/window/VtUIMode.h"

namespace {

// Negative once the time has passed. Dividing as double keeps fractions, so 1500 milliseconds give
// 1.5 seconds.
double SecondsUntil(int64_t time) {
    return double(time - VtNetworkState::CalculateServerUtcNow().ToUnixMilliseconds()) / 1000;
}

Text GetLocalTime(int64_t time) { return VtTimeSystem::UtcToLocal(Date::FromUnixMilliseconds(time)).Format("HH:mm"); }

}  // namespace

void CDRequest::SetNimboEvent(const Box<RequestBoardHotTime>& currentHotTime) {
    event = currentHotTime;
    // Ends the wait for the previous event. With a null event, AwaitEventChange returns before it
    // sets a timer, so the old one would otherwise go on running.
    EventTimer.SetRealRemainTime(0);
    if (event && SecondsUntil(event->endTime) <= 0)
        VtUtil::Crash_Exception("[CDRequest.SetNimboEvent] startTime timeError",
                                Format("remainSeconds <= 0 error => req.startTime : {0}, now : {1}", event->startTime,
                                       VtNetworkState::CalculateServerUtcNow().ToUnixMilliseconds()),
                                2);
    SetStartTimeText(event ? GetLocalTime(event->startTime) : "");
    SetEndTimeText(event ? GetLocalTime(event->endTime) : "");
    AwaitEventChange();
}

// Updates EnableEvent, and sets a timer for the event's beginning or end. After the end, asks the server for the next
// event. If the reply still contains the old event, asks again after a longer pause.
void CDRequest::AwaitEventChange() {
    const double untilStart = event ? SecondsUntil(event->startTime) : 0;
    const double untilEnd = event ? SecondsUntil(event->endTime) : 0;
    // Read before SetEnableEvent overwrites it, so that the balloons are updated only when the
    // event switches on or off.
    const bool wasEnabled = EnableEvent();
    // The start belongs to the event and the end doesn't: at the exact end time the event is
    // already off.
    SetEnableEvent(event && untilStart <= 0 && untilEnd > 0);
    VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get();
    if (balloons && wasEnabled != EnableEvent()) balloons->SettingHottimeEventBalloon(ObjectManager::IsEditing());
    if (!event) return;
    // An event that starts in 600 seconds and ends in 4200 first gets a timer of 600. When that
    // fires, the event is on and the next timer runs for the remaining 3600 seconds.
    if (untilEnd > 0) {
        // A current or coming event resets the pause, so the questions after its end start again
        // at one second.
        eventPause = {};
        EventTimer.InitTimer(untilStart > 0 ? untilStart : untilEnd, {this, &CDRequest::OnEventChanged});
    } else {
        // This callback only sends the question. The next step follows when SetNimboEvent is
        // called, and a null event there stops the asking.
        EventTimer.InitTimer(eventPause.Next(), [] { VtTask::Request(VtRequest::_GetRequestBoardHotTime()); });
    }
}

// EnableEvent must be up to date before ShowEvent makes the windows draw themselves again, or they
// would show the state from before the change.
void CDRequest::OnEventChanged() {
    AwaitEventChange();
    ShowEvent();
}

// Windows that aren't shown are left alone. The tooltip is closed instead of refreshed.
void CDRequest::ShowEvent() const {
    if (VtUIWindowRequest* board = VtUIMode::WindowRequestMain().IfShown()) board->SetByUpdateList(true);
    if (VtUIWindowRequestInfo* info = VtUIMode::WindowRequestInfo().IfShown()) info->ShowWindowForce();
    VtUIWindow::CloseWindow(VtUIMode::WindowRequestEventTooltip().IfShown());
}

// Counts to the end even before the event has started, so it can exceed EventTotalTime: an event
// of 3600 seconds that starts in 600 gives 4200.
float CDRequest::EventRemainTime() const { return event ? float(std::max(SecondsUntil(event->endTime), 0.0)) : 0; }

float CDRequest::EventTotalTime() const { return event ? float(double(event->endTime - event->startTime) / 1000) : 0; }
