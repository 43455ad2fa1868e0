// The content of a post about an event in the game. It is read from values that another player's client has written,
// and whatever can't be read is left out.
#pragma once

#include <optional>

#include "data/store/Row.h"
#include "generated/net/feeds.h"
#include "generated/net/reward.h"

class CDChar;
class UIRect;
class VtUIRewardInfoSetter;
enum class Ref_GameFeed : int32_t;
enum class Type_AtlasType : int32_t;
struct DBC_ColorListData;
struct DBC_ItemData;
struct DBC_ZoneList;
struct GameFeed;

// An entry of GameFeedFacts::contents: either content that the post's writer has unlocked, or a reward.
struct FeedContent {
    ContentInfo opened;  // what the post's writer has unlocked; unused if `reward` is set
    std::optional<Reward> reward = {};

    Text GetName() const;  // empty if the tables don't list this content
    void ShowIn(VtUIRewardInfoSetter& slot, UIRect* clippingRect) const;
};

struct GameFeedFacts {
    Ref_GameFeed kind{};
    std::string title;

    // The picture. At most one of item, zone, icon, number and look is set, and none if the post has a photo.
    Row<DBC_ItemData> item = nullptr;
    int32_t colorIdA = 0, colorIdB = 0;
    Row<DBC_ZoneList> zone = nullptr;
    std::string icon;
    Type_AtlasType iconAtlas{};
    std::string number;  // the number of a level or a channel
    std::shared_ptr<CDChar> look;

    int32_t grade = 0;                          // of a workbench
    std::string count;                          // how many are sold or wanted, such as "x5" or "You have 2/5"
    std::optional<int64_t> price;               // in gold
    Row<DBC_ColorListData> dyeColor = nullptr;  // the dyed item's new colour
    std::vector<FeedContent> contents;

    bool IsEmpty() const { return title.empty() && !item && !zone && icon.empty() && !look && contents.empty(); }
};
// Reads a post. `isMine` tells whether the player has written it.
GameFeedFacts ReadGameFeed(const GameFeed& feed, bool isMine);

// Whether the post is about an event that a VtUIGameFeedCard can show.
bool HasCard(const GameFeed& feed);
// Whether the post has a photo of a home or a guild hall.
bool HasPhoto(const GameFeed& feed);
// If a post shares another post, returns the id of the other post. Otherwise, the result is empty.
Text GetSharedId(const Box<GameFeed>& feed);
// A post's hashtags, without "#" and colour codes.
std::vector<std::string> GetTags(const GameFeed& feed);
