// Values that the whole game shares with its server, and small helpers for dates, colours and files. The same namespace
// also has the helpers for record files, in core/files/VtXmlFiles.h, and the ids of special items, in
// data/rules/KnownItems.h.
#pragma once

#include "core/files/VtXmlFiles.h"
#include "core/time/VtTimeSystem.h"
#include "data/rules/KnownItems.h"
#include "net/VtNetFunction.h"

namespace VtNetConstants {

inline constexpr float PI = 3.1415927f;
inline constexpr float ClientPacketWatingTime = 10;  // seconds

inline constexpr int32_t ACTIONPOINT_RECHARGE_MAX_COUNT = 5;
inline constexpr int32_t ACTIONPOINT_RECHARGE_SECONDS = 900;
inline constexpr int32_t DEFAULT_USER_LEVEL = 10;
inline constexpr int32_t INVENTORY_LACK_REMAIN_COUNT = 5;  // the number of free slots at which the player is warned
inline constexpr int32_t ReformItem = 100'000'000;         // items with a greater id are reformed items

// The request board. The colours are markup tags in a label's text.
inline constexpr const char* REQUEST_ACCEPT_RESULT_ANIMNAME = "happy01";
inline constexpr const char* REQUEST_ITEMCOUNT_COLOR_ENOUGH = "[6c9231FF]";
inline constexpr const char* REQUEST_ITEMCOUNT_COLOR_ENOUGH_EVENT = "[e88414FF]";
inline constexpr const char* REQUEST_ITEMCOUNT_COLOR_NOT_ENOUGH_CURRENT = "[d46a64FF]";
inline constexpr const char* REQUEST_ITEMCOUNT_COLOR_NOT_ENOUGH_REQUIRE = "[ad8b81FF]";

// The shop's colours for goods that the player can or can't buy.
inline constexpr const char* SHOP_COLOR_BUY_IMPOSSIBLE = "#B2A6A5FF";
inline constexpr const char* SHOP_LEVEL_COLOR_BUY_POSSIBLE = "#6b4d3eFF";
inline constexpr const char* SHOP_DECO_COLOR_BUY_POSSIBLE_PLUS = "#E66767FF";
inline constexpr const char* SHOP_DECO_COLOR_BUY_POSSIBLE_MINUS = "#3580acFF";
inline constexpr const char* SHOP_COUNT_BG_COLOR_BUY_IMPOSSIBLE = "#ff524eFF";
inline constexpr const char* SHOP_COUNT_BG_COLOR_BUY_POSSIBLE = "#744b41FF";

// The market. MARKET_NORMAL and MARKET_TERMINATE are unused.
inline constexpr int32_t MARKET_NORMAL = 1;
inline constexpr int32_t MARKET_TERMINATE = 2;
inline constexpr const char* MARKET_PRICE_COLOR_PRODUCT_ALREADY_SELL = "[fff002FF]";
inline constexpr int32_t Market_Search_Item_MaxCount = 20;
inline constexpr int32_t Market_SignUp_MinCount = 10;

// Friends and visits.
inline constexpr int32_t Visit_Request_Limit = 50;
inline constexpr int32_t Visit_DaysLater = 15;
inline constexpr int32_t SocialFriend_Request_Limit = 150;
inline constexpr int32_t FRIEND_LATELY_VISIT_DAYS_VALUE = 7;
inline constexpr const char* FRIEND_BLOCK_RESULT_ANIMNAME = "sad01";
inline constexpr const char* FRIEND_DEFAULT_ANIMNAME = "hi01";
inline constexpr int32_t FRIEND_FOLLOWERS_RECOMMAND_RATE = 20;
inline constexpr int32_t FRIEND_RANKER_RECOMMAND_RATE = 100;
inline constexpr int32_t FRIEND_RANKER_TOP_LEVEL_VALUE = 1000;
inline constexpr int32_t FRIEND_VISIT_REW_HEARTID = -99;  // an item id that stands for hearts
inline constexpr int32_t FRIEND_VISIT_REW_GOLDID = -98;
inline constexpr int32_t FRIEND_VISIT_REW_CASHID = -97;

// Each of these values stands for 100 percent, except for FISHING_SUCCESS_ZONE_MERGE_GAP.
inline constexpr int32_t FISHING_SUCCESS_ZONE_TOTAL_RANGE = 100;
inline constexpr int32_t FISHING_SUCCESS_ZONE_MERGE_GAP = 1;  // success zones with a gap this small are merged
inline constexpr int32_t BUFF_RATE_MAX = 100;
inline constexpr int32_t BUFF_FARMGETITEM_RATE_MAX = 10'000;
inline constexpr int32_t DECO_EMTPY_TILE_RATE_BASE = 100;
inline constexpr int32_t DECO_PENALTY_RATE_BASE = 100;
inline constexpr int32_t DECO_BONUS_RATE_BASE = 100;
inline constexpr int32_t FARMTIME_PERCENTAGE_BASE = 100;

// Guilds and seasons.
inline constexpr int32_t GuildFieldId = 200;  // the guild hall
inline constexpr int32_t Guild_Request_Limit_Level = 10;
inline constexpr int32_t Season_Ranking_Limit_Point = 1;

// The messenger's error codes for refused messages.
inline constexpr int32_t ORRIN_ERROR_CODE_BLOCKED_ACTION = -4;
inline constexpr int32_t ORRIN_ERROR_CODE_NOT_EXIST_ORRIN_USER = 7202;
inline constexpr int32_t ORRIN_ERROR_CODE_NOT_SUPPORT_OS = 5001;
inline constexpr int32_t ORRIN_ERROR_CODE_NOT_ALLOW_MSG = 7101;
inline constexpr int32_t ORRIN_ERROR_CODE_ALREADY_SEND_MSG_MONTHLY = 7001;
inline constexpr int32_t ORRIN_ERROR_CODE_MAX_SEND_MSG_DAILY = 7002;

// Whether a date from the server is valid: after the start of 1970 and not after MaxValue.
inline bool CheckValidDateTime(Date time) { return VtTimeSystem::MinValue < time && time <= VtTimeSystem::MaxValue; }

// Packs a colour into one integer, using the low 8 bits of each channel.
constexpr int32_t ARGBToInt32(int32_t a, int32_t r, int32_t g, int32_t b) {
    return int32_t(uint32_t(a & 255) << 24 | uint32_t(r & 255) << 16 | uint32_t(g & 255) << 8 | uint32_t(b & 255));
}

// Write and read a binary file. Writing is atomic, and returns false on an error.
inline bool ByteArrayToFile(const std::string& path, std::string_view buffer) { return StringToFile(path, buffer); }
Text FileToByteArray(const std::string& path);  // IsNone() if the file can't be read

// Convert a record to bytes and back. The bytes are JSON text.
template <class T>
std::string ObjectToByteArray(const T& record) {
    return VtNetFunction::ToJson(record);
}
template <class T>
std::optional<T> ByteArrayToObject(std::string_view bytes) {
    return VtNetFunction::ToObject<T>(bytes);
}

}  // namespace VtNetConstants
