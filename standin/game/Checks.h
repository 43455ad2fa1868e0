// Checks that the rules of many features begin with. Each refuses the request when it fails.
#pragma once

#include "standin/game/Rules.h"

struct DBC_ItemData;
enum class Ref_PriceType : int32_t;

// For what is well-formed but not allowed; see Require for what is malformed.
inline void RefuseUnless(bool isAllowed, Ref_CmdResult code) {
    if (!isAllowed) throw Refusal{code};
}

// The record of a player who has an account. It has its game data.
UserInfo& InfoOf(Visit& visit);
const DBC_ItemData& RequireItem(int32_t itemId);
// Takes a price as Pay does. Nothing changes when the player can't pay it.
void Charge(UserGameData& wallet, Ref_PriceType currency, int64_t price);
