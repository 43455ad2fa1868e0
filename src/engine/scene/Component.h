// What gives an object of the scene its looks and behaviour. Its hooks are called in a fixed order, and the ones of
// the frame only while the component is enabled and its object active in the scene (see Engine for the frame).
#pragma once

#include "engine/scene/Callback.h"
#include "engine/scene/Routine.h"

class Node;

class Component : public Object, public RoutineHost {
    CLASS_TYPE(Component)

public:
    ~Component() override;

    Node& GetNode() const { return *node; }
    // Whether the component itself is switched on, whatever its object is.
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool on);
    // Whether it is switched on, and its object active in the scene: it is told of the frames.
    bool IsRunning() const { return running; }

    template <class T>
    T* Get() const;
    template <class T>
    T* GetAbove() const;
    template <class T>
    T* GetBelow(bool inactiveToo = false) const;

    // Calls something once after seconds of game time, or again and again. Such calls come also while the object is
    // inactive; they end with the component. The name, if any, is what CancelCalls goes by.
    void CallLater(float seconds, std::function<void()> call, std::string_view name = {});
    void CallRepeatedly(float seconds, float interval, std::function<void()> call, std::string_view name = {});
    void CancelCalls();
    void CancelCalls(std::string_view name);
    bool HasCall(std::string_view name) const;

protected:
    Component() = default;

    // In this order. Created: once, when the object is first active, inside the call that makes it so.
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnFirstFrame() {}  // before the first of the hooks below
    virtual void OnPhysicsStep() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnBeforeDraw() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}  // only for those that were created

    // The application goes to the background and comes back; it ends.
    virtual void OnPause(bool paused) {}
    virtual void OnQuit() {}
    // The object moved under another parent, directly or with an object above it.
    virtual void OnParentChanged() {}

    bool CanRunRoutines() const override;

private:
    friend class Node;
    friend class Engine;
    template <class T>
    friend void describe::Construct(void*);

    // The hooks that a class really has: the frame passes over the others.
    enum Hook : uint8_t { PhysicsHook = 1, FrameHook = 2, LateHook = 4, DrawHook = 8, FirstHook = 16 };
    template <class T>
    static constexpr uint8_t HooksOf() {
        uint8_t all = PhysicsHook | FrameHook | LateHook | DrawHook;
        if constexpr (requires { requires std::is_same_v<decltype(&T::OnPhysicsStep), void (Component::*)()>; })
            all &= ~PhysicsHook;
        if constexpr (requires { requires std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>; })
            all &= ~FrameHook;
        if constexpr (requires { requires std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>; })
            all &= ~LateHook;
        if constexpr (requires { requires std::is_same_v<decltype(&T::OnBeforeDraw), void (Component::*)()>; })
            all &= ~DrawHook;
        return all;
    }
    template <class T>
    static void Constructed(T* component) {
        component->hooks = HooksOf<T>();
    }
    void UpdateRunning();
    void Tear();

    Node* node = nullptr;
    uint8_t hooks = 0xF;
    bool enabled = true;
    bool created = false;
    bool running = false;
    bool started = false;
    bool torn = false;
    uint8_t listed = 0;  // the engine's lists that hold it, by hook
};
