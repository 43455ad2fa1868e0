// Components that let a layout's buttons and toggles act without window code: they change sub-states (VtUISubState),
// begin and end UI modes, and activate nodes.
#pragma once

#include "engine/ui/Toggle.h"
#include "generated/enums/Ref_ItemType.h"
#include "ui/widgets/VtTutorialState.h"

enum class eVtUIMode : int32_t;

class VtUISubState;
class VtUISwipeToggle;

enum class VtUISubStateHandler_eHandlerType : int32_t { SetSubState, WindowShow_SubStateChange, ToggleSubState };
ENUM_TYPE(VtUISubStateHandler_eHandlerType)

// Changes a sub-state on a click. WindowShow_SubStateChange sets the sub-state in which a window will open.
class VtUISubStateHandler final : public Component, public TouchReceiver, public VtTutorialClickReceiver {
    CLASS_TYPE(VtUISubStateHandler)

public:
    using eHandlerType = VtUISubStateHandler_eHandlerType;

    eHandlerType HandlerType = eHandlerType::SetSubState;
    Ref<VtUISubState> SubState;  // by default, the nearest VtUISubState on this node or above
    std::string SubStateName;
    float WaitSeconds = 0;
    bool IgnoreOnClick = false;  // if true, clicks do nothing, and the window calls OnSettingSubState itself

    // During a tutorial, VtTutorialState::IsClickAllowed decides whether a click works, and IgnoreOnClick has no
    // effect.
    void OnClick() override;
    void OnSettingSubState();

protected:
    void OnCreated() override;

private:
    void ChooseNext();

    List<std::string> SubStateToggleNames;
};

// Begins and ends a mode. The button's event list names the handler: "onClick VtUIModeHandler.BeginMode".
class VtUIModeHandler final : public Component {
    CLASS_TYPE(VtUIModeHandler)

public:
    std::string modeName = "None";
    float WaitSeconds = 0;

    void InitMode();  // see VtUIMode::Init
    void BeginMode();
    void EndMode();
    void ForceEndMode();  // ends the top mode, whichever it is
    void SecondMode();    // ends every mode above the bottom one, and then begins modeName

protected:
    void OnCreated() override;

private:
    bool CanBegin() const;
    void Act(std::function<void()> action);

    eVtUIMode mode{};
};

// A tab of a window that lists items by their type.
class VtUISelectTabHandler final : public Component {
    CLASS_TYPE(VtUISelectTabHandler)

public:
    Ref_ItemType m_TabType{};
    Callback<Ref_ItemType> UpdateTabByItemType;

    void SetUpdateFunc(Callback<Ref_ItemType> callback) { UpdateTabByItemType = std::move(callback); }
    void UpdateTabByType() { UpdateTabByItemType(m_TabType); }
};

// Shows and hides nodes with their animations, according to the swipe toggle or plain toggle on this component's node.
class VtUIToggledObjects final : public ToggledObjects {
    CLASS_TYPE(VtUIToggledObjects)

public:
    void Toggle() override;
    void Set(Node* object, bool state, bool instant) override;

protected:
    void OnCreated() override;

private:
    Ref<VtUISwipeToggle> swipeToggle;
};

// A UI mode that is stored by name in layouts.
struct eVtUIModeSelect {
    std::string enumName;
    eVtUIMode enumValue{};  // Get returns this value if enumName is unknown

    eVtUIModeSelect() = default;
    explicit eVtUIModeSelect(eVtUIMode mode);
    eVtUIMode Get();
    static eVtUIMode GetEnumByName(std::string_view findName, eVtUIMode defaultValue);

private:
    bool init = false;
    RECORD_TYPE(eVtUIModeSelect)
};
