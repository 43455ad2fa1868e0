// The timeline's rows for operators' banners and for posts about events in the game.
#include "core/text/ReadNumber.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Label.h"
#include "game/channel/chat/ChannelInvitation.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/platform/VtDeepLinkUrl.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/Me.h"
#include "game/server/IsLive.h"
#include "game/social/profile/VtUIFace.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "game/timeline/feed/VtUIGameFeedCard.h"
#include "game/timeline/feed/VtUILayoutTimelineArticleSlot.h"
#include "game/timeline/feed/VtUIWindowTimelineHashTagList.h"
#include "game/timeline/feed/VtUIWindowTimelineSympathyList.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/timeline.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/widgets/WriteTime.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutTimelineEventSlot, VtUILayoutTimelineArticleSlot, FIELD(Card), FIELD(ShareProfile),
         FIELD(ShareNickName), FIELD(ShareTime), FIELD(ShareText), FIELD(ShareCount), FIELD(ShareInfo),
         FIELD(ShareGameFeedNoneObj), FIELD(ShareCountObj), FIELD(ShareBtnObj), FIELD(VisitObj), FIELD(SquareBtnObj),
         FIELD(HashTagObj), FIELD(BtnTag), FIELD(Tag), FIELD(TagAlign))
HANDLERS(VtUILayoutTimelineEventSlot, HANDLER(OnClickShare), HANDLER(OnClickShareUserView),
         HANDLER(OnClickSharePostOpen), HANDLER(OnClickOpenPopupTag), HANDLER(OnClickVisitToOtherHome),
         HANDLER(OnCkickSquareJoin))
DESCRIBE(VtUILayoutTimelineAdminBannerSlot, VtUILayoutDrawItem, FIELD(AdminBannerImage))

namespace {

bool IsPublic(const Article& article) { return article.openLevel == Article::OPEN_LEVEL_PUBLIC; }

// The questions for a visit to the writer's home. Kinds of events without a question of their own
// get the general one.
Ref_MessageBox GetQuestion(Ref_GameFeed kind) {
    switch (kind) {
        case Ref_GameFeed::REQUEST:
            return Ref_MessageBox::Move_To_Friend_Request;
        case Ref_GameFeed::MARKET:
            return Ref_MessageBox::Move_To_Friend_Market;
        case Ref_GameFeed::FOOD:
            return Ref_MessageBox::Move_To_Friend_Eat;
        default:
            return Ref_MessageBox::Npc_Field_Visit_Ask;
    }
}

}  // namespace

// If the player has hidden or reported a post, other posts that share this post don't show it either.
SharedArticle VtUILayoutTimelineEventSlot::GetEvent() const {
    using enum ReadingHistory::PreferenceType;
    // Without data there is no article either, so this check also protects the use of GetArticle
    // below.
    if (!GetData()) return nullptr;
    const Text sharedId = GetSharedId(GetArticle()->gameFeed);
    // For a post that shares nothing, the event is the row's own post. Callers can thus treat both
    // cases alike, and compare the result with the row's article if they need to tell them apart.
    if (sharedId.empty()) return GetData()->mArticle;
    const SharedArticle source = VtTimelineMgr::Get()->FindArticle(sharedId);
    const bool isHidden = source && (source->preferenceType == REPORT || source->preferenceType == DISCARD);
    return isHidden ? nullptr : source;
}

// Covers three kinds of rows: a post with its own event, a post that shares another, and news with
// a picture. `event` is the post that the card and the buttons are about, while `article` is
// always the row's own post.
void VtUILayoutTimelineEventSlot::UpdateSlotInfo(const Article& article) {
    const bool isShare = !GetSharedId(article.gameFeed).empty();
    const SharedArticle event = GetEvent();
    // `feed` points into the event's article, which `event` keeps alive during this function. If
    // `feed` is set, `event` is too, and the lines below rely on that.
    const GameFeed* feed = event && event->gameFeed && HasCard(*event->gameFeed) ? event->gameFeed.Get() : nullptr;
    // Must run before the base class's UpdateSlotInfo at the end. It clears shownSourceWriter, and
    // the base function then calls UpdateCounts, which draws the shared post's writer.
    ShowSource(isShare ? event.get() : nullptr);
    // Stands in for the shared post if that post is gone or hidden.
    VtUtil::SetActive(ShareGameFeedNoneObj.Get(), isShare && !event);
    ShowCard(feed, feed ? *event : article);
    const bool isInvitation = feed && feed->type == int32_t(Ref_GameFeed::CHATCHANNEL);
    const bool isOthers = feed && !IsMe(event->authorId);
    VtUtil::SetActive(SquareBtnObj.Get(), isOthers && isInvitation);
    VtUtil::SetActive(VisitObj.Get(), isOthers && !isInvitation);
    // Both posts must be public. If a post for friends shares a public one, the button is hidden,
    // although the count can still appear, because the count depends only on the event's own
    // level.
    VtUtil::SetActive(ShareBtnObj.Get(), event && event->gameFeed && IsPublic(article) && IsPublic(*event));
    VtUtil::SetActive(ShareCountObj.Get(), event && event->gameFeed && event->openLevel != Article::OPEN_LEVEL_FRIEND);
    // The main window leaves out the hashtags; other windows show them.
    ShowTags(GetData()->mWindowType == eVtWindowType::TimeLine_main ? nullptr : feed);
    VtUILayoutTimelineArticleSlot::UpdateSlotInfo(article);
}

void VtUILayoutTimelineEventSlot::ShowCard(const GameFeed* feed, const Article& source) {
    if (!Card) return;
    VtUtil::SetActive(Card.Get(), true);  // an inactive card can't spawn a figure
    // The card shows thumbnails in lists and the full photo in the window with the comments.
    // Without an event, only the operators' news can fill the card, with its large picture and
    // only in that window.
    if (feed)
        Card->Show(*feed, IsMe(source.authorId), source.imageUrl, !IsWhole(), GetListRect(*this));
    else if (IsWhole() && !source.adminBodyImageUrl.empty())
        Card->ShowPhoto(source.adminBodyImageUrl);
    else
        Card->Clear();
    // Hides a card that has nothing to show, so that StackParts gives it no space.
    VtUtil::SetActive(Card.Get(), !Card->IsEmpty());
    // A photo that arrives later changes the card's height, and the row then has to stack its
    // parts again.
    Card->OnReAlign = {this, &VtUILayoutTimelineEventSlot::SlotItemReAlign};
}

void VtUILayoutTimelineEventSlot::UpdateCounts(const Article& article) {
    VtUILayoutTimelineArticleSlot::UpdateCounts(article);
    const SharedArticle event = GetEvent();
    VtUtil::SetLabelText(ShareCount.Get(), std::to_string(event ? event->shareCount : 0));
    // The comparison of addresses leaves out rows that share nothing, whose writer the base class
    // has already drawn. The shared post's writer has a signature of its own, so a new name of
    // either writer redraws only that one.
    if (event && event.get() != &article && IsNewlySigned(*event, shownSourceWriter)) ShowSourceWriter(*event);
}

void VtUILayoutTimelineEventSlot::ShowSource(const Article* source) {
    VtUtil::SetActive(ShareInfo.Get(), source != nullptr);
    VtUtil::SetActive(ShareText.Get(), source && !source->content.empty());
    // With an empty signature, the next UpdateCounts is sure to draw the shared post's writer,
    // even if the row has just shown another post by the same player.
    shownSourceWriter.clear();
    if (!source) return;
    ShowWriteTime(ShareTime.Get(), source->regTime);
    VtUtil::SetLabelText(ShareText.Get(), source->content);
}

void VtUILayoutTimelineEventSlot::ShowSourceWriter(const Article& source) {
    VtUtil::SetLabelText(ShareNickName.Get(), source.nickname);
    if (ShareProfile)
        ShareProfile->Show({.playerId = source.authorId,
                            .nickname = source.nickname,
                            .photo = source.profileUrl,
                            .level = source.level});
}

void VtUILayoutTimelineEventSlot::ShowTags(const GameFeed* feed) {
    const std::vector<std::string> tags = feed ? GetTags(*feed) : std::vector<std::string>();
    VtUtil::SetActive(HashTagObj.Get(), !tags.empty());
    // The labels may keep their old tags here, because HashTagObj is hidden.
    if (tags.empty()) return;
    // With 3 labels and 5 tags, the first 3 tags are shown and the button for the full list
    // appears. With 2 tags, the third label gets an empty text. The labels are aligned last, when
    // all of them have their final text.
    for (size_t i = 0; i < Tag.size(); ++i)
        if (Tag[i]) Tag[i]->Show(i < tags.size() ? Text(tags[i]) : Text(""));
    VtUtil::SetActive(BtnTag.Get(), tags.size() > Tag.size());
    if (TagAlign) TagAlign->ReAlign();
}

void VtUILayoutTimelineEventSlot::OnDespawnedDrawItem() {
    VtUILayoutTimelineArticleSlot::OnDespawnedDrawItem();
    // Gives back the figure and the photo while the row is out of use. The card may hold either of
    // them for a shared post as well.
    if (Card) Card->Clear();
    if (ShareProfile) ShareProfile->Clear();
}

void VtUILayoutTimelineEventSlot::OnClickShare() {
    // GetEvent returns the original post, so sharing a post that itself shares another passes on
    // the original and not the post in between. The window is requested only if there is something
    // to share.
    const SharedArticle event = GetEvent();
    if (VtUIWindowTimelineWrite* post = event ? VtUIMode::WindowTimelineWrite().Get() : nullptr)
        post->SetGameFeedWrite_Share(Ref_GameFeed::SHARE, *event);
}

void VtUILayoutTimelineEventSlot::OnClickShareUserView() {
    const SharedArticle event = GetEvent();
    // The count and the list belong to the event's post, which in a sharing post is the original
    // and not the row's own.
    if (!event || event->shareCount <= 0 || !IsLive()) return;
    if (VtUIWindowTimelineSympathyList* readers = VtUIMode::WindowTimelineSympathyList())
        readers->OpenShare(event->articleId);
}

void VtUILayoutTimelineEventSlot::OnClickSharePostOpen() {
    // A non-null event implies that the row has data, which OpenPost needs.
    if (const SharedArticle event = GetEvent()) OpenPost(event);
}

void VtUILayoutTimelineEventSlot::OnClickOpenPopupTag() {
    const SharedArticle event = GetEvent();
    // The popup receives all the tags, including those that already have a label in the row.
    if (VtUIWindowTimelinePopupHashTag* popup =
            event && event->gameFeed ? VtUIMode::WindowTimelinePopupHashTag().Get() : nullptr)
        popup->SetTagList(GetTags(*event->gameFeed));
}

void VtUILayoutTimelineEventSlot::OnClickVisitToOtherHome() {
    const SharedArticle event = GetEvent();
    // A visit needs an event by another player; the player's own home is left out, just as
    // VisitObj is hidden for it.
    if (!event || !event->gameFeed || !IsLive() || IsMe(event->authorId)) return;
    // The id is copied into the function, because the answer comes later, when the row may show
    // another post or the article may be gone.
    const auto visit = [writerId = event->authorId] { VtRequest::UserVisit(writerId, false); };
    VtString::MsgBox(GetQuestion(Ref_GameFeed(event->gameFeed->type)), OnOkYes(this, visit), event->nickname);
}

void VtUILayoutTimelineEventSlot::OnCkickSquareJoin() {
    if (const SharedArticle event = GetEvent(); event && event->gameFeed)
        ChannelInvitation::Accept(ReadNumber<int64_t>(event->gameFeed->value1).value_or(0), event->authorId);
}

eVtLayoutSpawnResult VtUILayoutTimelineAdminBannerSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    // Banners use the same data type as the article rows, so one list can hold both. Nothing here
    // sets a height, and the function returns None where the article rows return UpdateRect.
    if (const auto* data = GetDrawData<VtUILayoutTimelineArticleSlot::ArticleSlotData>())
        VtUtil::SetProfileImage(data->mArticle->imageUrl, AdminBannerImage.Get(), nullptr, false, true, {}, true);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutTimelineAdminBannerSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // Releases the picture when the banner leaves the list; the next spawn requests it again from
    // the article's address.
    if (AdminBannerImage) AdminBannerImage->ReleaseLoadedTexture();
}

void VtUILayoutTimelineAdminBannerSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    const auto* data = GetDrawData<VtUILayoutTimelineArticleSlot::ArticleSlotData>();
    if (!data) return;
    const Text& link = data->mArticle->linkUrl;
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    // The order of the tests matters. Web addresses go to the platform's browser page, and nothing
    // happens if there is no platform object. Any other text that isn't empty is taken as a link
    // within the game.
    if (VtUtil::IsWebAddress(link)) {
        if (platform) platform->ShowWebPage(link);
    } else if (!link.empty()) {
        VtDeepLinkUrl::VelmoraDeppLinkUrl(link);
    } else if (data->mWindowType == eVtWindowType::TimeLine_main) {
        // Without a link, the tap opens the banner's post, but only from the main window. It calls
        // the place's function directly and skips the test for a refusal that OpenPost makes for
        // players' posts.
        PlaceOf(data->mWindowType).open(data->mArticle);
    }
}
