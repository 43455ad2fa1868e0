// Tells the windows that show a data context when the context has changed. A window listens as soon as it is shown:
//
//     me->Quest->OnChanged.AddOnce({this, &VtUIWindowQuestMain::UpdateQuestInfo});
//
// One server reply can change a context several times. ReplyChanges calls Hold before the reply is handled, and Release
// afterwards, so the event fires only once. For the player's items, use ListenToItems (game/items/ItemsChanged.h).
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
