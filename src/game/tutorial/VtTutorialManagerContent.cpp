// Loads the tutorials' steps, texts, save points and start conditions. Also serves a tool that edits tutorials.
#include "core/diagnostics/VtUtilCrash.h"
#include "engine/base/JsonMapper.h"
#include "game/server/IsLive.h"
#include "game/tutorial/steps/VtTask_TutorialStep.h"
#include "game/tutorial/VtTutorialData.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_TutorialData.h"
#include "generated/data/DBC_TutorialReward.h"
#include "generated/data/DBC_TutorialSavePoint.h"
#include "generated/data/DBC_TutorialString.h"

namespace {

// New tutorials made with the editing tool are numbered from here on.
constexpr int32_t FirstTutorialId = 1000;

// Sorted here, so that GetNextSavePoint doesn't depend on the order of the table's rows.
std::vector<int32_t> SavePointsInOrder() {
    std::vector<int32_t> ids;
    for (const Row<DBC_TutorialSavePoint> point : DBC_TutorialSavePoint::GetAll()) ids.push_back(point->SavePointId);
    std::ranges::sort(ids);
    return ids;
}

}  // namespace

// Can run again: the steps, texts and conditions are built anew. It returns true even if the
// conditions couldn't be read, because the tutorials and texts loaded before them remain in place.
bool VtTutorialManager::Init() {
    TutorialStrings = {};
    stringKeyList.clear();
    TutorialDict = {};
    for (VtTutorialData* tutorial : GetNode().GetAllBelow<VtTutorialData>(true)) {
        // If two tutorials have the same id, the first one found is kept, and the steps of the
        // other are not loaded.
        if (TutorialDict.Contains(tutorial->tutorialID)) continue;
        tutorial->Load();
        TutorialDict.Add(tutorial->tutorialID, tutorial);
    }
    for (const Row<DBC_TutorialString> row : DBC_TutorialString::GetAll()) {
        TutorialStrings[row->TutorialStringId] = row->GetName();
        // The order of this list matters, because talk steps refer to a text by its index. It
        // follows the order of the table's rows.
        stringKeyList.push_back(row->TutorialStringId);
    }
    for (const Row<DBC_TutorialReward> row : DBC_TutorialReward::GetAll())
        RewardDics[row->TutorialRewardId] = "보상아이디 " + std::to_string(row->TutorialRewardId);
    // The key is the id as decimal text, so save point 301 is found under "301".
    for (const Row<DBC_TutorialSavePoint> row : DBC_TutorialSavePoint::GetAll())
        SavePointIdDic[std::to_string(row->SavePointId)] = row;
    try {
        // Has to run before BuildConditions, which sorts the conditions read here by the event
        // that starts them.
        InitTutorialConditions();
        BuildConditions();
    } catch (const std::exception& error) {
        LogError(std::string("The tutorials' conditions: ") + error.what());
        if (IsLive()) VtUtil::Crash_Exception("VtTutorialManager.Init", error.what(), 2);
    }
    return true;
}

// Reads the start conditions from the JSON text TutorialConditions_Data, and takes missing ones from the table.
void VtTutorialManager::InitTutorialConditions() {
    TutorialDBCDatas.clear();
    for (const Row<DBC_TutorialData> row : DBC_TutorialData::GetAll()) TutorialDBCDatas.push_back(row);
    if (!TutorialConditions_Data.empty())
        if (auto written = JsonMapper::ToObject<Dict<int32_t, TutorialOpenCondition>>(TutorialConditions_Data))
            TutorialConditions = std::move(*written);
    // The key in the JSON decides the base id, and replaces any BaseTutorialID written inside the
    // entry.
    for (auto& [baseId, condition] : TutorialConditions) condition.BaseTutorialID = baseId;
    // The table only fills gaps. A base tutorial that already has a condition from the JSON
    // ignores its row here.
    for (const Row<DBC_TutorialData> row : TutorialDBCDatas)
        if (!TutorialConditions.Contains(row->TutorialId)) TutorialConditions[row->TutorialId].SetByDB(*row);
}

void VtTutorialManager::BuildConditions() {
    // Both lists hold copies of the conditions, so a later change in TutorialConditions has no
    // effect on them until this function runs again.
    TutorialCondition_OpenScene.clear();
    TutorialCondition_OpenUI = {};
    for (const auto& [baseId, condition] : TutorialConditions) {
        if (condition.openCondition == TOpenCondition::OPEN_SCENE) TutorialCondition_OpenScene.push_back(condition);
        // One window type can start only one tutorial. If several conditions name the same window,
        // the first one met is used.
        if (condition.openCondition == TOpenCondition::OPEN_UI &&
            !TutorialCondition_OpenUI.Contains(condition.UIWindowType))
            TutorialCondition_OpenUI.Add(condition.UIWindowType, condition);
    }
    for (const auto& [id, tutorial] : TutorialDict) {
        // Zero means that no condition contains the tutorial. Otherwise the first match counts: if
        // condition 1 contains tutorial 300, the tutorial gets base id 1, and so do its steps 301,
        // 302 and so on.
        tutorial->baseTutorialID = 0;
        for (const auto& [baseId, condition] : TutorialConditions)
            if (tutorial->baseTutorialID == 0 && condition.Contains(id)) tutorial->baseTutorialID = baseId;
        for (const auto& [stepId, step] : tutorial->TutorialStepDic) step->TutorialBaseId = tutorial->baseTutorialID;
    }
}

VtTutorialData* VtTutorialManager::AddTutorialData() {
    const int32_t id = GetTutorialDataId();
    // Created below the manager's own node, because Init looks for tutorials there. The entry in
    // TutorialDict makes the id taken at once, so the next call gets another one.
    VtTutorialData& made = Node::Create("Tutorial_" + std::to_string(id), &GetNode()).Add<VtTutorialData>();
    made.tutorialID = id;
    TutorialDict.Add(id, made);
    return &made;
}

// Returns the first free multiple of 100. If 1000 and 1100 are taken, the result is 1200. The gaps
// leave room for the ids of the steps.
int32_t VtTutorialManager::GetTutorialDataId() const {
    int32_t id = FirstTutorialId;
    while (TutorialDict.Contains(id)) id += 100;
    return id;
}

std::vector<Ref<VtTutorialData>> VtTutorialManager::GetTutorialDataList() const {
    std::vector<Ref<VtTutorialData>> list;
    for (const auto& [id, tutorial] : TutorialDict) list.push_back(tutorial);
    return list;
}

// Finds the first free id, which may lie in a gap: if tutorial 300 has the steps 301 and 303, the
// result is 302.
int32_t VtTutorialManager::GetTutorialStepID(int32_t tutorialId) const {
    int32_t id = tutorialId + 1;
    while (FindStep(id)) ++id;
    return id;
}

// Returns the argument itself if it is the last save point or isn't in the table. With the points
// 301 and 305, 301 gives 305, and 305 gives 305. A caller can tell from an unchanged id that there
// is no next point.
int32_t VtTutorialManager::GetNextSavePoint(int32_t savePointId) const {
    const std::vector<int32_t> ids = SavePointsInOrder();
    const auto found = std::ranges::find(ids, savePointId);
    return found == ids.end() || found + 1 == ids.end() ? savePointId : *(found + 1);
}

// Also writes the conditions that came from the table. Once this text is loaded again, they take
// precedence over their rows.
void VtTutorialManager::SaveTutorialCondition() { TutorialConditions_Data = JsonMapper::ToJson(TutorialConditions); }

// Keeps the list free of duplicates. Removing an id that isn't in the list does nothing.
void VtTutorialManager::AddSavePoint(int32_t savePointId) {
    if (!IsContains(savePointId)) UsingSavePointIds.push_back(savePointId);
}
void VtTutorialManager::RemoveSavePoint(int32_t savePointId) { std::erase(UsingSavePointIds, savePointId); }
bool VtTutorialManager::IsContains(int32_t savePointId) const {
    return std::ranges::count(UsingSavePointIds, savePointId) > 0;
}
