// Works out the home's decoration points, its penalty for crowding, and the values of the player's buffs.
#include "core/diagnostics/VtUtilCrash.h"
#include "core/settings/VtServerConstants.h"
#include "data/indexes/VtNetGameData.h"
#include "data/rules/DecoMath.h"
#include "data/rules/GuildTerms.h"
#include "data/rules/PetMath.h"
#include "engine/base/Format.h"
#include "engine/scene/Clock.h"
#include "game/dress/CDChar.h"
#include "game/dress/CDPerfume.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/DecoSums.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetBuffPresetData.h"
#include "generated/data/DBC_UserPreset.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/net/field.h"

namespace {

// An id of zero or less means that there is no item to try out. The row is then null, and callers
// add nothing.
Row<DBC_ItemData> FindTestItem(int32_t itemId) { return itemId > 0 ? DBC_ItemData::GetData(itemId, true) : nullptr; }

float GetPenaltyLimit() { return VtServerConstants::Get().DECO_PENALTY_LIMIT(); }

// With no tiles there is no ratio to work out, so CrowdingPenalty is not called. Anything placed
// then gives PenaltyWithoutTiles, and nothing placed gives 0.
float GetPenalty(int32_t filledTiles, int32_t totalTiles, int32_t relief) {
    if (totalTiles <= 0) return filledTiles > 0 ? PenaltyWithoutTiles : 0;
    return CrowdingPenalty(filledTiles, totalTiles, relief);
}

void ReportMismatch(const char* error, std::string text, const Box<DecoInfo>& server, const DecoInfo& client) {
    // Pointers to members let one loop read the same field from both sides. The penalty is not in
    // the table because it is a float; DecoCheckProcess puts it into the text.
    constexpr std::pair<const char*, int32_t DecoInfo::*> Compared[] = {
        {"totalTileCount", &DecoInfo::totalTileCount},     {"filledTileCount", &DecoInfo::filledTileCount},
        {"usedDecoPoint", &DecoInfo::usedDecoPoint},       {"maxDecoPoint", &DecoInfo::maxDecoPoint},
        {"currentDecoPoint", &DecoInfo::currentDecoPoint}, {"decoBonusRate", &DecoInfo::decoBonusRate}};
    text += '\n';
    // The server's details may be absent. In that case only the text from the caller is logged.
    if (server)
        for (const auto& [name, member] : Compared)
            text += Format("Info.{0} [ Server = {1}, Client = {2} ]", name, (*server).*member, client.*member);
    VtUtil::Crash_Log(text);
    VtUtil::Crash_Exception(error);
}

}  // namespace

// Points above zero and points below zero are summed apart, and minus keeps its sign. With plus
// 110, minus -30 and a preset of 10, maxDecoPoint is 120, usedDecoPoint is -30 and the result is
// 90.
int32_t CDUser::GetCalculateDecoPoint(int32_t addTestItemId, DecoInfo* decoInfo, const List<int32_t>& ignoreFieldIds,
                                      const List<int64_t>& ignoreFieldObjectClientKeys) const {
    int32_t plus = 0, minus = 0, wrongPosition = 0;
    Home->CalculateDecoPoint(plus, minus, wrongPosition, ignoreFieldIds, ignoreFieldObjectClientKeys);
    if (const Row<DBC_ItemData> item = FindTestItem(addTestItemId))
        (item->DecoPoint > 0 ? plus : minus) += item->DecoPoint;
    if (const Row<DBC_UserPreset> preset = VtNetGameData::Get().UserPreset()) plus += preset->DecoPoint;
    const int32_t current = plus + minus;
    // Only the four point fields are written here. GetCalculateDecoPenalty writes the tile counts
    // and fieldComplexity, so one DecoInfo can go through both calls and come out complete.
    if (decoInfo) {
        decoInfo->usedDecoPoint = minus;
        decoInfo->decoBonusRate = VtNetGameData::Get().GetDecoBonusRate(current);
        decoInfo->currentDecoPoint = current;
        decoInfo->maxDecoPoint = plus;
    }
    return current;
}

// The tiles of the test item join the filled ones, while the total stays the same. The player's
// BN_DECOPENALTY buff goes into the formula as relief.
float CDUser::GetCalculateDecoPenalty(int32_t addTestItemId, DecoInfo* decoInfo, const List<int32_t>& ignoreFieldIds,
                                      const List<int64_t>& ignoreFieldObjectClientKeys) const {
    int32_t filled = 0, total = 0;
    Home->CalculateDecoPenalty(filled, total, ignoreFieldIds, ignoreFieldObjectClientKeys);
    if (const Row<DBC_ItemData> item = FindTestItem(addTestItemId)) filled += item->DecoPanaltyTileCnt;
    const float penalty = GetPenalty(filled, total, GetBuffValue(Ref_BuffDesc::BN_DECOPENALTY));
    if (decoInfo) {
        decoInfo->totalTileCount = total;
        decoInfo->fieldComplexity = penalty;
        decoInfo->filledTileCount = filled;
    }
    return penalty;
}

bool CDUser::IsCheckDecoPenalty(int32_t addTestItemId, DecoInfo* decoInfo, const List<int32_t>& ignoreFieldIds,
                                const List<int64_t>& ignoreFieldObjectClientKeys) const {
    // The comparison is strict, so a penalty exactly at the limit still passes as not crowded.
    return GetCalculateDecoPenalty(addTestItemId, decoInfo, ignoreFieldIds, ignoreFieldObjectClientKeys) >
           GetPenaltyLimit();
}

// Walks the home at most once per frame and keeps the sums, so that checking many items in one
// frame stays cheap. A change made to the home after the first call shows up only in the next
// frame.
const DecoSums& DecoSums::Get(const CDUser& player) {
    DecoSums& sums = *SharedContext::Get();
    // The exchange stores the current frame number and returns the previous one. They are equal
    // only if this frame's sums were already asked for.
    if (std::exchange(sums.frame, Clock::FrameNumber()) == Clock::FrameNumber()) return sums;
    DecoInfo info;
    sums.points = player.GetCalculateDecoPoint();
    // The call is made for the tile counts in info. The penalty is dropped because IsCrowdedWith
    // must work it out again for each item.
    player.GetCalculateDecoPenalty(0, &info);
    sums.filledTiles = info.filledTileCount;
    sums.totalTiles = info.totalTileCount;
    sums.relief = player.GetBuffValue(Ref_BuffDesc::BN_DECOPENALTY);
    return sums;
}

int32_t DecoSums::GetPointsWith(const DBC_ItemData& item) const { return points + item.DecoPoint; }

// Gives the same answer as IsCheckDecoPenalty with this item as the test item, but from the sums
// of the frame. Relief and total tiles have to be those used there, or the two would disagree.
bool DecoSums::IsCrowdedWith(const DBC_ItemData& item) const {
    return GetPenalty(filledTiles + item.DecoPanaltyTileCnt, totalTiles, relief) > GetPenaltyLimit();
}

void CDUser::DecoCheckProcess() const {
    // Both calculations fill this one object, so a mismatch in either value is reported with all
    // the client's details.
    DecoInfo client;
    const int32_t points = GetCalculateDecoPoint(0, &client);
    const float penalty = GetCalculateDecoPenalty(0, &client);
    if (points != Profile->DecoPoint())
        ReportMismatch("CDUser DecoPoint Miss Matching!!!",
                       Format("DecoPoint [ Server = {0}, Client = {1} ]", Profile->DecoPoint(), points),
                       Profile->ServerDecoInfo, client);
    // Only whole hundredths are compared, which hides small float differences. 0.123 and 0.129
    // both become 12 and match, but 0.129 and 0.131 become 12 and 13 and are reported.
    if (std::floor(Profile->DecoPenalty() * 100) != std::floor(penalty * 100))
        ReportMismatch("CDUser DecoPenalty Miss Matching!!!",
                       Format("DecoPenalty [ Server = {0}, Client = {1}, Limit = {2} ]", Profile->DecoPenalty(),
                              penalty, GetPenaltyLimit()),
                       Profile->ServerDecoInfo, client);
}

void CDUser::UpdateRoomDeconInfo() {
    Profile->SetRoomDecoPoint(Home->GetRoomInfoByUniqueKey(Home->CurrentFieldUniqueKey()).get());
}

// Runs the same walk as GetCalculateDecoPoint, with nothing ignored, but keeps only the third
// result, which that method drops.
void CDUser::UpdateWrongPositionPenaltyPoint() {
    int32_t plus = 0, minus = 0, wrongPosition = 0;
    Home->CalculateDecoPoint(plus, minus, wrongPosition, {}, {});
    Profile->SetWrongPositionPenaltyPoint(wrongPosition);
}

int32_t CDUser::GetBuffValue(Ref_BuffDesc buffDesc) const {
    return Char->GetBuffValue(buffDesc) + Perfume->GetBuffValue(buffDesc);
}

// Only the equipped pet counts, and only if its buff is of the requested type. No pet, another
// type or a missing preset all give 0.
int32_t CDUser::GetBuffValueByPet(Type_PetBuffType petBuffType) const {
    const std::shared_ptr<CDPet> pet = PetHouse->GetEquipPet();
    if (!pet || pet->GetPetBuffType() != petBuffType) return 0;
    const Row<DBC_PetBuffPresetData> preset = GetPetBuff(pet->GetPetBuffPresetId(0));
    return preset ? preset->PBPBuffTypeValue : 0;
}

bool CDUser::HaveEditAuthority() const {
    return Profile->GuildType() == GuildTerms::Master || Profile->GuildType() == GuildTerms::Editor;
}
