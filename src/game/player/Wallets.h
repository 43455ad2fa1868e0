// Takes the balances of a reply into the player's profile. A reply without them changes nothing. Both functions return
// the change, which the HUD and the analytics need.
#pragma once

#include "engine/base/Containers.h"

class CDUser;
struct UserMoney;

UserMoney SetWallet(CDUser& me, const Box<UserMoney>& money);
// Also updates the edit mode's copy, for what can be paid during an edit or a drag over the plots.
UserMoney SetWallets(CDUser& me, const Box<UserMoney>& money);
