/*
 * Turns the texts stored on the server into numbers, lists and dictionaries, and back. Lists share
 * one separator, and ids and times go through ReadNumber, so an entry that isn't a number is
 * dropped without an error. A null dictionary has its own meaning for each shop reader: the tabs
 * count as new, no goods are added, or the earlier purchase times stay.
 */
#include "net/EtcDataFormat.h"

#include "core/text/ReadNumber.h"
#include "core/text/VtUtilText.h"
#include "generated/enums/Type_ShopTapType.h"

namespace {

constexpr char separator = '|';
constexpr const char* refreshKey = "IsRefreshInfo";

}  // namespace

std::string EtcDataFormat::WriteDate(Date date) { return date.Format("yyyy-MM-dd HH:mm:ss"); }
std::optional<Date> EtcDataFormat::ReadDate(std::string_view text) { return Date::Parse(text); }

std::string EtcDataFormat::WriteList(const std::vector<int32_t>& numbers) {
    return VtUtil::GetSplitStringByList(numbers, separator);
}

std::vector<int32_t> EtcDataFormat::ReadNumbers(std::string_view text) {
    std::vector<int32_t> numbers;
    for (const std::string& part : VtUtil::GetSplitListByString(text, separator))
        if (std::optional<int32_t> number = ReadNumber<int32_t>(part)) numbers.push_back(*number);
    return numbers;
}

std::string EtcDataFormat::WriteWords(const List<Text>& words) {
    return VtUtil::GetSplitStringByList(words, separator);
}

List<Text> EtcDataFormat::ReadWords(std::string_view text) {
    List<Text> words = List<Text>::Empty();
    // A list ends with a separator, so splitting it can give an empty last part. Skipping empty
    // parts turns a|b| into the two words a and b.
    for (const std::string& word : VtUtil::GetSplitListByString(text, separator))
        if (!word.empty()) words.push_back(word);
    return words;
}

Dict<int32_t, bool> EtcDataFormat::ReadShopNewTags(const Values* values) {
    Dict<int32_t, bool> tags = Dict<int32_t, bool>::Empty();
    // Goes through the tabs of the enum, not the stored keys, so a tab without a value still gets
    // an entry. LIVESTOCK and Max get none. Only the exact text 1 marks a stored tab as new.
    for (const EnumValue& tab : TypeOf<Type_ShopTapType>().values) {
        auto type = Type_ShopTapType(tab.value);
        if (type == Type_ShopTapType::LIVESTOCK || type == Type_ShopTapType::Max) continue;
        const std::string* value = values ? values->Find(std::to_string(tab.value)) : nullptr;
        tags.Set(int32_t(tab.value), !value || *value == "1");
    }
    return tags;
}

void EtcDataFormat::ReadShopItems(const Values* values, Dict<int32_t, std::set<int32_t>>& itemsByTab) {
    if (!values) return;
    for (const auto& [key, value] : *values) {
        std::optional<int32_t> tabId = ReadNumber<int32_t>(key);
        if (!tabId) continue;
        // The index makes an entry for the tab even if its list holds no numbers. The set drops
        // repeats: key 3 with 7|8|7| adds 7 and 8 to tab 3, beside the goods already there.
        std::set<int32_t>& items = itemsByTab[*tabId];
        for (int32_t shopId : ReadNumbers(value)) items.insert(shopId);
    }
}

eEtcDataType EtcDataFormat::GetShopItemsType(int32_t tabId) {
    switch (Type_ShopTapType(tabId)) {
        case Type_ShopTapType::SET:
            return eEtcDataType::ShopSetNewTagItems;
        case Type_ShopTapType::TREE:
        case Type_ShopTapType::LIVESTOCK:
        case Type_ShopTapType::CRAFT:
        case Type_ShopTapType::DYE:
        case Type_ShopTapType::POTION:
        case Type_ShopTapType::SEASONOFF:
            return eEtcDataType::ShopNormalNewTagItems;
        case Type_ShopTapType::GOLD:
        case Type_ShopTapType::HEART:
        case Type_ShopTapType::CASH:
        case Type_ShopTapType::STARJEWEL:
            return eEtcDataType::ShopCashNewTagItems;
        default:
            return eEtcDataType::None;
    }
}

void EtcDataFormat::ReadShopNpcItems(const Values* values, ShopNpcItems& items) {
    // The flag is cleared before the null check, so with nothing stored it turns off while the
    // earlier purchase times stay.
    items.isRefresh = false;
    if (!values) return;
    if (const std::string* refresh = values->Find(refreshKey)) items.isRefresh = ReadNumber<int32_t>(*refresh) == 1;

    // The first clients stored the ids of the goods and the times of purchase in two parallel lists.
    const std::string *ids = values->Find("ShopId"), *times = values->Find("PrevTime");
    if (ids && times) {
        std::vector<std::string> idList = VtUtil::GetSplitListByString(*ids, separator);
        std::vector<std::string> timeList = VtUtil::GetSplitListByString(*times, separator);
        // Lists of different lengths can't be paired, so this returns before the earlier times are
        // replaced.
        if (idList.size() != timeList.size()) return;
        items.prevBuyTimes = Dict<int32_t, int64_t>::Empty();
        for (size_t i = 0; i < idList.size(); ++i) {
            std::optional<int32_t> shopId = ReadNumber<int32_t>(idList[i]);
            std::optional<int64_t> time = ReadNumber<int64_t>(timeList[i]);
            if (shopId && time) items.prevBuyTimes.Add(*shopId, *time);  // for a repeated id, keeps the first entry
        }
        return;
    }
    items.prevBuyTimes = Dict<int32_t, int64_t>::Empty();
    // IsRefreshInfo is in the same dictionary as the goods, but it isn't a number and is skipped
    // here. Key 7 with the value 1500 becomes goods 7, bought at 1500.
    for (const auto& [key, value] : *values) {
        std::optional<int32_t> shopId = ReadNumber<int32_t>(key);
        std::optional<int64_t> time = ReadNumber<int64_t>(value);
        if (shopId && time) items.prevBuyTimes.Set(*shopId, *time);
    }
}

EtcDataFormat::Values EtcDataFormat::WriteShopNpcItems(const ShopNpcItems& items) {
    Values values{{refreshKey, items.isRefresh ? "1" : "0"}};
    for (const auto& [shopId, time] : items.prevBuyTimes) values.Set(std::to_string(shopId), std::to_string(time));
    return values;
}

// Case and outer spaces don't matter, so False and false both mean that the box has been seen.
// Other text means new.
bool EtcDataFormat::IsNewLuckyBox(std::string_view value) { return VtUtil::ToLower(VtUtil::Trim(value)) != "false"; }
