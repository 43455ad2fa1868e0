/*
 * Sends the player's posts and brings the answers back to the windows. Each routine holds a
 * PacketWait while it sends a request and awaits the result. For an accepted post, a handler
 * wrapped in OnSuccess updates the game's data and windows; after a failure, the writing window is
 * told through OnWritten(false). Windows are looked up with IfShown when the answer is there, not
 * before sending, because they may have closed in the meantime. A post about an event also
 * withdraws the offer to share that event and takes the price from the player's profile.
 */
#include "game/timeline/write/VtRequestTimelineWrite.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/craft/CDCraftingResult.h"
#include "game/craft/upgrade/VtUIWindowItemUpgradeResult.h"
#include "game/dress/dye/CDDye.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/zones/CDUIZoneOpen.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/player/CDProfile.h"
#include "game/quest/achievements/CDAchieveResult.h"
#include "game/quest/board/VtRequestBoard.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/lucky/CDLuckyBoxResult.h"
#include "game/shop/VtUtilPrice.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "game/timeline/feed/VtUIWindowTimelineMain.h"
#include "game/timeline/write/VtUIWindowGuildTimeLineWrite.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "game/tutorial/VtUIWindowTutorialReward.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/guild.h"
#include "generated/net/localaccount.h"
#include "generated/net/timeline.h"
#include "ui/window/VtUIMode.h"

namespace {

// Shows the new post in its list, and closes the window in which it was written.
void ShowPost(VtUIWindowArticleWrite* window, VtUIWindowArticleList* list, const SharedArticle& article) {
    // Window and list are optional, each on its own: if the player has closed both, the message
    // still confirms the post.
    if (window) window->OnWritten(true);
    if (list && article) list->AddArticle(article);
    VtString::MsgBox(Ref_MessageBox::Timeline_Write_Success);
}

// Hands the article to VtTimelineMgr and returns the shared object for the list. If the answer has
// no article, the result is null and ShowPost leaves the list alone.
SharedArticle Keep(const Box<Article>& article) {
    return article ? VtTimelineMgr::Get()->SetByArticle(*article) : nullptr;
}

void OnRes_WriteUserArticle_Nimbo(CDUser&, const WriteUserArticleRes& res) {
    ShowPost(VtUIMode::WindowTimelineWrite().IfShown(), VtUIMode::WindowTimelineMain().IfShown(), Keep(res.article));
}

// Hides the share button in the window that announced an event, such as a new level. Called after the player has shared
// the event.
void WithdrawOffer(Ref_GameFeed kind) {
    using enum Ref_GameFeed;
    // Most kinds here keep the button's state in a context that can be set whether or not a window
    // is open. BOX has to ask the tutorial's reward window itself, and so does nothing unless that
    // is shown. Kinds without a case, such as SHARE, have no button to hide.
    switch (kind) {
        case LEVELUP:
            return CDLevelUpResult::Get()->SetIsBtnShare(false);
        case ZONEOPEN:
            return CDUIZoneOpen::Get()->SetIsBtnShare(false);
        case UPGRADE:
            return CDItemUpgradeResult::Get()->SetIsBtnShare(false);
        case CRAFT:
            return CDCraftingResult::Get()->SetIsBtnShare(false);
        case DYE:
            return CDDye::Get()->SetIsBtnShare(false);
        case ACHIEVEMENT:
            return CDAchieveResult::Get()->SetIsBtnShare(false);
        case LUCKYBOX:
            return CDLuckyBoxResult::Get()->SetIsBtnShare(false);
        case BOX:
            if (VtUIWindowTutorialReward* reward = VtUIMode::WindowTutorialReward().IfShown())
                reward->HideShareButton();
            return;
        default:
            return;
    }
}

// Uses the currency and price from the server's answer, not those that the window displayed. A
// price of 0 means there is nothing to deduct. With a price of 30, an AVATAR post takes 30 from
// each of the two profiles, any other kind only from the player's own.
void Pay(CDUser& me, const WriteGameFeedArticleRes& res, Ref_GameFeed kind) {
    if (res.sharePriceValue == 0) return;
    const Ref_PriceType currency = Ref_PriceType(res.sharePriceType);
    me.Profile->PaymentPrice(currency, res.sharePriceValue, false);
    // The dress room shows the money from its own copy of the profile, so the price is deducted there, too.
    if (kind == Ref_GameFeed::AVATAR)
        CDEditMode::Get()->EditProfile->PaymentPrice(currency, res.sharePriceValue, false);
}

// `post` is the copy that _Timeline_WriteGameFeedArticle bound to this handler. The kind and
// value1 are taken from it rather than from the answer. What value1 means depends on the kind: for
// SHARE it is the id of the post that was passed on, for REQUEST it names the request whose share
// time is set.
void OnRes_WriteGameFeedArticle_Nimbo(CDUser& me, const WriteGameFeedArticleRes& res, WriteGameFeedArticle post) {
    const Ref_GameFeed kind = Ref_GameFeed(post.type);
    WithdrawOffer(kind);
    if (kind == Ref_GameFeed::REQUEST) {
        TallyPlayManager::Instance().TPStashPet_ShareTimelineRequest(Ref_PriceType(res.sharePriceType),
                                                                     res.sharePriceValue, post.value1);
        VtTask::Request(VtRequest::_SetShareTimeUserPlayerRequest(post.value1));
    }
    VtUIWindowTimelineMain* timeline = VtUIMode::WindowTimelineMain().IfShown();
    if (timeline && kind == Ref_GameFeed::SHARE) timeline->AddShareTargetArticle(post.value1);
    Pay(me, res, kind);
    ShowPost(VtUIMode::WindowTimelineWrite().IfShown(), timeline, Keep(res.article));
    VtTrackingMgr::ShareBoast();
}

// Handles the answer used when the server isn't live. No article is taken from it, so there is
// nothing for ShowPost to add to a list, and the kind comes from the answer itself.
void Res_Timeline_WriteArticle_Client(CDUser&, const RES_TIMELINE_WRITE_ARTICLE& res) {
    if (VtUIWindowTimelineWrite* window = VtUIMode::WindowTimelineWrite().IfShown()) window->OnWritten(true);
    WithdrawOffer(Ref_GameFeed(res.GameFeedType));
}

void OnRes_GuildWriteUserArticle_Nimbo(CDUser&, const WriteGuildBoardRes& res) {
    VtUIWindowArticleList* board = guildBoardPlace.getList();
    // Entries of the guild's board have a type of their own and are converted directly, without
    // passing through Keep and VtTimelineMgr.
    ShowPost(VtUIMode::WindowGuildTimeLineWrite().IfShown(), board,
             res.guildBoard ? ToArticle(*res.guildBoard) : nullptr);
}

// Called when sending has failed. The window keeps the text, so that the player can try again.
void AllowAnotherTry(VtUIWindowArticleWrite* window) {
    if (window) window->OnWritten(false);
}

// Closes the window, because the post that the player wants to share has been deleted by its writer.
void GiveUpPassingOn(const Text& articleId) {
    // Closes the window instead of calling OnWritten(false), since another try with the same post
    // would be pointless. The timeline also drops the article, so that it can't be chosen there
    // again.
    if (VtUIWindowTimelineWrite* window = VtUIMode::WindowTimelineWrite().IfShown()) window->CloseWindow();
    timelinePlace.ForgetArticle(articleId);
}

}  // namespace

Routine VtRequest::_Timeline_WriteUserArticle(WriteUserArticleReq req) {
    const PacketWait wait(eVtLock::CheckOnce);
    // The window has to hear of the failure here as well, although nothing was sent; otherwise it
    // would go on waiting for a result.
    if (!RequireServer()) co_return AllowAnotherTry(VtUIMode::WindowTimelineWrite().IfShown());
    const auto request = VtNetwork::RequestNimbo(req, OnSuccess(OnRes_WriteUserArticle_Nimbo));
    co_await request;
    if (!request.IsSuccess()) AllowAnotherTry(VtUIMode::WindowTimelineWrite().IfShown());
}

Routine VtRequest::_Guild_Timeline_WriteUserArticle(WriteGuildBoardReq req) {
    const PacketWait wait(eVtLock::CheckOnce);
    const auto request = VtNetwork::RequestNimbo(req, OnSuccess(OnRes_GuildWriteUserArticle_Nimbo));
    co_await request;
    // Speaks to the guild's writing window, which is a different one from the timeline's.
    if (!request.IsSuccess()) AllowAnotherTry(VtUIMode::WindowGuildTimeLineWrite().IfShown());
}

Routine VtRequest::_Timeline_WriteGameFeedArticle(WriteGameFeedArticle post) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) {
        REQ_TIMELINE_WRITE_ARTICLE req;
        req.GFWriteArticle = post;
        co_await VtNetwork::Request(req, OnSuccess(Res_Timeline_WriteArticle_Client));
        // Runs whatever the result was. After a success, OnWritten(true) has already closed the
        // window, so IfShown finds none and this does nothing.
        AllowAnotherTry(VtUIMode::WindowTimelineWrite().IfShown());
        co_return;
    }
    WriteGameFeedArticleReq req;
    req.nickname = post.nickname;
    req.level = post.level;
    req.content = post.content;
    req.openLevel = post.openLevel;
    req.lang = "ko";
    req.imageUrl = post.imageUrl;
    req.thumbnailUrl = post.thumbnailUrl;
    req.gameFeedType = post.type;
    req.gameFeedTags = post.tag;
    req.gameFeedValue1 = post.value1;
    req.gameFeedValue2 = post.value2;
    const bool isShare = post.type == int32_t(Ref_GameFeed::SHARE);
    // Deals with two refusals itself and leaves every other result to the OnSuccess handler. The
    // lambda keeps copies of what it needs, including the post. TellIfGone is only reached for a
    // share, because the test of isShare comes first.
    const auto answer = [=, handler = OnSuccess(OnRes_WriteGameFeedArticle_Nimbo, post)](Ref_CmdResult cmdResult,
                                                                                         WriteGameFeedArticleRes& res) {
        if (isShare && TellIfGone(cmdResult)) {
            GiveUpPassingOn(post.value1);
            return eCommonResponse::PassThrough;
        }
        // Too few hearts get a message box of their own, which is why the code after the wait
        // leaves this result out of the general failure message.
        if (cmdResult != Ref_CmdResult::NOT_ENOUGH_PRICE) return handler.call(cmdResult, &res, nullptr);
        VtUtil::ShowNotEnoughValueMsgBox(Ref_PriceType::HEART);
        return eCommonResponse::PassThrough;
    };
    const auto request = VtNetwork::RequestNimbo(req, answer);
    co_await request;
    VtUIWindowTimelineWrite* window = VtUIMode::WindowTimelineWrite().IfShown();
    // A share whose source is gone also ends here: GiveUpPassingOn has closed the window, so no
    // second message follows. For the other failures the window is still open, and
    // OnWritten(false) lets the player try again.
    if (request.IsSuccess() || !window) co_return;
    if (request.GetResult() != Ref_CmdResult::NOT_ENOUGH_PRICE) VtString::MsgBox(Ref_MessageBox::Timeline_Write_Failed);
    window->OnWritten(false);
}
