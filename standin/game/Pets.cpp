/*
 * Creates a pet with a drawn talent and stores it under a fresh key. Whatever can refuse the
 * request runs before the pet is stored.
 */
#include "standin/game/Pets.h"

#include "core/collections/VtKeyGenerator.h"
#include "generated/data/DBC_PetBuffInfo.h"
#include "generated/data/DBC_PetData.h"
#include "generated/net/pet.h"
#include "standin/game/Draw.h"
#include "standin/game/PlayerState.h"

namespace {

int32_t DrawTalent(int32_t grade) {
    std::vector<int32_t> ids, weights;
    for (const Row<DBC_PetBuffInfo> talent : DBC_PetBuffInfo::GetAll()) {
        ids.push_back(talent->PetBuffId);
        // The condition becomes a weight of 1 or 0, so all fitting talents are equally likely. The
        // others keep their place, because the index from Draw must fit ids. If none fits, Draw
        // refuses.
        weights.push_back(talent->PetBuffGrade == grade && !talent->PetRandomBuff);
    }
    return ids[Draw(weights)];
}

}  // namespace

const UserPetInfo& GivePet(Visit& visit, int32_t petId) {
    const Row<DBC_PetData> kind = DBC_PetData::GetData(petId, false);
    if (!kind) throw Refusal{Ref_CmdResult::NIMBO_NOTEXISTDATA};
    UserPetInfo pet;
    pet.petUid = VtKeyGenerator::Instance().NewKey();
    pet.petId = petId;
    pet.evolutionStep = 1;
    pet.buffId = DrawTalent(kind->PetGrade);
    pet.gfPointCheckTime = pet.keepTime = visit.now.ToUnixMilliseconds();
    return visit.player.info->userPetInfo.Set(pet.petUid, pet);
}
