// The device's back key goes back one step. On a button that closes or leaves something, this has the key press it
// while it is the topmost such button on screen.
#pragma once

#include "engine/scene/Component.h"

class VtUIBackButtonHandler final : public Component {
    CLASS_TYPE(VtUIBackButtonHandler)

public:
    // Once a frame, by the game's status manager: answers the key if it went down. First the topmost message box is
    // asked, then the topmost back button; when nobody wants it, the player is asked whether to leave the game.
    static void PollBackKey();

    // Keeps the key from buttons and from the question while it lives: for what must not be left half done.
    class BlockExecuteBackButtonHandler {
    public:
        BlockExecuteBackButtonHandler() { ++blocks; }
        ~BlockExecuteBackButtonHandler() { --blocks; }
        BlockExecuteBackButtonHandler(const BlockExecuteBackButtonHandler&) = delete;
        static bool IsBlocked() { return blocks > 0; }

    private:
        static inline int blocks = 0;
    };

    // Presses the topmost back button. False when there is none, and while the input is locked.
    static bool ExecuteBackButtonHandler();

    // Whether there is a button on its object that can be seen; and the depth of the panel that it lies in.
    bool IsValidHandler() const;
    int32_t GetPanelDepth() const;

protected:
    void OnEnabled() override { AddBackButtonHandler(*this); }
    void OnDisabled() override { RemoveBackButtonHandler(*this); }

private:
    static void AddBackButtonHandler(VtUIBackButtonHandler& handler);
    static void RemoveBackButtonHandler(const VtUIBackButtonHandler& handler);
    static void AskToQuit();

    static inline std::vector<Ref<VtUIBackButtonHandler>> msBackButtonHandlerList;  // in the order of their coming
};
