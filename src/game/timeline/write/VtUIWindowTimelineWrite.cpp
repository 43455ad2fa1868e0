/*
 * Builds and sends a timeline post, which is either plain text or tied to a game event with a
 * card, a shared post or a photo. The SetGameFeedWrite functions first go through Prepare, which
 * resets the window and fills feed and CDTimelineWrite, and then call ShowWindow, whose show steps
 * read that data. A feed.type of Max marks a plain post throughout. A photo is made once the show
 * animation is over, and WriteGameFeedReq uploads it before the request goes out.
 */
#include "game/timeline/write/VtUIWindowTimelineWrite.h"

#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Utf16.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UIWidget.h"
#include "game/hud/CDLevelInfo.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/shop/sets/VtUIWindowShopSetPreview.h"
#include "game/social/profile/VtUIFace.h"
#include "game/timeline/feed/VtUIGameFeedCard.h"
#include "game/timeline/write/CDTimelineWrite.h"
#include "game/timeline/write/FeedTags.h"
#include "game/timeline/write/VtRequestTimelineWrite.h"
#include "generated/data/DBC_GameFeed.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_UIString.h"
#include "net/PacketWait.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowTimelineWrite, VtUIWindowArticleWrite, FIELD(InputGameFeedContent), FIELD(Toggleopenlevel),
         FIELD(Card), FIELD(ShareUserPhoto), FIELD(Frame))
HANDLERS(VtUIWindowTimelineWrite, HANDLER(OnClickPreview))

using enum Ref_GameFeed;

namespace {

std::string GetTitle(Ref_GameFeed kind) {
    switch (kind) {
        case REQUEST:
        case MARKET:
        case FOOD:
        case CHATCHANNEL:
            return VtString::Get(Ref_GameString::Btn_Timeline_Ad);
        case SHARE:
            return VtString::Get(Ref_UIString::Btn_Timeline_Share);
        default:
            return VtString::Get(Ref_GameString::Btn_Timeline_Post);
    }
}

// Shortens another player's text so that it fits into three lines. Cuts after a whole word if possible, and replaces
// line breaks by blanks.
std::string Quote(const Text& words) {
    constexpr int room = 150;  // measured in Latin letters; Korean and Japanese letters are twice as wide
    std::string_view rest = words;
    // `rest` moves only past characters that fit, so the cut falls between two characters. With 80
    // Korean letters the width reaches 150 after 75 of them, the next would make 152, and the last
    // 5 stay in `rest`.
    for (int width = 0; !rest.empty();) {
        std::string_view after = rest;
        width += TakeCharacter(after) < 0x1100 ? 1 : 2;
        if (width > room) break;
        rest = after;
    }
    std::string quote = words.substr(0, words.size() - rest.size());
    if (!rest.empty()) {
        const size_t end = quote.find_last_of(" \n");
        // A blank in the first half is ignored, because cutting there would lose more than half of
        // the quote. In a quote of 150 Latin letters, a last blank at 140 shortens it to 140, but
        // one at 60 leaves it at 150.
        if (end != std::string::npos && end > quote.size() / 2) quote.resize(end);
        quote += "…";
    }
    std::ranges::replace(quote, '\n', ' ');
    return quote;
}

bool HasPhoto(int32_t kind) { return kind == int32_t(FIELD_) || kind == int32_t(GUILD); }

}  // namespace

// Runs before a new post is filled in and again after hiding, so that no card, shared post or
// photo is carried over into the next post.
void VtUIWindowTimelineWrite::Init() {
    VtUIWindowArticleWrite::Init();
    feed = {};
    feed.type = int32_t(Max);
    shared = {};
    CapturePath.clear();
    if (Card) Card->Clear();
    if (ShareUserPhoto) ShareUserPhoto->Clear();
    photo.Clear();
}

void VtUIWindowTimelineWrite::SetGameFeedWrite(Ref_GameFeed kind, Text value1, Text value2, int32_t count) {
    Prepare(kind, std::move(value1), std::move(value2), count);
    ShowWindow();
}

void VtUIWindowTimelineWrite::Prepare(Ref_GameFeed kind, Text value1, Text value2, int32_t count) {
    // Has to come first, because it would wipe the values set below.
    Init();
    feed.type = int32_t(kind);
    feed.value1 = std::move(value1);
    feed.value2 = std::move(value2);
    // The tags are worked out from feed, so its type and values must be in place by now.
    feed.tags = GetArticleTags(feed, count);
    const Row<DBC_GameFeed> row = DBC_GameFeed::GetData(feed.type, false);
    CDTimelineWrite& shown = *CDTimelineWrite::Get();
    shown.SetGameFeed(kind);
    shown.SetIsGameFeed(true);
    shown.SetIsGameFeedShare(kind == SHARE);
    shown.SetIsWrite(kind == SHARE);
    shown.SetTitle(GetTitle(kind));
    // Only a price in hearts is shown. A kind without a table row, or with another type of price,
    // shows 0.
    shown.SetPrice(row && row->SharePriceType == Ref_PriceType::HEART ? row->SharePriceValue : 0);
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Field(Ref_GameFeed kind, const std::string& filePath) {
    Prepare(kind, {}, {});
    // Set after Prepare, whose Init clears the path, and before ShowWindow, because the path
    // decides whether MakePhoto starts.
    CapturePath = filePath;
    ShowWindow();
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Share(Ref_GameFeed kind, const Article& article) {
    // The original's id becomes value1 and so part of GetPurpose, which keeps an unsent text for
    // one shared post away from another.
    Prepare(kind, article.articleId, {});
    shared = article;
    CDTimelineWrite& shown = *CDTimelineWrite::Get();
    shown.SetShareText(Quote(article.content));
    shown.SetShareNickName(article.nickname);
    shown.SetShareTime(VtUtil::GetTimeToString(VtUtil::UnixTimeStampToDateTime(article.regTime)));
    shown.SetIsFieldImage(!article.imageUrl.empty());
    ShowWindow();
}

void VtUIWindowTimelineWrite::OnShowBefore() {
    VtUIWindowArticleWrite::OnShowBefore();
    // Each opening starts with a public post, whatever was chosen last time.
    VtUtil::SetToggle(Toggleopenlevel.Get(), false);
    ShowCard();
}

// Shows the post's card. If the post shares another post, shows the other post's card instead.
void VtUIWindowTimelineWrite::ShowCard() {
    const bool isShared = feed.type == int32_t(SHARE);
    if (ShareUserPhoto && isShared)
        ShareUserPhoto->Show({.playerId = shared.authorId,
                              .nickname = shared.nickname,
                              .photo = shared.profileUrl,
                              .level = shared.level});
    // Stays null for a plain post, and also for a shared post that has no event of its own. The
    // card is hidden in both cases.
    const GameFeed* event = isShared ? shared.gameFeed.Get() : feed.type == int32_t(Max) ? nullptr : &feed;
    VtUtil::SetActive(Card.Get(), event != nullptr);
    if (Card && event) Card->Show(*event, !isShared, shared.imageUrl);
    // Comes last, because the frame's height depends on whether the card is active and how high it
    // is.
    FitFrame();
}

void VtUIWindowTimelineWrite::FitFrame() {
    constexpr int plainHeight = 700, aroundCard = 554, author = 76, quote = 88, top = 116;
    const UIWidget* card = Card ? Card->Get<UIWidget>() : nullptr;
    if (!Frame || !card) return;
    const bool isShared = feed.type == int32_t(SHARE);
    const bool hasCard = Card->GetNode().IsActive();
    // Space above the card is needed only for a shared post: 76 for its author, and 88 more if it
    // has text. With text and a card 200 high, `above` is 164, the frame is 164 + 554 + 200 = 918
    // high, and the card's y is 459 - 116 - 164 = 179.
    const int above = !isShared ? 0 : shared.content.empty() ? author : author + quote;
    const int height = above + aroundCard + (hasCard ? card->GetHeight() : 0);
    Frame->SetHeight(feed.type == int32_t(Max) ? plainHeight : height);
    Card->GetNode().SetLocalPosition({0, height / 2 - top - above, 0});
    VtUtil::InvalidateUI(Frame->GetNode(), true);
}

// Starts MakePhoto only now, because the show animation would have stopped a routine that was started earlier.
void VtUIWindowTimelineWrite::OnShowActionFinish() {
    VtUIWindowArticleWrite::OnShowActionFinish();
    if (!CapturePath.empty()) Start(MakePhoto());
}

Routine VtUIWindowTimelineWrite::MakePhoto() {
    co_await photo.Make(CapturePath);
    // If Make left no cropped texture, the flag becomes false and the card stays without the
    // picture.
    CDTimelineWrite::Get()->SetIsFieldImage(bool(photo.FieldCropTexture2d()));
    if (Card && photo.FieldCropTexture2d()) Card->ShowPicture(photo.FieldCropTexture2d());
    // ShowCard fitted the frame before the picture was there, so the card may have another height
    // now.
    FitFrame();
    EventExecuteUpdateInfo();
}

void VtUIWindowTimelineWrite::OnClickPreview() {
    VtUIWindowShopSetPreview* preview = VtUIMode::WindowTimelineCapturePreview();
    if (!preview) return;
    // The picture of a shared post is passed by its address, the player's own photo as a texture.
    // If there is neither, the preview is given nothing.
    if (!shared.imageUrl.empty())
        preview->SetFieldImage(shared.imageUrl);
    else if (photo.FieldCaptureTexture2d())
        preview->SetFieldImage(photo.FieldCaptureTexture2d());
}

UIInput* VtUIWindowTimelineWrite::GetInput() const {
    // The draft opens on the field returned here, so the flag must be right before the window is
    // shown. Prepare sees to that for event posts.
    return CDTimelineWrite::Get()->IsGameFeed() ? InputGameFeedContent.Get() : InputContent.Get();
}

std::string VtUIWindowTimelineWrite::GetPurpose() const {
    // Type 3 with value1 "12" gives "3 12", so unsent text comes back only for the same kind and
    // the same subject.
    return feed.type == int32_t(Max) ? "article" : std::to_string(feed.type) + " " + feed.value1;
}

bool VtUIWindowTimelineWrite::CanBeWordless() const { return CDTimelineWrite::Get()->IsGameFeed(); }

void VtUIWindowTimelineWrite::CountAttempt() const {
    const auto kind = Ref_GameFeed(feed.type);
    if (kind == Max) return VtUIWindowArticleWrite::CountAttempt();
    // Kinds outside this run are not logged at all.
    if (kind < LEVELUP || kind > BOX) return;
    // The log entry is found by its distance from LEVELUP, so eSummaryLog must keep its entries in
    // the order of Ref_GameFeed. The kind two places after LEVELUP gets the entry two places after
    // gameFeed_LEVELUP.
    VtPlatformMgr::Write_SummaryLog(
        eSummaryLog(int32_t(eSummaryLog::gameFeed_LEVELUP) + int32_t(kind) - int32_t(LEVELUP)));
    // A share that gets this far is logged a second time, together with the id of the original's
    // author.
    if (kind == SHARE) VtPlatformMgr::Write_SummaryLog(eSummaryLog::timeline_share, shared.authorId);
    if (kind == CHATCHANNEL) VtPlatformMgr::Write_SummaryLog(eSummaryLog::timeline_inviteToSquare);
}

void VtUIWindowTimelineWrite::Write(const std::string& words) {
    const CDUser* me = CDUser::Mine();
    // The base class has already cleared bWriteEnable, so the failure must be reported for the
    // player to be able to send again.
    if (!me) return OnWritten(false);
    WriteGameFeedArticle post;
    post.authorId = me->Profile->UserID();
    post.nickname = me->Profile->NickName();
    post.level = me->LevelInfo->UserLevel();
    post.content = words;
    const bool isForFriends = Toggleopenlevel && Toggleopenlevel->GetValue();
    post.openLevel = isForFriends ? Article::OPEN_LEVEL_FRIEND : Article::OPEN_LEVEL_PUBLIC;
    if (CDTimelineWrite::Get()->IsGameFeed()) {
        post.type = feed.type;
        post.tag = feed.tags;
        post.value1 = feed.value1;
        post.value2 = feed.value2;
        // The routine takes its own copy of the post, because this function returns while the
        // photo may still be uploading.
        Start(WriteGameFeedReq(post));
        return;
    }
    WriteUserArticleReq req;
    req.nickname = post.nickname;
    req.level = post.level;
    req.content = post.content;
    req.openLevel = post.openLevel;
    req.lang = "ko";
    VtTask::Request(VtRequest::_Timeline_WriteUserArticle(req));
}

// If the post has a photo, uploads the photo. Then sends the post.
Routine VtUIWindowTimelineWrite::WriteGameFeedReq(WriteGameFeedArticle post) {
    // Being a local of the routine, it lasts through the upload and ends on both ways out.
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive() && HasPhoto(post.type)) {
        co_await photo.Upload();
        // Without the upload the post would name files that the server does not have. So nothing
        // is sent, and OnWritten(false) keeps the text and allows another try.
        if (!photo.IsUploaded()) {
            VtString::MsgBox(Ref_MessageBox::Timeline_Write_Failed);
            OnWritten(false);
            co_return;
        }
        post.imageUrl = photo.SaveFileName();
        post.thumbnailUrl = photo.SaveThumbnailFileName();
    }
    VtTask::StartRoutine(VtRequest::_Timeline_WriteGameFeedArticle(post));
}
