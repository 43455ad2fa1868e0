// The window of the request board. It lists the requests in this order: the player's own requests, requests that the
// player can fulfil now, other open requests, and waiting requests. In a friend's home, the board lists only that
// friend's requests.
#pragma once

#include "data/store/Row.h"
#include "game/quest/board/VtUILayoutRequestSlots.h"
#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;
struct DBC_ItemData;

class VtUIWindowRequest final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRequest)

public:
    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;
    void ClearLayoutScrollView(bool withDrawData) override;

    // Shows the current requests from CDRequest, in the list and on the board in the game world.
    void SetByUpdateList(bool IsSaveScroll);
    // Updates the list and closes the details window. Call this after a request was fulfilled, declined or replaced.
    void UpdateByRequestAccept();
    // Marks a request as fulfilled by somebody else.
    void UpdateByRequestPush(const Text& requestId);
    // Removes the requests of somebody whom the player has blocked.
    void RemoveRequestByBlock(const Text& playerId);

    // Highlights the player's own requests at the board's next update.
    void SetFocusIndicator(eVtIndicatorOption option);
    // If SetFocusIndicator was called, highlights the player's own requests now. If there are none, opens the window
    // for choosing an item instead.
    void CheckFocusIndicator();
    // If IsOpenGetItem is set, opens the window for choosing an item.
    void OpenSelection();

    // Whether the board belongs to the friend whose home the player visits.
    static bool IsVisiting();
    // Whether the board shows the event in which villagers pay more.
    static bool IsEnableEvent();

    void OnButton_GiveUpAllRequest();
    void OnButton_ShowHotTime();

    // If IsOpenGetItem is set, the board opens the form for requesting the item in GetItemData. During a visit,
    // IsOpenRequestInFriendHome shows the player's own board.
    bool IsOpenRequestInFriendHome = false, IsOpenGetItem = false;
    Row<DBC_ItemData> GetItemData = nullptr;
    bool IsOpenRequestInfoWindow = false;  // if true, the board also opens the details of a new request

    // Set by the layout.
    Ref<VtUILayoutScrollView> RequestLayout;
    Ref<Node> HottimeInfo;
    Ref<ProgressBar> HottimeProgressBar;
    Ref<Node> m_GiveUpAllWidget;
    Ref<Node> m_EmptyWidget;  // shown when the visited friend has no requests

private:
    using SlotData = VtUILayoutRequestBaseSlot::RequestSlotData;

    void SetRequestList(bool IsSaveScroll);
    void UpdateLayoutScroll(bool IsSaveScroll);

    std::vector<std::shared_ptr<SlotData>> ItemDatas;
    std::optional<eVtIndicatorOption> FocusIndicatorOption;  // set until CheckFocusIndicator shows the highlight
};
