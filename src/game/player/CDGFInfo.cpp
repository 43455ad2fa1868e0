/*
 * Keeps the player's experience with each NPC, converts it to levels, and times the visits. GF_Dic
 * has the experience, and UserGFInfoDic has the server's records. SetByNimbo fills both, SetByDB
 * only the first. The visit countdown renews itself: SetTimer resumes it from the saved time of
 * the last visit, and OnCompleteTimer ends in SaveTimer, which saves the new time and starts the
 * next wait.
 */
#include "game/player/CDGFInfo.h"

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/settings/VtServerConstants.h"
#include "core/state/VtGameStatus.h"
#include "data/indexes/VtNetGameData.h"
#include "game/characters/VtNPCManager.h"
#include "game/field/objects/ObjectManager.h"
#include "game/hud/CDMainMenu.h"
#include "game/player/Saturate.h"
#include "game/server/IsLive.h"
#include "generated/data/DBC_BookData.h"
#include "generated/data/DBC_GFTable.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/net/dbplayer.h"
#include "generated/net/player.h"
#include "net/VtNetworkEtcData.h"

DESCRIBE(CDGFInfo, CDTimer, FIELD(GF_Dic), FIELD(UserGFInfoDic), FIELD(IsEnableTimer))

namespace {

// An id of 0 stands for no NPC and isn't looked up. An id without a table row also gives false.
bool HasGoodFeeling(int32_t npcId) {
    const Row<DBC_NpcData> npc = npcId != 0 ? DBC_NpcData::GetData(npcId, false) : nullptr;
    return npc && npc->IsGFTable;
}

// The time between two visits. With 0 seconds, the timer would complete and restart itself forever.
std::chrono::seconds VisitWait() {
    return std::chrono::seconds(std::max(VtServerConstants::Get().NPC_VISIT_WAIT_TIME_SECOND(), 1));
}

struct Level {
    int32_t level;
    int32_t nextExp;
};

// The level for an amount of experience, and the experience at which the next level begins. Returns nullopt if `exp` is
// too low for the first level or has already reached the last one.
std::optional<Level> FindLevel(int32_t exp) {
    const auto levelTable = VtNetGameData::Get().GFTable();
    // Compares neighbouring rows, so the table must be in ascending order of experience. If levels
    // 1, 2 and 3 began at 0, 100 and 250, an `exp` of 100 would give level 2 and a nextExp of 250,
    // while 250 would match no pair.
    const auto found = std::ranges::adjacent_find(
        *levelTable, [exp](const auto& level, const auto& next) { return level.second <= exp && exp < next.second; });
    if (found == levelTable->end()) return std::nullopt;
    return Level{found->first, std::next(found)->second};
}

// Marks an NPC's page in the guide book as new if the player hasn't seen it. For seen pages, the server stores "true".
void MarkBookPageNew(int32_t npcId) {
    if (IsLive() && !VtGameStatus::IsPlaying()) return;  // the server's values haven't arrived yet
    const std::string key = std::to_string(npcId);
    // When the game isn't live, this value stays, so the page counts as new on each call.
    std::optional<std::string> seen = "false";
    if (IsLive()) seen = VtNetworkEtcData::TryGetLoadedEtcData(eEtcDataType::NPCBookTagInfo, key);
    if (!seen || seen == "false") CDMainMenu::Get()->SetGuideBook_ShowNewBadge(true);
    // Only a missing value is written. A stored "true" must not be overwritten, or a seen page
    // would become new again.
    if (!seen) VtNetworkEtcData::RequestSetEtcData(eEtcDataType::NPCBookTagInfo, key, "false");
}

}  // namespace

CDGFInfo::CDGFInfo() = default;
CDGFInfo::~CDGFInfo() = default;

void CDGFInfo::SetByDB(const Box<VtDBGFInfo>& record) {
    // A null record leaves the present values alone.
    if (record) GF_Dic = record->GF_Dic;
}

void CDGFInfo::SetByNimbo(const Dict<int32_t, UserGFInfo>& npcGoodFeelExps) {
    // The dictionary's key is ignored. Each entry is filed under the NPC id in its record.
    for (const auto& [key, record] : npcGoodFeelExps) {
        SetGFExp(record.npcId, record.gfExp);
        UserGFInfoDic.Set(record.npcId, record);
    }
}

int32_t CDGFInfo::SetGFExp(int32_t npcId, int32_t amount) {
    const bool wasKnown = GF_Dic.Contains(npcId);
    GF_Dic.Set(npcId, amount);
    return wasKnown ? amount : 1;
}

int32_t CDGFInfo::GetGFExp(int32_t npcId) const {
    const int32_t* exp = GF_Dic.Find(npcId);
    return exp && HasGoodFeeling(npcId) ? *exp : 1;
}

// An NPC without an entry starts from the default of GetGFExp, so adding 10 to it stores 11.
void CDGFInfo::AddGFExp(int32_t npcId, int32_t addGf) { SetGFExp(npcId, SaturatingAdd(GetGFExp(npcId), addGf)); }

int32_t CDGFInfo::GetGFLevel(int32_t exp) {
    if (const std::optional<Level> found = FindLevel(exp)) return found->level;
    // FindLevel has no answer both below the first level and from the last level on. The rest
    // tells these cases apart. The size check also keeps rbegin away from an empty table.
    const auto levelTable = VtNetGameData::Get().GFTable();
    if (levelTable->size() < 2) return 0;
    const auto& [lastLevel, lastExp] = *levelTable->rbegin();
    return exp >= lastExp ? lastLevel : 0;
}

int32_t CDGFInfo::GetGFLevelByNPCId(int32_t npcId) const {
    return HasGoodFeeling(npcId) ? GetGFLevel(GetGFExp(npcId)) : 0;
}

int32_t CDGFInfo::GetNextEXP(int32_t exp) {
    const int32_t maximum = VtNetGameData::Get().GF_MAX_EXP();
    // The maximum has to be checked before FindLevel, which finds no next level for an amount at
    // the last level.
    if (exp >= maximum) return maximum;
    const std::optional<Level> found = FindLevel(exp);
    return found ? found->nextExp : 0;
}

std::string CDGFInfo::GetNickName(int32_t exp) {
    const Row<DBC_GFTable> row = DBC_GFTable::GetData(GetGFLevel(exp), false);
    return row ? std::string(row->GetGFName()) : std::string();
}

bool CDGFInfo::CheckHaveNPC(int32_t npcId) const {
    if (!IsLive()) return GF_Dic.Contains(npcId);
    const Box<UserGFInfo>* record = UserGFInfoDic.Find(npcId);
    // A live record may exist for an NPC that the player hasn't met, so the record alone isn't
    // enough.
    return record && (*record)->haveGotten;
}

void CDGFInfo::SetNPCNew(int32_t npcId) {
    // When the game isn't live, no server sends these records, so the first call creates one for
    // every NPC in the table.
    if (!IsLive() && UserGFInfoDic.empty())
        for (const Row<DBC_NpcData> npc : DBC_NpcData::GetAll()) UserGFInfoDic[npc->NpcId].Make().npcId = npc->NpcId;
    if (const Box<UserGFInfo>* record = UserGFInfoDic.Find(npcId)) {
        (*record)->gfExp = 0;
        (*record)->haveGotten = true;
    }
}

void CDGFInfo::CheckNewQuestNPC(int32_t questId) {
    for (const Row<DBC_NpcData> npc : DBC_NpcData::GetAll()) {
        if (!npc->NpcOpenValueArray.Contains(questId)) continue;
        for (const Row<DBC_BookData> page : DBC_BookData::GetAll()) {
            // Pages whose icon tag is 0 don't get the badge.
            if (page->NpcId != npc->NpcId || int32_t(page->IconTag) == 0) continue;
            MarkBookPageNew(npc->NpcId);
            // One matching page is enough. Going on would repeat the check and possibly the
            // request for the same NPC.
            break;
        }
        SetNPCNew(npc->NpcId);
    }
}

void CDGFInfo::SetTimer() {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    if (!files) return;
    const Date now = VtTimeSystem::UtcNow();
    const Date lastVisit = files->GameOption().NPC_Visit_Time;
    if (lastVisit > now) return SaveTimer();  // no visit yet (Date::Max), so the wait begins now
    // With a wait of 600 seconds and a last visit 200 seconds ago, 400 seconds remain. The return
    // above also keeps Date::Max out of this sum, which would overflow.
    InitTimer(now, lastVisit + VisitWait());
}

void CDGFInfo::SaveTimer() {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    if (!files) return;
    const Date now = VtTimeSystem::UtcNow();
    files->GameOption().NPC_Visit_Time = now;
    files->SaveOption();
    InitTimer(now, now + VisitWait());
}

void CDGFInfo::OnCompleteTimer() {
    // Outside this field the visit is skipped, not postponed: the next wait starts in either case.
    if (VtNPCManager::IsInstancing() && ObjectManager::GetCurFieldType() == FieldType::Velmora)
        VtNPCManager::Get()->StartAutoSpwan();
    SaveTimer();
}
