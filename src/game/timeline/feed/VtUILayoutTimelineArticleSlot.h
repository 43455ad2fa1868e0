// The rows that show articles: in the timeline, on the guild's board, and above an article's comments.
#pragma once

#include "game/timeline/feed/VtTimelineMgr.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class VtUIChildWidgetAlign;
class VtUIFace;
class VtUIGameFeedCard;
class VtUIListViewHashtag;
class VtUIUrlImageLoader;
enum class eVtWindowType : int32_t;
struct GameFeed;

// A post: its writer, its text, and how many players love it or have commented on it.
class VtUILayoutTimelineArticleSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutTimelineArticleSlot)

public:
    struct ArticleSlotData : VtUILayoutItem::DrawData {
        ArticleSlotData(SharedArticle article, eVtWindowType window)
            : mArticle(std::move(article)), mWindowType(window) {}
        const SharedArticle mArticle;
        const eVtWindowType mWindowType;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    // Opens the window that shows the post with its comments. Does nothing if the row is already in that window.
    void OnClickPostOpen();
    void OnClick() override;
    void OnClickLike();
    void OnClickGetLoveUser();
    void OnCkickSetting();

    // Set by the layout. The parts are stacked from top to bottom, without gaps for hidden ones.
    List<Ref<UIWidget>> Parts;
    Ref<VtUIFace> Face;
    Ref<Label> UserName, WriteDate, WriteText, LikeCount, ReplyCount;
    Ref<Node> FriendIcon, LikeOn, LikeObj, ReplyObj, PostFeedBack;
    Color AdminBgColor{1}, DefaultSlotBgColor{1};

protected:
    const Article* GetArticle() const;
    const ArticleSlotData* GetData() const;
    // Whether the row is in the window that shows the whole post and its comments.
    bool IsWhole() const;
    virtual void UpdateSlotInfo(const Article& article);
    virtual void UpdateCounts(const Article& article);
    // Returns whether the name or photo of the post's writer differs from those in `shown`, and stores the current ones
    // in `shown`.
    static bool IsNewlySigned(const Article& article, std::string& shown);
    void SlotItemReAlign();
    void OpenPost(const SharedArticle& article) const;
    void StackParts();

private:
    void ShowWriter(const Article& article);
    void OnArticleChanged(const Article& changed);

    std::weak_ptr<VtTimelineMgr> source;  // the manager whose onChanged calls this row
    std::string shownWriter;
};

// The guild's board uses the same class for its rows as the timeline.
using VtUILayoutGuildTimeLineArticleSlot = VtUILayoutTimelineArticleSlot;

// A timeline row for posts about events in the game, and for posts that share another post. News with a picture also
// has such a row, but only in the window that shows the comments.
class VtUILayoutTimelineEventSlot final : public VtUILayoutTimelineArticleSlot {
    CLASS_TYPE(VtUILayoutTimelineEventSlot)

public:
    void OnDespawnedDrawItem() override;

    void OnClickShare();
    void OnClickShareUserView();
    // Opens the shared post.
    void OnClickSharePostOpen();
    void OnClickOpenPopupTag();
    // Go to what the post is about: the writer's home, or the square or guild hall to which the writer invites.
    void OnClickVisitToOtherHome();
    void OnCkickSquareJoin();

    // Set by the layout.
    Ref<VtUIGameFeedCard> Card;
    Ref<VtUIFace> ShareProfile;
    Ref<Label> ShareNickName, ShareTime, ShareText, ShareCount;
    Ref<Node> ShareInfo, ShareGameFeedNoneObj, ShareCountObj, ShareBtnObj, VisitObj, SquareBtnObj, HashTagObj, BtnTag;
    List<Ref<VtUIListViewHashtag>> Tag;
    Ref<VtUIChildWidgetAlign> TagAlign;

protected:
    void UpdateSlotInfo(const Article& article) override;
    void UpdateCounts(const Article& article) override;

private:
    // Returns the shared post, or the row's own post if nothing is shared. Null if the shared post is gone or hidden.
    SharedArticle GetEvent() const;
    void ShowSource(const Article* source);
    void ShowSourceWriter(const Article& source);
    void ShowCard(const GameFeed* feed, const Article& source);
    void ShowTags(const GameFeed* feed);

    std::string shownSourceWriter;
};

// A banner by the operators. A tap follows its link.
class VtUILayoutTimelineAdminBannerSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutTimelineAdminBannerSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;

    Ref<VtUIUrlImageLoader> AdminBannerImage;  // set by the layout
};
