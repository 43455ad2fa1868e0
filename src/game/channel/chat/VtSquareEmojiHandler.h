// A button for one of the emotions. The player's avatar shows it, and on a shared field the others see it, too.
#pragma once

#include "engine/scene/Component.h"

enum class Ref_UserEmotion : int32_t;

class VtSquareEmojiHandler : public Component {
    CLASS_TYPE(VtSquareEmojiHandler)

public:
    Ref_UserEmotion Animation{};
    bool EmotionTarget = false;  // it is meant for the character whose menu is open, and closes that menu

    void OnClick_Emoji();

private:
    void Emotion() const;
};

// The buttons in the chat of the guild hall.
class VtGuildEmojiHandler final : public VtSquareEmojiHandler {
    CLASS_TYPE(VtGuildEmojiHandler)
};
