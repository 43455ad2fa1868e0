/*
 * Makes up a fixed crowd of players, each known by an id and a number. ListPassersby builds the
 * ids from the positions in `names`, and FindPasserby turns an id back into its position to get
 * the name and number. A number passed to InventParts or InventOutfit seeds the draws from the
 * game's tables. No drawn result is stored, so equal numbers give equal looks only while the
 * tables and the order of the draws stay the same.
 */
#include "standin/game/people/Passersby.h"

#include <random>

#include "data/indexes/VtUtilTestData.h"
#include "engine/base/Format.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_CharPartType.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "generated/net/player.h"

namespace {

// The position of a name decides its id and number, so a name inserted before the end would shift
// all that follow.
constexpr const char* names[] = {"솔이", "Rowan",  "Yuzu",    "다온", "Ivy",   "Momo",    "초롱",   "Jasper", "Kotaro",
                                 "나래", "Olive",  "Mitsuba", "한별", "Fern",  "Tsumugi", "보늬",   "Basil",  "Riku",
                                 "아람", "Birdie", "Hanako",  "새봄", "Teddy", "Kaede",   "콩콩이", "Poppy",  "Nagi",
                                 "도담", "Quill",  "Suzu",    "풀잎", "Mabel", "Matsuri", "단비",   "Sage",   "Komame"};
constexpr size_t firstNumber = 200;  // number of the first passerby; FindMadeUpMember uses the lower numbers

int32_t DrawPart(Type_CharPartType type, int32_t characterId, std::mt19937& dice) {
    std::vector<int32_t> parts;
    for (const Row<DBC_CharPartData> part : DBC_CharPartData::GetAll())
        if (part->CharPartType == type && part->ReqBodyType == Ref_CharData(characterId) && part->IsCreate)
            parts.push_back(part->CharPartId);
    // Plain `%` gives the same result with every standard library, which
    // std::uniform_int_distribution doesn't promise.
    return parts.empty() ? 0 : parts[dice() % parts.size()];
}

int32_t DrawClothing(Type_ItemCharSkinType type, int32_t characterId, std::mt19937& dice) {
    std::vector<int32_t> items;
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll())
        if (item->ItemType == Ref_ItemType::CLOTHITEM && item->SkinType == type &&
            item->ReqBodyTypeArray.Contains(Ref_CharData(characterId)) &&
            VtUtil::IsDBCShow(item->IsShow, item->IsTestData))
            items.push_back(item->ItemId);
    return items.empty() ? 0 : items[dice() % items.size()];
}

}  // namespace

const std::vector<Text>& ListPassersby() {
    static const std::vector<Text> ids = [] {
        std::vector<Text> all;
        // The ids run from 2200000.standin to 2200035.standin.
        for (size_t i = 0; i < std::size(names); ++i) all.push_back(Format("22{0:00000}.standin", int(i)));
        return all;
    }();
    return ids;
}

std::optional<MadeUpMember> FindPasserby(const Text& playerId) {
    const auto found = std::ranges::find(ListPassersby(), playerId);
    if (found == ListPassersby().end()) return std::nullopt;
    const auto index = size_t(found - ListPassersby().begin());
    // 11 and 30 share no factor, so 30 positions in a row get 30 different values from 5 to 34.
    // Position 3 gives 5 + 33 % 30 = 8 and number 203.
    return MadeUpMember{names[index], 5 + int32_t(index * 11 % 30), firstNumber + index};
}

// Set profile.characterId first, as it limits the parts to draw from. A field without a matching
// part keeps its value.
void InventParts(UserProfile& profile, size_t number) {
    using enum Type_CharPartType;
    std::mt19937 dice{uint32_t(number)};
    const std::pair<Type_CharPartType, int32_t UserProfile::*> parts[] = {
        {EYECOLOR, &UserProfile::eyeColorId},   {HAIRSKIN, &UserProfile::hairSkinId},
        {HAIRCOLOR, &UserProfile::hairColorId}, {CLOTHESSKIN, &UserProfile::clothSkinId},
        {BODYCOLOR, &UserProfile::bodyColorId}, {FACESKIN, &UserProfile::faceSkinId}};
    for (const auto& [type, part] : parts)
        if (const int32_t partId = DrawPart(type, profile.characterId, dice)) profile.*part = partId;
}

std::vector<int32_t> InventOutfit(int32_t characterId, size_t number) {
    using enum Type_ItemCharSkinType;
    std::mt19937 dice{uint32_t(number)};
    std::vector<int32_t> outfit;
    // The second number is the odds: an available CLOTHES item is always chosen, HAIR about one
    // time in 3, EYE one in 4 and ZACC one in 2.
    const std::pair<Type_ItemCharSkinType, uint32_t> pieces[] = {{CLOTHES, 1}, {HAIR, 3}, {EYE, 4}, {ZACC, 2}};
    for (const auto& [type, rarity] : pieces) {
        const int32_t itemId = DrawClothing(type, characterId, dice);
        if (itemId != 0 && dice() % rarity == 0) outfit.push_back(itemId);
    }
    return outfit;
}
