// Checks that the rows of the game's tables together make a playable world. The content baker can't check this. The
// failure message names the row.
#include <fstream>

#include "core/settings/VtServerConstants.h"
#include "data/rules/CraftMath.h"
#include "data/rules/ItemLimit.h"
#include "data/rules/ItemTerms.h"
#include "GameTables.h"
#include "generated/data/DBC_BoxData.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_FieldPreset.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/data/DBC_LimitShareGroup.h"
#include "generated/data/DBC_NPCAIData.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/data/DBC_StepType.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Type_AtlasType.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_GatherFarmType.h"
#include "generated/enums/Type_QuestType.h"
#include "generated/enums/Type_ShopType.h"
#include "TakenTiles.h"

namespace {

class World : public GameTables {
protected:
    void SetUp() override {
        OpenWorld();
        ASSERT_FALSE(DBC_ItemData::GetAll().empty());
    }

    // The gold that a player gets for selling these items.
    static int64_t Worth(const List<int32_t>& ids, const List<int32_t>& counts) {
        EXPECT_EQ(ids.size(), counts.size());
        int64_t sum = 0;
        for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
            if (Row<DBC_ItemData> item = DBC_ItemData::GetData(ids[i], true))
                sum += int64_t(item->SellPriceValue) * counts[i];
        return sum;
    }
};

// The player level that a row asks for.
template <class T>
int32_t LevelOf(const T& row) {
    constexpr int32_t playerLevel = 1;  // in OpenDataIdArray, this id stands for the player's level
    return std::max(1, CountOf(playerLevel, row.OpenDataIdArray, row.OpenValueArray));
}

// The items that a player of a given level can get at home without luck, gems or other players.
class Means {
public:
    explicit Means(int32_t level) {
        for (Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll()) {
            if (goods->ShopType != Type_ShopType::NORMALSHOP) continue;
            const std::optional<ItemTerms> terms = ItemTerms::Of(*DBC_ItemData::GetData(goods->ItemId, true));
            if (terms && terms->BuyPriceType == Ref_PriceType::GOLD && LevelOf(*terms) <= level)
                items.insert(goods->ItemId);
        }
        for (Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll())
            if (goods->IsAppointedArray.Contains(1)) items.insert(goods->ItemId);     // Robin sells it on some weekday
        constexpr int32_t redStarTree = 3000, robinsBench = 4581, mimisBench = 4582;  // everybody can use the benches
        items.insert({redStarTree, robinsBench, mimisBench});
        for (size_t known = 0; std::exchange(known, items.size()) != items.size();) AddProducts(level);
    }

    bool Has(const List<int32_t>& itemIds) const {
        return std::ranges::all_of(itemIds, [&](int32_t id) { return id <= 0 || items.contains(id); });
    }
    bool CanMake(const DBC_CraftingData& recipe) const {
        return Has({recipe.CraftObjItemId}) && Has(recipe.ReqItemIdArray);
    }

private:
    void AddProducts(int32_t level) {
        for (Row<DBC_FarmData> farm : DBC_FarmData::GetAll())
            if (farm->GatherFarmType == Type_GatherFarmType::FORESTCOLLECT ||
                (LevelOf(*farm) <= level && Has({farm->ItemId, farm->UseItemId})))
                items.insert(farm->GetItemIdArray.begin(), farm->GetItemIdArray.end());
        for (Row<DBC_CraftingData> recipe : DBC_CraftingData::GetAll())
            if (LevelOf(*recipe) <= level && !IsTaughtByItem(*recipe) && CanMake(*recipe))
                items.insert(recipe->GetItemIdArray.begin(), recipe->GetItemIdArray.end());
    }

    std::set<int32_t> items;
};

}  // namespace

TEST_F(World, WorkBringsMoreThanItCosts) {
    const VtServerConstants constants;
    for (Row<DBC_CraftingData> recipe : DBC_CraftingData::GetAll())
        for (const int32_t count : {1, recipe->CraftMax})  // in a large batch, each unit costs more
            if (!recipe->IsReform)
                EXPECT_GT(Worth(recipe->GetItemIdArray, recipe->GetItemValueArray) * count,
                          Worth(recipe->ReqItemIdArray, recipe->ReqItemValueArray) * count +
                              CraftingPrice(*recipe, count, constants.CRAFTING_PRICE_MULTIVALUE_COUNT(),
                                            constants.CRAFTING_PRICE_MULTIVALUE_RATE()))
                    << count << " of recipe " << recipe->CraftId;
    for (Row<DBC_FarmData> farm : DBC_FarmData::GetAll()) {
        if (farm->FarmType == Type_FarmType::COLLECTTYPE || farm->FarmType == Type_FarmType::ONETOONETYPE) continue;
        const int32_t harvests = std::max(farm->LifeCnt, 1);
        Row<DBC_ItemData> seed = farm->UseItemId > 0 ? DBC_ItemData::GetData(farm->UseItemId, true) : nullptr;
        EXPECT_GT(Worth(farm->GetItemIdArray, farm->GetItemValueArray) * harvests,
                  farm->BuyPriceValue + (seed ? seed->SellPriceValue : 0))
            << "farm " << farm->FarmId;
    }
    // Nothing can be sold back at a profit, even if it was bought at a discount.
    for (Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll()) {
        if (goods->ShopType == Type_ShopType::ROOMSHOP) continue;
        Row<DBC_ItemData> item = DBC_ItemData::GetData(goods->ItemId, true);
        ASSERT_TRUE(item) << "goods " << goods->ShopID;
        if (item->BuyPriceType == Ref_PriceType::GOLD && item->SellPriceValue > 0)
            EXPECT_GT(item->BuyPriceValue * 0.85, item->SellPriceValue) << "item " << item->ItemId;
    }
}

// Players can use everything that opens at their level. Up to level 12, each level opens at least one recipe.
TEST_F(World, LevelsKeepTheirPromises) {
    for (int32_t level = 1; level <= 15; ++level) {
        SCOPED_TRACE("level " + std::to_string(level));
        const Means means(level);
        int newWork = 0;
        std::set<int32_t> benchesWithWork;
        for (Row<DBC_CraftingData> recipe : DBC_CraftingData::GetAll()) {
            if (LevelOf(*recipe) > level) continue;
            benchesWithWork.insert(recipe->CraftObjGroupId);
            if (recipe->OpenDataIdArray.empty()) continue;  // this recipe becomes available with its workbench
            newWork += LevelOf(*recipe) == level;
            EXPECT_TRUE(recipe->IsReform || means.CanMake(*recipe)) << "recipe " << recipe->CraftId;
        }
        for (Row<DBC_ZoneList> zone : DBC_ZoneList::GetAll())
            if (LevelOf(*zone) == level) EXPECT_TRUE(means.Has(zone->ReqItemIdArray)) << "zone " << zone->ZoneId;
        for (Row<DBC_ItemData> bench : DBC_ItemData::GetAll()) {
            if (bench->ItemGroupId == 0 || LevelOf(*bench) != level) continue;
            EXPECT_TRUE(benchesWithWork.contains(bench->ItemGroupId)) << "bench " << bench->ItemId;
            EXPECT_TRUE(means.Has(bench->ReqItemIdArray)) << "upgrade to " << bench->ItemId;
        }
        if (level <= 12) EXPECT_GT(newWork, 0);
    }
}

TEST_F(World, QuestsCanBeDone) {
    std::set<int32_t> sources;  // what farming, crafting, shops and capsule machines give
    auto add = [&](const List<int32_t>& ids) { sources.insert(ids.begin(), ids.end()); };
    for (Row<DBC_FarmData> farm : DBC_FarmData::GetAll()) add(farm->GetItemIdArray);
    for (Row<DBC_CraftingData> recipe : DBC_CraftingData::GetAll()) add(recipe->GetItemIdArray);
    for (Row<DBC_LBGoods> goods : DBC_LBGoods::GetAll()) sources.insert(goods->ItemId);
    for (Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll()) sources.insert(goods->ItemId);
    for (Row<DBC_ItemData> item : DBC_ItemData::GetAll())
        if (!item->ReqItemIdArray.empty()) sources.insert(item->ItemId);  // made by an upgrade

    for (Row<DBC_QuestInfoTable> quest : DBC_QuestInfoTable::GetAll()) {
        SCOPED_TRACE("quest " + std::to_string(quest->QuestId));
        EXPECT_TRUE(DBC_QuestStepTable::GetData(quest->QuestId * 100 + 1, false));
        // Every chain of quests has a beginning, and no quest asks for a lower level than the one before it.
        int steps = 0;
        for (Row<DBC_QuestInfoTable> at = quest; at && at->ReqQuestId > 0; ++steps) {
            ASSERT_LT(steps, 1000);
            Row<DBC_QuestInfoTable> before = DBC_QuestInfoTable::GetData(at->ReqQuestId, true);
            ASSERT_TRUE(before);
            EXPECT_LE(before->ReqMinLv, at->ReqMinLv);
            at = before;
        }
    }
    for (Row<DBC_QuestStepTable> step : DBC_QuestStepTable::GetAll()) {
        Row<DBC_StepType> kind = DBC_StepType::GetData(int32_t(step->StepType), true);
        ASSERT_TRUE(kind) << "step " << step->StepId;
        if (step->Value1 <= 0) continue;
        if (step->StepType == Ref_StepType::EXPAND_ZONE)
            EXPECT_TRUE(DBC_ZoneList::GetData(step->Value1, false)) << "step " << step->StepId;
        else if (kind->StepValue1Type == 0)
            EXPECT_TRUE(sources.contains(step->Value1)) << "step " << step->StepId << ", item " << step->Value1;
    }
}

// Everything that a quest asks for is available at the quest's level.
TEST_F(World, QuestsAskForWhatTheirLevelAllows) {
    std::map<int32_t, Means> meansOf;  // by level
    for (Row<DBC_QuestStepTable> step : DBC_QuestStepTable::GetAll()) {
        SCOPED_TRACE("step " + std::to_string(step->StepId));
        const int32_t level = std::max(DBC_QuestInfoTable::GetData(step->QuestId, true)->ReqMinLv, 1);
        const Means& means = meansOf.try_emplace(level, level).first->second;
        switch (step->StepType) {
            case Ref_StepType::LEVELUP:
                EXPECT_LE(step->Value2, level + 2);
                break;
            case Ref_StepType::EXPAND_ZONE: {
                const Row<DBC_ZoneList> zone = DBC_ZoneList::GetData(step->Value1, true);
                EXPECT_TRUE(LevelOf(*zone) <= level && means.Has(zone->ReqItemIdArray));
                break;
            }
            case Ref_StepType::UPGRADE_ITEM: {
                const Row<DBC_ItemData> bench = DBC_ItemData::GetData(step->Value1, true);
                EXPECT_TRUE(LevelOf(*bench) <= level && means.Has(bench->ReqItemIdArray));
                break;
            }
            case Ref_StepType::START_FARMING: {
                const Row<DBC_FarmData> farm = DBC_FarmData::GetData(step->Value1, true);
                EXPECT_TRUE(LevelOf(*farm) <= level && means.Has({farm->ItemId, farm->UseItemId}));
                break;
            }
            default:
                if (DBC_StepType::GetData(int32_t(step->StepType), true)->StepTypeIconType == 1)  // Value1 is an item
                    EXPECT_TRUE(means.Has({step->Value1}));
        }
    }
}

// The items of a group share one limit. This limit must allow one of each, so that the player can always place the item
// that a quest asks for.
TEST_F(World, QuestsFindRoomInTheLimits) {
    for (Row<DBC_QuestStepTable> step : DBC_QuestStepTable::GetAll()) {
        if (step->StepType != Ref_StepType::PUT_ITEM) continue;
        const Row<DBC_ItemData> wanted = DBC_ItemData::GetData(step->Value1, true);
        const int32_t level = DBC_QuestInfoTable::GetData(step->QuestId, true)->ReqMinLv;
        int32_t oneOfEach = wanted->LimitShareGroupId == 0;
        for (Row<DBC_LimitShareGroup> member : DBC_LimitShareGroup::GetAll())
            if (member->LsgId == wanted->LimitShareGroupId &&
                LevelOf(*DBC_ItemData::GetData(member->LsgItemId, true)) <= level)
                oneOfEach += member->LsgLimitCnt;
        if (wanted->IsLimit)
            EXPECT_LE(oneOfEach, VtUtil::GetItemLimitCount(level, wanted->LimitCntLevelArray, wanted->LimitCntArray))
                << "step " << step->StepId;
    }
}

// After each main quest, the player already has the level that the next main quest needs.
TEST_F(World, TheStoryNeverPauses) {
    int32_t last = 0, level = 1;
    for (Row<DBC_QuestInfoTable> quest : DBC_QuestInfoTable::GetAll()) {
        if (quest->QuestType != Type_QuestType::MAINQUEST) continue;
        SCOPED_TRACE("quest " + std::to_string(quest->QuestId));
        EXPECT_EQ(quest->ReqQuestId, last);
        EXPECT_LE(quest->ReqMinLv, level);
        last = quest->QuestId;
        for (int32_t id = last * 100 + 1; const Row<DBC_QuestStepTable> step = DBC_QuestStepTable::GetData(id, false);
             ++id)
            if (step->StepType == Ref_StepType::LEVELUP) level = std::max(level, step->Value2);
    }
    EXPECT_EQ(level, 33);
}

TEST_F(World, ThingsStandInTheirZones) {
    TakenTiles tiles;
    for (Row<DBC_FieldPreset> preset : DBC_FieldPreset::GetAll())
        tiles.Put(preset->ItemId, preset->ZoneId, preset->TileCoordX, preset->TileCoordY, preset->IsFlip);
}

// A new zone must not contain shop goods with a limit. Otherwise, a player who has reached the limit would exceed it.
TEST_F(World, ZonesBringNothingThatIsSoldWithALimit) {
    std::set<int32_t> limited;
    for (Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll())
        if (goods->ShopType == Type_ShopType::NORMALSHOP && DBC_ItemData::GetData(goods->ItemId, true)->IsLimit)
            limited.insert(goods->ItemId);
    for (Row<DBC_FieldPreset> preset : DBC_FieldPreset::GetAll())
        if (!DBC_ZoneList::GetData(preset->ZoneId, true)->BuyPriceTypeArray.Contains(Ref_PriceType::DEFAULT))
            EXPECT_FALSE(limited.contains(preset->ItemId)) << "preset " << preset->CreateIndex;
}

// The code for windows, farming and villagers relies on these rules.
TEST_F(World, RowsFitTogether) {
    for (Row<DBC_FieldList> field : DBC_FieldList::GetAll()) {
        SCOPED_TRACE("field " + std::to_string(field->FieldId));
        EXPECT_GE(int(field->BuyPriceTypeListArray.size()), field->LimitCnt);
        EXPECT_GE(int(field->BuyPriceValueListArray.size()), field->LimitCnt);
        EXPECT_GE(int(field->MaxDecoPointEachLevelListArray.size()), field->MaxLv);
        EXPECT_GE(int(field->UpgradePriceTypeListArray.size()), field->MaxLv - 1);
        for (const List<int32_t>* upgrades :
             {&field->UpgradeMat1ItemIdListArray, &field->Upgrademat1ItemCntListArray,
              &field->UpgradeMat2ItemIdListArray, &field->Upgrademat2ItemCntListArray, &field->UpgradePriceValueArray})
            EXPECT_GE(int(upgrades->size()), field->MaxLv - 1);
    }
    // An item and its rows in FarmData have the same FarmType. An item that always makes the same product has one row.
    for (Row<DBC_ItemData> item : DBC_ItemData::GetAll()) {
        if (item->FarmType == Type_FarmType::NOFARMTYPE || !item->IsShow) continue;
        SCOPED_TRACE("item " + std::to_string(item->ItemId));
        const RowList<DBC_FarmData> farms = VtNetGameData::Get().GetFarmDatasByItemID(item->ItemId);
        ASSERT_TRUE(farms);
        if (item->FarmType == Type_FarmType::ONETOONETYPE || item->FarmType == Type_FarmType::CONSUMETYPE)
            EXPECT_EQ(farms->size(), 1u);
        for (Row<DBC_FarmData> farm : *farms) EXPECT_EQ(farm->FarmType, item->FarmType);
    }
    // Even after rounding down, the smallest decoration bonus must raise the chance of each rare item.
    for (Row<DBC_FarmData> farm : DBC_FarmData::GetAll())
        for (const int32_t rate : farm->RareItemRateArray)
            EXPECT_GT(rate * (100 + VtNetGameData::Get().GetDecoBonusRate(100)) / 100, rate) << "farm " << farm->FarmId;
    // All workbenches (items with an ItemGroupId) must be Upgradeable. Otherwise, CDRoomSwap would let the player move
    // them into a room.
    for (Row<DBC_ItemData> item : DBC_ItemData::GetAll())
        if (item->ItemGroupId != 0) EXPECT_TRUE(item->Upgradeable) << "item " << item->ItemId;
    // Each step of a villager's visit leads to another step of the same group, or ends the visit.
    for (Row<DBC_NPCAIData> step : DBC_NPCAIData::GetAll()) {
        SCOPED_TRACE("step " + std::to_string(step->AIID));
        std::vector<int32_t> next = step->Talk_Reply_AI_Id_ListArray;
        EXPECT_EQ(next.size(), step->Talk_ReplyTextList_KorArray.size());
        next.insert(next.end(), {step->Move_NextAIID, step->NoTarget_NextAIID, step->Talk_NoReplyAIID,
                                 step->Totarget_TouchLinkAIID, step->Move_TouchLinkAIID});
        std::set<int32_t> group = {0};
        for (Row<DBC_NPCAIData> other : DBC_NPCAIData::GetAll(step->AIGroupID)) group.insert(other->AIID);
        for (int32_t id : next) EXPECT_TRUE(group.contains(id)) << id;
    }
}

TEST_F(World, ItemsHavePictures) {
    std::set<std::string> pictures;
    for (const auto& [sheet, path] : {std::pair("icon", "raw_Atlas/icon"), std::pair("icon", "raw_Atlas/looks"),
                                      std::pair("icon", "raw_Atlas/objects"), std::pair("ui", "builtin/Atlas/ui")}) {
        std::ifstream index(CONTENT_PACKS ".sources/" + std::string(path) + ".pictures");
        for (std::string line; std::getline(index, line);)
            pictures.insert(sheet + (" " + line.substr(0, line.find(' '))));
    }
    for (Row<DBC_ItemData> item : DBC_ItemData::GetAll())
        for (const Text& icon : {item->IconId, item->IconId_ColorA, item->IconId_ColorB})
            if (!icon.empty())
                EXPECT_TRUE(pictures.contains((item->AtlasType == Type_AtlasType::UIATLAS ? "ui " : "icon ") +
                                              std::string(icon)))
                    << "item " << item->ItemId << ", " << icon;
}
