// A button for one of the emotions. The player's avatar shows it, and the other players in the channel see it, too.
#pragma once

#include "engine/scene/Component.h"

enum class Ref_UserEmotion : int32_t;

class VtSquareEmojiHandler : public Component {
    CLASS_TYPE(VtSquareEmojiHandler)

public:
    Ref_UserEmotion Animation{};
    bool EmotionTarget = false;  // the emotion is for the avatar whose menu is open; a click closes the menu

    void OnClick_Emoji();

private:
    void Emotion() const;
};

// The buttons in the chat of the guild hall.
class VtGuildEmojiHandler final : public VtSquareEmojiHandler {
    CLASS_TYPE(VtGuildEmojiHandler)
};
