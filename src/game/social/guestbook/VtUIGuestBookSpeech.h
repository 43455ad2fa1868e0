// Somebody's words in a guest book, from UI/GuestBook/Speech: the avatar as it looked when writing, and a bubble. It is
// as high as the words need.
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
    // Who speaks, as the server says.
    struct Speaker {
        Text playerId = "", name = "";
        int32_t level = 0;  // 0 hides it
    };

    void Show(Speaker who, const GuestBookWords& said, int64_t time, bool isSecret, UIRect* clip);
    void Clear();
    // Shows or hides the buttons: the entry's menu, and what stands below the words. Call it before Show.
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
