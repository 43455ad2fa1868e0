// Marks a button that closes or leaves something. When several are on the screen, the device's back key presses the
// topmost one.
#pragma once

#include "engine/scene/Component.h"

class VtUIBackButtonHandler final : public Component {
    CLASS_TYPE(VtUIBackButtonHandler)

public:
    // Handles the back key. The game's status manager calls this every frame. The key hides hints, and then does the
    // first of these that is possible:
    // - Close the topmost message box. If this box ignores the key, nothing else happens.
    // - Press the topmost back button.
    // - If nothing was open, ask the player whether to quit.
    // During a tutorial, the key only hides hints.
    static void PollBackKey();

    // A scope guard that blocks back buttons and the quit question, for steps that must not be interrupted.
    class BlockExecuteBackButtonHandler {
    public:
        BlockExecuteBackButtonHandler() { ++blocks; }
        ~BlockExecuteBackButtonHandler() { --blocks; }
        BlockExecuteBackButtonHandler(const BlockExecuteBackButtonHandler&) = delete;
        static bool IsBlocked() { return blocks > 0; }

    private:
        static inline int blocks = 0;
    };

    // Presses the topmost back button. The button ignores the press while its window is closing. Returns false if there
    // is no back button.
    static bool ExecuteBackButtonHandler();

    // Whether this handler has a visible button, and the depth of the button's panel.
    bool IsValidHandler() const;
    int32_t GetPanelDepth() const;

protected:
    void OnEnabled() override { AddBackButtonHandler(*this); }
    void OnDisabled() override { RemoveBackButtonHandler(*this); }

private:
    static void AddBackButtonHandler(VtUIBackButtonHandler& handler);
    static void RemoveBackButtonHandler(const VtUIBackButtonHandler& handler);
    static void AskToQuit();

    static inline std::vector<Ref<VtUIBackButtonHandler>> msBackButtonHandlerList;  // in order of registration
};
