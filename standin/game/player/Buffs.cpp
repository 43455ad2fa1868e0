/*
 * Collects the buffs of worn clothes, active perfumes and the following pet into one flat list.
 * Clothes and perfumes take theirs from the item table, the pet from its talent at its present
 * evolution step. Equal kinds are not merged, so callers either walk through the entries or add up
 * one kind with SumOf.
 */
#include "standin/game/player/Buffs.h"

#include "data/rules/PetMath.h"
#include "data/rules/VtUtilBuff.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/items.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"
#include "standin/game/player/Pets.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

std::vector<Buff> GetBuffs(const RequestContext& context) {
    std::vector<Buff> buffs;
    const auto add = [&](int32_t itemId) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
        // Ids and values are parallel arrays. The shorter one sets the limit, and an item without
        // a table row adds nothing.
        for (size_t i = 0; item && i < std::min(item->BuffIDArray.size(), item->BuffValueArray.size()); ++i)
            buffs.push_back({Ref_BuffDesc(item->BuffIDArray[i]), item->BuffValueArray[i]});
    };
    const UserInfo& info = *context.player.info;
    for (const auto& [key, clothes] : info.equipedDressroomItems) add(clothes.itemId);
    // An end time of 0 means that the perfume doesn't run out.
    for (const auto& [itemId, perfume] : info.itemConsumingBuffs)
        if (perfume.endTime == 0 || perfume.endTime > context.now.ToUnixMilliseconds()) add(itemId);
    if (const UserPetInfo* pet = FindEquippedPet(info); pet && FeelingOf(*pet, context.now) > AngryPetPoints) {
        std::vector<BuffValueInfo> talents;
        VtUtil::AddBuffValueInfo(talents, GetPetBuff(pet->buffId, pet->evolutionStep));
        for (const BuffValueInfo& talent : talents) buffs.push_back({talent.BuffDesc, talent.DefaultValue});
    }
    return buffs;
}

int32_t SumOf(const std::vector<Buff>& buffs, Ref_BuffDesc kind) {
    int32_t sum = 0;
    for (const Buff& buff : buffs)
        if (buff.kind == kind) sum += buff.value;
    return sum;
}
