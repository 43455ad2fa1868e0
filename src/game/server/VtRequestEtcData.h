// The stored texts (VtNetworkEtcData) on their way into the game: loaded and handed out at login, and cleaned up later.
#pragma once

#include <set>

#include "engine/scene/Callback.h"
#include "engine/scene/Routine.h"
#include "generated/enums/eEtcDataType.h"

enum class Type_ShopTapType : int32_t;

// What the login load brings to the features, in the order in which it is told.
struct EtcDataResults {
    static inline Callback<int32_t> setTodayInviteCount;  // friends invited and woken up today
    static inline Callback<const List<Text>&> setMarketKeywords, setRequestKeywords;
    // The shop: which tabs are marked as new, and which goods the player has seen in each. Then the tab's present goods
    // are to be compared with these.
    static inline Callback<const Dict<int32_t, bool>&, const Dict<int32_t, std::set<int32_t>>&> setShopTags;
    static inline Callback<Type_ShopTapType> checkShopTab;
    // The requests for the shop's lists.
    static inline std::function<Routine()> getSetGoods, getSeasonOffGoods, getGuildSetGoods;
    // The neighbours' shop: its stored texts, or null; then it can show itself; and the request for its list.
    static inline Callback<const Dict<std::string, std::string>*> setShopNpc;
    static inline Callback<> setShopNpcObject;
    static inline std::function<Routine()> getShopNpcGoods;
    static inline Callback<bool> showGuideBookBadge;
};

namespace VtRequestEtcData {

// Loads everything and hands it out. The flag is set once that is over, whether it went well or not.
Routine _RequestEtcData_Login();
inline bool IsRequestEtcData_Login = false;

}  // namespace VtRequestEtcData

namespace VtRequest {

// Stored times that have run out, as the checks below found them. The friend list empties this when it loads.
struct ExpiredFriend {
    eEtcDataType type;
    std::string uuid;
};
inline std::vector<ExpiredFriend> RemoveFriendIds;

// Removes those from the server; every page of the guide book that was ever new; and stores the device's options.
Routine _RemoveEtcData_FriendInfo();
Routine _RemoveEtcData_NPCBookTag();
Routine _SetEtcData_GameOption();

}  // namespace VtRequest

namespace VtUtil {

// Whether a friend of the messenger may be invited, or woken up, again. A time that has run out is noted above.
bool IsPossibleInviteFriend(const std::string& uuid);
bool IsPossibleWakeUpFriend(const std::string& uuid);

}  // namespace VtUtil
