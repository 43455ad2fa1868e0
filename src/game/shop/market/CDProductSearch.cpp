/*
 * Holds the search state that a window displays and maintains lists of recent search words.
 * SetSearchInfo turns the outcome of a search into a visible or hidden hint, while AddKeyword
 * tidies a word and hands it to the list that the caller owns.
 */
#include "game/shop/market/CDProductSearch.h"

#include "core/files/LocalRecords.h"
#include "data/text/VtString.h"
#include "engine/base/Utf16.h"
#include "generated/enums/Ref_GameString.h"

DESCRIBE(CDProductSearch, Context, OBSERVED(IsShowKeywordWidget), OBSERVED(IsShowSearchInfo), OBSERVED(IsSearchResult),
         OBSERVED(SeachInfoMessage))

void CDProductSearch::SetSearchInfo(eSearchInfoState SearchInfoState) {
    SetIsShowSearchInfo(SearchInfoState != eSearchInfoState::SearchSuccess);
    // A successful search only hides the hint; its text and IsSearchResult keep their earlier
    // values.
    if (!IsShowSearchInfo()) return;
    SetIsSearchResult(SearchInfoState == eSearchInfoState::SearchReady);
    SetSeachInfoMessage(VtString::Get(IsSearchResult() ? Ref_GameString::Market_BuyList_Keyword
                                                       : Ref_GameString::Market_BuyList_Noname));
}

bool CDProductSearch::AddKeyword(List<Text>& words, std::string Keyword) {
    constexpr size_t longest = 100;  // so that all words together fit into the stored list
    // Comes before the checks, so "a|b" is kept as "ab" and a lone "|" counts as empty. The length
    // is in UTF-16 units, where an emoji usually takes two or more.
    std::erase(Keyword, '|');
    if (Keyword.empty() || Utf16Length(Keyword) > longest) return false;
    PutSearchWordFirst(words, Keyword, KeywordLocalInfo::MAX_KEYWORD_COUNT);
    return true;
}
