// Somebody's words in a guest book, in a speech balloon next to the writer's avatar. The balloon is as high as the
// words need. The layout template is UI/GuestBook/Speech.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"
#include "game/social/guestbook/GuestBookTexts.h"

class Label;
class Sprite;
class UIRect;
class VtObjectHandler;

class VtUIGuestBookSpeech final : public Component {
    CLASS_TYPE(VtUIGuestBookSpeech)

public:
    // The writer of the words, taken from the server's record.
    struct Speaker {
        Text playerId = "", name = "";
        int32_t level = 0;  // 0 hides it
    };

    void Show(Speaker who, const GuestBookWords& said, int64_t time, bool isSecret, UIRect* clip);
    void Clear();
    // Shows or hides the entry's menu button, and the footer below the words. Call it before Show.
    void SetButtons(bool hasMenu, bool hasFooter);

    void OnClick_Profile();

    // Set by the layout.
    Ref<VtObjectHandler> figure;
    Ref<Sprite> bubble, tail;
    Ref<Label> userName, level, words, time;
    Ref<Node> levelBadge, secretIcon, menu, footer;  // the footer may be missing

private:
    void ShowFigure(const GuestBookWords& said, UIRect* clip);
    void FitHeight();

    Speaker speaker;
};
