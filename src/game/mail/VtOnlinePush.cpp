/*
 * Applies pushes to the player's data in memory and to the windows that are open. RecvBody checks
 * the body, finds the DBC_PushData row for the id and calls Apply, which chooses a branch by the
 * id; without a row the push is dropped. Branches that need the record convert it with GetPushData
 * and do nothing with it if the conversion gives none. Others only raise counters or set marks. A
 * std::exception thrown in a branch ends in RecvBody, which reports it with the id.
 */
#include "game/mail/VtOnlinePush.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/tasks/VtTask.h"
#include "core/text/ReadNumber.h"
#include "data/store/VtGameDataMgr.h"
#include "data/text/VtString.h"
#include "engine/base/Format.h"
#include "game/channel/VtGuildMgr.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/guild/members/VtUIWindowGuild.h"
#include "game/guild/office/GuildContext.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/guild/office/VtUIWindowGuildMangerPopup.h"
#include "game/guild/office/VtUIWindowGuildOffice.h"
#include "game/hud/CDMainMenu.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/mail/CDPostBox.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "game/shop/market/VtUIWindowMarket.h"
#include "game/social/food/CDFoodEmpty.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/social/friends/VtUIWindowFriend.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"
#include "game/social/guestbook/VtUIWindowGuestBookMain.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/CDVisitInfo.h"
#include "game/social/visit/VtUIWindowFriendRoomTop.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "game/timeline/feed/CDTimeline.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PushData.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/net/guild.h"
#include "generated/net/onlinepush.h"
#include "generated/net/timeline.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

namespace {

// Reads an id that comes as a number or as a text of digits; -1 for anything else.
int32_t ReadId(const Value& id) {
    // A text that can't be read as a number leaves the optional empty, which becomes -1 below.
    const std::optional<int64_t> number = id.IsText() ? ReadNumber<int64_t>(id.ToText()) : id.ToInt(-1);
    // Comparing the number with its own 32-bit cast finds values that don't fit. For example,
    // 4294967297 is cast to 1, which differs, so the result is -1 and not the id of another push.
    return number && *number == int32_t(*number) ? int32_t(*number) : -1;
}

// Adds one to the number on the guest book's badge.
void AddGuestBookNotice() {
    CDGuestBook& book = *CDGuestBook::Get();
    // SetUnreadCounts takes both counts at once, so the article count is passed back unchanged.
    book.SetUnreadCounts(book.UnreadArticleCount(), book.NoticeCount() + 1);
}

void AddTimelineArticle() {
    // The timeline counts articles and notices separately, but both add to the same number on the
    // main menu. From zero, one new article and one reply give 1 and 1 in the timeline and 2 on
    // the menu.
    CDTimeline::Get()->SetNewArticleCount(CDTimeline::Get()->NewArticleCount() + 1);
    CDMainMenu::Get()->SetTimelineAlarmCount(CDMainMenu::Get()->TimelineAlarmCount() + 1);
}

void AddTimelineNotice() {
    CDTimeline::Get()->SetNoticeCount(CDTimeline::Get()->NoticeCount() + 1);
    CDMainMenu::Get()->SetTimelineAlarmCount(CDMainMenu::Get()->TimelineAlarmCount() + 1);
}

void RecvFood(const CDHome& home, const VtOnlinePush_FoodPush& eaten, const DBC_PushData& row) {
    const int64_t key = eaten.userFieldObjectId;
    const std::shared_ptr<CDFieldObject> food = home.GetFieldObjectByFieldObjectUniqueKey(key);
    // The dish may be gone from the home by the time the push arrives. Then there is nothing to
    // update.
    if (!food) return;
    // If the game loaded the dish after the guest had eaten, the dish already lists the guest.
    if (food->RemainCount > eaten.remainedCount)
        food->SetFoodInfo(eaten.eaterId, eaten.eaterNickname, eaten.eaterProfileUrl, eaten.remainedCount);
    // The window is refreshed even if the dish already listed the guest, because the window may
    // have been drawn from older data.
    if (VtUIWindowItemInfo* window = VtUIMode::WindowItemInfo().IfShown()) window->RefreshFood(food);
    // What follows is only for a dish with no portion left. The count is read again here, after
    // SetFoodInfo has had its chance to change it.
    if (food->RemainCount >= 1) return;
    // While the player decorates, the field shows copies of the objects. The plate is updated when decorating ends.
    ObjectManager* objects = ObjectManager::IsEditing() ? nullptr : ObjectManager::instance.Get();
    // The plate is null while the player decorates, or if the field has no such object. The notice
    // below is shown all the same; only the balloon needs a plate to hang on.
    VtPlacementObject* plate = objects ? objects->ApplyContextDataByFieldObjectUniqueKey(key, food) : nullptr;
    if (const Row<DBC_ItemData> item = food->ItemData()) VtString::Notice(row.GetPushDesc(), item->GetName());
    if (plate && VtUIPanelFieldBalloon::instance) VtUIPanelFieldBalloon::instance->AddCleanFoodBalloon(*plate, true);
    if (VtUIMode::WindowFoodEmptyList().IsShown()) CDFoodEmpty::Get()->SetIsAbleRefresh(true);
}

void RecvSale(const VtOnlinePush_Market& sale) {
    VtUIWindowMarket::UpdateByMarketPush(sale.saleId, sale.buyerId, sale.buyerNickname, sale.buyerProfileUrl);
}

void RecvRequest(const VtOnlinePush_Request& request) {
    if (VtUIWindowRequest* window = VtUIMode::WindowRequestMain()) window->UpdateByRequestPush(request.requestid);
}

void RecvPost(const VtOnlinePush_Post& mail) {
    const std::optional<int32_t> kind = ReadNumber<int32_t>(mail.mailboxSendingType);
    // The exception leaves this function before the new-mail flag is set. RecvBody catches and
    // reports it.
    if (!kind) throw std::runtime_error("mailboxSendingType is no number");
    using enum Ref_MailBox;
    // These three kinds also bring up a message box. The new-mail flag is set for every kind that
    // can be read.
    if (*kind == int32_t(Mailbox_Inven_Fail) || *kind == int32_t(Mailbox_Dressroom_Fail) ||
        *kind == int32_t(Box_Inven_Fail))
        VtString::MsgBox(Ref_MessageBox::Store_Failed_SendTo_Mailbox);
    CDPostBox::Mine()->SetNewPostState(true);
}

void RecvGuestBook(const Value& pushData) {
    CDGuestBook& book = *CDGuestBook::Get();
    // Here the article count goes up and the notice count stays, the reverse of
    // AddGuestBookNotice.
    book.SetUnreadCounts(book.UnreadArticleCount() + 1, book.NoticeCount());
    book.CheckGuestBookAlarm();
    if (VtUIWindowGuestBookMain* window = VtUIMode::WindowGuestBookMain().IfShown()) window->SetRefreshButton(true);
    // The record is read only after the counts and the button are updated. So a push without a
    // usable record still counts as a new article, and only the visitor's avatar is left out.
    const auto entry = VtOnlinePush::GetPushData<VtOnlinePush_Guestbook>(pushData);
    VtFriendAvatarManager* visitors = VtFriendAvatarManager::Get();
    if (entry && entry->guestBook && visitors) visitors->SpawnGuestBookAvatar(*entry->guestBook);
}

void RecvBlocked(const Text& playerId) {
    // The block is recorded in two places, through VtRequest and in CDFriend. The branch for
    // UNBLOCKED_NOTICE undoes both, so a change to one of these branches usually needs the same
    // change in the other.
    VtRequest::BlockedFriendByPush(playerId);
    CDFriend::Get()->AddBlockerNimboFriend(playerId);
    if (VtFriendAvatarManager* visitors = VtFriendAvatarManager::Get()) visitors->Dismiss(playerId);
    if (VtUIWindowItemInfo* window = VtUIMode::WindowItemInfo().IfShown()) window->RefreshFoodEaterInfo(playerId);
    // The rest matters only while the player is in another player's home.
    if (ObjectManager::GetCurFieldType() != FieldType::FriendHome) return;
    const CDFriendHome* visited = VtGlobalUserMgr::Get()->FriendData();
    CDVisitInfo::Get()->OnBlocked(playerId);
    // If the visited home belongs to the player who blocked this one, the visit ends. If it
    // belongs to someone else, or its data is absent, only the list at the top is redrawn.
    if (visited && visited->Profile && visited->Profile->UserID() == playerId)
        VtUIWindowFriendRoomTop::LeaveBlocked(Ref_MessageBox::Blocked_User_Visit_Failed);
    else if (VtUIWindowFriendRoomTop* window = VtUIMode::WindowFriendRoomTop().IfShown())
        window->UpdateList();
}

// Reloads the guild's list of applicants if the guild's master is looking at it.
void ShowNewApplicant() {
    // Each step gives null if the window isn't open, so a closed office or manager popup ends in
    // no request.
    const VtUIWindowGuildOffice* office = VtUIMode::WindowGuildOffice().IfShown();
    const VtUIWindowGuildMangerPopup* manager = office ? office->GetManager() : nullptr;
    if (manager && manager->IsShowingRequests()) VtTask::Request(VtRequest::_Request_GuildMember(false));
}

void Apply(Ref_PushData id, const Value& pushData, const DBC_PushData& row) {
    const CDUser* me = CDUser::Mine();
    // Without a player there is no state to change, so the push is dropped.
    if (!me) return;
    CDProfile& profile = *me->Profile;
    const bool isInGuildHall = ObjectManager::GetCurFieldType() == FieldType::Association;
    // Converts the record to T and calls apply only if that worked. T is passed as a type_identity
    // value, because a generic lambda can't be given a template argument in the usual call syntax.
    const auto with = [&]<class T>(std::type_identity<T>, auto apply) {
        if (const std::optional<T> data = VtOnlinePush::GetPushData<T>(pushData)) apply(*data);
    };
    switch (id) {
        case Ref_PushData::FOOD_PUSH_NOTICE:
        case Ref_PushData::FOOD_NOTICE:
            // The row goes along because the notice about an empty dish takes its text from it.
            return with(std::type_identity<VtOnlinePush_FoodPush>(),
                        [&](const auto& eaten) { RecvFood(*me->Home, eaten, row); });
        case Ref_PushData::MARKET_PUSH_NOTICE:
            return with(std::type_identity<VtOnlinePush_Market>(), RecvSale);
        case Ref_PushData::POSTBOX_PUSH_NOTICE:
            return with(std::type_identity<VtOnlinePush_Post>(), RecvPost);
        case Ref_PushData::GUESTBOOK_NEW_PUSH_NOTICE:
            return RecvGuestBook(pushData);
        case Ref_PushData::GUESTBOOK_REPLY_NOTICE:
        case Ref_PushData::GUESTBOOK_FOLLOWER_NOTICE:
            // The count goes up before the alarm is checked, the same order as in RecvGuestBook.
            AddGuestBookNotice();
            return CDGuestBook::Get()->CheckGuestBookAlarm();
        case Ref_PushData::TIMELINE_NEW_NOTICE:
            return AddTimelineArticle();
        case Ref_PushData::TIMELINE_REPLY_NOTICE:
        case Ref_PushData::TIMELINE_LIKE_NOTICE:
        case Ref_PushData::TIMELINE_REPLYLIKE_NOTICE:
            return AddTimelineNotice();
        case Ref_PushData::REQUEST_FINISH_NOTICE:
            return with(std::type_identity<VtOnlinePush_Request>(), RecvRequest);
        case Ref_PushData::BLOCKED_NOTICE:
            return with(std::type_identity<VtOnlinePush_Blocked>(), [](const auto& by) { RecvBlocked(by.byPlayerId); });
        case Ref_PushData::UNBLOCKED_NOTICE:
            return with(std::type_identity<VtOnlinePush_UnBlocked>(), [](const auto& by) {
                VtRequest::UnBlockedFriendByPush(by.byPlayerId);
                CDFriend::Get()->RemoveBlockerNimboFriend(by.byPlayerId);
            });
        case Ref_PushData::FOLLOW_NOTICE:
        case Ref_PushData::UNFOLLOW_NOTICE:
            // Both kinds carry the same record, so the id alone decides whether the relation is
            // added or removed. The windows come last, after the relation has been changed.
            return with(std::type_identity<VtOnlinePush_Follow>(), [&](const auto& by) {
                VtRequest::RefreshRelation();
                CDFriend::Get()->UpdateFriendRelation(by.byPlayerId, id == Ref_PushData::FOLLOW_NOTICE);
                if (VtUIWindowFriend* window = VtUIMode::WindowFriend().IfShown()) window->UpdateMarks();
                if (VtUIWindowGuild* window = VtUIMode::WindowGuildMain().IfShown()) window->UpdateMarks();
            });
        case Ref_PushData::REFUSE_GUILD_NOTICE:
        case Ref_PushData::ACCEPT_GUILD_NOTICE:
            AddGuestBookNotice();
            return OnGuildAnswer(id == Ref_PushData::ACCEPT_GUILD_NOTICE);
        case Ref_PushData::EXCEPT_GUILD_NOTICE:
            AddGuestBookNotice();
            return VtGuildMgr::OnExpelled();
        case Ref_PushData::GUILD_LEVELUP_NOTICE:
            AddGuestBookNotice();
            // Players outside the guild hall, or without a guild, get only the higher count on the
            // badge.
            if (!isInGuildHall || !profile.isJoinedGuild()) return;
            VtString::MsgBox(Ref_MessageBox::Guild_LevelUp);
            if (VtGuildMgr* hall = VtGuildMgr::Get()) hall->GetGuildInfo(true);
            return;
        case Ref_PushData::TRANSFER_GUILDMASTER_NOTICE:
            AddGuestBookNotice();
            profile.SetIsChangeMaster(true);
            if (VtUIMode::WindowGuildOffice().IfShown())  // its buttons depend on who the master is
                VtTask::Request(VtRequest::_RequestGuildProfile(profile.GuildID()));
            // The mark is set whether or not the office window is open, so the player also finds
            // it later.
            return profile.SetIsGuildOfficMark(true);
        case Ref_PushData::NEW_MEMBERREQUEST_NOTICE:
            // Both marks are set before the list is reloaded, and they are set even if nobody is
            // looking at the list.
            profile.SetIsGuildOfficMark(true);
            profile.SetIsMemberRequest(true);
            ShowNewApplicant();
            return AddGuestBookNotice();
        case Ref_PushData::NEW_GUILDBOARD_NOTICE:
            // The guild board has its own count, apart from the two that SetUnreadCounts changes.
            return CDGuestBook::Get()->SetGuildUnreadCount(CDGuestBook::Get()->GuildUnreadCount() + 1);
        // The table also has rows for the local reminders, such as FARMING_PUSH, so an id can have
        // a row and still no branch here.
        default:
            return;
    }
}

}  // namespace

void VtOnlinePush::RecvBody(const Value& body) {
    // A push is dropped while the tables are reloaded. The login that follows fetches the current state.
    if (!body.Contains("pushDataId") || !VtGameDataMgr::IsUsable()) return;
    // The id is read outside the try block so that the handler can name it in its report.
    const int32_t id = ReadId(body["pushDataId"]);
    try {
        const Value& pushData = body["pushData"];
        // The debug log comes before the search for the row, so it also shows pushes whose id is
        // unknown to the table.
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
