// Knows where the player can get an item, and leads there.
#pragma once

#include "data/Row.h"
#include "generated/enums/eQuickMove.h"

enum class eItemState : int32_t;
struct DBC_ItemData;
enum class Ref_UiLinkType : int32_t;

class VtGetItemMgr {
public:
    // Whether the current field has an object that serves a link, such as a mailbox or a wardrobe.
    static bool IsPlaceByUILinkTypeObject(Ref_UiLinkType link, bool isFriendHome = false);
    // All places where the player can get the item now.
    static eQuickMove GetItemQuickMove(int32_t itemId, eItemState state);
    // Leads to one of them.
    static void OnClickQuickMove(eQuickMove place, Row<DBC_ItemData> item);
};
