// The words that players may not send. The live service's content server has the list; the device keeps it for the next
// start. Chat, guest books, messages and the timeline ask before they send a text:
//
//     if (VtNGWordMgr::Get()->IsContainNGWord(text)) return;   // the player has been told
#pragma once

#include "core/Singleton.h"

class VtNGWordMgr final : public VtSingleton<VtNGWordMgr> {
    CLASS_TYPE(VtNGWordMgr)

public:
    // Finds the list anew, on the live service; elsewhere nothing is banned. The present words hold until others have
    // come.
    void init();
    // Adds the words of a text, one a line. On demand the text is stored as the list of the next start.
    void SetNGWord(const std::string& mNGWords, bool save);
    // Whether a text holds a banned word, in capitals or not. Tells the player of the first: the shortest, then the
    // leftmost.
    bool IsContainNGWord(std::string_view content);
    void ShowAlert(const std::string& word);

    const std::vector<std::string>& GetNGWordList() const { return NGWordList; }
    int GetWordCount() const { return int(NGWordList.size()); }
    // Of the longest word, in UTF-16 units.
    int GetMaxLength() const { return words.empty() ? 0 : int(words.rbegin()->first); }

private:
    Routine InitNGWordList();
    Routine Download(std::string url);

    std::vector<std::string> NGWordList;                         // as they came
    std::map<size_t, std::unordered_set<std::u16string>> words;  // in small letters, by length
    bool isRenewing = false;                                     // the next words take the place of these
};
