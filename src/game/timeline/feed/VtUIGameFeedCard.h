// The card in a post about something that happened in the game: a picture, a line of text, and what the player got. The
// timeline shows the card, and so does the window in which such a post is written. The card sets its own height.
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
    // Shows an event, and loads the event's photo from imageUrl. With isThumbnail, loads a small version of the photo.
    // `clip` is the visible part of the list that contains the card.
    void Show(const GameFeed& feed, bool isMine, const Text& imageUrl = "", bool isThumbnail = true,
              UIRect* clip = nullptr);
    // Shows a photo alone, and in full size.
    void ShowPhoto(const Text& address);
    // Shows a photo that hasn't been uploaded yet.
    void ShowPicture(const Ref<Texture>& picture);
    void Clear();
    // Whether the card has nothing to show.
    bool IsEmpty() const { return !hasPhoto && facts.IsEmpty(); }
    // Called when a photo has been loaded, because the photo changes the card's height.
    Callback<> OnReAlign;

    // Each OnClickOpenItem function shows the name of one entry of facts.contents. OnClickOpenPopupItem lists them all.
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
    Ref<Node> Medal, GradeMark, PriceMark, DyeMark, OpenContentMoreObj;  // hidden if the post has no such detail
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
