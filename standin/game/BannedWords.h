// Finds words that are banned in names and in texts for other players.
#pragma once

#include "core/text/VtUtilText.h"
#include "generated/enums/Ref_CmdResult.h"
#include "standin/game/StandInImageServer.h"

// The first banned word in a text, ignoring case; empty if there is none.
inline std::string_view FindBannedWord(std::string_view text) {
    for (const std::string_view word : StandInImageServer::BannedWords)
        if (VtUtil::IsContainStringIgnoreCase(text, word)) return word;
    return {};
}

// Whether a name contains a banned word. If so, writes the word into the reply, with an error code that tells whether
// the word is the whole name.
template <class RES>
bool HasBannedWord(const Text& name, RES& res) {
    const std::string_view word = FindBannedWord(name);
    if (word.empty()) return false;
    res.errorCode = int32_t(name.size() == word.size() ? Ref_CmdResult::NICKNAME_BANNED_WORD_WHOLE
                                                       : Ref_CmdResult::NICKNAME_BANNED_WORD_PARTIAL);
    res.bannedWord = word;
    return true;
}
