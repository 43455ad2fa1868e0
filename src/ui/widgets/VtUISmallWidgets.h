// Small helpers that layouts put on their objects.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIRect.h"

enum class Ref_UIString : int32_t;
enum class Ref_FreeBundleString : int32_t;

// Gives its widget the size of another rectangle.
class VtUIRectSizeHandler final : public Component {
    CLASS_TYPE(VtUIRectSizeHandler)

public:
    enum class eUpdateKind : int32_t { onEnable = 0, onUpdate = 1, onStart = 2 };
    eUpdateKind UpdateKind = eUpdateKind::onUpdate;
    Ref<UIRect> TargetRect;

    void UpdateRectSize();

protected:
    void OnEnabled() override;
    void OnFirstFrame() override;
    void OnFrame() override;
};
using VtUIRectSizeHandler_eUpdateKind = VtUIRectSizeHandler::eUpdateKind;
ENUM_TYPE(VtUIRectSizeHandler_eUpdateKind)

// Sets its label to a text of the UI string table, in the player's language.
class VtUIString final : public Component {
    CLASS_TYPE(VtUIString)

public:
    Ref_UIString stringID;  // the value Max means no text

    VtUIString();
    void SettingLabel();

protected:
    void OnEnabled() override;
    void OnFirstFrame() override;

private:
    int CurrentLanguage = -1;  // the language of the label's text
};

// Sets its label to a text that comes with the application, for layouts that are shown before the tables are loaded.
class VtUIStringFreeBundle final : public Component {
    CLASS_TYPE(VtUIStringFreeBundle)

public:
    Ref_FreeBundleString stringID;  // Max if there is no text

    VtUIStringFreeBundle();
    void SettingLabel();

protected:
    void OnFirstFrame() override { SettingLabel(); }
};

// Shows a filter button as selected or unselected.
class VtUIFilterHandler : public Component {
    CLASS_TYPE(VtUIFilterHandler)

public:
    Ref<Node> selectActivateObject, selectDeactivateObject;
    void ChangeActiveObject(bool isSelect);
};

// Opens a web page in the device's browser. Layouts come from the network, so nothing but http and https is opened.
class VtUIOpenURL final : public Component {
    CLASS_TYPE(VtUIOpenURL)

public:
    std::string m_url;
    void OnOpenURL();
};

// Plays a sound when its object is tapped. For objects that aren't buttons, such as the cells of lists.
class VtUITapSound final : public Component, public TouchReceiver {
    CLASS_TYPE(VtUITapSound)

public:
    std::string soundTypeName = "Btn_Light_01";
    void OnClick() override;
};

// Plays a ticking sound while a finger moves the slider on the same node. The whole length of the slider has at most 20
// ticks.
class VtUISliderSound final : public Component {
    CLASS_TYPE(VtUISliderSound)

private:
    void OnFirstFrame() override;
    void OnChange();

    int32_t notch = 0;
};

// A mark for the layout editor. The game ignores it.
class VtUIEventSender final : public Component {
    CLASS_TYPE(VtUIEventSender)
};

// Handles the editor's pause button. It does nothing in the game.
class VtUIEditorPauseHandler final : public Component {
    CLASS_TYPE(VtUIEditorPauseHandler)

public:
    void OnEditorPause() {}
};
