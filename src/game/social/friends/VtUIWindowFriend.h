// The friends window. Lists NPCs whose homes can be visited, a recommended player, and everybody whom the player
// follows.
#pragma once

#include "game/social/friends/FriendEdit.h"
#include "game/social/friends/VtUILayoutFriendSlot.h"
#include "ui/window/VtUIWindow.h"

class Toggle;
class VtUILayoutScrollView;
struct FriendInfo;

class VtUIWindowFriend final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFriend)

public:
    void OnShowBefore() override;
    // Waits until the player's messenger friends are loaded, but for a few seconds at most. Then requests the friend
    // list.
    void OnShowAfter() override;
    void OnHideAfter() override;

    void Get_Friend_List();
    // Shows the given players in the list, and begins eVtUIMode::Friend.
    void ShowFriendWindow(const List<FriendInfo>& followInfos);
    void ShowFriendWindow(const List<VtFriendInfo>& friendInfos);

    // Updates the list after the player has changed their relation to another player, for example by a follow or a
    // block. `added` is only given for a new follow.
    void UpdateEditNimboFriend(const Text& playerId, eEditState state, const FriendInfo* added);
    void UpdateEditFriend(const Text& playerId, eEditState state, const VtFriendInfo* added);
    // Updates a messenger friend's row after the player has tried to send this friend a message. `code` is 0 if the
    // message was sent.
    void SetFriendSlotByOrrinId(const std::string& uuid, int32_t code);
    // Updates the marks beside the friends' names, such as the hearts.
    void UpdateMarks();

    void OnButton_SortByHeart();
    void OnButton_FriendSearch();
    // Shows only the friends whose nickname contains the keyword. An empty keyword shows all again.
    void OnFriendNickSearch(const std::string& keyword);
    void OnButton_ShowAll() { OnFriendNickSearch({}); }

    // Whether friends are sorted by the number of hearts that the player can still get from them today. The friend list
    // during visits (VtUIWindowFriendRoomTop) uses this setting, too.
    static inline bool IsHeartSort = false;

    // Set by the layout.
    Ref<VtUILayoutScrollView> FriendLayoutScrollView;
    Ref<Toggle> m_HeartToggle;
    Ref<Node> m_EmptyWidget, m_NoMatchWidget;   // shown if the list is empty, or if a search finds nobody
    Ref<Node> m_SearchButton, m_ShowAllButton;  // m_ShowAllButton replaces m_SearchButton while the list is filtered

private:
    using Row = std::shared_ptr<VtUILayoutFriendSlot::FriendSlotData>;

    void ShowList(bool isHeartSort);
    void BeginFriendMode();
    void LayOut(const std::vector<Row>& rows, bool keepPosition);
    // Changes or removes the row of this player, and adds `added` unless it is null.
    void ApplyEdit(const Text& playerId, eEditState state, Row added);

    std::vector<Row> FriendItemDatas;  // in the order of the list
    List<VtFriendInfo> friendInfos;    // used only in the developer mode
    bool IsOpenDone = false;           // whether the open window has received the list
};
