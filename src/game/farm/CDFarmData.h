// The contents of the tooltips for seeds, pet food and growth potions.
#pragma once

#include "game/hud/CDUIOpenConditionRoot.h"
#include "game/items/slots/ItemTexts.h"
#include "game/player/SharedContext.h"

struct DBC_FarmData;
struct DBC_ItemData;

// One thing that a crop yields, and how many of it the player has.
class CDFarmGetItemInfo final : public Context {
    CLASS_TYPE(CDFarmGetItemInfo)

public:
    void SetGetItemInfo(int32_t ItemId);
    void HideInfo();
    int32_t ItemId() const { return m_ItemId; }  // 0 for none

    OBSERVABLE(bool, IsShow, false)
    OBSERVABLE(Text, GetItemHaveCount, "")
    OBSERVABLE(Type_AtlasType, IconAtlasType, Type_AtlasType())
    OBSERVABLE(Text, IconSpriteName, "")

private:
    int32_t m_ItemId = 0;
};

// A seed's growth time and experience, with the player's buffs applied, and the conditions that unlock the seed.
class CDFarmData final : public CDUIOpenConditionRoot, public SharedContext<CDFarmData> {
    CLASS_TYPE(CDFarmData)

public:
    using Output = std::shared_ptr<CDFarmGetItemInfo>;

    void InitFarmData(const DBC_FarmData& dbcFarmData);
    // Updates the seed's values after a buff has run out.
    void UpdateFarmData();
    // Fills in a plain entry, such as pet food.
    void InitData(const Text& name, const Text& desc, int32_t exp, int32_t time, int32_t count);
    void SetGetItemHaveCount(int32_t count) { OneType->SetGetItemHaveCount(ItemTexts::GetShortCount(count)); }
    // Fills MultiTypes with up to three different items that the seed yields. False if it yields none.
    bool SetFarmItemInfos(const DBC_FarmData& row, bool IsCheckRareItemList);
    bool IsContainItemId(int32_t itemId) const;

    // The items that the seed yields, and how many of each the player has. Ordinary crops use only OneType.
    Output OneType = std::make_shared<CDFarmGetItemInfo>();
    Output MultiType1 = std::make_shared<CDFarmGetItemInfo>(), MultiType2 = std::make_shared<CDFarmGetItemInfo>(),
           MultiType3 = std::make_shared<CDFarmGetItemInfo>();
    std::array<CDFarmGetItemInfo*, 3> MultiTypes() const { return {&*MultiType1, &*MultiType2, &*MultiType3}; }

    OBSERVABLE(Text, FarmName, "")
    OBSERVABLE(Text, FarmDesc, "")
    OBSERVABLE(int32_t, UserExp, 0)
    OBSERVABLE(Text, GrowthTimeText, "")
    OBSERVABLE(bool, IsShowGetItemHaveCount, false)
    OBSERVABLE(bool, IsShowUserBuffExp, false)
    OBSERVABLE(int32_t, UserBuffExp, 0)
    OBSERVABLE(bool, IsShowBuffGrowthTime, false)

private:
    void ShowOneType(int32_t count);

    int32_t farmId = 0;  // 0 while the tooltip shows pet food
};

class CDAmpouleData final : public CDUIOpenConditionRoot, public SharedContext<CDAmpouleData> {
    CLASS_TYPE(CDAmpouleData)

public:
    void InitAmpouleData(const DBC_ItemData& potion, int32_t itemCurrentCount);

    OBSERVABLE(Text, AmpouleName, "")
    OBSERVABLE(Text, BuffName, "")
    OBSERVABLE(Text, BuffNameValue, "")
    OBSERVABLE(int32_t, ItemCurrentCount, 0)
};
