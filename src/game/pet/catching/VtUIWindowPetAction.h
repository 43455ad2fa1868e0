// The catching game. A pet eats for a while and then looks up for a moment. The player must tap the button at this
// moment, or the pet runs away. The server decides in advance whether a well-timed tap catches the pet.
#pragma once

#include "game/channel/chat/ChatList.h"
#include "ui/window/VtUIWindow.h"

class VtUIMessageBox;
class VtUITweenAnimPlayer;

class VtUIWindowPetAction final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetAction)

public:
    void ShowPetAction(int32_t foodItemId, bool isSuccess, int32_t petId, int32_t petBuffId);
    // Called if the request to catch the pet has failed. Gives the player another try: one second after all message
    // boxes are closed, the pet looks up again.
    void AllowAnotherTry();

    void OnShowBefore() override;
    void OnShowActionFinish() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    // Handlers of two buttons in the same place. OnButton_Hit's button is shown while the pet looks up, and
    // OnButton_Normal's at all other times.
    void OnButton_Hit();
    void OnButton_Normal();
    // Asks whether to give up.
    void OnButton_Close();

    // Set by the layout.
    Ref<VtUISubState> m_subState;
    Ref<VtUITweenAnimPlayer> m_remainCircle;  // shrinks until the pet looks up
    Ref<VtUILayoutScrollView> m_SlotLayout;

    // The chat of the square or the guild hall, which goes on during the catching game.
    ChatList chat{m_SlotLayout, 10};

private:
    void HitAbleState();
    void WindowShowState();
    void TryCatch(bool isSuccess);
    void LookUpAgain();

    Ref<VtUIMessageBox> m_captureFailMsgBox;
    int32_t m_tempPetId = 0, m_tempPetBuffId = 0, m_foodItemId = 0;
    float m_randomTime = 0;    // how much of the countdown is left when the pet looks up
    float m_petCatchTime = 0;  // for how many seconds the pet looks up from its food
    bool m_isSuccess = false;
    bool m_isHitMode = false;
    bool m_isOnceTryCatch = false;  // the player has already tried to catch the pet
    bool m_mayTryAgain = false;
};
