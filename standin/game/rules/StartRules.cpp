// What the game asks for on its way to the home: pictures to look at, news, events.
#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "standin/game/Rules.h"
#include "standin/game/StandInGameServer.h"

namespace {

GetLoadingImageRes GetLoadingImages(Visit& visit, const GetLoadingImageReq&) {
    GetLoadingImageRes res;
    res.loadingImages = List<LoadingImage>::Empty();
    LoadingImage evening;
    evening.id = 1;
    evening.imageUrl = "loading_evening.png";
    evening.isApp = evening.isResource = evening.isShow = true;
    if (visit.server.images.Has(evening.imageUrl)) res.loadingImages.push_back(evening);
    res.loadingArticles = List<LoadingArticle>::Empty();
    res.bannedWordUrl = StandInImageServer::BannedWordsFile();
    return res;
}

GetSimpleNoticeRes GetSimpleNotice(Visit& visit, const GetSimpleNoticeReq&) {
    GetSimpleNoticeRes res;
    if (!visit.server.notice.empty()) res.immediatelyNotice = SimpleNotice{.seq = 1, .content = visit.server.notice};
    return res;
}

// Answers that no event is running.
CheckOrrinFeedPromotionRes CheckOrrinFeedPromotion(Visit&, const CheckOrrinFeedPromotionReq& req) {
    Require(TypeOf<CheckOrrinFeedPromotionReq::Type>().ValueOf(req.type).has_value());
    return {};
}

const Rules rules{GetLoadingImages, GetSimpleNotice, CheckOrrinFeedPromotion};

}  // namespace
