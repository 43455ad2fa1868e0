// The effects that clothes, perfumes and pets show on a character.
#include "engine/scene/Clock.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/enums/Type_BuffType.h"

// Replaces the effects now shown with those of a new list. Without a skeleton control nothing can
// be shown, so both lists are kept until OnSpawnEffectBuff passes them back in. A second call
// before then overwrites them, so the last request wins.
void VtObjectHandler::UpdateEffectBuff(const List<int32_t>& itemIDList, const List<int32_t>& effectPetID) {
    VtSkelAnimControl* control = SkelAnimControl();
    if (!control) {
        m_SpawnEffectBuffItemIDList = itemIDList;
        m_SpawnEffectPetIDList = effectPetID;
        return;
    }
    // These records must go together with the despawned effects. An item ID left here would make
    // StartEffectBuff return early, and its effect would not come back.
    m_EffectBuffItemIDList.clear();
    m_IntervalEffectBuffList.clear();
    m_PetEffectBuffList.clear();
    control->DespawnAllEffect(VtSkelEffectInfo::Buff | VtSkelEffectInfo::PetBuff);
    for (const int32_t itemId : itemIDList) StartEffectBuff(itemId);
    // Pets count only when the item list is empty. With items {5} and pets {7}, pet 7 shows
    // nothing, even if item 5 has no effect.
    if (!itemIDList.empty()) return;
    for (const int32_t petId : effectPetID) {
        const Row<DBC_PetData> pet = DBC_PetData::GetData(petId, false);
        if (pet && !pet->PBPBuffTypeEffName.empty()) AddEffectBuffFromPet(petId, pet->PBPBuffTypeEffName);
    }
}

void VtObjectHandler::OnSpawnEffectBuff() {
    if (m_SpawnEffectBuffItemIDList.empty() && m_SpawnEffectPetIDList.empty()) return;
    // The exchange empties both lists first. If the control is still absent, UpdateEffectBuff
    // stores them again.
    UpdateEffectBuff(std::exchange(m_SpawnEffectBuffItemIDList, {}), std::exchange(m_SpawnEffectPetIDList, {}));
}

void VtObjectHandler::StartEffectBuff(int32_t itemId) {
    if (std::ranges::count(m_EffectBuffItemIDList, itemId)) return;
    const std::optional<float> interval = AddEffectBuff(itemId, false);
    if (!interval) return;
    m_EffectBuffItemIDList.push_back(itemId);
    // The start time is now, so the first repeat comes one full interval later.
    if (*interval > 0) m_IntervalEffectBuffList.push_back({itemId, *interval, Clock::GameTime()});
}

// Starts an item's effects. With isRepeat, starts only the effects that repeat at an interval.
std::optional<float> VtObjectHandler::AddEffectBuff(int32_t itemId, bool isRepeat) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    if (!item) return std::nullopt;
    VtSkelAnimControl* control = SkelAnimControl();
    float interval = 0;
    for (const Ref_BuffDesc buffId : item->BuffDescArray) {
        const Row<DBC_BuffDesc> buff = DBC_BuffDesc::GetData(buffId, false);
        if (!buff || buff->BuffType != Type_BuffType::BONEEFFECT) continue;
        if (!control) return std::nullopt;
        // The table holds hundredths: 250 becomes 2.5.
        interval = float(buff->BuffAddEffInterval) / 100;
        if (isRepeat && interval <= 0) continue;
        control->AddBuffEffectInfo(buff->BuffAddEffName, {}, buff->BuffAddEffUseFollow == 1,
                                   buff->BuffAddEffUseRot == 1);
    }
    return interval;
}

bool VtObjectHandler::AddEffectBuffFromPet(int32_t petID, const std::string& buffEffName) {
    VtSkelAnimControl* control = SkelAnimControl();
    if (!control || std::ranges::count(m_PetEffectBuffList, petID)) return false;
    control->AddBuffEffectInfo(buffEffName, {}, true, false, VtSkelEffectInfo::PetBuff);
    m_PetEffectBuffList.push_back(petID);
    return true;
}

// An interval of 2.5 started at 10 replays on the first call at 12.5 or later. If that call comes
// at 12.7, the next replay is due at 15.2. When AddEffectBuff returns no value, StartTime stays,
// so the next call tries again.
void VtObjectHandler::UpdateIntervalEffectBuff() {
    const double now = Clock::GameTime();
    for (EffectBuff& buff : m_IntervalEffectBuffList)
        if (now - buff.StartTime >= buff.Interval && AddEffectBuff(buff.ItemId, true)) buff.StartTime = now;
}
