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
    for (const char* word : {
             "VtDebugOutput",
             "VtDebugMgr",
             "FMDisplayFPS",
             "DeveloperGui",
             "DeveloperMenu",
             "ImGui",  // overlays
             "VtUILayoutLogSlot",
             "VtUICheatHandler",
             "CDEnumCharAccCheat",  // windows

             "VtUILocalLogin",                // a typed id
             "The local server has no rule",  // the device as its own server, with wallets in a plain file
             "RunScript",
         }) {
        EXPECT_NE(development.find(word), std::string::npos) << word << " is no longer a word of the tools";
        EXPECT_EQ(release.find(word), std::string::npos) << word << " is in the players' program";
    }
}

}  // namespace
