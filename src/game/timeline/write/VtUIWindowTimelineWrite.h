// The window in which the player writes a post for the timeline. A post about an event in the game shows a card, and
// needs no text. Other windows open such a post with the functions SetGameFeedWrite_...
#pragma once

#include "game/timeline/write/PostPhoto.h"
#include "game/timeline/write/VtUIWindowArticleWrite.h"
#include "generated/net/timeline.h"

class CDRequestItem;
class Toggle;
class UIWidget;
class VtUIFace;
class VtUIGameFeedCard;
enum class Ref_GameFeed : int32_t;
struct CDMarketItem;
struct ContentInfo;
struct GameFeed_DyeColor;
struct Reward;
struct UserMarketSale;

class VtUIWindowTimelineWrite final : public VtUIWindowArticleWrite {
    CLASS_TYPE(VtUIWindowTimelineWrite)

public:
    // These functions open the window for a post about an event in the game.
    void SetGameFeedWrite_Levelup(Ref_GameFeed kind, int32_t level);
    void SetGameFeedWrite_ZoneOpen(Ref_GameFeed kind, int32_t zoneId);
    void SetGameFeedWrite_Achieve(Ref_GameFeed kind, int32_t achieveId);
    // `list` has the items that an upgraded workbench unlocks, or the rare extra items from crafting.
    void SetGameFeedWrite_Upgrade(Ref_GameFeed kind, int32_t itemId, const std::vector<ContentInfo>& list);
    void SetGameFeedWrite_Craft(Ref_GameFeed kind, int32_t itemId, const std::vector<ContentInfo>& list);
    void SetGameFeedWrite_Dye(Ref_GameFeed kind, int32_t itemId, const GameFeed_DyeColor& dyeColor);
    // A post about what the player wears.
    void SetGameFeedWrite_Avatar(Ref_GameFeed kind);
    // `goodsIds` are the prizes from the lucky box.
    void SetGameFeedWrite_LuckBox_Nimbo(Ref_GameFeed kind, int32_t luckyBoxId, const List<int32_t>& goodsIds);
    // A post about the box that VtUIWindowTreasureBox showed last.
    void SetGameFeedWrite_Box(Ref_GameFeed kind, const List<Reward>& rewards);

    // These posts invite friends, for example to buy the player's goods or to join the player's channel.
    void SetGameFeedWrite_Request(Ref_GameFeed kind, const CDRequestItem& request);
    void SetGameFeedWrite_Market_Nimbo(Ref_GameFeed kind, const UserMarketSale& sale);
    void SetGameFeedWrite_Market(Ref_GameFeed kind, const CDMarketItem& marketItem);  // for the developer mode
    void SetGameFeedWrite_Food(Ref_GameFeed kind, int32_t itemId, int32_t count);
    void SetGameFeedWrite_Square_Nimbo(Ref_GameFeed kind, int64_t channel);

    // A post with a photo of the home or of the guild hall.
    void SetGameFeedWrite_Field(Ref_GameFeed kind, const std::string& filePath);
    // Shares a post. `article` must be the original, not a post that shares the original.
    void SetGameFeedWrite_Share(Ref_GameFeed kind, const Article& article);

    void OnShowBefore() override;
    void OnShowActionFinish() override;

    // Enlarges the photo.
    void OnClickPreview();

    // Set by the layout.
    Ref<UIInput> InputGameFeedContent;
    Ref<Toggle> Toggleopenlevel;  // on when the post is for friends only
    Ref<VtUIGameFeedCard> Card;
    Ref<VtUIFace> ShareUserPhoto;
    Ref<UIWidget> Frame;  // its height depends on the height of Card

protected:
    void Init() override;
    UIInput* GetInput() const override;
    std::string GetPurpose() const override;
    bool CanBeWordless() const override;
    void CountAttempt() const override;
    void Write(const std::string& words) override;

private:
    void SetGameFeedWrite(Ref_GameFeed kind, Text value1, Text value2, int32_t count = 0);
    void Prepare(Ref_GameFeed kind, Text value1, Text value2, int32_t count = 0);
    void ShowCard();
    void FitFrame();
    Routine MakePhoto();
    Routine WriteGameFeedReq(WriteGameFeedArticle post);

    GameFeed feed;  // the event that the post is about
    Article shared;
    std::string CapturePath;
    PostPhoto photo;
};
