// Lists the players who love a post or a comment, or who have shared a post.
#pragma once

#include "generated/net/player.h"
#include "ui/layout/PagedList.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/window/VtUIWindow.h"

class Label;
class VtUIFace;

class VtUIWindowTimelineSympathyList final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimelineSympathyList)

public:
    // The window opens when the server's answer has arrived.
    void Open(const Text& articleId);
    void Open(const Text& articleId, int32_t commentNo);
    void OpenShare(const Text& articleId);
    void SetLovePlayers(const ListPage& page, const List<BriefPlayer>& players, int32_t count);
    void RefreshBlockUser(const Text& playerId);

    void OnShowAfter() override;
    void OnHideAfter() override;

    Ref<VtUILayoutScrollView> LayoutScrollView;  // set by the layout

private:
    void Start(bool isLove, std::function<void(ListPage)> request);

    PagedList players;
};

// One of the players in the list. A tap opens their profile.
class VtUILayoutTimelineSympthUserSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutTimelineSympthUserSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        explicit SlotData(BriefPlayer player) : player(std::move(player)) {}
        const BriefPlayer player;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;

    // Set by the layout.
    Ref<VtUIFace> Face;
    Ref<Label> nickname;
};
