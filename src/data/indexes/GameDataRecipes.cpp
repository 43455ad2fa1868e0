#include "data/indexes/GameDataRecipes.h"

#include "core/time/VtUtilTime.h"
#include "data/indexes/VtUtilTestData.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_CraftType.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "generated/enums/Type_ItemUseType.h"

namespace {

bool IsInTime(Row<DBC_CraftingData> recipe) {
    return VtUtil::IsAvailableByDateTime(recipe->StartDate, recipe->EndDate);
}

// Calls `visit` with each of a recipe's products, until `visit` returns something other than 0 or null.
template <class Visit>
auto FirstOutput(Row<DBC_CraftingData> recipe, const Visit& visit) -> decltype(visit(0)) {
    for (const List<int32_t>* outputs : {&recipe->GetItemIdArray, &recipe->RareItemIdArray})
        for (int32_t output : *outputs)
            if (auto found = visit(output)) return found;
    return {};
}

// The recipe that the player learns by using an item. Null if the item teaches no recipe.
Row<DBC_CraftingData> TaughtBy(int32_t itemId) {
    Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    const bool isRecipe = item && item->ItemType == Ref_ItemType::USEITEM && item->UseType == Type_ItemUseType::ALONE &&
                          item->UseAloneType == Type_ItemUseAloneType::RECIPE;
    return isRecipe ? DBC_CraftingData::GetData(item->UseAloneValue, true) : nullptr;
}

// Finds the recipe that produces an item, starting from a given recipe. If a product teaches the player another recipe,
// that recipe is searched, too. `visited` prevents an endless search if two recipes teach each other.
struct Search {
    int32_t itemId;
    std::unordered_set<Row<DBC_CraftingData>> visited = {};

    Row<DBC_CraftingData> In(Row<DBC_CraftingData> recipe) {
        if (!recipe || !visited.insert(recipe).second) return nullptr;
        return FirstOutput(recipe, [&](int32_t output) { return output == itemId ? recipe : In(TaughtBy(output)); });
    }
};

}  // namespace

void GameDataRecipes::SetCraftingData() {
    // Rows are large and scattered in memory, so each is read only once, in table order.
    std::vector<Current> current;
    std::vector<int32_t> materials;
    std::vector<std::pair<int64_t, size_t>> order;  // the keys to sort by, each with an index into `current`
    const Rows<DBC_CraftingData> all = DBC_CraftingData::GetAll();
    current.reserve(all.size());
    materials.reserve(all.size() * 4);
    order.reserve(all.size());
    for (Row<DBC_CraftingData> recipe : all) {
        if (!VtUtil::IsDBCShow(recipe->IsShow, recipe->IsTestData) || !IsInTime(recipe)) continue;
        order.emplace_back(int64_t(recipe->SortIndex) * (1ll << 32) + recipe->CraftId, current.size());
        const List<int32_t>& needs = recipe->ReqItemIdArray;
        current.push_back({recipe, recipe->CraftType, recipe->ShowItemInfoShotcut, materials.size(), needs.size()});
        materials.insert(materials.end(), needs.begin(), needs.end());
    }
    std::sort(order.begin(), order.end(), [](const auto& a, const auto& b) {
        return a.first < b.first || (a.first == b.first && a.second < b.second);
    });

    std::map<Ref_CraftType, std::pair<Recipes, Recipes>> kinds;
    for (const EnumValue& kind : TypeOf<Ref_CraftType>().values) kinds[Ref_CraftType(kind.value)];
    std::vector<const Current*> shown;
    shown.reserve(current.size());
    std::unordered_set<int32_t> repeated;
    for (const auto& [key, place] : order) {
        const Current& recipe = current[place];
        const int32_t id = int32_t(key);
        // If several rows have the same id, only the first in the sorted order counts.
        if (DBC_CraftingData::GetAll(id).size() > 1 && !repeated.insert(id).second) continue;
        auto& [usualOnes, objectOnes] = kinds[recipe.kind];
        (recipe.isUsual ? usualOnes : objectOnes).push_back(recipe.row);
        if (recipe.isUsual) shown.push_back(&recipe);
    }
    SetMaterials(shown, materials);
    usual.clear();
    ofObjects.clear();
    for (const EnumValue& value : TypeOf<Ref_CraftType>().values) {
        auto& [usualOnes, objectOnes] = kinds[Ref_CraftType(value.value)];
        usual[Ref_CraftType(value.value)] = std::make_shared<Recipes>(std::move(usualOnes));
        ofObjects[Ref_CraftType(value.value)] = std::make_shared<Recipes>(std::move(objectOnes));
    }
}

// For each material, counts the recipes that need it. Then stores these recipes side by side.
void GameDataRecipes::SetMaterials(const std::vector<const Current*>& recipes, std::span<const int32_t> materials) {
    const size_t most = materials.size();
    byMaterial.Clear();
    byMaterial.Reserve(most);
    materialRows.resize(most);
    std::vector<std::pair<KeyedRows*, Row<DBC_CraftingData>>> uses;
    uses.reserve(most);
    for (const Current* recipe : recipes) {
        for (int32_t itemId : materials.subspan(recipe->firstMaterial, recipe->materialCount)) {
            KeyedRows& rows = byMaterial.Put(itemId, materialRows.data());
            if (rows.first == recipe->row) continue;  // the material occurs twice in the recipe
            rows.first = recipe->row;
            ++rows.count;
            uses.emplace_back(&rows, recipe->row);
        }
    }
    const void** next = materialRows.data();
    for (const auto& [rows, recipe] : uses) {
        if (rows->first) {  // the material's first recipe: reserve a range for all recipes that need the material
            rows->first = nullptr;
            rows->rows = next;
            next += std::exchange(rows->count, 0);
        }
        materialRows[size_t(rows->rows - materialRows.data()) + rows->count++] = recipe;
    }
}

RowList<DBC_CraftingData> GameDataRecipes::GetCraftItemIDList(int32_t Item_ID) const {
    const KeyedRows* found = byMaterial.Find(Item_ID);
    if (!found || !DBC_ItemData::GetData(Item_ID, false)) return nullptr;
    const Rows<DBC_CraftingData> rows(found->rows, found->count);
    return std::make_shared<Recipes>(rows.begin(), rows.end());
}

RowList<DBC_CraftingData> GameDataRecipes::GetCraftList(Ref_CraftType CraftType, int32_t CraftObjItemId) {
    const auto kind = usual.find(CraftType), objects = ofObjects.find(CraftType);
    if (kind == usual.end()) return nullptr;
    for (RowList<DBC_CraftingData>* list : {&kind->second, &objects->second}) {
        if (std::all_of((*list)->begin(), (*list)->end(), IsInTime)) continue;
        // Some recipes have expired since the last call.
        Recipes left;
        std::copy_if((*list)->begin(), (*list)->end(), std::back_inserter(left), IsInTime);
        *list = std::make_shared<Recipes>(std::move(left));
    }
    const Row<DBC_ItemData> object = DBC_ItemData::GetData(CraftObjItemId, true);
    if (!object || !object->PublicCraftObj) return kind->second;

    Recipes own;
    for (Row<DBC_CraftingData> recipe : *objects->second)
        if (recipe->CraftObjItemId == CraftObjItemId) own.push_back(recipe);
    return std::make_shared<Recipes>(std::move(own));
}

Row<DBC_CraftingData> GameDataRecipes::InContainItemInCraftingReward(int32_t ItemId, int32_t ItemGroupId) const {
    Search search{ItemId};
    for (const Kinds* kinds : {&usual, &ofObjects})
        for (const auto& [kind, recipes] : *kinds)
            for (Row<DBC_CraftingData> recipe : *recipes)
                if (!ItemGroupId || recipe->CraftObjGroupId == ItemGroupId)
                    if (Row<DBC_CraftingData> found = search.In(recipe)) return found;
    return nullptr;
}

int32_t GameDataRecipes::IsCraftingResultItem(Row<DBC_CraftingData> recipe, int32_t ItemId) {
    if (!recipe) return 0;
    return FirstOutput(recipe, [&](int32_t output) {
        Row<DBC_CraftingData> taught = TaughtBy(output);
        const bool yields = taught && FirstOutput(taught, [&](int32_t made) { return made == ItemId; });
        return yields ? output : 0;
    });
}
