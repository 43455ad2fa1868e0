// Compares how fast JsonMapper and another library read and write a login reply of about a megabyte. At the end, prints
// one ratio for reading and one for writing.
#include <benchmark/benchmark.h>
#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <cstdio>

#include "engine/base/JsonMapper.h"

namespace {

// The values have a gap, as 5 follows 2, so a value can't serve as an index into the list of
// names.
enum class Grade : int32_t { None = 0, Common = 1, Rare = 2, Unique = 5 };

// LoginReply fills this record by position, so the order of the fields must match its braces.
struct StackItem {
    int32_t itemId = 0;
    int32_t count = 0;
    int64_t regTime = 0;
    RECORD_TYPE(StackItem)
};

// LoginReply also fills this one by position. A swap of two integer fields would still compile,
// but put the values in the wrong places.
struct PlacedObject {
    int64_t uniqueKey = 0;
    int32_t itemId = 0;
    int32_t x = 0;
    int32_t y = 0;
    bool isFlip = false;
    float growth = 0;
    Text skin;
    Grade grade = Grade::None;
    List<int32_t> colors;
    RECORD_TYPE(PlacedObject)
};

struct Profile {
    Text uuid;
    Text nickname;
    Text greeting;
    int32_t level = 0;
    int64_t exp = 0;
    int64_t lastLogin = 0;
    RECORD_TYPE(Profile)
};

// Inherits the fields of Profile, so that the reply also tests records with a base. DESCRIBE has
// to name that base as well.
struct Friend : Profile {
    bool isMessenger = false;
    Box<StackItem> present;
    Dict<int32_t, int32_t> buffs;
    RECORD_TYPE(Friend)
};

// The root of the reply. Its members cover a single boxed record, lists, and dictionaries with
// both number and text keys.
struct Reply {
    Box<Profile> profile;
    Dict<int32_t, StackItem> items;
    List<PlacedObject> objects;
    List<Friend> friends;
    Dict<Text, int64_t> constants;
    RECORD_TYPE(Reply)
};

}  // namespace

// The numbers in ENUM_VALUES repeat those of the enum, so a change to one must be made in the
// other.
ENUM_TYPE(Grade)
ENUM_VALUES(Grade, {"None", 0}, {"Common", 1}, {"Rare", 2}, {"Unique", 5})
DESCRIBE(StackItem, void, FIELD(itemId), FIELD(count), FIELD(regTime))
DESCRIBE(PlacedObject, void, FIELD(uniqueKey), FIELD(itemId), FIELD(x), FIELD(y), FIELD(isFlip), FIELD(growth),
         FIELD(skin), FIELD(grade), FIELD(colors))
DESCRIBE(Profile, void, FIELD(uuid), FIELD(nickname), FIELD(greeting), FIELD(level), FIELD(exp), FIELD(lastLogin))
DESCRIBE(Friend, Profile, FIELD(isMessenger), FIELD(present), FIELD(buffs))
DESCRIBE(Reply, void, FIELD(profile), FIELD(items), FIELD(objects), FIELD(friends), FIELD(constants))

namespace {

// Derives the values from i alone, so that each run works on the same text. For i = 1, the uuid
// ends in 100000007919, the level is 1 and exp is 1,234,567.
void Fill(Profile& profile, int i) {
    profile.uuid = "9f3c2a71-5b0e-4c1d-8a4f-" + std::to_string(100000000000 + i * 7919);
    profile.nickname = "달빛농부" + std::to_string(i);
    // The quotes and the line break need escapes in JSON, and the Korean letters take several
    // bytes each, so both libraries have to handle more than plain ASCII.
    profile.greeting = "오늘도 좋은 하루 보내세요! \"always\" welcome\n";
    profile.level = i % 80;
    // The cast makes the product 64 bits wide. As an int it would overflow from i = 1740 on.
    profile.exp = int64_t(i) * 1'234'567;
    profile.lastLogin = 1'700'000'000'000 + i * 1000;
}

// Builds the reply at the first call and returns the same object afterwards, so callers that time
// their work should call it once beforehand.
const Reply& LoginReply() {
    static const Reply reply = [] {
        Reply made;
        Fill(made.profile.Make(), 1);
        // The keys go from 10,000 to 18,997 in steps of 3, and each equals the itemId of its
        // record.
        for (int i = 0; i < 3000; ++i)
            made.items[10'000 + i * 3] = StackItem{10'000 + i * 3, i % 99, 1'690'000'000'000 + i};
        // Rows of 60 give each object its own place: object 61 is at x = 1, y = 1. The growth is a
        // multiple of 0.125, which a float holds exactly; i = 7 gives 0.875.
        for (int i = 0; i < 4000; ++i)
            made.objects.push_back({5'000'000'000 + i, 3000 + i % 700, i % 60, i / 60, i % 3 == 0, float(i % 100) / 8,
                                    "skin_" + std::to_string(i % 40), i % 2 ? Grade::Rare : Grade::Common,
                                    List<int32_t>{i % 30, i % 17}});
        for (int i = 0; i < 700; ++i) {
            // The reference holds only until the list grows again, which happens in the next pass.
            Friend& added = made.friends.emplace_back();
            Fill(added, i);
            // Friends 0, 4, 8 and so on get a present, 175 of the 700. The others leave the box
            // empty.
            if (i % 4 == 0) added.present = StackItem{i, 1, 2};
            for (int buff = 0; buff < 5; ++buff) added.buffs[buff] = i * buff;
        }
        for (int i = 0; i < 100; ++i) made.constants["SERVER_CONSTANT_" + std::to_string(i)] = i * 100;
        return made;
    }();
    return reply;
}

// JsonMapper writes the text that both libraries read, so they parse the same bytes.
const std::string& LoginText() {
    static const std::string text = JsonMapper::ToJson(LoginReply());
    return text;
}

void ReadRecords(benchmark::State& state) {
    for (auto _ : state) {
        // A new reply in each pass means that allocating and freeing its records counts as part of
        // reading.
        Reply reply;
        JsonMapper::ReadReply(Reply::type, &reply, LoginText());
        benchmark::DoNotOptimize(reply.objects.data());
    }
    // Lets the library report bytes per second, which makes the reading and writing figures
    // comparable.
    state.SetBytesProcessed(int64_t(state.iterations() * LoginText().size()));
}

void ReadDocument(benchmark::State& state) {
    for (auto _ : state) {
        rapidjson::Document document;
        document.Parse(LoginText().data(), LoginText().size());
        benchmark::DoNotOptimize(document.MemberCount());
    }
    state.SetBytesProcessed(int64_t(state.iterations() * LoginText().size()));
}

void WriteRecords(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(JsonMapper::ToJson(LoginReply()).data());
    state.SetBytesProcessed(int64_t(state.iterations() * LoginText().size()));
}

void WriteDocument(benchmark::State& state) {
    rapidjson::Document document;
    // Parsed before the loop, so that only the writing is timed.
    document.Parse(LoginText().data(), LoginText().size());
    for (auto _ : state) {
        // The buffer starts empty in each pass, so its growth is part of the measured time.
        rapidjson::StringBuffer buffer;
        rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
        document.Accept(writer);
        benchmark::DoNotOptimize(buffer.GetString());
    }
    state.SetBytesProcessed(int64_t(state.iterations() * LoginText().size()));
}

BENCHMARK(ReadRecords);
BENCHMARK(ReadDocument);
BENCHMARK(WriteRecords);
BENCHMARK(WriteDocument);

// Returns the median ratio of many pairs of runs. The two functions take turns, so that a busy machine slows both
// alike.
template <class Ours, class Theirs>
double Ratio(Ours ours, Theirs theirs) {
    std::vector<double> ratios;
    auto seconds = [](auto& run) {
        auto start = std::chrono::steady_clock::now();
        run();
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    };
    for (int i = 0; i < 201; ++i) {
        // Our function runs first in each pair, and a ratio above 1 means that it is the slower
        // one.
        double time = seconds(ours);
        ratios.push_back(time / seconds(theirs));
    }
    // Puts the middle one of the 201 ratios at index 100, with 100 on either side, without sorting
    // the rest.
    std::nth_element(ratios.begin(), ratios.begin() + 100, ratios.end());
    return ratios[100];
}

void CompareBoth(benchmark::State& state) {
    rapidjson::Document parsed;
    // This also makes sure that the text and the reply exist before the first timed run.
    parsed.Parse(LoginText().data(), LoginText().size());
    for (auto _ : state) {
        double reading = Ratio(
            [] {
                Reply reply;
                JsonMapper::ReadReply(Reply::type, &reply, LoginText());
            },
            [] {
                rapidjson::Document document;
                document.Parse(LoginText().data(), LoginText().size());
            });
        // The writing runs use the document parsed above, so no parsing enters their time.
        double writing = Ratio([] { benchmark::DoNotOptimize(JsonMapper::ToJson(LoginReply()).data()); },
                               [&] {
                                   rapidjson::StringBuffer buffer;
                                   rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
                                   parsed.Accept(writer);
                                   benchmark::DoNotOptimize(buffer.GetString());
                               });
        // The limits are only printed. Nothing fails when a ratio exceeds them.
        std::printf(
            "login reply of %zu bytes: reading into records takes %.2f of a document parse (at most 1.50), "
            "writing %.2f of the writer (at most 1.00)\n",
            LoginText().size(), reading, writing);
    }
}
// One iteration is enough, since each call of Ratio already makes 201 pairs of runs.
BENCHMARK(CompareBoth)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
