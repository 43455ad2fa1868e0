// Secondary indexes over the tables: which recipes need an item, what a shop tab offers, how far the inventory can
// grow. They are built once from the loaded tables, and again when the test data setting changes. Each group of indexes
// is its own class.
//
//     for (Row<DBC_ShopGoods> goods : *VtNetGameData::Get().NpcShopGoods()) ...
#pragma once

#include "data/indexes/GameDataExpansions.h"
#include "data/indexes/GameDataFields.h"
#include "data/indexes/GameDataItems.h"
#include "data/indexes/GameDataProgress.h"
#include "data/indexes/GameDataRecipes.h"
#include "data/indexes/GameDataShops.h"

struct DBC_MinigameData;
struct DBC_UserPreset;

class VtNetGameData final : public GameDataExpansions,
                            public GameDataRecipes,
                            public GameDataItems,
                            public GameDataShops,
                            public GameDataFields,
                            public GameDataProgress {
public:
    // The indexes, made from the tables on first use.
    static VtNetGameData& Get();
    static bool IsInstancing() { return m_Instance != nullptr; }
    // Deletes the indexes. The next call of Get makes new indexes from the current tables.
    static void Clear();
    // Rebuilds the indexes. Lists that callers have already received don't change.
    void InitGameData();

    // The table row with the things that a new player starts with, or null.
    Row<DBC_UserPreset> UserPreset();
    // The mini-games that are shown, sorted by SortIndex.
    RowList<DBC_MinigameData> GetMiniGameDataList() const { return minigames; }

private:
    VtNetGameData() = default;
    void SetMiniGameData();

    static std::unique_ptr<VtNetGameData> m_Instance;
    Row<DBC_UserPreset> userPreset = nullptr;
    RowList<DBC_MinigameData> minigames;
};
