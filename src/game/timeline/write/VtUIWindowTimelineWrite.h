// Writes a post for the timeline: the player's own words, or something that has happened in the game, shown as a card
// with as many words as the player likes. The windows that announce such events open it by SetGameFeedWrite_...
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
    // A level and what it has opened, an opened zone, and an achievement.
    void SetGameFeedWrite_Levelup(Ref_GameFeed kind, int32_t level);
    void SetGameFeedWrite_ZoneOpen(Ref_GameFeed kind, int32_t zoneId);
    void SetGameFeedWrite_Achieve(Ref_GameFeed kind, int32_t achieveId);
    // A workbench with what its new grade opens, a product with its rare extras, and a dyed item.
    void SetGameFeedWrite_Upgrade(Ref_GameFeed kind, int32_t itemId, const std::vector<ContentInfo>& list);
    void SetGameFeedWrite_Craft(Ref_GameFeed kind, int32_t itemId, const std::vector<ContentInfo>& list);
    void SetGameFeedWrite_Dye(Ref_GameFeed kind, int32_t itemId, const GameFeed_DyeColor& dyeColor);
    // What the player wears.
    void SetGameFeedWrite_Avatar(Ref_GameFeed kind);
    // The prizes of a lucky box, and what came out of the box that VtUIWindowTreasureBox has shown last.
    void SetGameFeedWrite_LuckBox_Nimbo(Ref_GameFeed kind, int32_t luckyBoxId, const List<int32_t>& goodsIds);
    void SetGameFeedWrite_Box(Ref_GameFeed kind, const List<Reward>& rewards);

    // These ask friends to come: to fulfil a request, to buy, to eat, to a channel of the square or the guild hall.
    void SetGameFeedWrite_Request(Ref_GameFeed kind, const CDRequestItem& request);
    void SetGameFeedWrite_Market_Nimbo(Ref_GameFeed kind, const UserMarketSale& sale);
    void SetGameFeedWrite_Market(Ref_GameFeed kind, const CDMarketItem& marketItem);  // in the developer mode
    void SetGameFeedWrite_Food(Ref_GameFeed kind, int32_t itemId, int32_t count);
    void SetGameFeedWrite_Square_Nimbo(Ref_GameFeed kind, int64_t channel);

    // A photo of the home or of the guild hall, from its file.
    void SetGameFeedWrite_Field(Ref_GameFeed kind, const std::string& filePath);
    // Passes on another post: an original, never one that itself passes on another.
    void SetGameFeedWrite_Share(Ref_GameFeed kind, const Article& article);

    void OnShowBefore() override;
    void OnShowActionFinish() override;

    // Enlarges the photo.
    void OnClickPreview();

    // Set by the layout.
    Ref<UIInput> InputGameFeedContent;
    Ref<Toggle> Toggleopenlevel;  // only friends may read it
    Ref<VtUIGameFeedCard> Card;
    Ref<VtUIFace> ShareUserPhoto;
    Ref<UIWidget> Frame;  // as high as the card needs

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

    GameFeed feed;  // the event, as it will be sent
    Article shared;
    std::string CapturePath;
    PostPhoto photo;
};
