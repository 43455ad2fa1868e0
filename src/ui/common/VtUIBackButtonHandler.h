// Marks a button that closes or leaves something. When several are on the screen, the device's back key presses the
// topmost one.
#pragma once

#include "engine/scene/Component.h"

class VtUIBackButtonHandler final : public Component {
    CLASS_TYPE(VtUIBackButtonHandler)

public:
    // Handles the back key; the game's status manager calls it every frame. The key hides open hints and goes to the
    // topmost message box, then to the topmost back button. If there is none of these, the player is asked whether to
    // quit. A locked screen swallows the key, unless a message box is open. Two hasty presses go back one step, since
    // the second would close what the player has hardly seen. During a tutorial the key only hides hints.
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

    // Presses the topmost back button. If its window is closing, the press has no effect, as with taps. False when
    // there is no back button.
    static bool ExecuteBackButtonHandler();

    // Whether its node has a visible button, and the depth of that button's panel.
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
