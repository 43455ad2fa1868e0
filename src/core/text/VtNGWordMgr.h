// The banned words. The list is downloaded on the live service and cached for the next start. Chat, guest books,
// messages and the timeline check a text before they send it:
//
//     if (VtNGWordMgr::Get()->IsContainNGWord(text)) return;   // the player has been told
#pragma once

#include "core/state/Singleton.h"

class VtNGWordMgr final : public VtSingleton<VtNGWordMgr> {
    CLASS_TYPE(VtNGWordMgr)

public:
    // On the live service, loads the list of banned words. The old list applies until the new list has arrived. On
    // other servers, no words are banned.
    void init();
    // Adds the words of a text, one per line. With `save`, the text is cached for the next start.
    void SetNGWord(const std::string& mNGWords, bool save);
    // Whether a text contains a banned word, ignoring case. If it does, a message shows the player the word.
    bool IsContainNGWord(std::string_view content);
    void ShowAlert(const std::string& word);

    const std::vector<std::string>& GetNGWordList() const { return NGWordList; }
    int WordCount() const { return int(NGWordList.size()); }
    // The longest word's length in UTF-16 units.
    int MaxLength() const { return words.empty() ? 0 : int(words.rbegin()->first); }

private:
    Routine InitNGWordList();
    Routine Download(std::string url);

    std::vector<std::string> NGWordList;                         // the words as received
    std::map<size_t, std::unordered_set<std::u16string>> words;  // the words in lower case, by length
    bool isRenewing = false;                                     // the next SetNGWord replaces the list
};
