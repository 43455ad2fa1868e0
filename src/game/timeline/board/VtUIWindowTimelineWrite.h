// Where the player writes a post.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDRequestItem;
struct GameFeed_DyeColor;
struct Reward;
enum class Ref_GameFeed : int32_t;
struct ContentInfo;
struct CDMarketItem;
struct GameFeed_Avatar;
struct UserMarketSale;

class VtUIWindowTimelineWrite final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimelineWrite)

public:
    // Prepares a post about a level and what it has opened.
    void SetGameFeedWrite_Levelup(Ref_GameFeed kind, int32_t level, bool IsShareWrite);
    // The same about an opened zone.
    void SetGameFeedWrite_ZoneOpen(Ref_GameFeed kind, int32_t zoneId, bool IsShareWrite);
    // The same about a claimed achievement.
    void SetGameFeedWrite_Achieve(Ref_GameFeed kind, int32_t achieveId, bool IsShareWrite);
    // The same about an outfit; null stands for the player's.
    void SetGameFeedWrite_Avatar(Ref_GameFeed kind, const GameFeed_Avatar* outfit, bool IsShareWrite);

    // The same about the prizes of a lucky box.
    void SetGameFeedWrite_LuckBox_Nimbo(Ref_GameFeed kind, int32_t luckyBoxId, const List<int32_t>& goodsIds,
                                        bool IsShareWrite);
    // The same about one of the player's sales, in the live and in the developer mode.
    void SetGameFeedWrite_Market_Nimbo(Ref_GameFeed kind, const UserMarketSale& sale);
    void SetGameFeedWrite_Market(Ref_GameFeed kind, const CDMarketItem& marketItem);

    // Prepares a post that asks friends for an item.
    void SetGameFeedWrite_Request(Ref_GameFeed kind, const CDRequestItem& request);

    // Prepares a post that calls friends to a dish.
    void SetGameFeedWrite_Food(Ref_GameFeed kind, int32_t itemId, int32_t count, bool IsShareWrite);
    // The same about a product with its rare extras, and a workbench with what its new grade opens.
    void SetGameFeedWrite_Craft(Ref_GameFeed kind, int32_t itemId, const std::vector<ContentInfo>& list,
                                bool IsShareWrite);
    void SetGameFeedWrite_Upgrade(Ref_GameFeed kind, int32_t itemId, const std::vector<ContentInfo>& list,
                                  bool IsShareWrite);

    // The same that invites to a channel of the square.
    void SetGameFeedWrite_Square_Nimbo(Ref_GameFeed kind, int64_t channel, bool IsShareWrite);
    // Prepare posts about a dyed item, and about what came out of a box.
    void SetGameFeedWrite_Dye(Ref_GameFeed kind, int32_t itemId, const GameFeed_DyeColor& dyeColor, bool IsShareWrite);
    void SetGameFeedWrite_Box(Ref_GameFeed kind, const List<Reward>& rewards, bool IsShareWrite);
};
