// The request board.
#pragma once

#include "data/store/Row.h"
#include "ui/window/VtUIWindow.h"

enum class eVtIndicatorOption : int32_t;
struct DBC_ItemData;

class VtUIWindowRequest final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRequest)

public:
    void SetByUpdateList(bool IsSaveScroll);
    // Marks a request as done.
    void UpdateByRequestPush(const Text& requestId);
    // Removes the requests of somebody whom the player has blocked.
    void RemoveRequestByBlock(const Text& playerId);

    // Asks for a highlight on the player's own requests, which the next check puts there.
    void SetFocusIndicator(eVtIndicatorOption option);

    void CheckFocusIndicator();

    // Set before the board is opened to ask for an item.
    bool IsOpenRequestInFriendHome = false, IsOpenGetItem = false;
    Row<DBC_ItemData> GetItemData = nullptr;
};
