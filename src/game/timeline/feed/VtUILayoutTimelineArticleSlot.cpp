/*
 * Fills a list row from an article and handles the taps on it. The row is reused:
 * OnSpawnedDrawItem draws the article in the row's current data, and OnDespawnedDrawItem empties
 * the face. Later changes arrive through the manager's onChanged and usually redraw only the
 * counts and the writer. The window type in the data selects an ArticlePlace, which supplies the
 * functions for opening a post, loving it and showing its menu, so the same class works in the
 * timeline and on the guild's board.
 */
#include "game/timeline/feed/VtUILayoutTimelineArticleSlot.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Label.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/social/profile/VtUIFace.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "game/timeline/feed/GameFeedFacts.h"
#include "game/timeline/feed/VtUIWindowTimelineSympathyList.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/timeline.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/widgets/WriteTime.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutTimelineArticleSlot, VtUILayoutDrawItem, FIELD(Parts), FIELD(Face), FIELD(UserName),
         FIELD(WriteDate), FIELD(WriteText), FIELD(LikeCount), FIELD(ReplyCount), FIELD(FriendIcon), FIELD(LikeOn),
         FIELD(LikeObj), FIELD(ReplyObj), FIELD(PostFeedBack), FIELD(AdminBgColor), FIELD(DefaultSlotBgColor))
HANDLERS(VtUILayoutTimelineArticleSlot, HANDLER(OnClickPostOpen), HANDLER(OnClickLike), HANDLER(OnClickGetLoveUser),
         HANDLER(OnCkickSetting))

namespace {

using Preference = ReadingHistory::PreferenceType;

constexpr int aroundParts = 20, betweenParts = 12;

// Relies on the order of the enum: each type from ADMIN_TEXT upward counts as the operators'.
// VtTimelineMgr::SetByArticle makes the same comparison, so a new type for players' posts has to
// come before ADMIN_TEXT.
bool IsFromOperators(const Article& article) { return article.type >= Article::Type::ADMIN_TEXT; }

}  // namespace

const VtUILayoutTimelineArticleSlot::ArticleSlotData* VtUILayoutTimelineArticleSlot::GetData() const {
    return GetDrawData<ArticleSlotData>();
}

// Null while the row has no data, so callers have to check the result.
const Article* VtUILayoutTimelineArticleSlot::GetArticle() const {
    return GetData() ? GetData()->mArticle.get() : nullptr;
}

bool VtUILayoutTimelineArticleSlot::IsWhole() const {
    const eVtWindowType window = GetData() ? GetData()->mWindowType : eVtWindowType::None;
    return window == eVtWindowType::TimeLine_post || window == eVtWindowType::Guild_Timeline_Post;
}

eVtLayoutSpawnResult VtUILayoutTimelineArticleSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const Article* article = GetArticle();
    if (!article) return eVtLayoutSpawnResult::None;
    // A reused row is spawned many times but must subscribe only once to each manager, or one
    // change would call it repeatedly. `source` remembers the manager without keeping it alive,
    // and a new manager leads to a new subscription. Despawning doesn't end the subscription, so
    // OnArticleChanged can also be called while the row has no article.
    if (source.lock() != VtTimelineMgr::Get()) {
        source = VtTimelineMgr::Get();
        VtTimelineMgr::Get()->onChanged.Add({this, &VtUILayoutTimelineArticleSlot::OnArticleChanged});
    }
    // Forces UpdateCounts to draw the writer again. OnDespawnedDrawItem has cleared the face, even
    // if the next post in this row is by the same player.
    shownWriter.clear();
    UpdateSlotInfo(*article);
    // Must follow UpdateSlotInfo, which decides which parts are active and so take up space.
    StackParts();
    return eVtLayoutSpawnResult::UpdateRect;
}

void VtUILayoutTimelineArticleSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (Face) Face->Clear();
}

// Called when any post has changed or is gone. Updates the row if it shows this post, or a post that shares this post.
void VtUILayoutTimelineArticleSlot::OnArticleChanged(const Article& changed) {
    const Article* article = GetArticle();
    if (!article) return;
    const bool isPassedOn = GetSharedId(article->gameFeed) == changed.articleId;
    // The manager removes a post before it reports the change, so a failed lookup means that the
    // shared post is gone. Its text and card then disappear and the row's height changes, which
    // takes a full update. For other changes, the counts and the writer are enough. Comparing
    // addresses works for the row's own post because each article has only one object.
    if (isPassedOn && !VtTimelineMgr::Get()->FindArticle(changed.articleId)) {
        UpdateSlotInfo(*article);
        SlotItemReAlign();
    } else if (isPassedOn || &changed == article) {
        UpdateCounts(*article);
    }
}

void VtUILayoutTimelineArticleSlot::UpdateSlotInfo(const Article& article) {
    const bool isNews = IsFromOperators(article);
    // The long text of the operators' news appears only in the window with the comments. In lists,
    // and if there is no long text, the row shows the short one.
    const Text& words = isNews && IsWhole() && !article.adminBody.empty() ? article.adminBody : article.content;
    VtUtil::SetLabelText(WriteText.Get(), words);
    // A hidden label takes no space in StackParts, so a post without text leaves no gap.
    VtUtil::SetActive(WriteText.Get(), !words.empty());
    ShowWriteTime(WriteDate.Get(), article.regTime);
    VtUtil::SetWidgetColor(mWidget(), isNews ? AdminBgColor : DefaultSlotBgColor);
    VtUtil::SetActive(FriendIcon.Get(), article.openLevel == Article::OPEN_LEVEL_FRIEND);
    VtUtil::SetActive(PostFeedBack.Get(), article.canComment || article.canLove);
    VtUtil::SetActive(ReplyObj.Get(), article.canComment);
    VtUtil::SetActive(LikeObj.Get(), article.canLove);
    // This call is virtual: in an event row, it also updates the share count and the writer of the
    // shared post. The derived class must therefore have prepared its own state before it calls
    // this function.
    UpdateCounts(article);
}

// Updates what can change while the post is on the screen.
void VtUILayoutTimelineArticleSlot::UpdateCounts(const Article& article) {
    VtUtil::SetLabelText(ReplyCount.Get(), std::to_string(article.commentCount));
    VtUtil::SetLabelText(LikeCount.Get(), std::to_string(article.loveCount));
    VtUtil::SetActive(LikeOn.Get(), article.preferenceType == Preference::LOVE);
    // The writer is drawn only if the name or photo has changed, so a tap on the heart doesn't set
    // the face again.
    if (IsNewlySigned(article, shownWriter)) ShowWriter(article);
}

bool VtUILayoutTimelineArticleSlot::IsNewlySigned(const Article& article, std::string& shown) {
    // The line break keeps the two parts apart, so "ab" with "c" differs from "a" with "bc". It
    // also means that a signature is never empty, so clearing `shown` guarantees that the next
    // call returns true.
    const std::string signature = article.nickname + "\n" + article.profileUrl;
    return std::exchange(shown, signature) != signature;
}

// Shows who wrote the post. If news from the operators has no profile photo, a villager appears as the writer.
void VtUILayoutTimelineArticleSlot::ShowWriter(const Article& article) {
    const bool isByNpc = IsFromOperators(article) && article.profileUrl.empty();
    // If the table has no row for npcId, npc is null, and the article's own nickname and author
    // are used.
    const Row<DBC_NpcData> npc = isByNpc ? DBC_NpcData::GetData(article.npcId, false) : nullptr;
    const Text name = npc ? npc->GetNpcName() : article.nickname;
    const CDUser* me = CDUser::Mine();
    // The player's own posts show the main photo from the current profile rather than the one in
    // the article.
    const bool isMine = me && article.authorId == me->Profile->UserID();
    VtUtil::SetLabelText(UserName.Get(), name);
    if (Face)
        Face->Show({.playerId = npc ? npc->NpcPlayerId : article.authorId,
                    .nickname = name,
                    .photo = isMine ? Text(me->Profile->GetMainProfileUrl()) : article.profileUrl,
                    .level = article.level});
}

// Updates the row's height, for instance when a photo has been loaded.
void VtUILayoutTimelineArticleSlot::SlotItemReAlign() {
    // The row needs its new height before the list is refreshed, because the rows below it move
    // along. In a layout that isn't a scroll view, the row is only marked as changed.
    StackParts();
    if (VtUILayoutItem* item = OwnerItem()) item->IsDirtyViewRect = true;
    if (auto* list = dynamic_cast<VtUILayoutScrollView*>(mLayoutSystem.Get())) list->RefreshScrollView(true);
}

void VtUILayoutTimelineArticleSlot::StackParts() {
    // Positions go down from the top edge as negative y values. Two visible parts of 100 and 50
    // are placed at -20 and -132. The sum is then 194, and replacing the last gap of 12 with the
    // margin of 20 gives a row height of 202.
    int height = aroundParts;
    for (const Ref<UIWidget>& part : Parts) {
        if (!part || !part->GetNode().IsActive()) continue;
        part->GetNode().SetLocalPosition({part->GetNode().GetLocalPosition().x, float(-height), 0});
        height += part->GetHeight() + betweenParts;
    }
    if (UIWidget* row = mWidget()) row->SetHeight(height - betweenParts + aroundParts);
}

void VtUILayoutTimelineArticleSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    OnClickPostOpen();
}

void VtUILayoutTimelineArticleSlot::OnClickPostOpen() {
    if (GetData() && !IsWhole()) OpenPost(GetData()->mArticle);
}

// Needs the row to have data and `article` to be non-null; both callers check this first. The post
// may be another one than the row's own, so the test for a refusal uses the author of the post
// that is passed in.
void VtUILayoutTimelineArticleSlot::OpenPost(const SharedArticle& article) const {
    const ArticlePlace& place = PlaceOf(GetData()->mWindowType);
    if (!place.IsRefusedBy(article->authorId, Ref_MessageBox::User_Profile_Cannot_Open)) place.open(article);
}

// Adds the player's heart to the post, or takes it back. The slot shows this at once. With ALLOW_SAME_NAME, the server
// gets every tap, even if an earlier request is still in the queue.
void VtUILayoutTimelineArticleSlot::OnClickLike() {
    const ArticleSlotData* data = GetData();
    if (!data || !RequireServer()) return;
    const ArticlePlace& place = PlaceOf(data->mWindowType);
    const Article& article = *data->mArticle;
    if (place.IsRefusedBy(article.authorId, Ref_MessageBox::Blocked_User_Timeline_Reply_Like_Failed)) return;
    // The new state is worked out once, before SetLoved changes the object that the row shows.
    // Since SetLoved takes effect at once, the next tap starts from the new state: two quick taps
    // request true and then false. Only giving a heart is logged, not taking it back.
    const bool isLoved = article.preferenceType != Preference::LOVE;
    if (isLoved) VtPlatformMgr::Write_SummaryLog(eSummaryLog::timeline_feelTheSame, article.authorId);
    VtTimelineMgr::Get()->SetLoved(article.articleId, isLoved);
    VtTask::Request(place.prefer(article.articleId, isLoved), VtTask::ALLOW_SAME_NAME);
}

void VtUILayoutTimelineArticleSlot::OnClickGetLoveUser() {
    const ArticleSlotData* data = GetData();
    // The list opens only if there is at least one heart and the place has such lists at all.
    if (!data || !IsLive() || data->mArticle->loveCount <= 0 || !PlaceOf(data->mWindowType).hasReaderLists) return;
    if (VtUIWindowTimelineSympathyList* readers = VtUIMode::WindowTimelineSympathyList())
        readers->Open(data->mArticle->articleId);
}

void VtUILayoutTimelineArticleSlot::OnCkickSetting() {
    if (const ArticleSlotData* data = GetData()) PlaceOf(data->mWindowType).openMenu(data->mArticle);
}
