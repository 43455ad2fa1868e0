// Answers what the tables can't be asked by a key: which recipes need an item, what a shop's tab offers, how far the
// inventory can grow. The answers are made once from the loaded tables, and anew when it changes whether test data
// count; each family of them is a class of its own.
//
//     for (Row<DBC_ShopGoods> goods : *VtNetGameData::Get().NpcShopGoods()) ...
#pragma once

#include "data/GameDataExpansions.h"
#include "data/GameDataFields.h"
#include "data/GameDataItems.h"
#include "data/GameDataProgress.h"
#include "data/GameDataRecipes.h"
#include "data/GameDataShops.h"

struct DBC_UserPreset;

class VtNetGameData final : public GameDataExpansions,
                            public GameDataRecipes,
                            public GameDataItems,
                            public GameDataShops,
                            public GameDataFields,
                            public GameDataProgress {
public:
    // The index, made from the tables on first use.
    static VtNetGameData& Get();
    static bool IsInstancing() { return m_Instance != nullptr; }
    // Forgets it: the tables of the next login may be others.
    static void Clear() { m_Instance.reset(); }
    // Makes all lists anew. Lists that someone holds stay as they are.
    void InitGameData();

    // What a new player starts with, or none.
    Row<DBC_UserPreset> UserPreset();

private:
    VtNetGameData() = default;

    static std::unique_ptr<VtNetGameData> m_Instance;
    Row<DBC_UserPreset> userPreset = nullptr;
};
