// The base class of contexts for windows that search for tradeable items by name. It says whether the window shows a
// hint or the recent search words.
#pragma once

#include "engine/bind/Context.h"

enum class eSearchInfoState : int32_t { SearchReady, SearchSuccess, SearchFail };

class CDProductSearch : public Context {
    CLASS_TYPE(CDProductSearch)

public:
    void SetSearchInfo(eSearchInfoState SearchInfoState);

    // Puts a search word at the front of the list, in place of an earlier one that differs only in upper and lower
    // case. Returns false if the word is empty or too long.
    static bool AddKeyword(List<Text>& words, std::string Keyword);

    OBSERVABLE(bool, IsShowKeywordWidget, false)
    OBSERVABLE(bool, IsShowSearchInfo, false)
    OBSERVABLE(bool, IsSearchResult, false)  // if false, SeachInfoMessage says that nothing was found
    OBSERVABLE(Text, SeachInfoMessage, "")
};
