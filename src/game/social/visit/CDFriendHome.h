// The home that the player is visiting, and its owner. After a visit, the data stays until the next visit.
#pragma once

#include "engine/bind/Context.h"
#include "generated/net/market.h"

class CDChar;
class CDHome;
class CDLevelInfo;
class CDMarket;
class CDProfile;
class CDRequestItem;
struct RES_VISIT_USER;
struct UserPlayerRequest;
struct VtDBRequestItem;
struct VisitToOtherHomeRes;
struct VtFriendInfo;

class CDFriendHome final : public Context {
    CLASS_TYPE(CDFriendHome)

public:
    CDFriendHome();
    ~CDFriendHome() override;

    // Whether the player is now visiting this host, who may be a player or an NPC.
    static bool IsVisiting(const std::string& hostId);

    void SetByDB(const VisitToOtherHomeRes& res);
    void SetByDB(const RES_VISIT_USER& res);
    bool IsInit = false;  // whether a visit has filled this object

    // The owner and the home. Never null, and never replaced.
    std::shared_ptr<CDProfile> Profile;
    std::shared_ptr<CDChar> Char;
    std::shared_ptr<CDHome> Home;
    std::shared_ptr<CDLevelInfo> LevelInfo;
    Text Friend_UserId() const;
    // Whether the player follows the owner.
    bool IsFriend() const;

    // The owner's market stand

    void SetNimboFriendSales(const List<UserMarketSale>& sales, int32_t CurrentMarketExpandId);
    // Whether anything is for sale at the owner's market stand.
    bool IsExistSale() const;
    int32_t GetEmptyMyMarketSlot() const;
    // Mark an offer as sold. If the server's reply contains no UserMarketSale, call UpdateBuySaleById.
    void UpdateBuySale(const UserMarketSale& sale);
    void UpdateBuySaleById(const std::string& saleId);
    List<UserMarketSale> NimboFriendSales;
    int32_t SignUpMaxSlotCount = 0;
    std::shared_ptr<CDMarket> Market;  // used only in the developer mode, in place of NimboFriendSales

    // The owner's requests on the request board. They are stored only if the player follows the owner.

    void SetNimboFriendRequest(const Text& playerId, const List<UserPlayerRequest>& requests);
    // Removes one of the owner's requests on the board; false if it is not there.
    bool RemoveNimboFriendRequest(const Text& requestId);
    bool IsRemainRequestItem() const { return !NimboFriendRequests.empty(); }
    Dict<Text, std::shared_ptr<CDRequestItem>> NimboFriendRequests;

    // The following members are only used in the developer mode. They store the home's owner, and the owner's requests
    // on the request board.
    void SetFriendRequest(const Box<VtFriendInfo>& owner, const Dict<int64_t, VtDBRequestItem>& requests);
    bool RemoveRequestItem(int64_t uniqueKey) { return FriendRequests.Remove(uniqueKey); }
    std::shared_ptr<VtFriendInfo> VisitFriendInfo;
    Dict<int64_t, std::shared_ptr<CDRequestItem>> FriendRequests;
};
