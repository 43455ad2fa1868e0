// A button that makes the player's avatar show an emotion. The other players in the channel see the emotion, too.
#pragma once

#include "engine/scene/Component.h"

enum class Ref_UserEmotion : int32_t;

class VtSquareEmojiHandler : public Component {
    CLASS_TYPE(VtSquareEmojiHandler)

public:
    Ref_UserEmotion Animation{};
    bool EmotionTarget = false;  // a click sends the emotion to the player whose menu is open, and closes the menu

    void OnClick_Emoji();

private:
    void Emotion() const;
};

// One of the emotion buttons in the guild hall's chat.
class VtGuildEmojiHandler final : public VtSquareEmojiHandler {
    CLASS_TYPE(VtGuildEmojiHandler)
};
