// Reads and stores the records of the local server's players, and finds other players' offers on the market. Also has
// functions that many request handlers share.
#pragma once

#include <span>

#include "engine/base/Containers.h"

enum class Ref_PriceType : int32_t;
struct DBC_InventoryExpandData;
struct RES_POSTBOX_RECEIVE;
struct Res_Base;
struct VtDBMarketItem;
struct VtDBProfile;
struct VtDBUser;
template <class T>
struct VtLocalFileDB;

// Gives access to the players' database, and keeps it open as long as the LocalUsers object exists. Use it to read all
// players, or to add one.
class LocalUsers {
public:
    LocalUsers();
    ~LocalUsers();
    LocalUsers(const LocalUsers&) = delete;

    VtLocalFileDB<VtDBUser>& operator*() const;
    VtLocalFileDB<VtDBUser>* operator->() const { return &**this; }

private:
    bool wasOpen;
};

namespace VtNetFunction {

// Returns a copy of a player's record, or nullopt if there is no such player. isMyUserData is true for the player who
// is playing now.
std::optional<VtDBUser> GetUserInfo(const Text& userId, bool isMyUserData);
// Adds a new player. False when the id is taken.
bool RegisterUserInfo(const Text& userId, const VtDBUser& user);
// Store a player's changed record in the database. SaveUserInfo takes the player's id from the record, and SetUserInfo
// takes it from `userId`.
void SaveUserInfo(VtDBUser& user, bool isMyUserData);
void SetUserInfo(const Text& userId, VtDBUser& user, bool isMyUserData);

// Makes the player pay a price. A price below 1 counts as paid.
bool Payment(VtDBUser& user, Ref_PriceType priceType, int32_t priceValue);
bool InventoryExpandPayment(VtDBUser& user, const DBC_InventoryExpandData& step);
// Adds gold, free cash, hearts or star jewels. Returns false for other currencies. Ignores amounts below 1.
bool AddMoney(VtDBProfile& profile, Ref_PriceType priceType, int64_t priceValue);
// Adds the free cash for the level-ups that the reply lists.
void GetLevelUpResultReward(VtDBUser& user, const Res_Base& response);
// Gives the player what a mail contains, and deletes the mail. Returns false if the mail doesn't exist or can't be
// received.
bool ReceivePost(VtDBUser& user, int64_t postKey, RES_POSTBOX_RECEIVE& response);

// Whether the player reaches the required value in each condition. Ids that DBC_OpenData lacks are skipped.
bool IsCheckOpenCondition(const VtDBUser& user, const List<int32_t>& openDataIds, const List<int32_t>& openValues);

// Finds the smallest and the largest of some integers. Returns false for an empty list.
template <class Number>
bool FindMinMax(const List<Number>& values, Number& smallest, Number& largest) {
    Number low = std::numeric_limits<Number>::max(), high = std::numeric_limits<Number>::min();
    bool hasLow = false, hasHigh = false;
    for (const Number value : values) {
        if (value < low) low = value, hasLow = true;
        if (value > high) high = value, hasHigh = true;
    }
    if (!hasLow || !hasHigh) return false;
    smallest = low;
    largest = high;
    return true;
}

// Counts the other players' offers of an item on the market.
int32_t GetSignMarketItemCount(const Text& userId, int32_t itemId);
// Finds the other players' offers of an item, the cheapest first, and their sellers. Returns false if two offers have
// the same key.
bool SearchSignMarketItem(const Text& userId, int32_t itemId, Dict<int64_t, VtDBMarketItem>& offers,
                          Dict<int64_t, VtDBProfile>& sellers);

// The address of a random sample picture for a profile; empty if no image server is set.
Text GetRandomProfileUrl();

}  // namespace VtNetFunction
