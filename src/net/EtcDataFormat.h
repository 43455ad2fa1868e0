// The formats of the values that the game stores on the server (VtNetworkEtcData). Old clients read them too, so they
// must not change:
//
//   type                  key                   value
//   FriendInvite          the friend's uuid     when the player last invited the friend
//   FriendWakeUp          the friend's uuid     when the player last sent the friend a reminder
//   MarketKeyword         the player's id       the words of the last searches in the market, the latest first: a|b|
//                         csp and an item's id  the price at which the player last sold the item
//   RequestKeyword        the player's id       the words of the last searches for items to request: a|b|
//   ShopNewTag            a shop tab's id       1 while something in the tab is new, else 0
//   Shop...NewTagItems    a shop tab's id       the ids of the goods that were in the tab: 7|8|
//   ShopNpcItems          a goods id            when the player bought the goods, in Unix milliseconds; 0 if in stock
//                         IsRefreshInfo         1 if there are new goods to announce, else 0
//   LuckyBoxTagInfo       a lucky box's id      False after the player has looked at the box
//   NPCBookTagInfo        an NPC's id           false while the NPC's page in the guide book is new, then true
//   FavoriteItem          an item's id          empty: only the key counts
//   FavoriteCraft         a recipe's id         empty: only the key counts
//   GameOption            Json                  the device's options
#pragma once

#include <set>

#include "engine/base/Date.h"
#include "generated/enums/eEtcDataType.h"

namespace EtcDataFormat {

// The stored texts of one eEtcDataType, by key. A null `const Values*` means that nothing is stored.
using Values = Dict<std::string, std::string>;

// Dates are written in one format on all devices. The localised formats of older clients are still read.
std::string WriteDate(Date date);
std::optional<Date> ReadDate(std::string_view text);

// Each list ends with a separator. ReadNumbers skips entries that aren't numbers.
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
