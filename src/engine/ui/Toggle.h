// A check box or, in a group, a radio button.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIWidget.h"

class Toggle : public Component, public TouchReceiver {
    CLASS_TYPE(Toggle)

public:
    // The toggle whose listeners are running, or null.
    static inline Ref<Toggle> current;

    // Only one toggle of a group can be on. Toggles with the group number 0 have no group. If canBeNone is set, the
    // player can also turn off the active toggle of a group.
    int32_t group = 0;
    bool canBeNone = false;
    bool startsActive = false;
    // Visible while the toggle is on. If invertsSprite is set, visible while the toggle is off.
    Ref<UIWidget> activeSprite;
    bool invertsSprite = false;
    bool instant = false;  // if false, activeSprite fades in and out
    EventList onChange;    // also fires in the toggle's first frame

    // Whether the toggle is on. Before the toggle's first frame, this is startsActive.
    bool GetValue() const { return started ? value : startsActive; }
    void SetValue(bool wanted) { Set(wanted, true); }
    // Sets the value, and notifies listeners if `tell` is set and the value has changed.
    void Set(bool wanted, bool tell);
    // Runs the listeners as if the value had changed.
    void TellChange();
    // Returns the group's toggle that is on, or null. Skips toggles whose IsRunning() is false.
    static Toggle* GetActive(int group);

    void OnClick() override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFirstFrame() override;

private:
    Routine Fade(float to);
    void ShowValue(bool atOnce);

    RoutineHandle fading;
    bool value = false;
    bool started = false;
};

// Activates and deactivates nodes according to the Toggle on the same node.
class ToggledObjects : public Component {
    CLASS_TYPE(ToggledObjects)

public:
    List<Ref<Node>> activate;    // active while the toggle is on
    List<Ref<Node>> deactivate;  // active while the toggle is off

    virtual void Toggle();
    virtual void Set(Node* object, bool state, bool instant);
    virtual void SetActive(bool active, bool instant);

protected:
    void OnCreated() override;
};
