// Compares the time for building the recipe index with the time for only reading the same rows.
#include <benchmark/benchmark.h>

#include <cstdio>
#include <ctime>

#include "data/DatabaseImage.h"
#include "data/indexes/GameDataRecipes.h"
#include "data/store/VtSqliteDBMgr.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"

namespace {

struct Index : GameDataRecipes {
    using GameDataRecipes::SetCraftingData;
};

// Opens tables with 5,000 items and 3,000 recipes. The recipes are of all kinds, and need up to four materials each.
void OpenRecipes() {
    VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, MakeImage(R"(
        WITH RECURSIVE c(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM c WHERE n < 5000)
            INSERT INTO ItemData (ItemId, IsShow, Name_Kor) SELECT n * 10, 1, '나무 의자 ' || n FROM c;
        WITH RECURSIVE c(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM c WHERE n < 3000)
            INSERT INTO CraftingData (CraftId, CraftType, IsShow, ShowItemInfoShotcut, SortIndex, ReqItemId, Name_Kor)
            SELECT n, n % 12, 1, n % 5 > 0, n * 7919 % 1000,
                (n * 31 % 5000 * 10) || '|' || (n * 37 % 300 * 10) || CASE n % 3 WHEN 0 THEN '' ELSE '|' || (n * 41 % 5000 * 10) || '|' || (n * 43 % 5000 * 10) END,
                '나무 의자 ' || n FROM c;)"));
    DBC_ItemData::GetAll();
    DBC_CraftingData::GetAll();
}

// Reads the columns that the index needs from each row, and keeps nothing.
int64_t ReadPlainly() {
    int64_t sum = 0;
    for (Row<DBC_ItemData> item : DBC_ItemData::GetAll()) sum += item->ItemId;
    for (Row<DBC_CraftingData> recipe : DBC_CraftingData::GetAll()) {
        if (!recipe->IsShow || recipe->IsTestData || !recipe->StartDate.empty()) continue;
        sum += recipe->CraftId + recipe->SortIndex + int(recipe->CraftType) + recipe->ShowItemInfoShotcut;
        for (int32_t itemId : recipe->ReqItemIdArray) sum += itemId;
    }
    return sum;
}

// Reads so much other memory that the processor's caches no longer hold the rows.
void ForgetRows() {
    static std::vector<char> other(128 << 20);
    for (size_t i = 0; i < other.size(); i += 64) ++other[i];
    benchmark::ClobberMemory();
}

void CompareRecipeIndex(benchmark::State& state) {
    OpenRecipes();
    Index index;
    for (auto _ : state) {
        std::vector<double> ratios;
        auto seconds = [](auto run) {
            ForgetRows();
            const std::clock_t start = std::clock();  // processor time; a busy machine distorts wall-clock time
            run();
            return double(std::clock() - start) / CLOCKS_PER_SEC;
        };
        double ours = 0;
        for (int i = 0; i < 101; ++i) {
            const double plain = seconds([] { benchmark::DoNotOptimize(ReadPlainly()); });
            ours = seconds([&] { index.SetCraftingData(); });
            ratios.push_back(ours / plain);
        }
        std::nth_element(ratios.begin(), ratios.begin() + 50, ratios.end());
        std::printf("recipe index: %.2f of a plain pass over the rows (at most 5.00); %.0f microseconds\n", ratios[50],
                    ours * 1e6);
    }
}
BENCHMARK(CompareRecipeIndex)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
