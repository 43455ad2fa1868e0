// The context of a search for tradeable items by a part of their name: the hint in place of results, and the recent
// search words.
#pragma once

#include "engine/bind/Context.h"

enum class eSearchInfoState : int32_t { SearchReady, SearchSuccess, SearchFail };

class CDProductSearch : public Context {
    CLASS_TYPE(CDProductSearch)

public:
    void SetSearchInfo(eSearchInfoState SearchInfoState);

    // Puts a word at the front of a list. False if it is too long, or consists only of the stored list's separator.
    static bool AddKeyword(List<Text>& words, std::string Keyword);

    OBSERVABLE(bool, IsShowKeywordWidget, false)
    OBSERVABLE(bool, IsShowSearchInfo, false)
    OBSERVABLE(bool, IsSearchResult, false)  // false while the hint says that nothing was found
    OBSERVABLE(Text, SeachInfoMessage, "")
};
