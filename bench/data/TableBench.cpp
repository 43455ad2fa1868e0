// Prints two ratios in its last line. The first is the time for loading all tables, divided by the time for stepping
// through their rows in SQLite. The second is the time for finding rows by key, divided by the time that a
// std::unordered_map needs for it.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <cstdio>
#include <ctime>
#include <unordered_map>

#include "data/DatabaseImage.h"
#include "data/store/DBC_SQL_Table_List.h"
#include "data/store/VtSqliteDBMgr.h"
#include "generated/data/DBC_ItemData.h"

namespace {

// Returns the SQL that fills a table with as many rows as a game has after some years. Many cells are NULL, which
// stands for a default value.
std::string MakeRows(const DataTable& table, const Type& type) {
    const std::map<std::string, int> large = {{"ItemData", 5000}, {"CraftingData", 3000},   {"ShopGoods", 4000},
                                              {"UIString", 900},  {"QuestStepTable", 2000}, {"FieldPreset", 2000}};
    const auto count = large.find(table.GetName());
    std::string row;
    int column = 0;
    for (const Member& member : type.members) {
        if (member.kind != MemberKind::Field) continue;
        const std::string name = member.name;
        const bool isFilled = column % 3 == 1,
                   isLocalized = name.ends_with("_Kor") || name.ends_with("_Eng") || name.ends_with("_Jpn");
        row += column ? ", " : "";
        switch (member.type->kind) {
            case Kind::Text:
                row += column == 0   ? "'key' || n"
                       : isLocalized ? "'나무 의자 ' || n"
                       : isFilled    ? "'icon_' || n"
                                     : "NULL";
                break;
            case Kind::Int64:
                row += "'123456789'";
                break;
            case Kind::Float:
                row += "0.5";
                break;
            case Kind::List:
                row += isFilled && member.type->element->kind != Kind::Text ? "'10|200|3000'" : "NULL";
                break;
            default:
                row += column == 0 ? "n * 3" : isFilled ? std::to_string(column * 7) : "NULL";
                break;
        }
        ++column;
    }
    return "WITH RECURSIVE c(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM c WHERE n < " +
           std::to_string(count == large.end() ? 100 : count->second) + ") INSERT INTO " + table.GetName() +
           " SELECT " + row + " FROM c;";
}

// Opens the database with a new version number each time. Otherwise the tables would reuse the rows they read before.
void OpenLargeDatabase() {
    static std::string image = [] {
        std::string inserts;
        for (const DataTable* table : DBC_SQL_Table_List::Tables())
            inserts += MakeRows(*table, *Type::ByName("DBC_" + table->GetName()));
        return MakeImage(inserts);
    }();
    ++image[63];  // the last byte of the database's version number
    for (DataTable* table : DBC_SQL_Table_List::Tables()) table->Clear();
    VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, image);
}

void ReadRows() {
    for (DataTable* table : DBC_SQL_Table_List::Tables()) table->GetAll();
}

void StepThroughRows() {
    for (const DataTable* table : DBC_SQL_Table_List::Tables()) {
        auto reader = VtSqliteDBMgr::Instance()
                          .GetDB(table->GetName())
                          ->Execute(VtSqliteUtil::ToSelectStatement(table->GetColumnNames(), table->GetName()));
        while (reader->Read()) {
        }
    }
}

// Measures processor time, since a busy machine distorts wall-clock time.
template <class Run>
double Seconds(const Run& run) {
    const std::clock_t start = std::clock();
    run();
    return double(std::clock() - start) / CLOCKS_PER_SEC;
}

// Uses as much memory as all runs together will need. Otherwise the runs would mostly measure how long the first use of
// memory takes.
void WarmUp() {
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, INT32_MAX);
    benchmark::DoNotOptimize(std::vector<char>(1u << 30, 1).data());
}

// Returns the ratio between the fastest runs of the two functions. Medians would be unfair, since a busy machine slows
// one function more than the other.
template <class Ours, class Theirs>
double Ratio(int runs, Ours ours, Theirs theirs) {
    double best = std::numeric_limits<double>::max(), bestOfTheirs = best;
    for (int i = 0; i < runs; ++i) {
        OpenLargeDatabase();
        best = std::min(best, Seconds(ours));
        bestOfTheirs = std::min(bestOfTheirs, Seconds(theirs));
    }
    return best / bestOfTheirs;
}

void LoadAllTables(benchmark::State& state) {
    WarmUp();
    for (auto _ : state) {
        state.PauseTiming();
        OpenLargeDatabase();
        state.ResumeTiming();
        ReadRows();
    }
}
BENCHMARK(LoadAllTables)->Iterations(5)->Unit(benchmark::kMillisecond);

void CompareBoth(benchmark::State& state) {
    WarmUp();
    for (auto _ : state) {
        const double load = Ratio(15, ReadRows, StepThroughRows);
        const Rows<DBC_ItemData> all = DBC_ItemData::GetAll();
        std::unordered_map<int32_t, const DBC_ItemData*> map;
        std::vector<int32_t> keys;
        for (Row<DBC_ItemData> row : all) map[row->ItemId] = row;
        for (uint32_t i = 0, any = 1; i < 100'000; ++i, any = any * 1664525 + 1013904223)
            keys.push_back(all[(any >> 8) % all.size()]->ItemId);
        int64_t sum = 0;
        std::vector<double> ratios;
        for (int i = 0; i < 51; ++i) {
            auto time = [&](auto lookUp) {
                return Seconds([&] {
                    for (int32_t key : keys) sum += lookUp(key);
                });
            };
            const double ours = time([](int32_t key) {
                const Row<DBC_ItemData> row = DBC_ItemData::GetData(key, false);
                return row ? row->Grade : 0;
            });
            ratios.push_back(ours / time([&](int32_t key) {
                                 const auto found = map.find(key);
                                 return found == map.end() ? 0 : found->second->Grade;
                             }));
        }
        benchmark::DoNotOptimize(sum);
        std::nth_element(ratios.begin(), ratios.begin() + 25, ratios.end());
        std::printf(
            "load of all tables: %.2f of stepping through their rows (at most 2.50); lookups: %.2f of a plain map (at "
            "most 1.20)\n",
            load, ratios[25]);
    }
}
BENCHMARK(CompareBoth)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
