/*
 * Keeps one shared object of lookups over the loaded tables. Get creates it on demand and fills it
 * through InitGameData; Clear destroys it, so a reference obtained before Clear must not be used
 * afterwards. InitGameData can also run again on the living object.
 */
#include "data/indexes/VtNetGameData.h"

#include "data/store/VtGameDataMgr.h"
#include "generated/data/DBC_MinigameData.h"
#include "generated/data/DBC_UserPreset.h"

std::unique_ptr<VtNetGameData> VtNetGameData::m_Instance;

// The first call of Get makes the indexes. VtTask_PreLoadingGameData calls Get after it has loaded the tables.

VtNetGameData& VtNetGameData::Get() {
    if (!m_Instance) {
        m_Instance.reset(new VtNetGameData);
        // m_Instance is already set here, so a step that calls Get receives this object instead of
        // starting a second build.
        m_Instance->InitGameData();
    }
    return *m_Instance;
}

void VtNetGameData::Clear() { m_Instance.reset(); }

void VtNetGameData::InitGameData() {
    SetMiniGameData();
    SetCraftingData();
    SetInventoryExtendData();
    SetMarketExpandData();
    SetProductItemDataList();
    SetShopItemData();
    SetGroupItemData();
    SetLimitShareGroupData();
    InitFieldData();
    InitFarmData();
    InitDecoData();
    InitGFTable();
    InitLevelTable();
    InitFriendScriptData();
    InitGoogleAchievement();
    InitAnimChangeList();
}

Row<DBC_UserPreset> VtNetGameData::UserPreset() {
    // A found row is kept. A null result is looked up again on the next call.
    if (!userPreset) userPreset = DBC_UserPreset::GetData(1, true);
    return userPreset;
}

void VtNetGameData::SetMiniGameData() {
    std::vector<Row<DBC_MinigameData>> shown;
    for (Row<DBC_MinigameData> game : DBC_MinigameData::GetAll())
        if (game->IsShow) shown.push_back(game);
    // Rows with an equal SortIndex keep the order in which GetAll returned them.
    std::ranges::stable_sort(shown, {}, &DBC_MinigameData::SortIndex);
    minigames = std::make_shared<std::vector<Row<DBC_MinigameData>>>(std::move(shown));
}
