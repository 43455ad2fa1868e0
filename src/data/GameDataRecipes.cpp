/*
 * Keeps the crafting recipes that are open when it is filled, grouped by craft type, and answers
 * which recipes use or yield an item. SetCraftingData filters, sorts and groups the table's rows,
 * and has to run before the stored lists can be asked for. Recipes with ShowItemInfoShotcut go to
 * usual and the material index, the others to ofObjects. A recipe may also yield items that teach
 * further recipes, and the last two methods follow these.
 */
#include "data/GameDataRecipes.h"

#include "core/VtUtilTime.h"
#include "data/VtUtilItem.h"
#include "data/VtUtilTestData.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_CraftType.h"

namespace {

bool IsInTime(Row<DBC_CraftingData> recipe) {
    return VtUtil::IsAvailableByDateTime(recipe->StartDate, recipe->EndDate);
}

// Calls visit for each item of GetItemIdArray and then of RareItemIdArray, until a call returns
// something other than null, 0 or false; that is the result. Otherwise the result is an empty
// value of the same type.
template <class Visit>
auto FirstOutput(Row<DBC_CraftingData> recipe, const Visit& visit) -> decltype(visit(0)) {
    for (const List<int32_t>* outputs : {&recipe->GetItemIdArray, &recipe->RareItemIdArray})
        for (int32_t output : *outputs)
            if (auto found = visit(output)) return found;
    return {};
}

// The recipe that an item teaches to who uses it, or none.
Row<DBC_CraftingData> TaughtBy(int32_t itemId) {
    Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    return VtUtil::IsRecipeItem(item) ? DBC_CraftingData::GetData(item->UseAloneValue, true) : nullptr;
}

// Looks for an item among what recipes yield. Each recipe is searched once: chains of them may lead back to their start.
struct Search {
    int32_t itemId;
    std::unordered_set<Row<DBC_CraftingData>> visited = {};

    // Goes depth first and returns the recipe that yields the item itself: if recipe A yields an
    // item that teaches B, and B yields the item sought, the result is B.
    Row<DBC_CraftingData> In(Row<DBC_CraftingData> recipe) {
        if (!recipe || !visited.insert(recipe).second) return nullptr;
        return FirstOutput(recipe, [&](int32_t output) { return output == itemId ? recipe : In(TaughtBy(output)); });
    }
};

}  // namespace

void GameDataRecipes::SetCraftingData() {
    struct Current {
        // SortIndex decides and CraftId breaks ties: SortIndex 2 with CraftId 900 comes before
        // SortIndex 3 with CraftId 5.
        int64_t order;
        Row<DBC_CraftingData> recipe;
    };
    const Rows<DBC_CraftingData> all = DBC_CraftingData::GetAll();
    std::vector<Current> current;
    current.reserve(all.size());
    for (Row<DBC_CraftingData> recipe : all)
        if (VtUtil::IsDBCShow(recipe->IsShow, recipe->IsTestData) && IsInTime(recipe))
            current.push_back({int64_t(recipe->SortIndex) * (1ll << 32) + recipe->CraftId, recipe});
    std::stable_sort(current.begin(), current.end(), [](const Current& a, const Current& b) { return a.order < b.order; });

    std::map<Ref_CraftType, std::pair<Recipes, Recipes>> kinds;
    for (const EnumValue& kind : TypeOf<Ref_CraftType>().values) kinds[Ref_CraftType(kind.value)];
    Recipes shown;
    shown.reserve(current.size());
    std::unordered_set<int32_t> repeated;
    for (const auto& [order, recipe] : current) {
        const bool isRepeated = DBC_CraftingData::GetAll(recipe->CraftId).size() > 1;
        if (isRepeated && !repeated.insert(recipe->CraftId).second) continue;
        auto& [usualOnes, objectOnes] = kinds[recipe->CraftType];
        (recipe->ShowItemInfoShotcut ? usualOnes : objectOnes).push_back(recipe);
        if (recipe->ShowItemInfoShotcut) shown.push_back(recipe);
    }
    SetMaterials(shown);
    usual.clear();
    ofObjects.clear();
    for (const EnumValue& value : TypeOf<Ref_CraftType>().values) {
        auto& [usualOnes, objectOnes] = kinds[Ref_CraftType(value.value)];
        usual[Ref_CraftType(value.value)] = std::make_shared<Recipes>(std::move(usualOnes));
        ofObjects[Ref_CraftType(value.value)] = std::make_shared<Recipes>(std::move(objectOnes));
    }
}

// Counts what each material is needed for, and then puts these recipes side by side.
void GameDataRecipes::SetMaterials(const Recipes& recipes) {
    // An upper limit, as a material named twice by a recipe counts twice here. Both containers get
    // their full size before addresses into them are kept.
    size_t most = 0;
    for (Row<DBC_CraftingData> recipe : recipes) most += recipe->ReqItemIdArray.size();
    byMaterial.Clear();
    byMaterial.Reserve(most);
    materialRows.resize(most);
    std::vector<std::pair<KeyedRows*, Row<DBC_CraftingData>>> uses;
    uses.reserve(most);
    for (Row<DBC_CraftingData> recipe : recipes) {
        for (int32_t itemId : recipe->ReqItemIdArray) {
            KeyedRows& rows = byMaterial.Put(itemId, materialRows.data());
            // During this pass, first holds the last recipe that named the material.
            if (rows.first == recipe) continue;   // named twice
            rows.first = recipe;
            ++rows.count;
            uses.emplace_back(&rows, recipe);
        }
    }
    // Recipe A needing 10 and 20 and recipe B needing 10 give the uses 10-A, 20-A, 10-B. Material
    // 10 gets places 0 and 1 and material 20 place 2, so materialRows holds A, B, A. A first that
    // isn't null marks a material that has no places yet.
    const void** next = materialRows.data();
    for (const auto& [rows, recipe] : uses) {
        if (rows->first) {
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
    // SetCraftingData fills both maps with the same types, so this check covers objects too.
    if (kind == usual.end()) return nullptr;
    for (RowList<DBC_CraftingData>* list : {&kind->second, &objects->second}) {
        if (std::all_of((*list)->begin(), (*list)->end(), IsInTime)) continue;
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
    // One Search serves all lists, so that no recipe is searched twice. The group limits only
    // where the search starts; recipes taught on the way may belong to others.
    Search search{ItemId};
    for (const Kinds* kinds : {&usual, &ofObjects})
        for (const auto& [kind, recipes] : *kinds)
            for (Row<DBC_CraftingData> recipe : *recipes)
                if (!ItemGroupId || recipe->CraftObjGroupId == ItemGroupId)
                    if (Row<DBC_CraftingData> found = search.In(recipe)) return found;
    return nullptr;
}

// Returns the output that teaches a recipe which yields ItemId, or 0. It looks exactly one step
// ahead, so an output that is merely ItemId itself doesn't count.
int32_t GameDataRecipes::IsCraftingResultItem(Row<DBC_CraftingData> recipe, int32_t ItemId) {
    if (!recipe) return 0;
    return FirstOutput(recipe, [&](int32_t output) {
        Row<DBC_CraftingData> taught = TaughtBy(output);
        const bool yields = taught && FirstOutput(taught, [&](int32_t made) { return made == ItemId; });
        return yields ? output : 0;
    });
}
