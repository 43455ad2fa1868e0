// The rows below an article of the timeline or the guild's board: a comment, and the button for earlier comments.
#pragma once

#include "generated/net/timeline.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class Sprite;
class VtUIChildWidgetAlign;
class VtUIFace;
struct ArticlePlace;

class VtUILayoutTimelineCommentSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutTimelineCommentSlot)

public:
    struct CommentSlotData : VtUILayoutItem::DrawData {
        CommentSlotData(const Comment& comment, const ArticlePlace& place) : mComment(comment), mPlace(place) {}
        Comment mComment;
        const ArticlePlace& mPlace;
        bool isNew = false;  // just written by the player, so its row is highlighted once
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    // Shows the number of hearts, and whether the player loves the comment. Call this function after either has
    // changed.
    void UpdateSlotInfo();
    // Toggles whether the player loves the comment.
    void OnClickLike();
    void OnClickGetLoveUser();
    void OnCkickOpenProfile();
    void OnCkickSetting();

    // Set by the layout "Timeline/Comment".
    Ref<VtUIFace> photo;
    Ref<Label> UserName, WriteDate, Content, LikeCount;
    Ref<Sprite> Bg;
    Ref<Node> LikeOn, LikeOff;
    Ref<VtUIChildWidgetAlign> LikeLine;

private:
    void ExecuteNewTween();
};

using VtUILayoutGuildTimelineCommentSlot = VtUILayoutTimelineCommentSlot;

class VtUILayoutTimelineCommentMoreSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutTimelineCommentMoreSlot)

public:
    struct CommentMoretSlotData : VtUILayoutItem::DrawData {
        explicit CommentMoretSlotData(const ArticlePlace& place) : mPlace(place) {}
        const ArticlePlace& mPlace;
    };

    void OnClickMore();
};
