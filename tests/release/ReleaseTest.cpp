// The release build must contain neither the code nor the strings of the developer tools.
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

// Opens the file at its end, so that tellg gives its size, then reads it in one go. If the file
// can't be opened, tellg gives -1 and the string's constructor throws. A missing program therefore
// can't pass for one without forbidden words.
std::string Read(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    std::string content(size_t(file.tellg()), 0);
    file.seekg(0).read(content.data(), std::streamsize(content.size()));
    return content;
}

bool Has(const std::string& text, std::string_view word) { return text.find(word) != std::string::npos; }

// `extension` includes the dot, as path::extension returns it. The folders are relative, so the
// tests must run in the project's root.
std::vector<std::filesystem::path> FilesIn(const char* folder, const char* extension) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == extension) files.push_back(entry.path());
    return files;
}

// The names of the developer tools' classes, from their headers.
std::set<std::string> ListToolClasses() {
    // Matches only at the start of a line, so indented classes inside others are left out. A
    // forward declaration is left out too, because its semicolon comes before a brace: "class A :
    // B {" gives A, but "class A;" gives nothing.
    const std::regex start("\n(?:class|struct) (\\w+)[^;{]*\\{");
    std::set<std::string> classes;
    for (const auto& path : FilesIn("src/game/devtools", ".h")) {
        const std::string text = Read(path);
        for (std::sregex_iterator found(text.begin(), text.end(), start), end; found != end; ++found)
            classes.insert((*found)[1]);
    }
    return classes;
}

struct ReleaseTest : testing::Test {
    // The development program is the control. A name that is missing from the release proves
    // something only if the same search finds it here.
    const std::string development = Read(DEVELOPMENT_PROGRAM), release = Read(RELEASE_PROGRAM);
};

TEST_F(ReleaseTest, HasNoClassOfTheTools) {
    int found = 0;
    for (const std::string& name : ListToolClasses()) {
        // In the Itanium C++ ABI, a nested name starts with _ZN and the length of its first part.
        // For example, VtNetwork has 9 letters and gives _ZN9VtNetwork. The length also keeps a
        // class from matching a longer name that starts the same way.
        const std::string operation = "_ZN" + std::to_string(name.size()) + name;  // how the class's symbols begin
        found += Has(development, operation);
        EXPECT_FALSE(Has(release, operation)) << name << " is in the players' program";
    }
    // Some classes may leave no symbol in the program, so not each of them is required. But if the
    // headers moved or the pattern stopped matching, few or none would be found, and the loop
    // above would prove nothing.
    EXPECT_GT(found, 10);
    ASSERT_TRUE(Has(release, "_ZN9VtNetwork")) << "Without names of code this test sees nothing";
}

TEST_F(ReleaseTest, HasNoneOfTheToolsWords) {
    for (const std::string_view word : {"ImGui", "RunScript", "zoneopenall", "The local server has no rule",
                                        "LocalUserData.xml", "--account", "--script"}) {
        // If a tool's text is reworded, the old word is in neither program. This line then fails,
        // so that the list gets updated.
        EXPECT_TRUE(Has(development, word)) << word << " is no longer a word of the tools";
        EXPECT_FALSE(Has(release, word)) << word << " is in the players' program";
    }
}

// Finds a program's words that contain "cheat". Ignores the names in `known`, because every build contains them.
std::set<std::string> FindCheats(const std::string& program) {
    // An entry excuses the whole run of printed characters around it. For example, "/cheat/"
    // covers a longer path that contains it.
    constexpr std::string_view known[] = {"/cheat/",        "Cheat_OpenZoneRe", "Cheat_UpdateAllUserDataRe",
                                          "CHEAT_COMMAND",  "cheatCommand",     "cheatMessage",
                                          "CheatDayofWeek", "CheatConsole",     "Cheat_Chr_Viewer",
                                          "CharCheatView",  "UpdateByCheat"};
    // Spaces, control characters and bytes beyond ASCII end a word. So does the zero at the end of
    // a C string.
    const auto isPrinted = [](char letter) { return letter > ' ' && letter <= '~'; };
    std::set<std::string> unknown;
    // Looks for the part after the first letter, then checks that letter in either case. This
    // finds "cheat", "Cheat" and "CHEAT", but drops "wheat".
    for (const std::string_view part : {"heat", "HEAT"})
        for (size_t at = program.find(part); at != std::string::npos; at = program.find(part, at + 1)) {
            // The cast matters because std::tolower isn't defined for negative values, which a
            // char of a binary file can have.
            if (std::tolower(uint8_t(program[at - 1])) != 'c') continue;
            // Widens the match in both directions to the whole word. From the "heat" in
            // "VtUICheatHandler", `start` goes back to the V and `end` goes past the r.
            size_t start = at, end = at;
            while (start > 0 && isPrinted(program[start - 1])) --start;
            while (end < program.size() && isPrinted(program[end])) ++end;
            const std::string word = program.substr(start, end - start);
            if (std::ranges::none_of(known, [&](std::string_view name) { return Has(word, name); }))
                unknown.insert(word);
        }
    return unknown;
}

// The release build must contain no cheats. The code for cheats belongs in src/game/devtools.
TEST_F(ReleaseTest, HasNoCheatElsewhere) {
    // Shows that the search works at all: this name must turn up where the tools are built in.
    EXPECT_THAT(FindCheats(development), Contains(HasSubstr("VtUICheatHandler")));
    EXPECT_THAT(FindCheats(release), IsEmpty());
}

TEST(ReleaseContentTest, PlayersLayoutsNeedNoTool) {
    const std::set<std::string> classes = ListToolClasses();
    for (const auto& path : FilesIn("content/assets", ".template")) {
        const std::string text = Read(path);
        for (const std::string& name : classes) {
            // A template can name a class on a line of its own, at the end of a line after a
            // space, or before a method that starts with "On". The line breaks and the space keep
            // the first two searches from matching the end of a longer class name.
            EXPECT_FALSE(Has(text, "\n" + name + "\n") || Has(text, " " + name + "\n") || Has(text, name + ".On"))
                << path << " has a " << name << ", which players' programs don't know";
        }
    }
}

}  // namespace
