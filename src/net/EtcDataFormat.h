// The formats of the values that the game stores on the server (VtNetworkEtcData). Old clients read them too, so they
// must not change:
//
//   type                      key                       value
//   FriendInvite, -WakeUp     the friend's uuid         when the friend was last invited, or woken up
//   MarketKeyword, Request-   the player's id           searched words, the latest first: a|b|
//   MarketKeyword             csp and an item's id      the price at which the player last sold it
//   ShopNewTag                a tab of the shop         1 while something in it is new, else 0
//   Shop...NewTagItems        a tab                     the goods that were in it: 7|8|
//   ShopNpcItems              a goods id                when it was last bought, Unix milliseconds
//                             IsRefreshInfo             1 when there are new goods to announce, else 0
//   LuckyBoxTagInfo           a lucky box               False once the player has looked at it
//   NPCBookTagInfo            an NPC                    false while its page in the guide book is new, then true
//   FavoriteItem, -Craft      an item, a recipe         empty: only the key counts
//   GameOption                Json                      the device's options
#pragma once

#include <set>

#include "engine/base/Date.h"
#include "generated/enums/eEtcDataType.h"

namespace EtcDataFormat {

// The stored texts of one eEtcDataType, by key. The functions below take null if nothing is stored.
using Values = Dict<std::string, std::string>;

// Dates are written in one format on all devices. The localised formats of older clients are still read.
std::string WriteDate(Date date);
std::optional<Date> ReadDate(std::string_view text);

// Lists end with a separator. ReadNumbers skips entries that aren't numbers.
std::string WriteList(const std::vector<int32_t>& numbers);
std::vector<int32_t> ReadNumbers(std::string_view text);
std::string WriteWords(const List<Text>& words);
List<Text> ReadWords(std::string_view text);

// Whether each shop tab is marked as new. A tab without a stored value is new.
Dict<int32_t, bool> ReadShopNewTags(const Values* values);
// Adds the stored goods of each tab to itemsByTab.
void ReadShopItems(const Values* values, Dict<int32_t, std::set<int32_t>>& itemsByTab);
// The type under which a tab's goods are stored; None if they aren't stored.
eEtcDataType GetShopItemsType(int32_t tabId);

struct ShopNpcItems {
    bool isRefresh = false;
    Dict<int32_t, int64_t> prevBuyTimes;  // by goods id
};
// Reads the stored values into `items`. If the goods can't be read, the previous ones are kept.
void ReadShopNpcItems(const Values* values, ShopNpcItems& items);
Values WriteShopNpcItems(const ShopNpcItems& items);

// Whether a lucky box is new to the player.
bool IsNewLuckyBox(std::string_view value);

}  // namespace EtcDataFormat
