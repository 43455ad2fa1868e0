// The card of a post about something that has happened in the game: a picture of it, a line about it, and what it has
// brought. Rows of the timeline show it, and so does the window in which such a post is written. Layouts take it from
// Timeline/Card, and the card sets its own height.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Callback.h"
#include "game/timeline/feed/GameFeedFacts.h"

class Label;
class Sprite;
class Texture;
class UIWidget;
class VtObjectHandler;
class VtUICustomColorInfo;
class VtUIItemIcon;
class VtUIUrlImageLoader;

class VtUIGameFeedCard final : public Component {
    CLASS_TYPE(VtUIGameFeedCard)

public:
    // Shows an event, without what can't be read. imageUrl is the address of a home's photo. In a list, figures are
    // clipped to its rectangle, and photos have their small version.
    void Show(const GameFeed& feed, bool isMine, const Text& imageUrl = "", bool isThumbnail = true,
              UIRect* clip = nullptr);
    // Shows a photo alone, and in full size.
    void ShowPhoto(const Text& address);
    // Shows a photo that is still on the device.
    void ShowPicture(const Ref<Texture>& picture);
    void Clear();
    // Whether nothing of the event could be read.
    bool IsEmpty() const { return !hasPhoto && facts.IsEmpty(); }
    // Called when a photo has come, and has changed the card's height.
    Callback<> OnReAlign;

    // These show the name of one of the things that the event has brought, and a window with all of them.
    void OnClickOpenItem0() { ShowName(0); }
    void OnClickOpenItem1() { ShowName(1); }
    void OnClickOpenItem2() { ShowName(2); }
    void OnClickOpenPopupItem();

    // Set by the layout.
    Ref<Label> Desc, Count, Price, Number, Grade;
    Ref<VtUIItemIcon> Icon;
    Ref<VtObjectHandler> AvatarObjectHandler;
    Ref<VtUIUrlImageLoader> FieldImageLoader;
    Ref<UIWidget> Photo;                                                 // the picture in FieldImageLoader
    Ref<Node> Medal, GradeMark, PriceMark, DyeMark, OpenContentMoreObj;  // shown only with their contents
    Ref<VtUICustomColorInfo> m_CustomColor;
    Ref<Sprite> DyeColorIcon;
    List<Ref<VtUIRewardInfoSetter>> ContentIcon;

private:
    void ShowPicture(UIRect* clip);
    void ShowDetails();
    void ShowContents(UIRect* clip);
    void LoadPhoto(const Text& address);
    void OnPhotoLoaded();
    void FitHeight();
    void ShowName(size_t index) const;

    GameFeedFacts facts;
    bool hasPhoto = false, isSmall = true;
};
