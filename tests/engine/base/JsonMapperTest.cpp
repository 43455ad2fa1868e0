/*
 * Checks how JsonMapper moves described C++ records to and from JSON. ToObject is strict and
 * throws on a misfit, whereas ReadReply and ToObjectByDic drop the smallest record that doesn't
 * fit and report it through a hook. ToJson writes the plain form, and ToRequestJson writes the
 * form for the server. Log hooks, null handling, exporters and importers are static state shared
 * by the tests, so a test that changes them must put them back.
 */
#include <gtest/gtest.h>

#include <random>

#include "engine/base/Date.h"
#include "engine/base/JsonMapper.h"
#include "engine/base/Members.h"

namespace {

// The values have gaps, so a number such as 9 can be held without having a name.
enum class Metal : int32_t { None = 0, Silver = 2, Gold = 3 };

// The defaults aren't zero, so a test can tell a field that was absent from one that was read as
// null.
struct Coin {
    int32_t count = 1;
    Metal metal = Metal::Silver;
    RECORD_TYPE(Coin)
};

struct Purse {
    int64_t total = 7;
    Text owner;
    RECORD_TYPE(Purse)
};

// Covers the kinds of members the mapper handles: inherited fields, containers, an optional
// record, free-form JSON, and a private number reached through its getter and setter.
struct Wallet : Purse {
    int GetLimit() const { return limit; }
    // The cap shows whether the mapper went through the setter: a Limit of 500 in JSON must end as
    // 100.
    void SetLimit(int value) { limit = std::min(value, 100); }
    int GetUsed() const { return int(coins.size()); }

    List<Coin> coins;
    Dict<int32_t, Coin> byPlace;
    Dict<Metal, int64_t> sums;
    Box<Coin> best;
    float rate = 0.5f;
    double ratio = 0;
    bool isOpen = false;
    Value properties;
    Date made;
    RECORD_TYPE(Wallet)

private:
    int limit = 10;
};

// Both fields have the same type, yet ReadReply shortens NickName and leaves words whole.
struct Stranger {
    Text NickName, words;
    RECORD_TYPE(Stranger)
};

struct Price {
    Metal metal = Metal::Gold;
    Dict<Metal, Metal> exchange{{Metal::Silver, Metal::Gold}, {Metal(9), Metal::None}};
    Metal change = Metal::Silver;
    RECORD_TYPE(Price)
};

// Holds itself through a Box, so a test can nest it to any depth.
struct Chain {
    Box<Chain> next;
    RECORD_TYPE(Chain)
};

// Gives the message of the JsonException that reading throws, or "read" if it succeeds, so that
// one comparison checks both outcomes. Other exceptions pass through and fail the test.
template <class T>
std::string Failure(std::string_view text) {
    try {
        JsonMapper::ToObject<T>(text);
        return "read";
    } catch (const JsonException& error) {
        return error.what();
    }
}

// Collects the mapper's log lines as long as this object lives.
struct Listening {
    std::vector<std::string> lines;
    Listening() {
        // The hooks are static and capture this object, so it must stay where it is until its
        // destructor clears them.
        JsonMapper::logFunc = JsonMapper::logCriticalFunc = [this](const std::string& line) { lines.push_back(line); };
        JsonMapper::troubleFunc = [this](JsonMapper::Trouble trouble, const std::string& reason, const std::string&) {
            // The line starts with the number of the trouble, which is why expected lines for
            // dropped records begin with "0 ".
            lines.push_back(std::to_string(int(trouble)) + " " + reason);
        };
    }
    ~Listening() {
        JsonMapper::logFunc = JsonMapper::logCriticalFunc = nullptr;
        JsonMapper::troubleFunc = nullptr;
    }
};

}  // namespace

// These descriptions give the mapper its names and member order. An inherited type names its base
// as the second argument. A READONLY member has no setter, so reading treats it as unknown.
ENUM_TYPE(Metal)
ENUM_VALUES(Metal, {"None", 0}, {"Silver", 2}, {"Gold", 3})
DESCRIBE(Coin, void, FIELD(count), FIELD(metal))
DESCRIBE(Purse, void, FIELD(total), FIELD(owner))
DESCRIBE(Wallet, Purse, FIELD(coins), FIELD(byPlace), FIELD(sums), FIELD(best), FIELD(rate), FIELD(ratio),
         FIELD(isOpen), FIELD(properties), FIELD(made), PROPERTY(Limit), READONLY(Used))
DESCRIBE(Stranger, void, FIELD(NickName), FIELD(words))
DESCRIBE(Chain, void, FIELD(next))
DESCRIBE(Price, void, FIELD(metal), FIELD(exchange), FIELD(change))

TEST(JsonMapper, WritesPropertiesThenFieldsAndReadsThemBack) {
    Wallet wallet;
    wallet.coins = {{3, Metal::Gold}};
    wallet.byPlace[-5] = {2, Metal::None};
    // Exceeds the int32 range, so the value must travel as an int64.
    wallet.sums[Metal::Gold] = 5'000'000'000;
    wallet.ratio = 3;
    wallet.properties = ParseJson(R"({"a":[1,{"b":null}],"c":0.5})");
    wallet.made = Date(2021, 1, 1);
    const std::string text = JsonMapper::ToJson(wallet);
    // Properties with a setter come first, then the type's own fields, then those of its base.
    // Enums are written as numbers, a whole double keeps its ".0", and a date is a string of Unix
    // milliseconds.
    EXPECT_EQ(
        text,
        R"({"Limit":10,"coins":[{"count":3,"metal":3}],"byPlace":{"-5":{"count":2,"metal":0}},"sums":{"3":5000000000},)"
        R"("best":null,"rate":0.5,"ratio":3.0,"isOpen":false,"properties":{"a":[1,{"b":null}],"c":0.5},)"
        R"("made":"1609459200000","total":7,"owner":null})");
    std::optional<Wallet> read = JsonMapper::ToObject<Wallet>(text);
    ASSERT_TRUE(read);
    EXPECT_EQ(JsonMapper::ToJson(*read), text);
    EXPECT_EQ(read->made, wallet.made);
}

TEST(JsonMapper, ReadsOverWhatTheConstructorMade) {
    Listening log;
    // Members that the text leaves out keep the values of the constructor. "best" comes twice to
    // show that the second object starts from a fresh Coin rather than changing the first.
    std::optional<Wallet> wallet = JsonMapper::ToObject<Wallet>(
        R"({"owner":"a","Limit":500,"nothing":{"x":[1]},"coins":[{},null,{"metal":"gOLD","count":null}],"best":{"count":4},"best":{},)"
        R"("rate":3,"ratio":5000000000,"made":null,"Used":9,"properties":[[1],2]})");
    ASSERT_TRUE(wallet);
    EXPECT_EQ(wallet->total, 7);
    EXPECT_EQ(wallet->GetLimit(), 100);
    // The null between the two objects adds no element.
    ASSERT_EQ(wallet->coins.size(), 2u);
    EXPECT_EQ(wallet->coins[0].metal, Metal::Silver);
    // Enum names in values are matched without regard to case.
    EXPECT_EQ(wallet->coins[1].metal, Metal::Gold);
    // A null number becomes 0, not the constructor's 1.
    EXPECT_EQ(wallet->coins[1].count, 0);
    EXPECT_EQ(wallet->best->count, 1);
    EXPECT_EQ(wallet->rate, 3.0f);
    EXPECT_EQ(wallet->ratio, 5e9);
    // A null date becomes the Unix epoch, which differs from the default Date().
    EXPECT_EQ(wallet->made, Date(1970, 1, 1));
    EXPECT_EQ(wallet->properties.At(0).At(0).ToInt(), 1);
    EXPECT_EQ(log.lines, (std::vector<std::string>{"The type Wallet doesn't have the property 'nothing'",
                                                   "The type Wallet doesn't have the property 'Used'"}));

    log.lines.clear();
    // An unknown enum name doesn't throw here. The result is 4, which no member of Metal has, and
    // the failure is only logged.
    EXPECT_EQ(int(*JsonMapper::ToObject<Metal>("\"Lead\"")), 4);
    EXPECT_EQ(log.lines, std::vector<std::string>{"Can't Enum Parse [ name 'Root' ][value 'Lead'][type 'string']"});

    // Both a JSON null and an empty text give an empty optional rather than an exception.
    EXPECT_FALSE(JsonMapper::ToObject<Wallet>("null"));
    EXPECT_FALSE(JsonMapper::ToObject<Wallet>(""));
    EXPECT_EQ(*JsonMapper::ToObject<Date>("1609459200000"), Date(2021, 1, 1));
}

TEST(JsonMapper, RefusesWhatDoesNotFit) {
    EXPECT_EQ(Failure<Coin>("[]"), "Type Coin can't act as an array.[ Name=Root ]");
    EXPECT_EQ(Failure<Coin>(R"({"count":1.5})"),
              "Can't assign [ name 'count'] [value '1.5'] (type double) to type int32");
    // 3000000000 is above 2147483647, so the reader delivers an int64, which isn't narrowed.
    EXPECT_EQ(Failure<Coin>(R"({"count":3000000000})"),
              "Can't assign [ name 'count'] [value '3000000000'] (type int64) to type int32");
    EXPECT_EQ(Failure<Purse>(R"({"owner":5})"), "Can't assign [ name 'owner'] [value '5'] (type int32) to type Text");
    // A bare 0 arrives as an int32 and is refused, although a number large enough to be an int64
    // is accepted as a date.
    EXPECT_EQ(Failure<Date>("0"), "Can't assign [ name 'Root'] [value '0'] (type int32) to type Date");
    // Unlike enum values, dictionary keys must match in case: "gold" isn't Gold.
    EXPECT_EQ(Failure<Wallet>(R"({"sums":{"gold":1}})"),
              "Dictionary key is undefined Enum [ type Dict<Metal, int64>, enumName = gold ] ex = Requested value "
              "'gold' was not found.");
    // Keys must be int32 numbers, and they are compared after conversion, so "3" and "03" count as
    // duplicates.
    const std::pair<const char*, bool> keys[] = {
        {R"({"3":{}})", true}, {R"({"a":{}})", false}, {R"({"3":{},"03":{}})", false}, {R"({"3000000000":{}})", false}};
    for (auto& [text, reads] : keys) EXPECT_EQ((Failure<Dict<int32_t, Coin>>(text) == "read"), reads) << text;

    JsonReader strict(R"({"x":1})");
    strict.SkipNonMembers = false;
    Coin coin;
    EXPECT_THROW(JsonMapper::ToObject(Coin::type, &coin, strict), JsonException);
    // This switch is static. It has to be turned on again below, or later tests that read nulls
    // would fail.
    JsonMapper::AllowValueNull = false;
    EXPECT_EQ(Failure<Coin>(R"({"count":null})"), "Can't assign null to an instance of type int32 [ Name = count ]");
    JsonMapper::AllowValueNull = true;
}

TEST(JsonMapper, NestsToTheSameDepthBothWays) {
    // Makes a chain with the given number of links below the top. Each Make() fills the current
    // last link and returns the new one, so no recursion is needed.
    auto chain = [](int below) {
        Chain top;
        Chain* last = &top;
        while (below-- > 0) last = &last->next.Make();
        return top;
    };
    // JSON can have maxJsonDepth (101) levels. The top and the innermost null also count as levels, so a chain has at
    // most 99 links.
    const std::string text = JsonMapper::ToJson(chain(99));
    EXPECT_EQ(JsonMapper::ToJson(*JsonMapper::ToObject<Chain>(text)), text);
    EXPECT_THROW(JsonMapper::ToJson(chain(100)), JsonException);
    // A write that failed for its depth must leave nothing behind that disturbs the next one.
    EXPECT_EQ(JsonMapper::ToJson(Coin()), R"({"count":1,"metal":2})");
}

TEST(JsonMapper, WritesRequestsForTheServer) {
    Wallet wallet;
    wallet.coins = {{3, Metal::Gold}, {1, Metal(9)}};
    wallet.sums[Metal::Gold] = 1;
    wallet.rate = 3;
    wallet.ratio = 1.0 / 3;
    // Turns the record into a Value first, so that the caller can add members such as requestRetry
    // before it is written. Read-only members are left out.
    Value body = JsonMapper::MakeChildObjectDic(Wallet::type, &wallet);
    EXPECT_FALSE(body.Contains("Used"));
    body["requestRetry"] = true;
    JsonWriter out;
    JsonMapper::ToRequestJson(body, out);
    // In this form enums are written by name, and Metal(9) stays a number because it has no name.
    // Containers that were never filled become null, the double keeps enough digits to be read
    // back exactly, and Limit comes after the fields.
    EXPECT_EQ(
        out.ToString(),
        R"({"coins":[{"count":3,"metal":"Gold"},{"count":1,"metal":9}],"byPlace":null,"sums":{"Gold":1},"best":null,)"
        R"("rate":3.0,"ratio":0.3333333333333333,"isOpen":false,"properties":null,"made":"-62135596800000",)"
        R"("total":7,"owner":null,"Limit":10,"requestRetry":true})");
    JsonWriter nested;
    // A record wrapped whole in a Value does include its read-only members: Used is 2 for the two
    // coins.
    JsonMapper::ToRequestJson(Value::Of(wallet), nested);
    EXPECT_TRUE(nested.ToString().ends_with(R"("Limit":10,"Used":2})"));
}

TEST(JsonMapper, LosesOnlyTheRecordThatDoesNotFit) {
    // Each misfit sits at a different place: in a single record, a list element, a dictionary
    // value and a dictionary key.
    const std::string text =
        R"({"total":5,"owner":"a","rate":5,"best":{"count":3000000000},"coins":[{"count":2},{"metal":"lead"},{"count":5,"metal":"SILVER"}],)"
        R"("byPlace":{"1":{"count":"x"},"2":{"count":8}},"sums":{"lead":1},"isOpen":true})";
    for (bool parsed : {false, true}) {  // reads the reply from its text, then from parsed JSON
        Listening log;
        std::optional<Wallet> wallet =
            parsed ? JsonMapper::ToObjectByDic<Wallet>(ParseJson(text)) : JsonMapper::ReadReply<Wallet>(text);
        ASSERT_TRUE(wallet);
        // The bad count costs the whole of best, and the unknown key costs the whole of sums. The
        // members after them are still read.
        EXPECT_TRUE(wallet->best.IsNone() && wallet->sums.IsNone() && wallet->isOpen);
        EXPECT_EQ(wallet->rate, 5.0f);
        // Only the coin with "lead" is dropped. ToObject would have kept an unknown enum name as a
        // number, but here it counts as a misfit.
        ASSERT_EQ(wallet->coins.size(), 2u);
        EXPECT_EQ(wallet->coins[1].count, 5);
        ASSERT_EQ(wallet->byPlace.size(), 1u);
        EXPECT_EQ(wallet->byPlace[2].count, 8);
        // The reports follow the order of the text: best, coins, byPlace, sums.
        EXPECT_EQ(log.lines, (std::vector<std::string>{"0 classType = Coin, fieldName = count, fieldType = int32",
                                                       "0 classType = Coin, fieldName = metal, fieldType = Metal",
                                                       "0 classType = Coin, fieldName = count, fieldType = int32",
                                                       "0 dictionaryKeyType = Metal, dictionaryValueType = int64"}));

        auto read = [&](const char* reply) {
            return parsed ? JsonMapper::ToObjectByDic<Wallet>(ParseJson(reply)) : JsonMapper::ReadReply<Wallet>(reply);
        };
        // The misfit is in the outermost record itself, so nothing remains to return.
        EXPECT_FALSE(read(R"({"owner":5})"));
        EXPECT_FALSE(read("null"));
        // A string where a record is expected is parsed as JSON of its own. If that inner text is
        // broken, the whole reply is refused, as the next line checks.
        EXPECT_EQ(read(R"({"best":"{\"count\":6}"})")->best->count, 6);
        EXPECT_FALSE(read(R"({"best":"{\"count\":"})"));
        // An object where a list is expected gives its values as elements, and its keys are
        // ignored.
        EXPECT_EQ(read(R"({"coins":{"a":{"count":6},"b":{}}})")->coins[0].count, 6);
    }
    // Stands outside the loop because ParseJson would throw on this cut text, while ReadReply must
    // return empty.
    EXPECT_FALSE(JsonMapper::ReadReply<Wallet>(R"({"total":5,)"));
}

TEST(JsonMapper, KeepsLittleOfAnEndlessNameInAReply) {
    const std::string endless(1'000'000, 'w');
    const std::string text = R"({"NickName":")" + endless + R"(","words":")" + endless + R"("})";
    // Only ReadReply cuts the name, to 100 characters. ToObject keeps the full million.
    EXPECT_EQ(JsonMapper::ReadReply<Stranger>(text)->NickName, endless.substr(0, 100));
    EXPECT_EQ(JsonMapper::ReadReply<Stranger>(text)->words, endless);
    EXPECT_EQ(JsonMapper::ToObject<Stranger>(text)->NickName, endless);
}

TEST(JsonMapper, FillsSideInformationUpToTheFirstMisfit) {
    Wallet wallet;
    // This way of filling is more lenient than ToObject: a number becomes text, a string may hold
    // the JSON of a list, and an empty string leaves a dictionary unset.
    EXPECT_TRUE(JsonMapper::FillFromMembers(
        Wallet::type, &wallet,
        ParseJson(R"({"total":5,"owner":17,"coins":"[{\"count\":2}]","best":{"count":3},"sums":""})")));
    EXPECT_EQ(wallet.owner, "17");
    EXPECT_EQ(wallet.coins[0].count, 2);
    EXPECT_EQ(wallet.best->count, 3);
    EXPECT_TRUE(wallet.sums.IsNone());

    // FillFromMembers follows the order of Wallet's members. It fills `coins`, then fails at `rate`, before `total`.
    Wallet other;
    EXPECT_FALSE(
        JsonMapper::FillFromMembers(Wallet::type, &other, ParseJson(R"({"total":1,"rate":"x","coins":[{}]})")));
    EXPECT_EQ(other.coins.size(), 1u);
    EXPECT_EQ(other.total, 7);
}

TEST(JsonMapper, TakesOtherFormsOfAType) {
    // Registered forms also apply to elements inside containers. They are static, so they are
    // removed again before the default form is checked.
    JsonMapper::RegisterExporter<Coin>([](const Coin& coin, JsonWriter& out) { out.Write(coin.count); });
    JsonMapper::RegisterImporter<int32_t, Coin>([](const int32_t& count) { return Coin{count, Metal::Gold}; });
    EXPECT_EQ(JsonMapper::ToJson(List<Coin>{{5, Metal::None}}), "[5]");
    EXPECT_EQ(JsonMapper::ToObject<List<Coin>>("[6]")->at(0).metal, Metal::Gold);
    JsonMapper::UnregisterExporters();
    JsonMapper::UnregisterImporters();
    EXPECT_EQ(JsonMapper::ToJson(Coin{5, Metal::None}), R"({"count":5,"metal":0})");
    // Without the importer a number is no longer a Coin, so the same text is refused.
    EXPECT_NE(Failure<List<Coin>>("[6]"), "read");
}

TEST(JsonMapper, WritesNamesWhereAMemberAsksForThem) {
    JsonMapper::WriteByName<Price>("metal");
    JsonMapper::WriteByName<Price>("exchange");
    const std::string text = JsonMapper::ToJson(Price());
    // For a dictionary the setting affects only the keys: Silver is written by name, but its value
    // Gold stays 3. A key without a name is written as its number, and change, which wasn't
    // registered, stays a number.
    EXPECT_EQ(text, R"({"metal":"Gold","exchange":{"Silver":3,"9":0},"change":2})");
    EXPECT_EQ(JsonMapper::ToJson(*JsonMapper::ToObject<Price>(text)), text);
}

TEST(Members, AreCopiedBetweenTypesByNameAndType) {
    Wallet wallet;
    wallet.total = 9;
    wallet.SetLimit(20);
    Purse purse;
    // The target comes first. Purse takes only what it shares with Wallet, and copying back leaves
    // Wallet's other members, such as the limit, alone.
    CopyTo(purse, wallet);
    EXPECT_EQ(purse.total, 9);
    purse.total = 11;
    CopyTo(wallet, purse);
    EXPECT_EQ(wallet.total, 11);
    EXPECT_EQ(wallet.GetLimit(), 20);
}

// Broken texts must not crash the mapper. ToObject may throw a JsonException, but ReadReply must not throw.
TEST(JsonMapper, SurvivesBrokenTexts) {
    Wallet wallet;
    wallet.owner = "달빛 \"농부\" \\ 😀\n";
    for (int i = 0; i < 5; ++i) {
        wallet.coins.push_back({i, Metal::Gold});
        wallet.byPlace[i] = {i * 1000, Metal::None};
    }
    wallet.best = Coin();
    wallet.sums[Metal::Silver] = int64_t(1) << 60;
    wallet.properties = ParseJson(R"({"list":[1,2.5,"x",[true,null]],"deep":{"a":{"b":{}}}})");
    const std::string whole = JsonMapper::ToJson(wallet);
    static constexpr std::string_view pieces[] = {
        "{",         "}",   "[",       "]",    ",",  ":",     "\"",
        "\\",        "\\u", "\\ud83d", "null", "-",  "1e999", "99999999999999999999",
        "/*",        "//",  "'",       "true", "\0", "\xff",  "{\"coins\":",
        "\"best\":", "0.",  "\"gold\""};
    // The fixed seed makes a failure repeatable with the same build.
    std::mt19937 random(20261226);
    // Gives an index below count. A count of 0 is treated as 1, which avoids a division by zero
    // once the text has become empty and gives 0, still a valid position for insert and erase.
    auto pick = [&](size_t count) { return size_t(random() % std::max<size_t>(count, 1)); };
    int read = 0, refused = 0;
    for (int round = 0; round < 5000; ++round) {
        std::string text = whole;
        for (size_t changes = 1 + pick(4); changes > 0; --changes) {
            const size_t at = pick(text.size()), length = pick(20);
            switch (pick(6)) {
                case 0:
                    text.resize(at);
                    break;
                case 1:
                    text.erase(at, length);
                    break;
                case 2:
                    text.insert(at, pieces[pick(std::size(pieces))]);
                    break;
                case 3:
                    text.insert(at, text.substr(pick(text.size()), length));
                    break;
                case 4:
                    if (!text.empty()) std::swap(text[at], text[pick(text.size())]);
                    break;
                case 5:
                    // Up to 299 opening brackets go beyond the depth limit of 101, so that check
                    // is tried too.
                    text.insert(at, std::string(pick(300), "[{"[pick(2)]));
                    break;
            }
        }
        // An exact copy on the heap, so that the sanitizer notices any read beyond its end.
        const std::vector<char> exact(text.begin(), text.end());
        const std::string_view view(exact.data(), exact.size());
        // Stands outside the try block, so an exception from ReadReply fails the test.
        JsonMapper::ReadReply<Wallet>(view);
        try {
            if (auto result = JsonMapper::ToObject<Wallet>(view)) JsonMapper::ToJson(*result);
            JsonMapper::ToObjectByDic<Wallet>(ParseJson(view));
            ++read;
        } catch (const JsonException&) {
            ++refused;
        }
    }
    // Both outcomes must be frequent. Otherwise the changes would be too mild or too destructive
    // to test much.
    EXPECT_GT(read, 100);
    EXPECT_GT(refused, 100);
}
