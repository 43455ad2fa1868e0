/*
 * Turns a game event into a card. Show clears the card, lets ReadGameFeed work out the facts, and
 * then fills the widgets from these facts alone. A photo is loaded last and may arrive later;
 * OnPhotoLoaded then fits the height again and tells the card's owner through OnReAlign. FitHeight
 * depends on the facts, hasPhoto and isSmall, so it has to run after all of them are set.
 */
#include "game/timeline/feed/VtUIGameFeedCard.h"

#include "core/text/VtUtilText.h"
#include "data/indexes/VtUtilColorList.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/gfx/Texture.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "game/dress/dye/VtUICustomColorInfo.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/timeline/feed/VtUIWindowTimelinePopupItem.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/net/timeline.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIGameFeedCard, Component, FIELD(Desc), FIELD(Count), FIELD(Price), FIELD(Number), FIELD(Grade), FIELD(Icon),
         FIELD(AvatarObjectHandler), FIELD(FieldImageLoader), FIELD(Photo), FIELD(Medal), FIELD(GradeMark),
         FIELD(PriceMark), FIELD(DyeMark), FIELD(OpenContentMoreObj), FIELD(m_CustomColor), FIELD(DyeColorIcon),
         FIELD(ContentIcon))
HANDLERS(VtUIGameFeedCard, HANDLER(OnClickOpenItem0), HANDLER(OnClickOpenItem1), HANDLER(OnClickOpenItem2),
         HANDLER(OnClickOpenPopupItem))

namespace {

constexpr int plainHeight = 164, lookHeight = 250;
constexpr int smallPhotoHeight = 330, abovePhoto = 56, belowPhoto = 18;

void ShowText(const Ref<Label>& label, const std::string& text) {
    VtUtil::SetActive(label.Get(), !text.empty());
    VtUtil::SetLabelText(label.Get(), text);
}

}  // namespace

void VtUIGameFeedCard::Show(const GameFeed& feed, bool isMine, const Text& imageUrl, bool isThumbnail, UIRect* clip) {
    // Needed because the steps below fill only what the event has. Without it, the icon, figure or
    // contents of the previous event would remain on a reused card.
    Clear();
    facts = ReadGameFeed(feed, isMine);
    hasPhoto = HasPhoto(feed);
    isSmall = isThumbnail;
    VtUtil::SetLabelText(Desc.Get(), facts.title);
    ShowPicture(clip);
    ShowDetails();
    ShowContents(clip);
    if (hasPhoto) LoadPhoto(imageUrl);
    FitHeight();
}

// Empties the icons, the figure and the photo, and makes IsEmpty return true. The labels, the
// marks and the height keep their old values until the next Show, so the owner should hide a card
// that is only cleared.
void VtUIGameFeedCard::Clear() {
    facts = {};
    hasPhoto = false;
    if (Icon) Icon->EmptySlot();
    if (AvatarObjectHandler) {
        if (VtSkelAnimControl* figure = AvatarObjectHandler->SkelAnimControl())
            figure->SetPause(false);  // the pool will reuse the figure, which mustn't be paused then
        AvatarObjectHandler->DespawnObject();
    }
    if (FieldImageLoader) {
        // The callback goes first, so that the loader no longer reports to this card while it
        // gives up the old photo.
        FieldImageLoader->OnReAlign = {};
        FieldImageLoader->ReleaseLoadedTexture();
    }
    VtUtil::SetActive(FieldImageLoader.Get(), false);
    for (const Ref<VtUIRewardInfoSetter>& slot : ContentIcon)
        if (slot) slot->Clear();
}

void VtUIGameFeedCard::ShowPicture(UIRect* clip) {
    if (Icon && facts.item) Icon->SetItem(facts.item, facts.colorIdA, facts.colorIdB, clip);
    if (Icon && facts.zone) Icon->SetItem(facts.zone);
    if (Icon && !facts.icon.empty()) Icon->SetSprite(facts.iconAtlas, facts.icon);
    VtUtil::SetActive(Medal.Get(), !facts.number.empty());
    VtUtil::SetLabelText(Number.Get(), facts.number);
    // A figure is spawned only for events with a look. It starts the animation "stand01" and is
    // paused at once, so the card shows a still pose. Clear ends the pause before the figure is
    // given back.
    if (!facts.look || !AvatarObjectHandler) return;
    AvatarObjectHandler->SetClippingRect(clip);
    AvatarObjectHandler->InitCustomObject(facts.look);
    AvatarObjectHandler->SettingStartAnimInfo("stand01");
    if (VtSkelAnimControl* figure = AvatarObjectHandler->SkelAnimControl()) figure->SetPause(true);
}

void VtUIGameFeedCard::ShowDetails() {
    ShowText(Count, facts.count);
    // A price of 0 still counts as a price, because has_value only asks whether the event has one.
    // A grade of 0, in contrast, means that there is no grade to show.
    VtUtil::SetActive(PriceMark.Get(), facts.price.has_value());
    VtUtil::SetLabelText(Price.Get(), VtUtil::GetComma(facts.price.value_or(0)));
    VtUtil::SetActive(GradeMark.Get(), facts.grade > 0);
    VtUtil::SetLabelText(Grade.Get(), std::to_string(facts.grade));
    if (m_CustomColor) m_CustomColor->SetCustomColor(facts.dyeColor);
    // A dye without custom colors is a single color from the color list, so it is shown by its
    // ColorId in DyeColorIcon. A dye with custom colors is left to m_CustomColor.
    const bool isPlainColor = facts.dyeColor && facts.dyeColor->CustomColorsCnt == 0;
    VtUtil::SetActive(DyeMark.Get(), isPlainColor);
    if (isPlainColor) VtUtil::SetWidgetColor(DyeColorIcon.Get(), VtUtil::GetColorById(facts.dyeColor->ColorId));
}

void VtUIGameFeedCard::ShowContents(UIRect* clip) {
    // Stops at the shorter of the two lists. With 3 icons and 5 entries, the first 3 entries are
    // shown and the button for the full list appears. With 2 entries, the third icon stays as
    // Clear left it, and the button is hidden.
    for (size_t i = 0; i < ContentIcon.size() && i < facts.contents.size(); ++i)
        if (ContentIcon[i]) facts.contents[i].ShowIn(*ContentIcon[i], clip);
    VtUtil::SetActive(OpenContentMoreObj.Get(), facts.contents.size() > ContentIcon.size());
}

void VtUIGameFeedCard::ShowPhoto(const Text& address) {
    // Showing an empty event blanks the texts and marks of the previous one. Show also sets
    // hasPhoto and isSmall, so both must be assigned after this call.
    Show(GameFeed(), false);
    hasPhoto = true;
    isSmall = false;
    LoadPhoto(address);
    FitHeight();
}

// Expects hasPhoto and isSmall to be set by the caller. With an empty address nothing is
// requested, but the loader stays active and FitHeight still leaves room for a photo.
void VtUIGameFeedCard::LoadPhoto(const Text& address) {
    VtUtil::SetActive(FieldImageLoader.Get(), true);
    if (!FieldImageLoader || address.empty()) return;
    // Set before the request, so that the callback is in place however soon the photo arrives.
    FieldImageLoader->OnReAlign = {this, &VtUIGameFeedCard::OnPhotoLoaded};
    VtUtil::SetTimelineFieldImage(address, FieldImageLoader.Get(), nullptr, isSmall, true);
}

// Leaves the facts alone, so the picture joins the event that is already on the card. isSmall also
// keeps its value from the last Show, and by default the picture therefore gets the height of a
// thumbnail. OnReAlign isn't called, because the caller knows when the height changes.
void VtUIGameFeedCard::ShowPicture(const Ref<Texture>& picture) {
    hasPhoto = true;
    VtUtil::SetActive(FieldImageLoader.Get(), true);
    if (FieldImageLoader) FieldImageLoader->SetProfileTexture(picture, false);
    FitHeight();
}

void VtUIGameFeedCard::OnPhotoLoaded() {
    // The height must be fitted first, because the owner reads it when it arranges its parts in
    // OnReAlign.
    FitHeight();
    OnReAlign();
}

// Fits the card's height to its content. All thumbnails have the same height. A photo in full size is shown whole.
void VtUIGameFeedCard::FitHeight() {
    // This is the height without a photo: 250 with a figure, otherwise 164. A photo replaces it
    // below.
    int height = facts.look ? lookHeight : plainHeight;
    const UIWidget* loader = FieldImageLoader ? FieldImageLoader->Get<UIWidget>() : nullptr;
    if (hasPhoto && loader && Photo) {
        // A thumbnail under a title gives 56 + 330 + 18 = 404, and without a title 18 + 330 + 18 =
        // 366. In full size, the height of the loader's widget takes the place of 330, which is
        // why the card must be fitted again once the photo is there.
        Photo->SetHeight(isSmall ? smallPhotoHeight : loader->GetHeight());
        const int top = facts.title.empty() ? belowPhoto : abovePhoto;
        FieldImageLoader->GetNode().SetLocalPosition({0, float(-top), 0});
        height = top + Photo->GetHeight() + belowPhoto;
    }
    if (UIWidget* widget = Get<UIWidget>()) widget->SetHeight(height);
    // If the description is the only thing beside the picture, it is centered vertically, at -82
    // on a card 164 high. Otherwise it moves up to make room for the details.
    const bool isAlone = !hasPhoto && facts.count.empty() && !facts.price && !facts.dyeColor && facts.contents.empty();
    if (!Desc) return;
    // The description stands above a photo, at full width. Without a photo, the description stands beside the icon or
    // the avatar.
    const int left = hasPhoto ? -263 : facts.look ? -60 : -121, right = 263;
    // The text runs from left to right, and its position is the middle of the two. Beside an icon,
    // the width is 263 + 121 = 384 and the center is at 71. Beside a figure, they are 323 and
    // 101.5. Above a photo, they are 526 and 0.
    Desc->SetWidth(right - left);
    Desc->GetNode().SetLocalPosition({float(left + right) / 2, float(isAlone ? -height / 2 : hasPhoto ? -29 : -44), 0});
}

void VtUIGameFeedCard::ShowName(size_t index) const {
    // A tap on an icon without an entry does nothing. The index has to fit both lists, because the
    // name comes from the contents and the tooltip's place from the icon.
    if (index >= facts.contents.size() || index >= ContentIcon.size()) return;
    const Text name = facts.contents[index].GetName();
    if (VtUIWindowTooltipString* tooltip = name.empty() ? nullptr : VtUIMode::WindowTooltipString().Get())
        tooltip->ShowTooltip(name, ContentIcon[index]->GetNode(), Pivot::Top, true, false);
}

void VtUIGameFeedCard::OnClickOpenPopupItem() {
    // Passes on all contents, including those that already have an icon on the card.
    if (VtUIWindowTimelinePopupItem* popup = VtUIMode::WindowTimelinePopupItem()) popup->SetItemList(facts.contents);
}
