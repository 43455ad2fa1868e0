/*
 * Shares a picture through the messenger and deals with the rewards for sharing.
 * PostFeed_RoomShareProcess encodes the picture, uploads it, passes the resulting address on to
 * PostFeedProcess and tells the player how it went. The rewards run separately: one request claims
 * the reward for a kind of sharing, and another asks which rewards there are today and which the
 * player already has. Their handlers pass the results on to the share window, CDLevelUpResult and
 * CDPopupProfile, and leave these untouched if the request failed.
 */
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/gfx/Texture.h"
#include "engine/scene/Clock.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/platform/PlatformAnswer.h"
#include "game/platform/social/VtUIWindowOrrinShare.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/social/profile/CDPopupProfile.h"
#include "generated/enums/eOrrinShareType.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/reward.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr int PhotoQuality = 75;
constexpr double LongestUpload = 20;  // seconds until an unanswered upload counts as failed

// The server's names for the kinds of sharing that earn a reward.
Text GetPromotionName(eOrrinShareType kind) {
    using Type = CheckOrrinFeedPromotionReq::Type;
    // The text sent is the enumerator's own name, so Type::orrinBadge gives "orrinBadge". Renaming
    // an enumerator therefore changes what the server receives.
    const auto nameOf = [](Type type) { return std::string(TypeOf<Type>().NameOf(int64_t(type))); };
    switch (kind) {
        case eOrrinShareType::Title_Badge:
            return nameOf(Type::orrinBadge);
        case eOrrinShareType::LevelUp_Feed:
            return nameOf(Type::orrinFeed);
        case eOrrinShareType::Room_Feed:
            return nameOf(Type::orrinShare);
        // Other kinds give an empty text, and _CheckOrrinSharePromotionReward sends its request
        // with that.
        default:
            return {};
    }
}

}  // namespace

// The platform doesn't support badges and posts, so PostBadge and PostFeed send nothing.

void VtPlatformMgr::PostBadge(const std::string&, const std::string&, const std::string&) { Start(PostBadgeProcess()); }

Routine VtPlatformMgr::PostBadgeProcess() { co_await NextFrame(); }

void VtPlatformMgr::PostFeed(const std::string& feedId, const std::string& title, const std::string& description,
                             const std::string& imageUrl, eOrrinShareType kind) {
    Start(PostFeedProcess(feedId, title, description, imageUrl, kind));
}

// Waits a frame, so that PostFeed can start it and PostFeed_RoomShareProcess can await it like any
// other routine.
Routine VtPlatformMgr::PostFeedProcess(std::string, std::string, std::string, std::string, eOrrinShareType) {
    co_await NextFrame();
}

void VtPlatformMgr::PostFeed_RoomShare(Texture* texture) { Start(PostFeed_RoomShareProcess(texture)); }

Routine VtPlatformMgr::PostFeed_RoomShareProcess(Ref<Texture> texture) {
    // Optional, so that it can be ended by hand before the message box appears. If the routine is
    // stopped earlier, its destructor ends it.
    std::optional<VtUIPlatformWait> wait(eVtLock::OnShareOrrinFeedProcess);
    const std::string photo = texture ? texture->EncodeJpeg(PhotoQuality) : "";
    PlatformAnswer<std::string> answer;
    // A missing texture or an empty encoding is answered here as a failure. The loop below then
    // ends at once, and the player gets the same box as after a failed upload.
    if (photo.empty())
        answer(PzResultCode::InvalidParameter);
    else
        Services::Get().messenger->UploadGameImage(photo, answer);
    // A clock reading of 100 gives an end of 120; the loop stops at the answer or at that time,
    // whichever comes first.
    const double end = Clock::RealTime() + LongestUpload;
    while (!answer && Clock::RealTime() < end) co_await NextFrame();
    // The answer is tested first, because after a timeout it holds no result to read.
    const bool isShared = answer && answer->isSuccess;
    if (isShared) {
        RoomShare_feedTitle = VtString::Get(Ref_GameString::Txt_Orrin_Profile_Capture_Feed_Share, CDUser::MyNickName());
        RoomShare_feedDsc = VtString::Get(Ref_GameString::Txt_Orrin_Profile_Capture_Feed_Share_Sub);
        co_await PostFeedProcess(RoomShare_feedId, RoomShare_feedTitle, RoomShare_feedDsc, answer.Value(),
                                 eOrrinShareType::Room_Feed);
    }
    // Ended before the window closes and the box opens, so that the wait doesn't lie over them.
    wait.reset();
    // After a failure the window stays open, so the player can share again from there.
    if (isShared) VtUIWindow::CloseWindow(VtUIMode::WindowOrrinShare().IfShown());
    VtString::MsgBox(isShared ? Ref_MessageBox::Orrin_Profile_Capture_Feed_Share_Success
                              : Ref_MessageBox::Orrin_Profile_Share_Failed);
    co_await NextFrame();
}

void VtPlatformMgr::CheckOrrinSharePromotionReward(eOrrinShareType kind) {
    VtTask::Request(_CheckOrrinSharePromotionReward(kind));
}

Routine VtPlatformMgr::_CheckOrrinSharePromotionReward(eOrrinShareType kind) {
    PacketWait wait(eVtLock::_CheckOrrinSharePromotionReward);
    if (!IsLive()) co_return;
    CheckOrrinFeedPromotionReq req;
    req.type = GetPromotionName(kind);
    co_await VtNetwork::RequestNimbo(req, {this, &VtPlatformMgr::OnRes_CheckOrrinSharePromotionReward});
}

eCommonResponse VtPlatformMgr::OnRes_CheckOrrinSharePromotionReward(Ref_CmdResult cmdResult,
                                                                    CheckOrrinFeedPromotionRes& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    // The reward is passed on just as it came; without a share window it is dropped.
    if (VtUIWindowOrrinShare* window = VtUIMode::WindowOrrinShare()) window->ResponseOrrinShareReward(data.reward);
    return eCommonResponse::PassThrough;
}

// Fetches today's rewards for sharing. When the game isn't live the request is left out, and the
// routine only waits a frame.
Routine VtPlatformMgr::GetTodayOrrinSharePromotions() {
    {
        PacketWait wait(eVtLock::_TodayOrrinSharePromotion);
        if (IsLive()) {
            GetTodayInGamePromotionsReq req;
            // Asks for every type the enumeration has, so a new one is requested without a change
            // here. The handler still uses only the three it names.
            for (const EnumValue& value : TypeOf<GetTodayInGamePromotionsReq::Type>().values)
                req.types.push_back(Text(value.name));
            co_await VtNetwork::RequestNimbo(req, {this, &VtPlatformMgr::OnRes_GetTodayOrrinSharePromotions});
        }
    }
    co_await NextFrame();
}

eCommonResponse VtPlatformMgr::OnRes_GetTodayOrrinSharePromotions(Ref_CmdResult cmdResult,
                                                                  GetTodayInGamePromotionsRes& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    for (const PromotionMaster& master : data.promotionMasters) {
        // Only the first reward of a promotion is used, and a promotion without rewards is
        // skipped.
        const PromotionReward* reward = master.promotionRewards.At(0);
        if (!reward) continue;
        using Type = PromotionMaster::PromotionType;
        // The reward for level-up posts goes to the level-up result; those for badges and room
        // pictures go to the profile popup, each with its own setter.
        if (master.promotionType == Type::orrinFeed)
            CDLevelUpResult::Get()->SetOrrinShareRewardInfo(reward->rewardItemId, reward->rewardAmount);
        if (master.promotionType == Type::orrinBadge)
            CDPopupProfile::Get()->SetOrrinShareRewardInfo(reward->rewardItemId, reward->rewardAmount);
        if (master.promotionType == Type::orrinShare)
            CDPopupProfile::Get()->SetOrrinRoomShareRewardInfo(reward->rewardItemId, reward->rewardAmount);
    }
    // Histories hold the type as text, so the names passed in must match the enumerators' spelling
    // exactly.
    const auto isReceived = [&](const char* name) {
        return std::ranges::any_of(data.userPromotionHistories,
                                   [&](const UserPromotionHistory& history) { return history.promotionType == name; });
    };
    // Both marks are written on every successful response, so one that was true goes back to false
    // when no history names its type any more.
    CDPopupProfile::Get()->SetIsGetDailyBadgeShareReward(isReceived("orrinBadge"));
    CDPopupProfile::Get()->IsGetDailyRoomShareReward = isReceived("orrinShare");
    return eCommonResponse::PassThrough;
}
