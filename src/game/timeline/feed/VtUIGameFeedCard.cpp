#include "game/timeline/feed/VtUIGameFeedCard.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIGameFeedCard, Component)

void VtUIGameFeedCard::Show(const GameFeed& feed, const Text& imageUrl, bool isThumbnail) { NotBuilt(); }

void VtUIGameFeedCard::ShowPicture(const Ref<Texture>& picture) { NotBuilt(); }

void VtUIGameFeedCard::Clear() { NotBuilt(); }
