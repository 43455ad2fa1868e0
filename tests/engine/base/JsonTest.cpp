/*
 * Checks the JSON layer in both directions: JsonReader splits text into tokens, JsonWriter builds
 * text step by step, and Value holds parsed JSON in memory. The reader and the writer keep track
 * of where they are and throw a JsonException when a token or step doesn't belong there. Most
 * expectations are exact texts, including error messages and positions.
 */
#include <gtest/gtest.h>

#include "engine/base/Json.h"

namespace {

// Lists a text's tokens in one line, each with a mark for its kind. An error's position and message come last.
std::string Tokens(std::string_view text) {
    // Indexed by the number of the JsonToken, so the order must follow that enum.
    static constexpr const char* marks[] = {"", "{", "", "}", "[", "]", "i", "l", "d", "", "s", "b", "null"};
    std::string line;
    JsonReader reader(text);
    try {
        while (reader.Read()) {
            if (!line.empty()) line += ' ';
            if (reader.GetToken() == JsonToken::PropertyName) {
                // Names get a colon instead of a mark, which sets them apart from string values,
                // marked with "s".
                line += std::string(reader.GetText()) + ":";
                continue;
            }
            line += marks[size_t(reader.GetToken())];
            if (Value value = reader.GetValue(); !value.IsNone()) line += value.ToString();
        }
    } catch (const JsonException& error) {
        // The tokens read before the error stay in the line, so a case also shows how far the
        // reader came.
        line += "!" + std::to_string(error.GetPosition()) + " " + error.what();
    }
    return line;
}

}  // namespace

TEST(JsonReader, TellsTokensAndWhereTheyEnd) {
    // Positions count from 0: in "12x" the error is at 2, but a number that is too large is
    // reported where it starts. Integers become int64 as soon as they leave the int32 range, at
    // 2147483648. A number too small for a double becomes 0, while one too large is an error. Half
    // a surrogate pair becomes the replacement character. Comments, single quotes and several
    // values in a row are accepted by default.
    const std::pair<std::string, std::string> cases[] = {
        {"", ""},
        {" \n\t/* nothing */ ", ""},
        {"1 2", "i1 i2"},
        {R"({"a":[1,-2.5e1,true,null],"b":{}} // end)", "{ a: [ i1 d-25 bTrue null ] b: { } }"},
        {"{/*x*/'a \"b\"' : 'it\\'s' /**/ }", "{ a \"b\": sit's }"},
        {"[2147483647,2147483648,-2147483649]", "[ i2147483647 l2147483648 l-2147483649 ]"},
        {"[9223372036854775807,-9223372036854775808]", "[ l9223372036854775807 l-9223372036854775808 ]"},
        {"[0.1,1E+20,1e-400,123456789012345678901e-20]", "[ d0.1 d1E+20 d0 d1.23456789012346 ]"},
        {R"("\u0041\uD55c\uD83D\uDE00\ud83dx\/\n")", "sA한😀\xEF\xBF\xBDx/\n"},
        {"\"raw\x01\ttext\"", "sraw\x01\ttext"},
        {"9223372036854775808", "!0 A number in input string is too large"},
        {"[1e999]", "[!1 A number in input string is too large"},
        {"[01]", "[!2 Invalid character '1' in input string"},
        {"12x", "!2 Invalid character 'x' in input string"},
        {"[1.]", "[!3 Invalid character ']' in input string"},
        {R"("\q")", "!2 Invalid character 'q' in input string"},
        {"nul", "!3 Input doesn't evaluate to proper JSON text"},
        {"tRue", "!1 Invalid character 'R' in input string"},
        {"[1,]", "[ i1!3 Invalid token ']' in input string"},
        {"[1 2]", "[ i1!3 Invalid token 'Number' in input string"},
        {"{\"a\" 1}", "{!5 Invalid token 'Number' in input string"},
        {"{1:2}", "{!1 Invalid token 'Number' in input string"},
        {"]", "!0 Invalid token ']' in input string"},
        {"#", "!0 Invalid character '#' in input string"},
        {"한", "!0 Invalid character '한' in input string"},
        {"[\"a", "[!3 Input doesn't evaluate to proper JSON text"},
        {"{\"a\":", "{ a:!5 Input doesn't evaluate to proper JSON text"},
        {"[1 /* open", "[ i1!10 Input doesn't evaluate to proper JSON text"},
        {"[1 /", "[ i1!4 Input doesn't evaluate to proper JSON text"},
    };
    for (auto& [text, tokens] : cases) EXPECT_EQ(Tokens(text), tokens) << text;

    JsonReader strict("'a'");
    strict.AllowSingleQuotedStrings = false;
    EXPECT_THROW(strict.Read(), JsonException);
    JsonReader bare("/**/1");
    bare.AllowComments = false;
    EXPECT_THROW(bare.Read(), JsonException);
}

TEST(JsonReader, SkipsValuesAndGivesTheirText) {
    JsonReader reader(R"(["uri", {"txNo": 7}, {"data": {"a": [1, "]"]}, "x": 1}])");
    reader.Read();
    reader.Read();
    reader.Read();
    // Skip starts from the token just read, here the opening brace, and returns the source text
    // unchanged, spaces included. The reader then stands at the end of that object.
    EXPECT_EQ(reader.Skip(), R"({"txNo": 7})");
    reader.Read();
    reader.Read();
    EXPECT_EQ(reader.GetText(), "data");
    // After a name, Skip passes over the value that follows. The bracket inside the string must
    // not count as the end of the array.
    EXPECT_EQ(reader.Skip(), R"({"a": [1, "]"]})");
    reader.Read();
    EXPECT_EQ(reader.GetText(), "x");
    // Leaves the open object and the open array at once, which completes the outermost value.
    reader.LeaveTo(0);
    EXPECT_TRUE(reader.EndOfJson() && reader.EndOfInput());
}

TEST(JsonReader, RefusesTextsThatAreTooDeep) {
    EXPECT_NO_THROW(ParseJson(std::string(101, '[') + std::string(101, ']')));
    EXPECT_THROW(ParseJson(std::string(102, '[') + std::string(102, ']')), JsonException);
    // The depth limit must stop this text long before a million levels could exhaust the stack.
    EXPECT_THROW(ParseJson(std::string(1'000'000, '[')), JsonException);
}

TEST(JsonWriter, WritesNumbersAndTextsExactly) {
    JsonWriter out;
    out.WriteArrayStart();
    // Write keeps at most 15 significant digits of a double and 7 of a float, so 1.0 / 3 loses
    // precision. 123456789012345.0 still fits, but 1e15 needs a 16th digit and gets an exponent,
    // as does 1e-5. A whole double gets ".0" here, a whole float doesn't.
    for (double number : {3.0, 0.25, 0.1, 1e20, 1e15, 123456789012345.0, 1.0 / 3, 1e-5, 0.0001, -1234.5, 5e-324})
        out.Write(number);
    for (float number : {3.0f, 0.1f, 16777216.0f, 1e10f, 1.0f / 3, 0.00001f, 9999999.0f}) out.Write(number);
    // WriteExact writes as many digits as are needed to read the same number back, and adds ".0"
    // to whole floats as well.
    for (double number : {3.0, 0.1, 1.0 / 3}) out.WriteExact(number);
    for (float number : {3.0f, 0.1f, 1.0f / 3}) out.WriteExact(number);
    // JSON has no NaN, so null is written. A null character pointer below gives the same.
    out.Write(std::numeric_limits<double>::quiet_NaN());
    out.Write(std::numeric_limits<int64_t>::min());
    out.Write(std::numeric_limits<uint64_t>::max());
    out.Write("한글 \"q\" \\ \t\n\x01 and a longer end\x1f");
    out.Write(static_cast<const char*>(nullptr));
    out.WriteArrayEnd();
    EXPECT_EQ(
        out.ToString(),
        "[3.0,0.25,0.1,1E+20,1E+15,123456789012345.0,0.333333333333333,1E-05,0.0001,-1234.5,4.94065645841247E-324,"
        "3,0.1,1.677722E+07,1E+10,0.3333333,1E-05,9999999,"
        "3.0,0.1,0.3333333333333333,3.0,0.1,0.33333334,"
        "null,-9223372036854775808,18446744073709551615,"
        "\"한글 \\\"q\\\" \\\\ \\t\\n\\u0001 and a longer end\\u001f\",null]");
    // An empty text parses to an empty Value and isn't an error.
    EXPECT_EQ(ParseJson(""), Value());
}

// `write` calls the JsonWriter once for each character: 'n' writes a name, and 'v' writes a value.
TEST(JsonWriter, RefusesMisplacedSteps) {
    auto write = [](std::string_view steps) -> std::string {
        JsonWriter out;
        out.PrettyPrint = true;
        try {
            for (char step : steps) {
                if (step == '{') out.WriteObjectStart();
                if (step == '}') out.WriteObjectEnd();
                if (step == '[') out.WriteArrayStart();
                if (step == ']') out.WriteArrayEnd();
                // The first name comes while the text is still short and becomes "name", and later
                // ones become "b". The two lengths differ so that the padding before the colon can
                // be seen.
                if (step == 'n') out.WritePropertyName(out.ToString().size() < 9 ? "name" : "b");
                if (step == 'v') out.Write(1);
            }
        } catch (const JsonException& error) {
            return error.what();
        }
        return std::string(out.ToString());
    };
    EXPECT_EQ(write("{v"), "Can't add a value here");
    EXPECT_EQ(write("{["), "Expected a property");
    EXPECT_EQ(write("[n"), "Can't add a property here");
    EXPECT_EQ(write("{]"), "Can't close an array here");
    // The name is still waiting for its value, so the object can't end yet.
    EXPECT_EQ(write("{n}"), "Can't close an object here");
    EXPECT_EQ(write("vv"), "A complete JSON symbol has already been written");
    // The shorter name is padded with three spaces so that the colons line up.
    EXPECT_EQ(write("{nvn[v]}"), "{\n    \"name\": 1,\n    \"b\"   : [\n        1\n    ]\n}");
}

TEST(Value, ReadsWhatItHolds) {
    Value value = ParseJson(R"({"n":3,"n":4,"d":2.5,"t":"x","none":null,"list":[1,[2]]})");
    // When a name is repeated, the last value wins, so "n" is 4.
    EXPECT_EQ(value["n"].ToInt(), 4);
    // 2.5 isn't an integer, so the fallback is returned rather than a rounded number. An integer
    // does convert to a double, as the next line checks.
    EXPECT_EQ(value["d"].ToInt(-1), -1);
    EXPECT_EQ(value["n"].ToDouble(), 4.0);
    EXPECT_EQ(value["t"].ToText(), "x");
    // Contains tells a member that is null from one that is absent.
    EXPECT_TRUE(value.Contains("none") && value["none"].IsNone() && !value.Contains("other"));
    EXPECT_EQ(value["list"].At(1).At(0), Value(2));
    // Looking inside a text gives an empty Value instead of an error, so a long path can end in
    // one fallback.
    EXPECT_EQ(value["t"]["deeper"].At(3).ToText("no"), "no");

    Value copy = value;
    // The missing member is created and becomes a list with the first Add. The original must not
    // change with its copy.
    copy["added"].Add("first");
    EXPECT_NE(copy, value);
    value = std::move(copy);
    EXPECT_EQ(value["added"].size(), 1u);
    // Members keep the order of their insertion. If they were sorted by name, "added" would come
    // first.
    EXPECT_EQ(value.GetMembers().begin()->first, "n");
}
