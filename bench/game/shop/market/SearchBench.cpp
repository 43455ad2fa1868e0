// Compares a market search over 5,000 items with a plain search through the items' names.
#include <benchmark/benchmark.h>

#include "bench/game/Compare.h"
#include "game/shop/market/ProductSearch.h"
#include "generated/data/DBC_ItemData.h"

namespace {

// Only the last item matches the keyword, so the search can't stop early.
void CompareSearch(benchmark::State& state, std::vector<std::string> words, std::string keyword) {
    std::vector<DBC_ItemData> items(5000);
    std::vector<Row<DBC_ItemData>> rows;
    for (DBC_ItemData& item : items) {
        const size_t n = rows.size(), kinds = words.size();
        item.Name_Kor = item.Name_Eng = item.Name_Jpn =
            words[n % kinds] + " " + words[n / kinds % kinds] + " " + words[n / kinds / kinds % kinds];
        rows.push_back(&item);
    }
    items.back().Name_Kor = items.back().Name_Eng = items.back().Name_Jpn = keyword;
    const auto search = [&] { benchmark::DoNotOptimize(FindProducts(rows, keyword, 20)); };
    const auto pass = [&] {
        for (const Row<DBC_ItemData> item : rows) benchmark::DoNotOptimize(item->GetName().find(keyword));
    };
    for (auto _ : state)
        Compare(
            "searching 5000 items", "a plain pass", 3, [&] { return Seconds(search); }, [&] { return Seconds(pass); });
}
BENCHMARK_CAPTURE(CompareSearch, English, {"oak", "round", "garden", "chair", "lamp", "berry", "cake"}, "armchair")
    ->Iterations(1);
BENCHMARK_CAPTURE(CompareSearch, Korean, {"참나무", "둥근", "정원", "의자", "전등", "산딸기", "케이크"}, "안락의자")
    ->Iterations(1);

}  // namespace
