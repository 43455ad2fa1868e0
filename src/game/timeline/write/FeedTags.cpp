/*
 * Builds the hashtags for a post about an event in the game. GetArticleTags finds the table row
 * for the feed's type, whose TagArray holds the patterns, and each case fills some of them with
 * names looked up through value1 or the JSON in value2. A Tags object collects the results, skips
 * patterns that the row lacks, and cleans and joins the tags at the end. Unknown ids and
 * unreadable JSON lead to empty names or records instead of errors.
 */
#include "game/timeline/write/FeedTags.h"

#include "core/text/ForeignJson.h"
#include "data/rules/HashTags.h"
#include "data/text/VtString.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_GameFeed.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_OpenContentType.h"
#include "generated/enums/VtDBChar_eEquip.h"
#include "generated/net/feeds.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "generated/net/timeline.h"

namespace {

// Gives an empty text if the table has no row for the id. A caller that passes this on to Add
// still gets a tag from the pattern, only without the name.
template <class Table>
Text NameOf(int32_t id) {
    const auto row = Table::GetData(id, false);
    return row ? Text(HashTags::FromName(row->GetName())) : Text("");
}

// Reads value2 as JSON. If that fails, the caller gets a record with default values, so it can
// loop over the lists or look up the id without a test of its own.
template <class Record>
Record Read(const GameFeed& feed) {
    return ReadForeignJson<Record>(feed.value2).value_or(Record());
}

class Tags {
public:
    explicit Tags(const DBC_GameFeed& row) : forms(row.TagArray) {}

    // Makes a tag from the pattern with the index `form`, and adds the tag. Does nothing if there is no such pattern.
    template <class... Values>
    void Add(size_t form, const Values&... values) {
        if (form >= forms.size()) return;
        if constexpr (sizeof...(values) == 0)
            tags.push_back(forms[form]);
        else
            tags.push_back(VtString::GetWithFormat(forms[form], values...));
    }
    // Adds the tag first and takes it back if an equal one stands before it. The size check
    // matters when the pattern doesn't exist: Add then does nothing, and without the check the
    // last older tag would be found equal to itself and removed.
    void AddOnce(size_t form, const Text& name) {
        const size_t before = tags.size();
        Add(form, name);
        if (tags.size() > before &&
            std::find(tags.begin(), tags.begin() + before, tags.back()) != tags.begin() + before)
            tags.pop_back();
    }
    size_t CountForms() const { return forms.size(); }

    std::string Join() const {
        std::string all;
        for (const std::string& tag : tags) {
            const std::string clean = Clean(tag);
            // A tag with nothing left after cleaning gets no comma either: "a", "#" and "b" become
            // "a,b".
            if (!clean.empty()) all += (all.empty() ? "" : ",") + clean;
        }
        return all;
    }

private:
    // Removes blanks, "#" and colour codes. Also removes commas, because they would end the tag.
    static std::string Clean(std::string tag) {
        std::erase_if(tag, [](char letter) { return letter == ' ' || letter == '#' || letter == ','; });
        // Cuts out each part from "[" to the next "]", brackets included. For example,
        // "#[FF0000]Red Hat" has already become "[FF0000]RedHat" and now becomes "RedHat". A "["
        // without a "]" ends the loop and stays, since searching on would find it again forever.
        for (size_t from = tag.find('['), to; from != std::string::npos; from = tag.find('[')) {
            if ((to = tag.find(']', from)) == std::string::npos) break;
            tag.erase(from, to + 1 - from);
        }
        return tag;
    }

    // Refers to the row's own array, so the row has to outlive this object.
    const List<Text>& forms;
    std::vector<std::string> tags;
};

// Unlocked recipes are looked up among the items too. An item listed both as ITEM and as CRAFTING
// yields one tag, thanks to AddOnce. Ids without a row are skipped before the name is looked up,
// so that no tag arises from a pattern with an empty name.
void AddContents(Tags& tags, const List<ContentInfo>& contents) {
    for (const ContentInfo& content : contents)
        if (content.Type == Ref_OpenContentType::ITEM || content.Type == Ref_OpenContentType::CRAFTING) {
            if (DBC_ItemData::GetData(content.ID, false)) tags.AddOnce(1, NameOf<DBC_ItemData>(content.ID));
        } else if (content.Type == Ref_OpenContentType::ZONEOPEN && DBC_ZoneList::GetData(content.ID, false)) {
            tags.Add(1, NameOf<DBC_ZoneList>(content.ID));
        }
}

void AddItem(Tags& tags, int32_t itemId) {
    if (DBC_ItemData::GetData(itemId, false)) tags.AddOnce(1, NameOf<DBC_ItemData>(itemId));
}

void AddOutfit(Tags& tags, const GameFeed_Avatar& look) {
    // The eye slot is named after its colour, the other slots after the item worn there. Equal
    // names are not merged here.
    for (const auto& [slot, worn] : look.Equips)
        tags.Add(1, slot == int32_t(VtDBChar_eEquip::Eye) ? NameOf<DBC_ColorListData>(worn.CA)
                                                          : NameOf<DBC_ItemData>(worn.ID));
}

}  // namespace

std::string GetArticleTags(const GameFeed& feed, int32_t count) {
    using enum Ref_GameFeed;
    const Row<DBC_GameFeed> row = DBC_GameFeed::GetData(feed.type, false);
    if (!row) return {};
    Tags tags(*row);
    // Only meaningful in the cases that use it: LEVELUP and CHATCHANNEL take value1 as text, and
    // others don't need it. Text that doesn't start with a number gives 0.
    const int32_t id = std::atoi(feed.value1.c_str());
    switch (Ref_GameFeed(feed.type)) {
        case LEVELUP:
            tags.Add(0, feed.value1);
            AddContents(tags, Read<GameFeed_OpenContent>(feed).ContentInfoList);
            break;
        case ZONEOPEN:
            tags.Add(0);
            tags.Add(1, NameOf<DBC_ZoneList>(id));
            break;
        case UPGRADE: {
            const Row<DBC_ItemData> item = DBC_ItemData::GetData(id, false);
            // The pattern receives two values, the name and the grade. An unknown item gives an
            // empty name and grade 0.
            tags.Add(0, NameOf<DBC_ItemData>(id), item ? item->Grade : 0);
            AddContents(tags, Read<GameFeed_OpenContent>(feed).ContentInfoList);
            break;
        }
        case CRAFT:
            tags.Add(0, NameOf<DBC_ItemData>(id));
            AddContents(tags, Read<GameFeed_OpenContent>(feed).ContentInfoList);
            break;
        case DYE:
            tags.Add(0, NameOf<DBC_ItemData>(id));
            tags.Add(1, NameOf<DBC_ColorListData>(Read<GameFeed_DyeColor>(feed).ColorId));
            break;
        case REQUEST:
            tags.Add(0);
            tags.Add(1, NameOf<DBC_ItemData>(Read<GameFeed_Request>(feed).ItemID));
            break;
        case MARKET:
            tags.Add(0);
            tags.Add(1, NameOf<DBC_ItemData>(Read<GameFeed_Market>(feed).ItemID));
            break;
        case ACHIEVEMENT: {
            const Row<DBC_AchieveInfoTable> achievement = DBC_AchieveInfoTable::GetData(id, false);
            tags.Add(0, achievement ? Text(HashTags::FromName(achievement->GetTitleName())) : Text(""));
            break;
        }
        case AVATAR:
            tags.Add(0);
            AddOutfit(tags, Read<GameFeed_Avatar>(feed));
            break;
        case FOOD:
            tags.Add(0);
            tags.Add(1, NameOf<DBC_ItemData>(id));
            tags.Add(2, count);
            break;
        case CHATCHANNEL:
            if (tags.CountForms() != 4) break;  // the four tags only make sense together
            tags.Add(0);
            tags.Add(1, feed.value1);
            tags.Add(2);
            tags.Add(3);
            break;
        case LUCKYBOX:
            tags.Add(0);
            // The loop holds on to a member of the temporary record, which keeps the whole record
            // alive until the loop ends. Each goods id first leads to an item id, and goods with
            // the same item give one tag.
            for (const int32_t goodsId : Read<GameFeed_LuckBox>(feed).LBGoodsIDs)
                if (const Row<DBC_LBGoods> goods = DBC_LBGoods::GetData(goodsId, false)) AddItem(tags, goods->ItemId);
            break;
        case BOX:
            tags.Add(0);
            for (const Reward& reward : Read<GameFeed_Box>(feed).GivenRewards) AddItem(tags, reward.itemId);
            break;
        case FIELD_:
        case GUILD:
            tags.Add(0);
            break;
        // Other types, such as SHARE, get no tags even if the table has a row for them.
        default:
            break;
    }
    return tags.Join();
}
