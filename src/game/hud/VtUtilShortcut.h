// Leads from anywhere in the interface to the window that something is done in: quests, missions and tooltips name it
// with a Ref_UiLinkType. And tells open windows when the player's items have changed.
#pragma once

#include <span>

#include "engine/base/Containers.h"
#include "engine/scene/Callback.h"

enum class eVtUIMode : int32_t;
enum class Ref_UiLinkType : int32_t;

// What the rooms of the windows bring, each its own part.
struct UILinks {
    static inline std::function<void(eVtUIMode)> beginMode;          // through the queue of tasks
    static inline std::function<std::vector<eVtUIMode>()> getModes;  // all that are open
    // Whether an object stands at home that serves a link: a mailbox, a wardrobe...
    static inline std::function<bool(Ref_UiLinkType)> isPlaceByUILinkTypeObject;
    static inline Callback<> openInventory, showProfile, showFriendAdd, prepareGuideBook, showGuildJoin;
    static inline Callback<int> showLuckyBoxGroup;

    // Windows that show counts of items, by the mode in which they are open; and the inventory's own count.
    static inline Dict<eVtUIMode, Event<>> onItemsChanged;
    static inline Callback<> updateSlotCountInfo;
};

namespace VtUtil {

// Opens the window of a link. False, and the player is told, when the object that it takes is not at home.
bool ShortCutUILink(Ref_UiLinkType link);
// After any change of the player's items.
void UpdateUIByChange();
// Whether one of some modes is open, also below others.
bool IsExistModeNow(std::span<const eVtUIMode> modes);
inline bool IsExistModeNow(std::initializer_list<eVtUIMode> modes) {
    return IsExistModeNow(std::span(modes.begin(), modes.size()));
}

}  // namespace VtUtil
