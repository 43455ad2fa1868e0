/*
 * Registers the members of the stored records with DESCRIBE, and keeps the lists of search words
 * in order. Both AddKeyword methods pass their list and their own limit to PutFirst, which refuses
 * an empty word or a missing list. PutSearchWordFirst then changes the list, without making these
 * checks itself.
 */
#include "core/files/LocalRecords.h"

#include "core/text/VtUtilText.h"

DESCRIBE(VtLocalUserConfigData, void, FIELD(userInfoDB_json))
DESCRIBE(PatchInfo, void, FIELD(Version), FIELD(FileName), FIELD(ABMD5), FIELD(LzmaMD5), FIELD(lzmaFileSize),
         FIELD(FileSize))
DESCRIBE(KeywordLocalInfo, void, FIELD(CurrentKeywordList))
DESCRIBE(BookKeywordLocalInfo, void, FIELD(CurrentKeywordList))
DESCRIBE(ShopTagCheckInfo, void, FIELD(NewTagInfos), FIELD(ShopItemByTabInfos), FIELD(PrevDisCountInfos))
DESCRIBE(ShopNpcLocalInfo, void, FIELD(PrevShopNpcGoods), FIELD(NewShopNpcGoods), FIELD(IsRefreshInfo))
DESCRIBE(VtDebugLogOption, void, FIELD(BaseDrawMask), FIELD(ForceDrawMask))
DESCRIBE(VtWriteXmlLog, void, FIELD(m_LogList))
DESCRIBE(VtAppInfo, void, FIELD(SplashSoundOn))
DESCRIBE(VtLocalNotificationXml, void, FIELD(ids))
DESCRIBE(AdminArticleInfo, void, FIELD(articleid), FIELD(regTime))
DESCRIBE(AdminArticleReadInfo, void, FIELD(Admininfolist))
DESCRIBE(VtImageCashingFileInfo, void, FIELD(ImageUrl), FIELD(FilePath), FIELD(LastUseTime))
DESCRIBE(VtImageCashingList, void, FIELD(CashingFileInfo))

namespace {

bool PutFirst(List<Text>& words, const std::string& word, size_t most) {
    if (word.empty() || words.IsNone()) return false;
    PutSearchWordFirst(words, word, most);
    return true;
}

}  // namespace

void PutSearchWordFirst(List<Text>& words, const std::string& word, size_t most) {
    // Adding "lamp" to "Chair", "Lamp" removes "Lamp" here and gives "lamp", "Chair", so the
    // latest spelling is the one that stays.
    std::erase_if(words, [&](const Text& old) { return VtUtil::ToLower(old) == VtUtil::ToLower(word); });
    words.insert(words.begin(), word);
    // The insertion can make the list one word too long, and then the oldest word is cut off.
    // Without std::min, resize would fill a shorter list up with blank entries.
    words.resize(std::min(words.size(), most));
}

bool KeywordLocalInfo::AddKeyword(const std::string& keyword) {
    return PutFirst(CurrentKeywordList, keyword, MAX_KEYWORD_COUNT);
}
bool BookKeywordLocalInfo::AddKeyword(const std::string& keyword) {
    return PutFirst(CurrentKeywordList, keyword, MAX_KEYWORD_COUNT);
}
