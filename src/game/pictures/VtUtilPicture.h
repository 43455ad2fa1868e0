// Shows players' photos and other pictures from the network. If an address isn't a web URL, it is treated as a path on
// the game's image server.
#pragma once

#include "engine/scene/Callback.h"
#include "engine/scene/Component.h"

class Texture;
class VtUIUrlImageLoader;

namespace VtUtil {

// Whether an address begins with "http://" or "https://".
bool IsWebAddress(std::string_view address);
// If addDomain is true and the address is only a path, puts the image server's address before it.
std::string GetProfileImageUrl(const std::string& address, bool addDomain);
// The address of a picture's small version, such as "photo_thumb.jpg" for "photo.jpg".
std::string GetThumbnailUrl(const std::string& address);

// Shows a photo, or the default sprite where there is none. With waitIfEmpty, the old photo disappears before the new
// one has loaded.
void SetProfileImage(const std::string& address, VtUIUrlImageLoader* loader, const Component* defaultSprite,
                     bool isThumbnail = true, bool addDomain = true, Callback<Ref<Texture>> completion = {},
                     bool waitIfEmpty = false);
// Shows the player's own photo, whose address is already a full URL.
void SetProfileImageMyData(const std::string& address, VtUIUrlImageLoader* loader, const Component* defaultSprite,
                           bool isThumbnail, bool waitIfEmpty = false);
// Shows a photo that a player has posted to the timeline. Treats every address as a path on the image server.
void SetTimelineFieldImage(const std::string& address, VtUIUrlImageLoader* loader, const Component* defaultSprite,
                           bool isThumbnail, bool resize);

}  // namespace VtUtil
