// The words that no name may contain.
#pragma once

#include "generated/enums/Ref_CmdResult.h"
#include "standin/game/StandInImageServer.h"

// Whether a name has one. The reply then tells which, and whether it is all of the name.
template <class RES>
bool HasBannedWord(const Text& name, RES& res) {
    for (const std::string_view word : StandInImageServer::BannedWords) {
        if (name.find(word) == std::string::npos) continue;
        res.errorCode = int32_t(name == word ? Ref_CmdResult::NICKNAME_BANNED_WORD_WHOLE
                                             : Ref_CmdResult::NICKNAME_BANNED_WORD_PARTIAL);
        res.bannedWord = word;
        return true;
    }
    return false;
}
