/*
 * Turns the data of seeds, pet food and potions into values that tooltips can show. InitFarmData
 * works out the buffed experience and growth time, then chooses between OneType with a single
 * count and the three MultiTypes icons with different items. It stores the farm id so that
 * UpdateFarmData can repeat the work with current buffs, while InitData sets that id to 0, which
 * turns the repeat off. An icon with item id 0 is free, and the check for repeated items relies on
 * this.
 */
#include "game/farm/CDFarmData.h"

#include "core/time/VtUtilTime.h"
#include "data/rules/FarmMath.h"
#include "game/farm/PotionEffect.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDUser.h"
#include "game/player/ContextUtills.h"
#include "game/player/Me.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Type_MakeType.h"
#include "generated/enums/Type_PetBuffType.h"

DESCRIBE(CDFarmGetItemInfo, Context, OBSERVED(IsShow), OBSERVED(GetItemHaveCount), OBSERVED(IconAtlasType),
         OBSERVED(IconSpriteName))
DESCRIBE(CDFarmData, CDUIOpenConditionRoot, FIELD(OneType), FIELD(MultiType1), FIELD(MultiType2), FIELD(MultiType3),
         OBSERVED(FarmName), OBSERVED(FarmDesc), OBSERVED(UserExp), OBSERVED(GrowthTimeText),
         OBSERVED(IsShowGetItemHaveCount), OBSERVED(IsShowUserBuffExp), OBSERVED(UserBuffExp),
         OBSERVED(IsShowBuffGrowthTime))
DESCRIBE(CDAmpouleData, CDUIOpenConditionRoot, OBSERVED(AmpouleName), OBSERVED(BuffName), OBSERVED(BuffNameValue),
         OBSERVED(ItemCurrentCount))

namespace {

int32_t GetBuff(Ref_BuffDesc buff) { return CDUser::Mine() ? CDUser::Mine()->GetBuffValue(buff) : 0; }

int32_t GetPetTimeBuff() {
    const CDUser* me = CDUser::Mine();
    const std::shared_ptr<CDPet> pet = me ? me->PetHouse->GetEquipPet() : nullptr;
    // The pet's buff counts only while a pet is equipped and isn't angry.
    return pet && !pet->IsAngry() ? me->GetBuffValueByPet(Type_PetBuffType::PET_FARMTIME_PERCENTAGE) : 0;
}

}  // namespace

void CDFarmGetItemInfo::SetGetItemInfo(int32_t ItemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(ItemId, true);
    m_ItemId = ItemId;
    SetIsShow(true);
    SetGetItemHaveCount(ItemTexts::GetShortCount(CountMine(ItemId)));
    // An unknown item still takes up the icon, with a dummy picture in the default atlas.
    SetIconAtlasType(item ? item->AtlasType : Type_AtlasType::ICONATLAS);
    SetIconSpriteName(item ? item->IconId : Text("dummy_item_icon"));
}

void CDFarmGetItemInfo::HideInfo() {
    // The id must go too, or IsContainItemId would match an item of the previous seed and leave it
    // out of the new list.
    m_ItemId = 0;
    SetIsShow(false);
}

void CDFarmData::InitFarmData(const DBC_FarmData& dbcFarmData) {
    using enum Ref_BuffDesc;
    const DBC_FarmData& row = dbcFarmData;
    farmId = row.FarmId;
    ContextUtills::IsCheckOpenCondition(row.OpenDataIdArray, row.OpenValueArray, this, false);
    SetFarmName(row.GetName());
    SetFarmDesc(row.GetDesc());
    SetUserExp(row.UserExp);
    SetUserBuffExp(BuffedFarmExp(row.UserExp, GetBuff(BN_FARMEXP)));
    SetIsShowUserBuffExp(UserBuffExp() > 0);
    // The user's and the pet's percentages are added before they are applied, so 10 and 5 go in as
    // 15. The time is marked as buffed only if it falls below the row's: 540 against 600 is
    // marked, 600 isn't.
    const int32_t seconds =
        BuffedGrowthTime(row.GrowthTime, GetBuff(BN_FARMTIME), GetBuff(BN_FARMTIME_PERCENTAGE) + GetPetTimeBuff());
    SetIsShowBuffGrowthTime(seconds < row.GrowthTime);
    SetGrowthTimeText(VtUtil::GetLabelTime(int64_t(seconds)));

    const bool isPlot = row.FarmType == Type_FarmType::ONETOMULTITYPE;
    const bool isMining = row.MakeType == Type_MakeType::MINING;
    // These kinds can show several items, so they use the three icons. Mining leaves the rare
    // items out.
    if (row.FarmType == Type_FarmType::USEITEMTYPE || HasFarmSlots(row.FarmType) ||
        (isPlot && (isMining || row.MakeType == Type_MakeType::FISHING))) {
        OneType->HideInfo();
        SetIsShowGetItemHaveCount(SetFarmItemInfos(row, !isMining));
    } else if (isPlot && row.MakeType == Type_MakeType::CROP) {
        // Only the first item is counted. An empty list gives 0, which makes ShowOneType hide the
        // count.
        ShowOneType(row.GetItemIdArray.empty() ? 0 : CountMine(row.GetItemIdArray[0]));
    } else {
        SetIsShowGetItemHaveCount(false);
    }
}

void CDFarmData::UpdateFarmData() {
    // With farmId at 0 there is no row to reload, so a plain entry keeps its texts.
    if (const Row<DBC_FarmData> row = farmId > 0 ? DBC_FarmData::GetData(farmId, false) : nullptr) InitFarmData(*row);
}

void CDFarmData::InitData(const Text& name, const Text& desc, int32_t exp, int32_t time, int32_t count) {
    farmId = 0;
    SetFarmName(name);
    SetFarmDesc(desc);
    SetUserExp(exp);
    SetGrowthTimeText(VtUtil::GetLabelTime(int64_t(time)));
    // The same object may have shown a seed before, so the buff marks are switched off.
    SetIsShowUserBuffExp(false);
    SetIsShowBuffGrowthTime(false);
    ShowOneType(count);
}

void CDFarmData::ShowOneType(int32_t count) {
    SetIsShowGetItemHaveCount(count > 0);
    OneType->SetIsShow(count > 0);
    for (CDFarmGetItemInfo* icon : MultiTypes()) icon->HideInfo();
    SetGetItemHaveCount(count);
}

bool CDFarmData::SetFarmItemInfos(const DBC_FarmData& row, bool IsCheckRareItemList) {
    const auto icons = MultiTypes();
    for (CDFarmGetItemInfo* icon : icons) icon->HideInfo();
    size_t filled = 0;
    const auto show = [&](const List<int32_t>& itemIds) {
        // Items 5, 5, 8 and rare items 8, 9, 3 fill the icons with 5, 8 and 9: repeats are
        // skipped, and 3 finds no room. An item id of 0 is skipped too, because it matches an icon
        // that is still free.
        for (const int32_t itemId : itemIds)
            if (filled < icons.size() && !IsContainItemId(itemId)) icons[filled++]->SetGetItemInfo(itemId);
    };
    show(row.GetItemIdArray);
    if (IsCheckRareItemList) show(row.RareItemIdArray);
    return filled > 0;
}

bool CDFarmData::IsContainItemId(int32_t itemId) const {
    return std::ranges::count(MultiTypes(), itemId, &CDFarmGetItemInfo::ItemId) > 0;
}

void CDAmpouleData::InitAmpouleData(const DBC_ItemData& potion, int32_t itemCurrentCount) {
    SetAmpouleName(potion.GetName());
    if (const std::optional<PotionEffect> effect = PotionEffect::Of(potion)) {
        SetBuffName(effect->text);
        SetBuffNameValue(effect->valueText);
    }
    // The caller supplies the count, which stays a plain number here and isn't shortened to a text
    // as in CDFarmGetItemInfo.
    SetItemCurrentCount(itemCurrentCount);
}
