/*
 * Turns the raw type, value1 and value2 of a post into the title, picture and extras of a card.
 * ReadGameFeed passes one GameFeedFacts through ShowEvent, which picks a Show function by type;
 * that function parses value1 as a number or value2 as JSON and looks the ids up in the game's
 * tables. A value that can't be parsed or an id without a row leaves its field empty. Afterwards,
 * ReadGameFeed trims the contents and puts the title into the type's sentence, so the Show
 * functions store only a bare name in title.
 */
#include "game/timeline/feed/GameFeedFacts.h"

#include <ranges>

#include "core/text/ForeignJson.h"
#include "core/text/ReadNumber.h"
#include "core/text/VtUtilText.h"
#include "data/text/VtString.h"
#include "engine/base/Format.h"
#include "engine/base/Utf16.h"
#include "engine/ui/Label.h"
#include "game/channel/chat/ChannelInvitation.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtUtilCharacter.h"
#include "game/hud/VtUILayoutOpenContentsSlot.h"
#include "game/items/CDInventory.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_GameFeed.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LBCapsuleType.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/data/DBC_LuckyBoxInfo.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_OpenContentType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_AtlasType.h"
#include "generated/net/player.h"
#include "generated/net/timeline.h"
#include "ui/widgets/VtUtilUI.h"

namespace {

constexpr size_t longestTag = 30, mostTags = 20, mostContents = 50;

template <class ROW>
Text NameOf(const Row<ROW>& row) {
    return row ? row->GetName() : Text("");
}

// Types other than FARM and ZONEOPEN are looked up as items, so content of another type is dropped
// unless its ID is in the item table.
bool IsKnown(const ContentInfo& content) {
    if (content.Type == Ref_OpenContentType::FARM) return DBC_FarmData::GetData(content.ID, false) != nullptr;
    if (content.Type == Ref_OpenContentType::ZONEOPEN) return DBC_ZoneList::GetData(content.ID, false) != nullptr;
    return DBC_ItemData::GetData(content.ID, false) != nullptr;
}

bool IsKnown(const Reward& reward) {
    if (reward.rewardType == Reward::REWARD_TYPE_ITEM) return DBC_ItemData::GetData(reward.itemId, false) != nullptr;
    if (reward.rewardType == Reward::REWARD_TYPE_GF) return DBC_NpcData::GetData(reward.gfNpcId, false) != nullptr;
    if (reward.rewardType == Reward::REWARD_TYPE_OPENFIELD)
        return DBC_ZoneList::GetData(reward.zoneId, false) != nullptr;
    // The remaining types have no id that is looked up here, so only their range is checked: 0,
    // negative numbers and Max itself are refused.
    return reward.rewardType > 0 && reward.rewardType < int32_t(Ref_RewardType::Max);
}

// Adds the unlocked contents after the caller has set the title and the picture, which stay as
// they are if value2 can't be read.
void Open(GameFeedFacts& facts, const GameFeed& feed) {
    const auto opened = ReadForeignJson<GameFeed_OpenContent>(feed.value2);
    if (!opened) return;
    for (const ContentInfo& content : opened->ContentInfoList)
        if (IsKnown(content)) facts.contents.push_back({.opened = content});
}

void ShowZone(GameFeedFacts& facts, int32_t zoneId) {
    facts.zone = DBC_ZoneList::GetData(zoneId, false);
    facts.title = NameOf(facts.zone);
}

// The title is set from the item, so a caller that wants another title must set it after this
// call, as ShowDye does.
void ShowItem(GameFeedFacts& facts, int32_t itemId, int32_t colorIdA = 0, int32_t colorIdB = 0) {
    facts.item = DBC_ItemData::GetData(itemId, false);
    facts.colorIdA = colorIdA;
    facts.colorIdB = colorIdB;
    facts.title = NameOf(facts.item);
}

void ShowUpgrade(GameFeedFacts& facts, int32_t itemId) {
    ShowItem(facts, itemId);
    if (facts.item) facts.grade = facts.item->Grade;
}

void ShowDye(GameFeedFacts& facts, const GameFeed& feed) {
    // If value2 can't be read, default colours are used, and the item from value1 is still shown.
    const auto dye = ReadForeignJson<GameFeed_DyeColor>(feed.value2).value_or(GameFeed_DyeColor());
    ShowItem(facts, ReadNumber<int32_t>(feed.value1).value_or(0), dye.SkinColorAId, dye.SkinColorBId);
    facts.dyeColor = DBC_ColorListData::GetData(dye.ColorId, false);
    // Replaces the item's name, because the sentence names the colour. With an unknown colour the
    // title is empty, even if the item is known.
    facts.title = NameOf(facts.dyeColor);
}

void ShowRequest(GameFeedFacts& facts, const GameFeed& feed, bool isMine) {
    const auto request = ReadForeignJson<GameFeed_Request>(feed.value2);
    if (!request) return;
    ShowItem(facts, request->ItemID);
    if (!facts.item) return;
    // Null for the writer's own post, and also when there is no player: then the count is just the
    // amount wanted, such as "x5". Other readers also see how many they have, such as 2 of 5.
    const CDUser* me = isMine ? nullptr : CDUser::Mine();
    facts.count = me ? VtString::GetWithFormat(VtString::Get(Ref_UIString::Dsc_Timeline_In_Bag),
                                               me->Inventory->GetMyItemCount(request->ItemID), request->ItemCount)
                     : Format("x{0}", request->ItemCount);
    facts.price = request->ItemPrictValue;
}

void ShowSale(GameFeedFacts& facts, const GameFeed& feed) {
    const auto sale = ReadForeignJson<GameFeed_Market>(feed.value2);
    if (!sale) return;
    ShowItem(facts, sale->ItemID, sale->SkinColorAId, sale->SkinColorBId);
    if (!facts.item) return;
    facts.count = Format("x{0}", sale->ItemCount);
    facts.price = sale->ItemPrictValue;
}

void ShowAchievement(GameFeedFacts& facts, int32_t achieveId) {
    const Row<DBC_AchieveInfoTable> row = DBC_AchieveInfoTable::GetData(achieveId, false);
    if (!row) return;
    facts.icon = row->IconId;
    facts.iconAtlas = Type_AtlasType::UIATLAS;
    facts.title = row->GetTitleName();
}

// Shows the prizes of a lucky box. The best one comes first, and its grade decides which capsule is the icon.
void ShowLuckyBox(GameFeedFacts& facts, const GameFeed& feed) {
    const Row<DBC_LuckyBoxInfo> box = DBC_LuckyBoxInfo::GetData(ReadNumber<int32_t>(feed.value1).value_or(0), false);
    if (box) facts.title = box->GetLBName();
    const auto won = ReadForeignJson<GameFeed_LuckBox>(feed.value2);
    if (!won) return;
    for (const int32_t goodsId : won->LBGoodsIDs) {
        const Row<DBC_LBGoods> goods = DBC_LBGoods::GetData(goodsId, false);
        if (!goods) continue;
        // The list is empty until the first goods with a row is added, so that one sets the icon:
        // if the first id is unknown, the second decides. This test must come before push_back.
        if (facts.contents.empty())
            if (const Row<DBC_LBCapsuleType> capsule = DBC_LBCapsuleType::GetData(int32_t(goods->LBItemGrade), false)) {
                facts.icon = capsule->SmallIcon;
                facts.iconAtlas = Type_AtlasType::LUCKYBOXATLAS;
            }
        Reward prize;
        prize.rewardType = Reward::REWARD_TYPE_ITEM;
        prize.itemId = goods->ItemId;
        prize.itemCnt = goods->ItemValue;
        facts.contents.push_back({.reward = prize});
    }
}

void ShowBox(GameFeedFacts& facts, const GameFeed& feed) {
    ShowItem(facts, ReadNumber<int32_t>(feed.value1).value_or(0));
    if (const auto box = ReadForeignJson<GameFeed_Box>(feed.value2))
        for (const Reward& reward : box->GivenRewards)
            if (IsKnown(reward)) facts.contents.push_back({.reward = reward});
}

// Shows in the reader's language where the invitation leads. The post itself names the place in the writer's language.
void ShowInvitation(GameFeedFacts& facts, const GameFeed& feed) {
    const int64_t channel = ReadNumber<int64_t>(feed.value1).value_or(0);
    const bool isToHall = ChannelInvitation::IsToHall(channel);
    // The number is set only for a square; an invitation to a hall shows just the title.
    if (!isToHall) facts.number = std::to_string(channel);
    facts.title = NameOf(VtChannelMgr::Of(isToHall ? FieldType::Association : FieldType::Square)->FieldRow());
}

void ShowEvent(GameFeedFacts& facts, const GameFeed& feed, bool isMine) {
    const int32_t id = ReadNumber<int32_t>(feed.value1).value_or(0);
    switch (facts.kind) {
        case Ref_GameFeed::LEVELUP:
            if (id <= 0) return;
            // The number is the picture, and the title fills the sentence: for level 12, both are
            // "12".
            facts.title = facts.number = std::to_string(id);
            return Open(facts, feed);
        case Ref_GameFeed::ZONEOPEN:
            ShowZone(facts, id);
            return Open(facts, feed);
        case Ref_GameFeed::UPGRADE:
            ShowUpgrade(facts, id);
            return Open(facts, feed);
        case Ref_GameFeed::CRAFT:
            ShowItem(facts, id);
            return Open(facts, feed);
        case Ref_GameFeed::DYE:
            return ShowDye(facts, feed);
        case Ref_GameFeed::REQUEST:
            return ShowRequest(facts, feed, isMine);
        case Ref_GameFeed::MARKET:
            return ShowSale(facts, feed);
        case Ref_GameFeed::ACHIEVEMENT:
            return ShowAchievement(facts, id);
        case Ref_GameFeed::AVATAR:
            if (const auto look = ReadForeignJson<GameFeed_Avatar>(feed.value2))
                facts.look = VtUtil::GetSavedAvatar(&*look);
            return;
        case Ref_GameFeed::FOOD:
            return ShowItem(facts, id);
        case Ref_GameFeed::LUCKYBOX:
            return ShowLuckyBox(facts, feed);
        case Ref_GameFeed::CHATCHANNEL:
            return ShowInvitation(facts, feed);
        case Ref_GameFeed::BOX:
            return ShowBox(facts, feed);
        default:
            return;
    }
}

}  // namespace

Text FeedContent::GetName() const {
    if (!reward) return VtUILayoutOpenContentsSlot::GetItemName(opened.ID, opened.Type);
    return NameOf(DBC_ItemData::GetData(reward->itemId, false));
}

// A reward sets up the slot alone. For unlocked content, the slot is cleared first, and the amount
// label is hidden last, because an unlock has no amount.
void FeedContent::ShowIn(VtUIRewardInfoSetter& slot, UIRect* clippingRect) const {
    if (reward) return slot.SetReward(*reward, clippingRect);
    slot.Clear();
    slot.SetItem(opened.ID, opened.Type, clippingRect);
    VtUtil::SetActive(slot.m_AmountLabel.Get(), false);
}

GameFeedFacts ReadGameFeed(const GameFeed& feed, bool isMine) {
    // The type comes from another client and may lie outside the enum: ShowEvent then reaches its
    // default case and sets nothing.
    GameFeedFacts facts{.kind = Ref_GameFeed(feed.type)};
    ShowEvent(facts, feed, isMine);
    if (facts.contents.size() > mostContents) facts.contents.resize(mostContents);
    // If the sentence needs a title and there is none, the sentence is left out.
    const Row<DBC_GameFeed> row = DBC_GameFeed::GetData(feed.type, false);
    // Searching for "{0" without the closing brace also finds a placeholder with a format after
    // the number. A sentence such as "Reached level {0}" with the title "12" becomes "Reached
    // level 12"; with no title it is dropped, while a sentence without a placeholder is kept.
    const bool isWhole = row && (!facts.title.empty() || row->GetDesc().find("{0") == Text::npos);
    facts.title = isWhole ? VtString::GetWithFormat(row->GetDesc(), facts.title) : Text("");
    return facts;
}

// SHARE is excluded because its value1 is the id of another post, not an event; see GetSharedId.
bool HasCard(const GameFeed& feed) {
    return feed.type > 0 && feed.type < int32_t(Ref_GameFeed::Max) && feed.type != int32_t(Ref_GameFeed::SHARE) &&
           feed.type != int32_t(Ref_GameFeed::FORTUNE);
}

bool HasPhoto(const GameFeed& feed) {
    return feed.type == int32_t(Ref_GameFeed::FIELD_) || feed.type == int32_t(Ref_GameFeed::GUILD);
}

Text GetSharedId(const Box<GameFeed>& feed) {
    // Tests feed first, because a post may have no GameFeed. LoadArticles uses the empty result to
    // skip posts that share nothing.
    return feed && feed->type == int32_t(Ref_GameFeed::SHARE) ? feed->value1 : Text("");
}

// Cleans each part before testing it, so parts that are empty or consist only of marks and "#" use
// up none of the mostTags places: "#sea,,#,sun" gives "sea" and "sun". The cut to longestTag comes
// last, so that removed marks don't count towards the length.
std::vector<std::string> GetTags(const GameFeed& feed) {
    std::vector<std::string> tags;
    for (const auto part : std::views::split(std::string_view(feed.tags), ',')) {
        std::string tag = Label::StripMarks(std::string_view(part.begin(), part.end()));
        std::erase(tag, '#');
        if (!tag.empty() && tags.size() < mostTags) tags.emplace_back(Utf16Prefix(tag, longestTag));
    }
    return tags;
}
