// Named visual states of a UI element. Each state says which nodes are active, how they are tinted and which events
// fire. Windows apply "Window_Show", "Window_Hide" and the states that their callers request.
//
//     rewards->SetState(eVtUISubState::Slot_Item);
#pragma once

#include "engine/asset/Messages.h"
#include "engine/base/Geometry.h"

enum class eVtUISubState : int32_t;
class VtUIChildWidgetAlign;

// A state shows or hides a node: with the node's animation (SelfEnable, SelfDisable) or at once (Active, InActive).
enum class VtUISubStateObj_eObjState : int32_t { SelfEnable, SelfDisable, Active, InActive, NoSetting };
enum class VtUISubStateObj_eOption : int32_t { None = 0, UseColor = 1 };
ENUM_TYPE(VtUISubStateObj_eObjState)
ENUM_TYPE(VtUISubStateObj_eOption)

struct VtUISubStateObj {
    using eObjState = VtUISubStateObj_eObjState;
    using eOption = VtUISubStateObj_eOption;

    eObjState mObjState = eObjState::SelfEnable;
    Ref<Node> mObject;
    eOption mOption = eOption::None;
    Color mTintColor{1}, mEffectColor{1};  // mEffectColor is for a label's shadow or outline

    VtUISubStateObj() = default;
    // Captures the node's current state.
    explicit VtUISubStateObj(Node* object);
    RECORD_TYPE(VtUISubStateObj)
};

struct VtUISubStateData {
    std::string StateName;
    List<VtUISubStateObj> StateObjects;
    EventList onStateChange;                // fires before the nodes change (see SetState)
    EventList onStateChangeComplete;        // after the longest animation
    Ref<VtUIChildWidgetAlign> AdjustAlign;  // realigned just before onStateChange

    VtUISubStateData() = default;
    explicit VtUISubStateData(std::string name) : StateName(std::move(name)) {}
    RECORD_TYPE(VtUISubStateData)
};

// Something that is tinted as a whole: a character or a piece of furniture in a window. VtObjectHandler implements it.
class VtUITintable {
public:
    virtual ~VtUITintable() = default;
    virtual bool IsUseColor() const = 0;
    virtual void SettingVisibleColor(const Color& color) = 0;
};

class VtUISubState : public Component {
    CLASS_TYPE(VtUISubState)

public:
    List<VtUISubStateData> StateList;         // if several states have the same name, the first one is used
    bool IgnoreWindowShowHideAction = false;  // doesn't react when its window is shown or hidden

    // Applies a state, animated or at once. Returns false and changes nothing for an unknown name. With `instant`,
    // AdjustAlign and onStateChange run before the state's nodes are shown or hidden.
    bool SetState(std::string_view stateName, bool instant = false);
    bool SetState(eVtUISubState state, bool instant = false);
    // Apply "Window_Show" and "Window_Hide", if StateList has them.
    void SetStateByWindowShow(bool instant) { SetState("Window_Show", instant); }
    void SetStateByWindowHide(bool instant) { SetState("Window_Hide", instant); }

    bool IsSubStateName(std::string_view name) const { return Find(name) >= 0; }
    List<std::string> SubStateNames() const;
    // The current state's name, or empty.
    const std::string& LastSubStateName() const { return lastSubStateName; }

private:
    int Find(std::string_view name) const;
    void Invoke_OnStateChangeComplete(int state);

    std::string lastSubStateName;
    uint32_t changes = 0;
};
