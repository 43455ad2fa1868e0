// Notifies the windows that show a data context of its changes. A window listens from the moment it is shown:
//
//     me->Quest->OnChanged.AddOnce({this, &VtUIWindowQuestMain::UpdateQuestInfo});
//
// What one reply changes is told once, after the reply's handler: ReplyChanges holds the event until then. The bag, of
// which the edit mode has copies, tells through ListenToItems (game/items/ItemsChanged.h) instead.
#pragma once

#include "engine/scene/Callback.h"

class ChangeEvent : public Event<> {
public:
    void operator()() {
        isPending = true;
        if (!isHeld) Release();
    }
    void Hold() { isHeld = true; }
    void Release() {
        isHeld = false;
        if (std::exchange(isPending, false)) Event::operator()();
    }

private:
    bool isHeld = false, isPending = false;
};
