/*
 * Checks how values become text and how that text is measured. FormatValue applies one pattern to
 * one value, and Format finds the placeholders in a longer text and applies such patterns to its
 * arguments. Widths are counted in UTF-16 units, which the last test checks on their own.
 */
#include <gtest/gtest.h>

#include "engine/base/Date.h"
#include "engine/base/Digits.h"
#include "engine/base/Format.h"
#include "engine/base/Utf16.h"

TEST(Format, WritesNumbersByTheirPatterns) {
    struct Case {
        Value value;
        const char* format;
        const char* text;
    };
    // Halves are rounded away from zero, so 2.5 gives 3 and 0.125 gives 0.13. A value that rounds
    // to zero loses its minus sign. Semicolons separate the patterns for positive, negative and
    // zero values, and a negative section must write its own sign: -5 gives "less 5". Patterns
    // leave text values unchanged.
    const Case cases[] = {
        {1234567, "#,0.##", "1,234,567"},
        {-1000, "#,0.##", "-1,000"},
        {0, "#,0.##", "0"},
        {1234.567, "#,0.##", "1,234.57"},
        {0.5, "#,0.##", "0.5"},
        {-0.001, "#,0.##", "0"},
        {999.999, "#,0.##", "1,000"},
        {1234567, "#,0", "1,234,567"},
        {12, "#,0", "12"},
        {2.5, "#,0", "3"},
        {0, "#,###", ""},
        {1234, "#,###", "1,234"},
        {7, "00", "07"},
        {123, "00", "123"},
        {7, "0000", "0007"},
        {12.5, "0.00", "12.50"},
        {1234567, "n0", "1,234,567"},
        {-5, "N0", "-5"},
        {1234.5, "N2", "1,234.50"},
        {5, "D2", "05"},
        {-5, "D3", "-005"},
        {125, "D2", "125"},
        {1.0f, "F2", "1.00"},
        {0.125, "F2", "0.13"},
        {1023.999f, "F2", "1024.00"},
        {3.7, "F0", "4"},
        {0.1f, "", "0.1"},
        {0.256, "0.#%", "25.6%"},
        {5, "+#,0;-#,0;none", "+5"},
        {-5, "+#,0;less #,0", "less 5"},
        {0, "+0;-0;none", "none"},
        {int64_t(-9223372036854775807 - 1), "#,0", "-9,223,372,036,854,775,808"},
        {1e20, "#,0", "100,000,000,000,000,000,000"},
        {"text", "#,0", "text"},
        {nullptr, "D2", ""},
        {true, "", "True"},
    };
    for (auto& [value, format, text] : cases)
        EXPECT_EQ(FormatValue(value, format), text) << value.ToString() << " " << format;
    EXPECT_THROW(FormatValue(1.5, "D2"), FormatException);
    // Here a half goes to the even neighbour: 12.5 ten-thousandths become 12, and 37.5 become 38.
    EXPECT_EQ(ToGeneralText(RoundToEven(0.00125, 4)), "0.0012");
    EXPECT_EQ(ToGeneralText(RoundToEven(0.00375, 4)), "0.0038");
}

TEST(Format, FillsPlaceholders) {
    EXPECT_EQ(Format("{1}/{0:#,0} {{0}}", 1000, "한글"), "한글/1,000 {0}");
    // The emoji takes two units, so the first argument has length 3 and gets one space to reach
    // width 4. A negative width puts the space behind the text.
    EXPECT_EQ(Format("[{0,4}|{0,-4}|{1,3:D2}]", "집😀", 7), "[ 집😀|집😀 | 07]");
    EXPECT_EQ(Format("{0:HH:mm}", Date(2026, 1, 1, 9, 5)), "09:05");
    for (const char* wrong : {"{1}", "{", "}", "{a}", "{0", "{0x}", "{-1}", "{0,}"})
        EXPECT_THROW(Format(wrong, 1), FormatException) << wrong;

    const Value values[] = {5};
    // The callback replaces the usual formatting and receives what follows the colon, here "_PM".
    EXPECT_EQ(FormatValues(
                  "{0:_PM}!", values,
                  [](std::string_view format, const Value& value) { return std::string(format) + value.ToString(); }),
              "_PM5!");
}

TEST(Utf16, CountsAsDevicesDo) {
    EXPECT_EQ(Utf16Length("aé한😀"), 5u);
    // The second unit would be half of the emoji's surrogate pair, so the whole emoji is left out.
    EXPECT_EQ(Utf16Prefix("한😀a", 2), "한");
    EXPECT_EQ(Utf16Prefix("한😀a", 3), "한😀");
    EXPECT_EQ(LastUtf16Unit("달빛"), u'빛');
    EXPECT_EQ(LastUtf16Unit("a😀"), 0xDE00);
    EXPECT_EQ(LastUtf16Unit(""), 0);
    EXPECT_EQ(RemoveSurrogatePairs("a😀한"), "a한");
    EXPECT_EQ(ToUtf8(ToUtf16("aé한😀")), "aé한😀");
    // In broken sequences each byte counts as one unit, and nothing is read beyond the end.
    for (std::string_view broken : {"\xED\x95", "\xC0\x80", "\xED\xA0\x80", "\xF0\x9F\x98", "\xFF"})
        EXPECT_EQ(Utf16Length(broken), broken.size());
    // Continuation bytes without a lead byte give the replacement character.
    EXPECT_EQ(LastUtf16Unit("\x80\x80\x80\x80\x80"), 0xFFFD);
}
