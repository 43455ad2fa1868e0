// The top bar's queue of notices about perfumes that have run out. It shows one at a time.
#pragma once

#include <deque>

#include "engine/scene/Callback.h"

class VtUIPerfumeNotice;

class PerfumeNoticeCtrl {
public:
    // Sets the widget that shows the notices, and empties the queue. Each notice stays for `duration` seconds.
    void Init(VtUIPerfumeNotice& widget, float duration);
    // Adds a notice to the queue. Does nothing if a notice about the same item is already waiting.
    void Add(int32_t itemId, int32_t slotIndex);
    // Advances the notices. Call it once a frame.
    void UpdateCtrl();
    // Whether a notice waits or is on the screen.
    bool IsUpdate() const { return !NoticeItems.empty() || Current || CurrentStatus != NoticeStatus::NONE; }

private:
    enum class NoticeStatus { NONE, SHOW, WAIT, CLOSE };
    struct NoticeData {
        int32_t ItemId, SlotIndex;
    };

    void Pop();
    void Enter(NoticeStatus status);
    void Close();

    NoticeStatus CurrentStatus = NoticeStatus::NONE;
    double UpdateTime = 0;  // when the current status began
    std::deque<NoticeData> NoticeItems;
    std::optional<NoticeData> Current;  // the next notice to show; reset as soon as it is on the screen
    Callback<int32_t, int32_t> ShowFunc;
    Callback<> CloseFunc;
    float ShowDuration = 0, Duration = 2, CloseDuration = 0;
};
