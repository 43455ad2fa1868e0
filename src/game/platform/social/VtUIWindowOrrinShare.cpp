/*
 * Sends the post for the current kind of share through VtPlatformMgr, and later shows the matching
 * reward message. m_CurrentShareType, which SetOrrinShare sets, steers both OnButton_Share and
 * ResponseOrrinShareReward. A room photo has to arrive through ShowRoomSharePostFeed before the
 * player presses the share button, because the button takes the texture from `thread`.
 * RewardResult closes the window after the player's answer, and OnHideAfter drops the photo and
 * the reward.
 */
#include "game/platform/social/VtUIWindowOrrinShare.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Picture.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/pictures/VtCaptureManager.h"
#include "game/platform/social/CDOrrinShare.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/platform/VtResizeTextureThread.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/social/profile/CDPopupProfile.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/enums/eOrrinShareType.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"

DESCRIBE(VtUIWindowOrrinShare, VtUIWindow, FIELD(m_RoomShareUITexture))
HANDLERS(VtUIWindowOrrinShare, HANDLER(OnButton_Share), HANDLER(OnButton_CloseWindow))

namespace {

constexpr const char* BadgeId = "100";
constexpr const char* LevelUpFeedId = "200";

// The picture comes from the level's table row. A level without a row is still posted, with the
// image from the platform options.
void ShareLevel(VtPlatformMgr& platform) {
    const int32_t level = MyLevel();
    const Row<DBC_LevelTable> row = DBC_LevelTable::GetData(level, false);
    platform.PostFeed(
        LevelUpFeedId, VtString::Get(Ref_GameString::Txt_Orrin_Profile_Levelup_Feed_Share, CDUser::MyNickName(), level),
        VtString::Get(Ref_GameString::Txt_Orrin_Profile_Levelup_Feed_Share_Sub),
        row ? std::string(row->OrrinLvupFeed) : VtPlatformMgr::Option().OrrinFeedImgUrl, eOrrinShareType::LevelUp_Feed);
}

}  // namespace

void VtUIWindowOrrinShare::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // Resetting the pointer only gives up this window's share of the photo. Release comes first,
    // so that the photo is given up even if someone else still holds the object.
    if (thread) thread->Release();
    thread.reset();
    reward = {};
}

void VtUIWindowOrrinShare::SetOrrinShare(eOrrinShareType kind) {
    m_CurrentShareType = kind;
    // CDOrrinShare gets the kind before it becomes the window's context. Otherwise, the window
    // could open with the data of the previous kind.
    CDOrrinShare::Get()->SetOrrinShare(kind);
    SetContext(CDOrrinShare::Get());
    ShowWindow();
    EventExecuteUpdateInfo();
}

void VtUIWindowOrrinShare::ShowRoomSharePostFeed(std::shared_ptr<VtResizeTextureThread> photo) {
    // The same photo may be passed twice. Releasing it then would destroy the texture that is
    // about to be shown.
    if (thread && thread != photo) thread->Release();
    thread = std::move(photo);
    if (m_RoomShareUITexture && thread && thread->resizedTexture())
        m_RoomShareUITexture->SetTexture(thread->resizedTexture());
}

void VtUIWindowOrrinShare::OnButton_Share() {
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (!platform || !platform->IsIdpOrrin2()) return;
    switch (m_CurrentShareType) {
        case eOrrinShareType::Room_Feed:
            // The photo is missing if none was handed over or if it has no resized texture. The
            // player then gets a message, and the window stays open for another try.
            if (thread && thread->resizedTexture())
                platform->PostFeed_RoomShare(thread->resizedTexture());
            else
                VtString::MsgBox(Ref_MessageBox::Orrin_Profile_Share_Failed);
            break;
        case eOrrinShareType::LevelUp_Feed:
            ShareLevel(*platform);
            break;
        case eOrrinShareType::Title_Badge:
            if (const CDUser* me = CDUser::Mine())
                platform->PostBadge(BadgeId, me->Profile->Title(), VtString::Get(Ref_GameString::Title_Velmora));
            break;
        default:
            break;
    }
}

// The reply's kind isn't a parameter, so the message and the flags follow m_CurrentShareType as it
// is when the reply arrives.
void VtUIWindowOrrinShare::ResponseOrrinShareReward(const Box<UserPromotionHistory>& given) {
    reward = given;
    // The player answers after this function has returned, so the inner lambda keeps its own copy
    // of `box`.
    const auto tell = [this](Ref_MessageBox box) {
        VtString::MsgBox(
            box, {this, [this, box](VtUIMessageBox*, Type_MessageBoxResult result) { RewardResult(box, result); }});
    };
    switch (m_CurrentShareType) {
        case eOrrinShareType::Room_Feed:
            tell(Ref_MessageBox::Orrin_Profile_Capture_Feed_Share_Success);
            CDPopupProfile::Get()->IsGetDailyRoomShareReward = true;  // the camera reads this when it next opens
            // A capture manager that already exists gets the flag directly, as it may have read
            // the profile's value before.
            if (VtCaptureManager* capture = VtCaptureManager::GET()) capture->SetIsGetDailyRoomShareReward(true);
            break;
        case eOrrinShareType::LevelUp_Feed:
            tell(Ref_MessageBox::Orrin_Profile_Levelup_Feed_Share_Success);
            CDLevelUpResult::Get()->SetIsShowOrrinShare(false);
            break;
        case eOrrinShareType::Title_Badge:
            tell(Ref_MessageBox::Orrin_Profile_Badge_Share_Success);
            CDPopupProfile::Get()->SetIsGetDailyBadgeShareReward(true);
            break;
        default:
            break;
    }
}

// Cancel closes the window only for the level-up message. For example, Cancel on the badge message
// leaves it open, while OkYes closes it for all three messages.
void VtUIWindowOrrinShare::RewardResult(Ref_MessageBox box, Type_MessageBoxResult result) {
    const bool isLevelUp = box == Ref_MessageBox::Orrin_Profile_Levelup_Feed_Share_Success;
    if (result == Type_MessageBoxResult::OkYes || (isLevelUp && result == Type_MessageBoxResult::Cancel)) CloseWindow();
}
