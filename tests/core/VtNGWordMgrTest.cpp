/*
 * Checks how banned words are found, downloaded and kept, and tests the cipher and the character
 * rules by themselves. The fixture points the hooks at a local server, whose answer a test sets
 * through `reply` and `url`. Start() resets the engine and loads the list as a new run would,
 * while Renew() loads it again within the same run. Both wait for the routines to end before they
 * return the list.
 */
#include <gmock/gmock.h>

#include "core/files/VtAESUtil.h"
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/files/VtUtilPath.h"
#include "core/files/VtXmlFiles.h"
#include "core/Hooks.h"
#include "core/state/VtNetworkState.h"
#include "core/text/VtNGWordMgr.h"
#include "core/text/VtUnicode.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/Until.h"
#include "generated/enums/Ref_MessageBox.h"
#include "standin/web/LocalServer.h"

using testing::ElementsAre;

namespace {

class VtBannedWords : public testing::Test {
protected:
    void SetUp() override {
        Engine::Reset();
        VtAESUtil::aesPassword = "Test!Password#12345.";
        Hooks::showMessage = [this](Ref_MessageBox, std::span<const Value> values) {
            alerts.push_back(values[0].ToText());
        };
        Hooks::getImageServer = [this] { return server.HttpAddress(); };
        Hooks::getNGWordURL = [this] { return url; };
    }
    void TearDown() override {
        Engine::Reset();
        VtNetworkState::Kind = eVtNetworkKind::None;
        VtAESUtil::aesPassword.clear();
        Hooks::showMessage = nullptr;
        Hooks::getImageServer = nullptr;
        Hooks::getNGWordURL = nullptr;
    }
    // Starts the game, and returns its list of banned words.
    std::vector<std::string> Start() {
        Engine::Reset();
        VtNetworkState::Kind = eVtNetworkKind::Nimbo;
        return Renew();
    }
    std::vector<std::string> Renew() {
        // The count starts anew with each load, so a test sees only the downloads of its last
        // Start() or Renew().
        requests = 0;
        Words().init();
        EXPECT_TRUE(Until([] { return !Words().HasRoutines(); }, 0.01f));
        return Words().GetNGWordList();
    }
    static VtNGWordMgr& Words() { return *VtNGWordMgr::Get(); }
    static std::string SavedUrl() { return VtGlobalLocalDBMgr::Get()->GameOption().SavedNGWordURL; }

    TempFolder folder;
    std::vector<std::string> alerts;
    std::string url = "/words.txt";
    LocalReply reply;
    std::atomic<int> requests = 0;
    // The server is declared last and therefore destroyed first, while `reply` and `requests`,
    // which its handler uses, still exist.
    LocalServer server{{.request = [this](const LocalRequest&) {
        ++requests;
        return reply;
    }}};
};

}  // namespace

TEST_F(VtBannedWords, TheShortestThenTheLeftmostIsFound) {
    EXPECT_FALSE(Words().IsContainNGWord("anything"));
    // The byte order mark, the empty lines and the second "bad" must vanish, and each kind of line
    // break separates words. The next call adds to the list and doesn't replace it.
    Words().SetNGWord("\xEF\xBB\xBFLonger\r\nbad\n\nÄRGER\rbad", false);
    Words().SetNGWord("욕설", false);
    EXPECT_THAT(Words().GetNGWordList(), ElementsAre("Longer", "bad", "ÄRGER", "욕설"));
    EXPECT_EQ(Words().MaxLength(), 6);  // the longest word is in the first of the two lists
    struct Case {
        const char *text, *found;
    };
    // "bad" wins over "longer" although it stands further right, as it has three letters and not
    // six. The Korean word wins over "bad" because length counts characters: it has two, though
    // they take six bytes. The alert shows the word in lower case.
    const Case cases[] = {{"  LONGER  ", "longer"}, {"longer is baD", "bad"}, {"so ein ärger", "ärger"},
                          {"bad 욕설", "욕설"},     {"long bed", nullptr},    {"", nullptr}};
    for (const Case& c : cases) {
        alerts.clear();
        EXPECT_EQ(Words().IsContainNGWord(c.text), c.found != nullptr) << c.text;
        EXPECT_EQ(alerts, c.found ? std::vector<std::string>{c.found} : std::vector<std::string>()) << c.text;
    }
}

TEST_F(VtBannedWords, TheOldListHoldsUntilANewOneHasCome) {
    reply.body = "one\ntwo";
    EXPECT_THAT(Start(), ElementsAre("one", "two"));
    EXPECT_EQ(SavedUrl(), "/words.txt");
    const std::string file = VtUtil::pathForDocumentsFile("NGwords.txt");
    EXPECT_THAT(VtNetConstants::FileToString(file), testing::Not(testing::HasSubstr("one")));
    EXPECT_THAT(Start(), ElementsAre("one", "two"));
    EXPECT_EQ(requests, 0);  // the list isn't downloaded again while its address is the same

    url = "/new.txt";
    // A server error, a list without words and a broken connection must all leave the old list in
    // use. The saved address stays the old one too, so each further load tries the download again.
    for (LocalReply bad : {LocalReply{.status = 500, .body = "oops"}, LocalReply{.body = "\n\n"},
                           LocalReply{.body = "three", .breakAfter = 2}}) {
        reply = bad;
        EXPECT_THAT(Start(), ElementsAre("one", "two"));
        EXPECT_THAT(Renew(), ElementsAre("one", "two"));
        EXPECT_EQ(requests, 1);
        EXPECT_EQ(SavedUrl(), "/words.txt");
    }
    reply = {.body = "three"};
    EXPECT_THAT(Renew(), ElementsAre("three"));
    EXPECT_THAT(Start(), ElementsAre("three"));
    EXPECT_EQ(requests, 0);
    // The address is unchanged, but the saved file can't be deciphered, so one download is needed.
    VtNetConstants::StringToFile(file, "not enciphered");
    EXPECT_THAT(Start(), ElementsAre("three"));
    EXPECT_EQ(requests, 1);
    // Renew() is used here because Start() would set the network kind back to Nimbo.
    VtNetworkState::Kind = eVtNetworkKind::Client;
    EXPECT_TRUE(Renew().empty());
}

TEST(VtAESUtil, ReadsWhatIsOnPlayersDevices) {
    VtAESUtil::aesPassword = "Test!Password#12345.";
    VtAESUtil cipher;
    // The fixed text pins the format: if the result changed, lists saved earlier could no longer
    // be read.
    EXPECT_EQ(cipher.Encrypt("욕\nBad"), "cGtmmI1zUb8od4GFipG1RA==");
    EXPECT_EQ(cipher.Decrypt("cGtmmI1zUb8od4GFipG1RA=="), "욕\nBad");
    EXPECT_EQ(cipher.Encrypt(""), "");
    for (const char* wrong : {"no Base64!", "cGtmmI1zUb8od4GFipG1", "AAAAAAAAAAAAAAAAAAAAAA=="})
        EXPECT_EQ(cipher.Decrypt(wrong), std::nullopt);
    VtAESUtil::aesPassword.clear();
    EXPECT_EQ(VtAESUtil().Encrypt("text"), std::nullopt);
}

TEST(VtUnicode, RemovesWhatPlayersMayNotWrite) {
    const VtUnicode& rules = VtUnicode::Get();
    EXPECT_EQ(rules.RemoveSurrogatePair("a😀한☀"), "a한☀");
    // The sun sign goes here but stayed in the line above. U+20000 stays although it needs a
    // surrogate pair in UTF-16, so this rule isn't just about pairs.
    EXPECT_EQ(rules.RemoveInvalidUnicode("a😀한か漢\U00020000☀é"), "a한か漢\U00020000é");
    EXPECT_TRUE(rules.IsAllowUnicode(0xD7AF));
    EXPECT_FALSE(rules.IsAllowUnicode(0xD7B0));
    VtUnicode own = rules;
    own.AddInvalidUnicode('a');
    EXPECT_EQ(own.RemoveInvalidUnicode("abc"), "bc");
}
