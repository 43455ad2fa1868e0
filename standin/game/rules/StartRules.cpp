// Handles the requests for the loading screen's pictures, for the server's notice, and for rewards for sharing.
#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "standin/game/Rules.h"
#include "standin/game/StandInGameServer.h"

namespace {

// Answers three small requests from what the server has at hand, its images and its notice text,
// and changes no player's data.
GetLoadingImageRes GetLoadingImages(RequestContext& context, const GetLoadingImageReq&) {
    GetLoadingImageRes res;
    res.loadingImages = List<LoadingImage>::Empty();
    LoadingImage evening;
    evening.id = 1;
    evening.imageUrl = "loading_evening.png";
    evening.isApp = evening.isResource = evening.isShow = true;
    // The picture is offered only if the server has its file. Otherwise the list stays empty.
    if (context.server.images.Has(evening.imageUrl)) res.loadingImages.push_back(evening);
    res.loadingArticles = List<LoadingArticle>::Empty();
    res.bannedWordUrl = StandInImageServer::BannedWordsFile();
    return res;
}

GetSimpleNoticeRes GetSimpleNotice(RequestContext& context, const GetSimpleNoticeReq&) {
    GetSimpleNoticeRes res;
    // Without a notice text, the field stays unset. The number is 1 whatever the text says.
    if (!context.server.notice.empty())
        res.immediatelyNotice = SimpleNotice{.seq = 1, .content = context.server.notice};
    return res;
}

// Always replies that no event is running.
CheckOrrinFeedPromotionRes CheckOrrinFeedPromotion(RequestContext&, const CheckOrrinFeedPromotionReq& req) {
    // A type outside the enum is refused, although the reply is the same for all valid types.
    Require(TypeOf<CheckOrrinFeedPromotionReq::Type>().ValueOf(req.type).has_value());
    return {};
}

const Rules rules{GetLoadingImages, GetSimpleNotice, CheckOrrinFeedPromotion};

}  // namespace
