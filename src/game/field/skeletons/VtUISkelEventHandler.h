// Lets skeleton animations show or hide a part of the interface. They send an event with the name of this component's
// object, such as "sui_Name". The event "sui_Name|Text" also sets the label.
#pragma once

#include "engine/scene/Component.h"

class Label;

class VtUISkelEventHandler final : public Component {
    CLASS_TYPE(VtUISkelEventHandler)

public:
    // Adds a handler. If two handlers have the same name, GetHandler returns the one that was added later.
    static void AddHandler(VtUISkelEventHandler& handler);
    static void RemoveHandler(VtUISkelEventHandler& handler);
    // The enabled handler with this name, or null.
    static VtUISkelEventHandler* GetHandler(const std::string& handlerName);
    static std::vector<Ref<VtUISkelEventHandler>> GetHandlerAll();

    // Sets the label to the game string with the name `stringEnum`. Returns whether the label's text has changed.
    bool SetText(std::string_view stringEnum);

    Ref<Node> targetObject;  // null means the handler's own object
    Ref<Label> text;

protected:
    void OnEnabled() override { AddHandler(*this); }
    void OnDisabled() override { RemoveHandler(*this); }
};
