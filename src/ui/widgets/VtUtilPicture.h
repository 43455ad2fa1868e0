// Shows players' photos and other pictures from the network. Their addresses come from other players: nothing but a web
// address is taken as one, and everything else is a path on the game's own image server.
#pragma once

#include "engine/scene/Callback.h"
#include "engine/scene/Component.h"

class Picture;

// A widget that loads its picture from an address and has a drawing for the time without one: VtUIUrlImageLoader.
class VtUrlPicture : public Component {
    CLASS_TYPE(VtUrlPicture)

public:
    // Whether the player wants photos to be loaded.
    virtual bool IsDownloadProfileImageOn() const = 0;
    // The empty address takes the picture away; at once, or when the next one has come.
    virtual void SetProfileImage(const std::string& address, bool waitIfEmpty, Callback<> completion) = 0;
    virtual void SetTimelineFieldImage(const std::string& address, bool resize) = 0;
    virtual Picture* GetPicture() const = 0;
    virtual Node* GetDefaultDrawGroup() const = 0;
};

namespace VtUtil {

// A web address stays; a path is completed by the image server's address, unless that isn't wanted.
std::string GetProfileImageUrl(const std::string& address, bool addDomain);
// The small version of a picture: "photo_thumb.jpg" of "photo.jpg".
std::string GetThumbnailUrl(const std::string& address);

// Shows a photo, or the default sprite where there is none.
void SetProfileImage(const std::string& address, VtUrlPicture* loader, const Component* defaultSprite,
                     bool isThumbnail = true, bool addDomain = true, Callback<> completion = {},
                     bool waitIfEmpty = false);
// That of a friend. Friends who are no players have a sprite of their own.
void SetProfileImage(bool isNpc, const std::string& mainProfileUrl, VtUrlPicture* loader,
                     const Component* defaultSprite, const Component* npcSprite, bool waitIfEmpty = false);
// The player's own, whose address is whole.
void SetProfileImageMyData(const std::string& address, VtUrlPicture* loader, const Component* defaultSprite,
                           bool isThumbnail, bool waitIfEmpty = false);
// A picture of somebody's home.
void SetTimelineFieldImage(const std::string& address, VtUrlPicture* loader, const Component* defaultSprite,
                           bool isThumbnail, bool resize);

}  // namespace VtUtil
