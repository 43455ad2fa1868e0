// Functions that apply a server reply to the player's balances. SetWallet and SetWallets return how much each balance
// has changed. If `money` is null, they do nothing.
#pragma once

#include "engine/base/Containers.h"

class CDUser;
struct UserMoney;
enum class Ref_PriceType : int32_t;

UserMoney SetWallet(CDUser& me, const Box<UserMoney>& money);
// Like SetWallet, but also updates the edit mode's copy of the profile. Use it for payments that are possible while the
// player farms, edits a field or tries on clothes.
UserMoney SetWallets(CDUser& me, const Box<UserMoney>& money);
// Updates the edit mode's copy of the profile after the balances have changed. `before` holds the old balances.
// SetWallets already calls this function.
void UpdateEditWallet(const CDUser& me, const UserMoney& before);
// Subtracts a price from the balances in the profile and in the edit mode's copy. Call this function if the reply has
// no balances.
void PayFromWallets(CDUser& me, Ref_PriceType priceType, int32_t price);
