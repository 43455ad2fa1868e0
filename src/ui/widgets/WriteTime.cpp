/*
 * Writes the text at once, then again every second through a repeating call that belongs to the
 * label.
 */
#include "ui/widgets/WriteTime.h"

#include "core/time/VtUtilTime.h"
#include "engine/ui/Label.h"

void ShowWriteTime(Label* label, int64_t writtenAt) {
    if (!label) return;
    constexpr const char* CountOn = "CountOn";
    const auto show = [label, writtenAt] { label->SetText(VtUtil::GetTimelineWriteTime(writtenAt)); };
    show();
    // Stops the timer of an earlier call, which would keep writing the old time.
    label->CancelCalls(CountOn);
    label->CallRepeatedly(
        1, 1,
        [label, show] {
            if (label->IsRunning()) show();  // skips labels in unused list rows
        },
        CountOn);
}
