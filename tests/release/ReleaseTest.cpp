// Players' programs have none of the developers' tools: neither their names nor their words are in the file.
#include <gmock/gmock.h>

#include <fstream>

namespace {

std::string ReadProgram(const char* path) {
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    std::string content(size_t(file.tellg()), 0);
    file.seekg(0).read(content.data(), std::streamsize(content.size()));
    return content;
}

TEST(ReleaseTest, HasNoDeveloperTools) {
    const std::string development = ReadProgram(DEVELOPMENT_PROGRAM), release = ReadProgram(RELEASE_PROGRAM);
    ASSERT_GT(release.size(), development.size() / 2);
    const std::initializer_list<std::string_view> overlays = {"VtDebugOutput", "VtDebugMgr", "FMDisplayFPS", "ImGui"};
    const std::initializer_list<std::string_view> windows = {"VtUILayoutLogSlot", "CDEnumCharAccCheat", "RunScript"};
    const std::initializer_list<std::string_view> cheats = {"VtUICheatHandler", "zoneopenall", "VtUILocalLogin"};
    const std::initializer_list<std::string_view> localServer = {"The local server has no rule", "LocalUserData.xml"};
    for (const auto& words : {overlays, windows, cheats, localServer})
        for (const std::string_view word : words) {
            EXPECT_NE(development.find(word), std::string::npos) << word << " is no longer a word of the tools";
            EXPECT_EQ(release.find(word), std::string::npos) << word << " is in the players' program";
        }
}

}  // namespace
