// The card of a post about something that has happened in the game: a picture of it, a line about it, and what it has
// brought. Rows of the timeline show it, and so does the window in which such a post is written. Layouts take it from
// Timeline/Card.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Component.h"

class Texture;
struct GameFeed;

class VtUIGameFeedCard final : public Component {
    CLASS_TYPE(VtUIGameFeedCard)

public:
    // Comes from other players, so what can't be read is left out. Photos of homes have an address.
    void Show(const GameFeed& feed, const Text& imageUrl = "", bool isThumbnail = true);
    // A photo that is still on the device.
    void ShowPicture(const Ref<Texture>& picture);
    void Clear();
};
