/*
 * Tests item names in the order of the list until `limit` matches are found, and sorts only those
 * by SortIndex. A later item with a lower SortIndex is therefore left out once the limit is
 * reached. A limit of 0 finds nothing.
 */
#include "game/shop/market/ProductSearch.h"

#include "core/text/VtUtilText.h"
#include "engine/base/Utf16.h"
#include "generated/data/DBC_ItemData.h"

namespace {

constexpr size_t NotFound = std::string_view::npos;

bool ContainsIgnoringSpaces(std::string_view name, std::string_view keyword) {
    // Tries later starts too, as an earlier one may fail: "ab" isn't found at the first letter of
    // "aab", but at the second.
    for (size_t start = name.find(keyword[0]); start != NotFound; start = name.find(keyword[0], start + 1)) {
        size_t matched = 1;
        for (size_t at = start + 1; at < name.size() && matched < keyword.size(); ++at) {
            if (name[at] == keyword[matched])
                ++matched;
            else if (name[at] != ' ')
                break;
        }
        if (matched == keyword.size()) return true;
    }
    return false;
}

// Whether a word of the name begins with this character. Checks only the character's first occurrence. Ignores words of
// one character, except at the start of the name.
bool BeginsWord(std::string_view name, std::string_view character) {
    const size_t at = name.find(character);
    if (at == 0 || at == NotFound) return at == 0;
    // The character may take several bytes, so its size leads to the next one.
    const size_t next = at + character.size();
    return name[at - 1] == ' ' && next < name.size() && name[next] != ' ';
}

}  // namespace

List<int32_t> FindProducts(std::span<const Row<DBC_ItemData>> items, std::string_view keyword, int32_t limit) {
    // An empty keyword goes to BeginsWord, where find returns 0 and every name matches.
    // ContainsIgnoringSpaces would read keyword[0].
    const auto matches = Utf16Length(keyword) < 2 ? BeginsWord : ContainsIgnoringSpaces;
    const std::string wanted = VtUtil::ToLower(keyword);
    std::string name;
    std::vector<Row<DBC_ItemData>> found;
    for (const Row<DBC_ItemData>& item : items) {
        if (std::ssize(found) >= limit) break;
        name = item->GetName();
        for (char& c : name)
            c = c >= 'A' && c <= 'Z' ? char(c + ('a' - 'A')) : c;  // Korean and Japanese have no capitals
        if (matches(name, wanted)) found.push_back(item);
    }
    std::ranges::stable_sort(found, {}, [](const Row<DBC_ItemData>& item) { return item->SortIndex; });
    List<int32_t> itemIds = List<int32_t>::Empty();
    for (const Row<DBC_ItemData>& item : found) itemIds.push_back(item->ItemId);
    return itemIds;
}
