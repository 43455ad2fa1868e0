// Stores the balances of a reply in the player's profile. A reply without them changes nothing. The first two return
// the change, which the HUD and the analytics need.
#pragma once

#include "engine/base/Containers.h"

class CDUser;
struct UserMoney;
enum class Ref_PriceType : int32_t;

UserMoney SetWallet(CDUser& me, const Box<UserMoney>& money);
// Like SetWallet, but also updates the edit mode's copy, for payments during an edit or a drag over the plots.
UserMoney SetWallets(CDUser& me, const Box<UserMoney>& money);
// For other changes of the profile while an edit or the wardrobe may be open: adds the difference to the edit mode's
// copy.
void UpdateEditWallet(const CDUser& me, const UserMoney& before);
// For the developer mode, whose replies tell what was paid: takes it from the profile and the edit mode's copy.
void PayFromWallets(CDUser& me, Ref_PriceType priceType, int32_t price);
