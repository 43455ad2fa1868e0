#include "data/indexes/VtNetGameData.h"

#include "data/store/VtGameDataMgr.h"
#include "generated/data/DBC_UserPreset.h"

std::unique_ptr<VtNetGameData> VtNetGameData::m_Instance;

// The start of the game makes the index once the tables are loaded.

VtNetGameData& VtNetGameData::Get() {
    if (!m_Instance) {
        m_Instance.reset(new VtNetGameData);
        m_Instance->InitGameData();
    }
    return *m_Instance;
}

void VtNetGameData::Clear() { m_Instance.reset(); }

void VtNetGameData::InitGameData() {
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
    if (!userPreset) userPreset = DBC_UserPreset::GetData(1, true);
    return userPreset;
}
