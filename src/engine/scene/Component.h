// Gives a node its appearance or behaviour. The engine calls the hooks (OnCreated and so on) in a fixed order. It only
// calls the per-frame hooks while the component is enabled and the node is active in the scene.
#pragma once

#include "engine/scene/Callback.h"
#include "engine/scene/Routine.h"

class Node;

class Component : public Object, public RoutineHost {
    CLASS_TYPE(Component)

public:
    ~Component() override;

    Node& GetNode() const { return *node; }
    // Whether the component itself is enabled. Its node may still be inactive.
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool on);
    // Whether the component is enabled and its node is active in the scene, so that it gets the per-frame hooks.
    bool IsRunning() const { return running; }

    template <class T>
    T* Get() const;
    template <class T>
    T* GetAbove() const;
    template <class T>
    T* GetBelow(bool inactiveToo = false) const;

    // Schedules a call after some seconds of game time, once or repeatedly. The call also happens while the node is
    // inactive, and is cancelled when the component is destroyed. The optional name is for CancelCalls.
    void CallLater(float seconds, std::function<void()> call, std::string_view name = {});
    void CallRepeatedly(float seconds, float interval, std::function<void()> call, std::string_view name = {});
    void CancelCalls();
    void CancelCalls(std::string_view name);
    bool HasCall(std::string_view name) const;

protected:
    Component() = default;

    // The hooks, in call order. OnCreated runs once: inside Node::Add, or when an inactive node is first activated.
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnFirstFrame() {}  // before the first per-frame hook
    virtual void OnPhysicsStep() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnBeforeDraw() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}  // only if OnCreated has run

    // The application is paused or resumed, or quits.
    virtual void OnPause(bool paused) {}
    virtual void OnQuit() {}
    // The node or one of its ancestors got a new parent.
    virtual void OnParentChanged() {}
    // Called when the node's world pose changes, if Node::ReportPoseChanges has been called. An override should only
    // remember the change, and read the pose later. The next call comes only after the pose has been read.
    virtual void OnPoseChanged() {}

    bool CanRunRoutines() const override;

private:
    friend class Node;
    friend class Engine;
    template <class T>
    friend void describe::Construct(void*);

    // Flags for the hooks that a class overrides. In each frame, the engine calls only these hooks.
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
    bool torn = false;   // destroyed; the memory is freed when the frame ends
    uint8_t listed = 0;  // Hook flags that tell which of the engine's lists contain this component
};
