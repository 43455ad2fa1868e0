/*
 * Gives record types a run-time description, a table of their members, and maintains two lists of
 * recently used keywords. Code that goes by the descriptions knows just the members listed here,
 * so a member added to a class needs an entry as well. Both keyword records pass their list to one
 * helper, which keeps it newest first, free of repeats and within a limit.
 */
#include "core/LocalRecords.h"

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
DESCRIBE(VtDBArticleComment, void, FIELD(articleId), FIELD(commentNo), FIELD(state), FIELD(commenterId), FIELD(content),
         FIELD(regDate), FIELD(modDate), FIELD(loveCount), FIELD(preferenceType))
DESCRIBE(VtDBTimeline, void, FIELD(ArticleDict), FIELD(CommentDict), FIELD(ArticleLoveDict))

// Described beside the class, since one of its members is called "type".
namespace {
// Serves as a scope for the member table and is never instantiated. Self names the class to which
// the listed members belong.
struct ArticleMembers {
    using Self = VtDBGameFeedArticle;
    static constexpr Member all[] = {FIELD(articleId),
                                     FIELD(authorId),
                                     FIELD(nickname),
                                     FIELD(level),
                                     FIELD(state),
                                     FIELD(type),
                                     FIELD(content),
                                     FIELD(categoryId),
                                     FIELD(regDate),
                                     FIELD(modDate),
                                     FIELD(loveCount),
                                     FIELD(commentCount),
                                     FIELD(openLevel),
                                     FIELD(pushStep),
                                     FIELD(lang),
                                     FIELD(imageUrl),
                                     FIELD(preferenceType),
                                     FIELD(commentYn),
                                     FIELD(subscriptionState),
                                     FIELD(bestComment),
                                     FIELD(gameFeed),
                                     FIELD(tag),
                                     FIELD(value1),
                                     FIELD(value2)};
};
}  // namespace
// Being constinit, this is filled in before any code runs, so static objects elsewhere can use it
// whatever the order of initialisation. The build fails if the table stops being a constant.
constinit const Type VtDBGameFeedArticle_type =
    describe::Class<VtDBGameFeedArticle, void>("VtDBGameFeedArticle", ArticleMembers::all);

namespace {

// Moves or adds a word to the front and lets the oldest fall off the end. The limit must be at
// least 1, since most - 1 is unsigned.
bool PutFirst(List<Text>& words, const std::string& word, size_t most) {
    if (word.empty() || words.IsNone()) return false;
    // Erasing comes before the length check, so repeating a word costs no other its place. With a
    // limit of 5 and a full list, a known word leaves 4 and nothing is cut; a new one cuts the
    // list to 4, and the insertion makes it 5 again.
    std::erase(words, word);
    if (words.size() >= most) words.resize(most - 1);
    words.insert(words.begin(), word);
    return true;
}

}  // namespace

// False means the list is unchanged; true also comes for a keyword that was there already and just
// moved up.
bool KeywordLocalInfo::AddKeyword(const std::string& keyword) {
    return PutFirst(CurrentKeywordList, keyword, MAX_KEYWORD_COUNT);
}
bool BookKeywordLocalInfo::AddKeyword(const std::string& keyword) {
    return PutFirst(CurrentKeywordList, keyword, MAX_KEYWORD_COUNT);
}
