// Tells the windows that show a data context when the context has changed. A window listens as soon as it is shown:
//
//     me->Quest->OnChanged.AddOnce({this, &VtUIWindowQuestMain::UpdateQuestInfo});
//
// For all changes of one reply the event fires once, after the reply's handler: ReplyChanges holds it until then. The
// bag, of which the edit mode has copies, uses ListenToItems (game/items/ItemsChanged.h) instead.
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
