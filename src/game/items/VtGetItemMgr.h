// Knows where the player can get an item, and leads there.
#pragma once

enum class Ref_UiLinkType : int32_t;

class VtGetItemMgr {
public:
    // Whether the current field has an object that serves a link, such as a mailbox or a wardrobe.
    static bool IsPlaceByUILinkTypeObject(Ref_UiLinkType link, bool isFriendHome = false);
};
