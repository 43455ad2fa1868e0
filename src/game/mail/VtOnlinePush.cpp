#include "game/mail/VtOnlinePush.h"

#include "core/VtUtilCrash.h"
#include "data/VtString.h"
#include "engine/base/Format.h"
#include "game/mail/CDPostBox.h"
#include "game/mail/PushNeighbours.h"
#include "game/platform/PlatformLinks.h"
#include "game/platform/ReadNumber.h"
#include "game/server/VtGameServerMessage.h"
#include "game/social/VtRequestRelation.h"
#include "generated/data/DBC_PushData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "generated/net/onlinepush.h"
#include "generated/net/timeline.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

namespace {

const bool isInstalled = [] {
    PlatformLinks::recvOnlinePush = VtOnlinePush::RecvBody;
    return true;
}();

using eGuildState = GuildMember::UserGuildState;

// The id as a number or as its digits; -1 for anything else.
int32_t ReadId(const Value& id) {
    const std::optional<int64_t> number = id.IsText() ? ReadNumber<int64_t>(id.ToText()) : id.ToInt(-1);
    return number && *number == int32_t(*number) ? int32_t(*number) : -1;
}

bool IsShown(eVtWindowType window) {
    return VtUIGlobalWindowMgr::IsInstancing() && VtUIGlobalWindowMgr::Get()->IsShowWindow(window);
}

FieldType CurFieldType() { return PushResults::curFieldType ? PushResults::curFieldType() : FieldType::None; }

void Raise(PropertyInt& count) { count.Set(count.Get() + 1); }

void SumSocialAlarm(SocialBadges& counts) {
    counts.SocialAlarm().Set(counts.GuestBookUnread().Get() + counts.TimelineAlarm().Get());
}

// News on the badge of the guest book: an entry, or anything else.
void AddGuestBookNews(bool isArticle) {
    SocialBadges* counts = SocialBadges::Get();
    if (!counts) return;
    Raise(isArticle ? counts->GuestBookArticles() : counts->GuestBookNotices());
    counts->GuestBookUnread().Set(counts->GuestBookArticles().Get() + counts->GuestBookNotices().Get());
    SumSocialAlarm(*counts);
}

void CheckGuestBookAlarm() {
    if (SocialBadges* counts = SocialBadges::Get()) counts->CheckGuestBookAlarm();
}

void AddTimelineArticle() {
    SocialBadges* counts = SocialBadges::Get();
    if (!counts) return;
    Raise(counts->TimelineArticles());
    Raise(counts->TimelineAlarm());
}

void AddTimelineNotice() {
    SocialBadges* counts = SocialBadges::Get();
    if (!counts) return;
    Raise(counts->TimelineAlarm());
    Raise(counts->TimelineNotices());
    SumSocialAlarm(*counts);
}

void RecvFood(const VtOnlinePush_FoodPush& eaten, const DBC_PushData& row) {
    ServedFood* food = ServedFood::Get();
    const std::optional<int32_t> left = food ? food->SetFoodInfo(eaten) : std::nullopt;
    if (!left || *left >= 1) return;
    const int64_t key = eaten.userFieldObjectId;
    food->ApplyContextData(key);
    VtString::Notice(row.GetPushDesc(), food->GetItemName(key));
    if (!food->IsEditMode()) food->AddCleanFoodBalloon(key);
    if (IsShown(eVtWindowType::Food_Empty_List)) food->SetAbleRefreshEmptyList();
}

void RecvPost(const VtOnlinePush_Post& mail) {
    const std::optional<int32_t> kind = ReadNumber<int32_t>(mail.mailboxSendingType);
    if (!kind) throw std::runtime_error("mailboxSendingType is no number");
    if (*kind == int32_t(Ref_MailBox::Mailbox_Inven_Fail) || *kind == int32_t(Ref_MailBox::Mailbox_Dressroom_Fail))
        VtString::MsgBox(Ref_MessageBox::Store_Failed_SendTo_Mailbox);
    CDPostBox::Mine()->SetNewPostState(true);
}

void RecvGuestBook(const Value& pushData) {
    AddGuestBookNews(true);
    CheckGuestBookAlarm();
    if (IsShown(eVtWindowType::Guestbook_main)) PushLinks::showGuestBookRefresh();
    const auto entry = VtOnlinePush::GetPushData<VtOnlinePush_Guestbook>(pushData);
    if (entry && entry->guestBook) PushLinks::spawnGuestBookAvatar(*entry->guestBook);
}

void RecvBlocked(const Text& playerId) {
    VtRequest::BlockedFriendByPush(playerId);
    FriendRelations* friends = FriendRelations::Get();
    if (friends) friends->AddBlockerNimboFriend(playerId);
    if (IsShown(eVtWindowType::invenroty_popup_info)) PushLinks::refreshFoodEaterInfo(playerId);
    if (CurFieldType() != FieldType::FriendHome) return;
    if (friends && friends->GetVisitedPlayerId() == playerId) {
        VtString::MsgBox(Ref_MessageBox::Blocked_User_Visit_Failed, [](VtUIMessageBox*, Type_MessageBoxResult answer) {
            FriendRelations* now = FriendRelations::Get();
            if (now && answer == Type_MessageBoxResult::OkYes) now->ReturnHome();
        });
    } else if (IsShown(eVtWindowType::Friend_home_main)) {
        PushLinks::updateVisitedFriendList();
    }
}

// The answer to an application. The window in which one applies has served its purpose.
void RecvGuildAnswer(eGuildState state, Ref_UIString notice) {
    AddGuestBookNews(false);
    if (GuildMembership* guild = GuildMembership::Get()) guild->SetGuildState(state);
    if (VtUIMode::Current() != eVtUIMode::Guild_Unentered) return;
    VtUIMode::End(eVtUIMode::Guild_Unentered, VtUIMode::useWindowTask);
    VtString::Notice(VtString::Get(notice));
}

void Apply(Ref_PushData id, const Value& pushData, const DBC_PushData& row) {
    GuildMembership* guild = GuildMembership::Get();
    const auto with = [&]<class T>(std::type_identity<T>, auto apply) {
        if (const std::optional<T> data = VtOnlinePush::GetPushData<T>(pushData)) apply(*data);
    };
    switch (id) {
        case Ref_PushData::FOOD_PUSH_NOTICE:
        case Ref_PushData::FOOD_NOTICE:
            return with(std::type_identity<VtOnlinePush_FoodPush>(), [&](const auto& eaten) { RecvFood(eaten, row); });
        case Ref_PushData::MARKET_PUSH_NOTICE:
            return with(std::type_identity<VtOnlinePush_Market>(), PushLinks::updateMarket);
        case Ref_PushData::POSTBOX_PUSH_NOTICE:
            return with(std::type_identity<VtOnlinePush_Post>(), RecvPost);
        case Ref_PushData::GUESTBOOK_NEW_PUSH_NOTICE:
            return RecvGuestBook(pushData);
        case Ref_PushData::GUESTBOOK_REPLY_NOTICE:
        case Ref_PushData::GUESTBOOK_FOLLOWER_NOTICE:
            AddGuestBookNews(false);
            return CheckGuestBookAlarm();
        case Ref_PushData::TIMELINE_NEW_NOTICE:
            return AddTimelineArticle();
        case Ref_PushData::TIMELINE_REPLY_NOTICE:
        case Ref_PushData::TIMELINE_LIKE_NOTICE:
        case Ref_PushData::TIMELINE_REPLYLIKE_NOTICE:
            return AddTimelineNotice();
        case Ref_PushData::REQUEST_FINISH_NOTICE:
            return with(std::type_identity<VtOnlinePush_Request>(),
                        [](const auto& request) { PushLinks::updateRequestBoard(request.requestid); });
        case Ref_PushData::BLOCKED_NOTICE:
            return with(std::type_identity<VtOnlinePush_Blocked>(), [](const auto& by) { RecvBlocked(by.byPlayerId); });
        case Ref_PushData::UNBLOCKED_NOTICE:
            return with(std::type_identity<VtOnlinePush_UnBlocked>(), [](const auto& by) {
                VtRequest::UnBlockedFriendByPush(by.byPlayerId);
                if (FriendRelations* friends = FriendRelations::Get()) friends->RemoveBlockerNimboFriend(by.byPlayerId);
            });
        case Ref_PushData::FOLLOW_NOTICE:
        case Ref_PushData::UNFOLLOW_NOTICE:
            return with(std::type_identity<VtOnlinePush_Follow>(), [&](const auto& by) {
                VtRequest::RefreshRelation();
                if (FriendRelations* friends = FriendRelations::Get())
                    friends->UpdateFriendRelation(by.byPlayerId, id == Ref_PushData::FOLLOW_NOTICE);
            });
        case Ref_PushData::REFUSE_GUILD_NOTICE:
            return RecvGuildAnswer(eGuildState::reject, Ref_UIString::Dsc_Guild_Refusal);
        case Ref_PushData::ACCEPT_GUILD_NOTICE:
            return RecvGuildAnswer(eGuildState::belong, Ref_UIString::Dsc_Guild_Approval);
        case Ref_PushData::EXCEPT_GUILD_NOTICE:
            AddGuestBookNews(false);
            if (!guild) return;
            guild->SetGuildState(eGuildState::kickout);
            if (CurFieldType() == FieldType::Association) guild->LeaveGuildHall();
            return;
        case Ref_PushData::GUILD_LEVELUP_NOTICE:
            AddGuestBookNews(false);
            if (!guild || CurFieldType() != FieldType::Association || !guild->IsJoinedGuild()) return;
            VtString::MsgBox(Ref_MessageBox::Guild_LevelUp);
            return guild->RefreshGuildInfo();
        case Ref_PushData::TRANSFER_GUILDMASTER_NOTICE:
            AddGuestBookNews(false);
            if (!guild) return;
            guild->SetChangeMaster(true);
            return guild->SetGuildOfficMark(true);
        case Ref_PushData::NEW_MEMBERREQUEST_NOTICE:
            if (guild) guild->SetGuildOfficMark(true), guild->SetMemberRequest(true);
            return AddGuestBookNews(false);
        case Ref_PushData::NEW_GUILDBOARD_NOTICE:
            if (SocialBadges* counts = SocialBadges::Get()) Raise(counts->GuildBoard());
            return;
        default:
            return;
    }
}

}  // namespace

void VtOnlinePush::RecvBody(const Value& body) {
    if (!body.Contains("pushDataId")) return;
    const int32_t id = ReadId(body["pushDataId"]);
    try {
        const Value& pushData = body["pushData"];
        if (VtNetwork::UsePacketDebug()) {
            const Value name = Value::Of(Ref_PushData(id));
            const std::string title = Format("OnlinePush [{0}]", name);
            VtNetwork::ClearPacketDebug(title);
            VtNetwork::AddResPacketDebug(title, VtNetFunction::ToJson(pushData));
        }
        if (const Row<DBC_PushData> row = DBC_PushData::GetData(id, true)) Apply(Ref_PushData(id), pushData, *row);
    } catch (const std::exception& error) {
        VtUtil::Crash_Exception("VtOnlinePush.RecvBody", Format("exception={0}, pushID = {1}", error.what(), id), 1);
    }
}
