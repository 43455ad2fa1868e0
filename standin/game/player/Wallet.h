// Functions that take, add and report a player's money.
#pragma once
#include "generated/net/field.h"
#include "generated/net/player.h"

enum class Ref_PriceType : int32_t;

// Returns the player's balances in the form that replies use.
UserMoney GetMoney(const UserGameData& data);
// Pays a price. Spends bought cash before free cash. Returns false and changes nothing if the player can't pay it.
bool Pay(UserGameData& data, Ref_PriceType currency, int64_t price);
// Adds to a balance, but no more than its type can hold. Returns how much was added.
template <class Balance>
int64_t AddTo(Balance& balance, int64_t amount) {
    amount = std::min<int64_t>(amount, std::numeric_limits<Balance>::max() - balance);
    balance += Balance(amount);
    return amount;
}
// Adds to the balance of a currency. Cash is added as free cash. Does nothing for ACTIONPOINT and DEFAULT, which have
// no balance.
void Earn(UserGameData& data, Ref_PriceType currency, int64_t amount);
// Adds hearts, or takes them if the number is negative. The balance stays between 0 and the wallet's limit.
void GiveHearts(UserGameData& data, int64_t hearts);
