#include "net/EtcDataFormat.h"

#include <charconv>

#include "core/text/VtUtilText.h"
#include "generated/enums/Type_ShopTapType.h"

namespace {

constexpr char separator = '|';
constexpr const char* refreshKey = "IsRefreshInfo";

std::string_view WithoutBlanks(std::string_view text) {
    while (!text.empty() && std::isspace(uint8_t(text.front()))) text.remove_prefix(1);
    while (!text.empty() && std::isspace(uint8_t(text.back()))) text.remove_suffix(1);
    return text;
}

}  // namespace

std::optional<int64_t> EtcDataFormat::ReadNumber(std::string_view text) {
    text = WithoutBlanks(text);
    if (text.starts_with('+')) text.remove_prefix(1);
    int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (text.empty() || error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

std::optional<int32_t> EtcDataFormat::ReadInt(std::string_view text) {
    std::optional<int64_t> number = ReadNumber(text);
    if (!number || *number != int32_t(*number)) return std::nullopt;
    return int32_t(*number);
}

std::string EtcDataFormat::WriteDate(Date date) { return date.Format("yyyy-MM-dd HH:mm:ss"); }
std::optional<Date> EtcDataFormat::ReadDate(std::string_view text) { return Date::Parse(text); }

std::string EtcDataFormat::WriteList(const std::vector<int32_t>& numbers) {
    return VtUtil::GetSplitStringByList(numbers, separator);
}

std::vector<int32_t> EtcDataFormat::ReadNumbers(std::string_view text) {
    std::vector<int32_t> numbers;
    for (const std::string& part : VtUtil::GetSplitListByString(text, separator))
        if (std::optional<int32_t> number = ReadInt(part)) numbers.push_back(*number);
    return numbers;
}

std::string EtcDataFormat::WriteWords(const List<Text>& words) {
    return VtUtil::GetSplitStringByList(words, separator);
}

List<Text> EtcDataFormat::ReadWords(std::string_view text) {
    List<Text> words = List<Text>::Empty();
    for (const std::string& word : VtUtil::GetSplitListByString(text, separator))
        if (!word.empty()) words.push_back(word);
    return words;
}

Dict<int32_t, bool> EtcDataFormat::ReadShopNewTags(const Values* values) {
    Dict<int32_t, bool> tags = Dict<int32_t, bool>::Empty();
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
        std::optional<int32_t> tabId = ReadInt(key);
        if (!tabId) continue;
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
    items.isRefresh = false;
    if (!values) return;
    if (const std::string* refresh = values->Find(refreshKey)) items.isRefresh = ReadInt(*refresh) == 1;

    // The first clients kept all goods in two lists that run side by side.
    const std::string *ids = values->Find("ShopId"), *times = values->Find("PrevTime");
    if (ids && times) {
        std::vector<std::string> idList = VtUtil::GetSplitListByString(*ids, separator);
        std::vector<std::string> timeList = VtUtil::GetSplitListByString(*times, separator);
        if (idList.size() != timeList.size()) return;
        items.prevBuyTimes = Dict<int32_t, int64_t>::Empty();
        for (size_t i = 0; i < idList.size(); ++i) {
            std::optional<int32_t> shopId = ReadInt(idList[i]);
            std::optional<int64_t> time = ReadNumber(timeList[i]);
            if (shopId && time) items.prevBuyTimes.Add(*shopId, *time);  // the first time of an id counts
        }
        return;
    }
    items.prevBuyTimes = Dict<int32_t, int64_t>::Empty();
    for (const auto& [key, value] : *values) {
        std::optional<int32_t> shopId = ReadInt(key);
        std::optional<int64_t> time = ReadNumber(value);
        if (shopId && time) items.prevBuyTimes.Set(*shopId, *time);
    }
}

EtcDataFormat::Values EtcDataFormat::WriteShopNpcItems(const ShopNpcItems& items) {
    Values values{{refreshKey, items.isRefresh ? "1" : "0"}};
    for (const auto& [shopId, time] : items.prevBuyTimes) values.Set(std::to_string(shopId), std::to_string(time));
    return values;
}

bool EtcDataFormat::IsNewLuckyBox(std::string_view value) { return VtUtil::ToLower(WithoutBlanks(value)) != "false"; }
