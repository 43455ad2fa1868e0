// The looks of a piece of the interface: each named state says which of its objects are there, how they are tinted and
// what else happens. Windows put their pieces into "Window_Show" and "Window_Hide" and into what their callers ask for.
//
//     rewards->SetState(eVtUISubState::Slot_Item);
#pragma once

#include "engine/asset/Messages.h"
#include "engine/base/Geometry.h"

enum class eVtUISubState : int32_t;
class VtUIChildWidgetAlign;

// What a state does with one object: switches it with its animation, switches it at once, or leaves it.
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
    Color mTintColor{1}, mEffectColor{1};  // the second for the shadow or outline of a label

    VtUISubStateObj() = default;
    // As the object is now.
    explicit VtUISubStateObj(Node* object);
    RECORD_TYPE(VtUISubStateObj)
};

struct VtUISubStateData {
    std::string StateName;
    List<VtUISubStateObj> StateObjects;
    EventList onStateChange;                // with everything in its final place, before the animations begin
    EventList onStateChangeComplete;        // after the longest animation
    Ref<VtUIChildWidgetAlign> AdjustAlign;  // arranges the objects anew

    VtUISubStateData() = default;
    explicit VtUISubStateData(std::string name) : StateName(std::move(name)) {}
    RECORD_TYPE(VtUISubStateData)
};

// What can be tinted as a whole, as a character or a piece of furniture in a window.
class VtUITintable {
public:
    virtual ~VtUITintable() = default;
    virtual bool IsUseColor() const = 0;
    virtual void SettingVisibleColor(const Color& color) = 0;
};

class VtUISubState : public Component {
    CLASS_TYPE(VtUISubState)

public:
    List<VtUISubStateData> StateList;         // the first of a name counts
    bool IgnoreWindowShowHideAction = false;  // its window leaves it alone

    // Takes a state, animated or at once. False, and nothing changes, when there is none of that name.
    bool SetState(std::string_view stateName, bool instant = false);
    bool SetState(eVtUISubState state, bool instant = false);
    // "Window_Show" and "Window_Hide", where it has them.
    void SetStateByWindowShow(bool instant) { SetState("Window_Show", instant); }
    void SetStateByWindowHide(bool instant) { SetState("Window_Hide", instant); }

    bool IsSubStateName(std::string_view name) const { return Find(name) >= 0; }
    List<std::string> SubStateNames() const;
    // The state that it has, or empty.
    const std::string& LastSubStateName() const { return lastSubStateName; }

private:
    int Find(std::string_view name) const;
    void Complete(int state);

    std::string lastSubStateName;
    uint32_t changes = 0;
};
