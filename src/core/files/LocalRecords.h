// The records that the client stores in files on the device. Don't rename or reorder their members: later versions of
// the game must still read the files. If a map has player ids as keys, it has an entry for everyone who has played on
// this device.
#pragma once

#include "engine/base/Date.h"

// Wraps a text, usually another record as JSON.
struct VtLocalUserConfigData {
    Text userInfoDB_json;
    RECORD_TYPE(VtLocalUserConfigData)
};

// A downloadable content file, as listed by the content server and as recorded on the device.
struct PatchInfo {
    Text Version;
    Text FileName;  // the bundle's name in lower case
    Text ABMD5, LzmaMD5;
    int64_t lzmaFileSize = 0;  // the unpacked bundle's size in bytes; 0 if unknown
    float FileSize = 0;        // download size in megabytes
    RECORD_TYPE(PatchInfo)
};

// Puts a word at the front of a list of at most `most` search words. The word replaces an earlier one that differs only
// in upper and lower case.
void PutSearchWordFirst(List<Text>& words, const std::string& word, size_t most);

// Words that the player searched for, the latest first. Words that differ only in upper and lower case count as the
// same word. The market's words and the request board's words are in separate files.
struct KeywordLocalInfo {
    static constexpr size_t MAX_KEYWORD_COUNT = 6;
    List<Text> CurrentKeywordList = List<Text>::Empty();
    RECORD_TYPE(KeywordLocalInfo)

    // Puts a word at the front of the list. Returns whether the list must be saved.
    bool AddKeyword(const std::string& keyword);
};

// The guide book's search words.
struct BookKeywordLocalInfo {
    static constexpr size_t MAX_KEYWORD_COUNT = 10;
    List<Text> CurrentKeywordList = List<Text>::Empty();
    RECORD_TYPE(BookKeywordLocalInfo)

    bool AddKeyword(const std::string& keyword);
};

// The time of each invitation to a messenger friend, in Unix milliseconds, by player id and friend id.
using InviteInfo = Dict<Text, Dict<Text, int64_t>>;

// For each player, the shop tabs that are marked as new, and the goods that each tab has shown so far.
struct ShopTagCheckInfo {
    Dict<Text, Dict<int32_t, bool>> NewTagInfos = Dict<Text, Dict<int32_t, bool>>::Empty();
    Dict<Text, Dict<int32_t, Dict<int32_t, int32_t>>> ShopItemByTabInfos =
        Dict<Text, Dict<int32_t, Dict<int32_t, int32_t>>>::Empty();
    Dict<Text, Dict<int32_t, int32_t>> PrevDisCountInfos =
        Dict<Text, Dict<int32_t, int32_t>>::Empty();  // discounts in percent, by item
    RECORD_TYPE(ShopTagCheckInfo)
};

// What the game remembers about the NPC shop for each player. PrevShopNpcGoods holds the time when each of the goods
// was bought (Unix milliseconds; 0 if in stock). NewShopNpcGoods lists the goods that are back in stock. IsRefreshInfo
// is true if the player hasn't seen the new list of goods yet.
struct ShopNpcLocalInfo {
    Dict<Text, Dict<int32_t, int64_t>> PrevShopNpcGoods = Dict<Text, Dict<int32_t, int64_t>>::Empty();
    Dict<Text, Dict<int32_t, bool>> NewShopNpcGoods = Dict<Text, Dict<int32_t, bool>>::Empty();
    Dict<Text, bool> IsRefreshInfo = Dict<Text, bool>::Empty();
    RECORD_TYPE(ShopNpcLocalInfo)
};

// The names of the enabled log categories.
struct VtDebugLogOption {
    List<Text> BaseDrawMask = List<Text>::Empty();
    List<Text> ForceDrawMask = List<Text>::Empty();
    RECORD_TYPE(VtDebugLogOption)
};

// The latest diagnostic lines of this run.
struct VtWriteXmlLog {
    static constexpr size_t MaxLines = 1000;
    List<Text> m_LogList = List<Text>::Empty();
    RECORD_TYPE(VtWriteXmlLog)

    void WriteXmlLog(const std::string& line) {
        if (m_LogList.size() >= MaxLines) m_LogList.erase(m_LogList.begin());
        m_LogList.push_back(line);
    }
};

struct VtAppInfo {
    bool SplashSoundOn = true;
    RECORD_TYPE(VtAppInfo)
};

// The ids of the scheduled local notifications, separated by "|".
struct VtLocalNotificationXml {
    Text ids;
    RECORD_TYPE(VtLocalNotificationXml)
};

// An article by the game's operators, and when this device first received it.
struct AdminArticleInfo {
    Text articleid;
    int64_t regTime = 0;  // Unix milliseconds
    RECORD_TYPE(AdminArticleInfo)
};
struct AdminArticleReadInfo {
    List<AdminArticleInfo> Admininfolist = List<AdminArticleInfo>::Empty();
    RECORD_TYPE(AdminArticleReadInfo)
};

// A downloaded picture. All pictures' files are in one folder.
struct VtImageCashingFileInfo {
    Text ImageUrl;
    Text FilePath;     // only the file's name, without a folder
    Date LastUseTime;  // UTC
    RECORD_TYPE(VtImageCashingFileInfo)
};
struct VtImageCashingList {
    List<VtImageCashingFileInfo> CashingFileInfo = List<VtImageCashingFileInfo>::Empty();
    RECORD_TYPE(VtImageCashingList)
};
