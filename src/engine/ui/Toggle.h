// A switch that a tap turns on and off, alone or as one of a group of which one is on.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIWidget.h"

class Toggle : public Component, public TouchReceiver {
    CLASS_TYPE(Toggle)

public:
    // The one whose listeners run, else none.
    static inline Ref<Toggle> current;

    // 0 is alone. In a group, turning one on turns the others off, and the one that is on can't be tapped off.
    int32_t group = 0;
    bool canBeNone = false;
    bool startsActive = false;
    // Seen while it is on; fades over a moment, or changes at once.
    Ref<UIWidget> activeSprite;
    bool invertsSprite = false;
    bool instant = false;
    EventList onChange;

    // Before its first frame this is startsActive.
    bool GetValue() const { return started ? value : startsActive; }
    void SetValue(bool wanted) { Set(wanted, true); }
    // Turns it on or off, with its listeners or without. The same value again tells nobody.
    void Set(bool wanted, bool tell);
    // Runs the listeners as if it had changed.
    void TellChange();
    // The one of a group that is on, or null.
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

// Switches objects with the toggle on the same object.
class ToggledObjects : public Component {
    CLASS_TYPE(ToggledObjects)

public:
    List<Ref<Node>> activate;    // on while it is on
    List<Ref<Node>> deactivate;  // on while it is off

    virtual void Toggle();
    virtual void Set(Node* object, bool state, bool instant);
    virtual void SetActive(bool active, bool instant);

protected:
    void OnCreated() override;
};
