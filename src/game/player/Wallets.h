// Stores the balances of a reply in the player's profile. A reply without them changes nothing. SetWallet and
// SetWallets return the change, which the HUD and the analytics need.
#pragma once

#include "engine/base/Containers.h"

class CDUser;
struct UserMoney;
enum class Ref_PriceType : int32_t;

UserMoney SetWallet(CDUser& me, const Box<UserMoney>& money);
// Like SetWallet, but also updates the edit mode's copy of the profile. For payments that are possible while the player
// edits a field or drags a finger over the plots.
UserMoney SetWallets(CDUser& me, const Box<UserMoney>& money);
// Adds what the player has gained or paid since `before` to the edit mode's copy of the profile. Call it after balances
// were changed without SetWallets, if the edit mode or the wardrobe may be open.
void UpdateEditWallet(const CDUser& me, const UserMoney& before);
// Subtracts a price from the balances in the profile and in the edit mode's copy. For replies without new balances.
void PayFromWallets(CDUser& me, Ref_PriceType priceType, int32_t price);
