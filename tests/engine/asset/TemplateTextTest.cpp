/*
 * Expands templates that include others with parameters and compares the result as one line of
 * text. Parse makes a file whose includes are looked up in Parts, Expand runs the expansion, and
 * Join writes the tree of lines out. When there are problems, Expand returns these instead of the
 * text, so both tests can compare a plain string.
 */
#include <gmock/gmock.h>

#include "engine/asset/TemplateText.h"

namespace {

// Words indented below a param are the values it accepts, with members of their own: tone=blue
// makes {tone.line} 2. A param without a default needs a value. "share" hands a value to includes
// further inside that don't set it. The comparison by std::less<> lets find take a string_view.
const std::map<std::string, std::string, std::less<>> Parts = {
    {"Box", "param size 10,20\nparam depth 0\nBox {size.x} {size.y} {depth}"},
    {"Sign", "param words\nparam tone red\n  red line=1\n  blue line=2\nfrom Box depth={tone.line}\nText {words}"},
    {"Sum", "param a 7\nparam b {a*2}\nSum {a+b*2-1} {-a//2} {a/2} {b}"},
    {"Maybe",
     "param a none\nparam b false\nif a or b\n  Any\nelse\n  Neither\nTween\n  if a = x\n    from {a}\n  if not b\n    "
     "to 1"},
    {"Frame", "param depth 5\nshare depth {depth+1}"},
    {"Broken", "param size\nBox {size.y}\nText {sise}"},
    {"Ring", "object Inner from Ring"},
};

std::shared_ptr<const TemplateFile> Parse(const std::string& path, std::string_view text) {
    auto file = std::make_shared<TemplateFile>(path, TextLines::Parse(text, [](int, const std::string&) { FAIL(); }));
    // The first file parsed for a path is kept, so a path leads to the same object each time. An
    // unknown path gives null.
    file->find = [](std::string_view wanted) -> std::shared_ptr<const TemplateFile> {
        static std::map<std::string, std::shared_ptr<const TemplateFile>> parsed;
        const auto part = Parts.find(wanted);
        if (part == Parts.end()) return nullptr;
        return parsed.try_emplace(part->first, Parse(part->first, part->second)).first->second;
    };
    return file;
}

// The expanded text in one line. Each included text takes the place of the line that includes it.
std::string Join(const TemplateText& text, const std::vector<TextLine>& lines) {
    std::string all;
    for (const TextLine& line : lines) {
        // Null for an ordinary line. The lines of an included text have to be looked up in that
        // text, so the recursion goes on with `included` and not with `text`.
        const TemplateText* included = text.GetIncluded(line);
        all += included ? Join(*included, included->GetLines())
                        : line.word + (line.rest.empty() ? "" : " " + line.rest) + "; " + Join(text, line.below);
    }
    return all;
}

std::string Expand(std::string_view written) {
    std::string problems;
    const auto text = TemplateText::Expand(Parse("Top", written), [&](const std::string& one) { problems += one; });
    return problems.empty() ? Join(*text, text->GetLines()) : problems;
}

TEST(TemplateTextTest, ParametersAreFilledIn) {
    // With a = 7, Sum has b = 14, so a+b*2-1 is 34, -7//2 rounds down to -4, and 7/2 is 3.5. Sign
    // has no size or depth, but passes both on to its Box, where depth=9 wins over {tone.line}. In
    // the last case Frame shares 5+1 = 6 with B, C keeps its own 1, and D stands outside of A and
    // gets the default 0.
    const std::pair<const char*, const char*> cases[] = {
        {"from Box", "Box 10 20 0; "},
        {"object A from Box size=1,2\n  depth=3\n  Other", "object A; Box 1 2 3; Other; "},
        {"from Sign words=\"a # {0:N0} b=c\" tone=blue", "Box 10 20 2; Text \"a # {0:N0} b=c\"; "},
        {"from Sign words=x size=3,4 depth=9", "Box 3 4 9; Text x; "},
        {"from Sum", "Sum 34 -4 3.5 14; "},
        {"from Maybe", "Neither; Tween; to 1; "},
        {"from Maybe a=x b=true", "Any; Tween; from x; "},
        {"object A from Frame\n  object B from Box\n  object C from Box depth=1\nobject D from Box",
         "object A; object B; Box 10 20 6; object C; Box 10 20 1; object D; Box 10 20 0; "},
    };
    for (const auto& [written, expanded] : cases) EXPECT_EQ(Expand(written), expanded) << written;
}

TEST(TemplateTextTest, MistakesNameTheirFileAndLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"\nfrom Sign", "Top:2: Sign:1: the parameter \"words\" needs a value"},
        {"from Sign words=x\n  wide=3", "Top:2: \"Sign\" has no parameter \"wide\""},
        {"from Sign words=x tone=green", "Top:1: \"tone\": expected one of red, blue, found \"green\""},
        {"from Box large", "Top:1: expected name=value, found \"large\""},
        {"from Box size=3", "Top:1: Box:3: there is no \"size.y\" in \"3\""},
        {"from Broken size=1,2", "Top:1: Broken:3: there is no parameter \"sise\""},
        {"from Sum a=x b=1", "Top:1: Sum:3: can't calculate \"a+b*2-1\" with \"x\""},
        {"from Ring", "Top:1: Ring:1: \"Ring\" includes itself"},
        {"Box\nparam late 1", "Top:2: parameters stand at the top of the file"},
        {"Box\nelse", "Top:2: \"else\" stands alone in the line after an \"if\""},
    };
    for (const auto& [written, problem] : cases) EXPECT_EQ(Expand(written), problem) << written;
}

}  // namespace
