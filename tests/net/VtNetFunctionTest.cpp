/*
 * Checks the helpers around the network code: weighted choice, deep copies, packing, conversions,
 * the display of the connection, and JSON over HTTP. The plain helpers are called directly. The
 * last two tests need the engine from their fixture, because the checker and the posting routine
 * advance with its frames. Some tests change static settings or hooks and put them back at their
 * end, so that later tests don't inherit them.
 */
#include "core/Hooks.h"
#include "engine/device/Files.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Until.h"
#include "generated/net/developer.h"
#include "generated/net/session.h"
#include "net/HttpUtility.h"
#include "net/VtNetConstants.h"
#include "net/VtNetFunction.h"
#include "net/VtNetRandom.h"
#include "net/VtNetwork.h"
#include "net/VtNetworkDefine.h"
#include "net/VtNetworkTypeChecker.h"
#include "standin/platform/StandInDevice.h"
#include "standin/web/LocalServer.h"
#include "tests/engine/scene/ManualEngine.h"

using testing::ElementsAre;

namespace {

// The smallest type that the helpers can handle. Clone makes a new object and CopyTo refills an
// existing one, which the copying of containers needs, and the description below lets JSON see
// `age`.
struct Animal {
    int32_t age = 0;
    std::shared_ptr<Animal> Clone() const { return std::make_shared<Animal>(*this); }
    void CopyTo(Animal& other) const { other.age = age; }
    RECORD_TYPE(Animal)
};
DESCRIBE(Animal, void, FIELD(age))

std::shared_ptr<Animal> Aged(int32_t age) { return std::make_shared<Animal>(Animal{age}); }

// Asks whether a type has a nested type Reply. A type without one gives false and no compile
// error, so a test can check for its absence.
template <class T>
concept Sendable = requires { typename T::Reply; };

}  // namespace

TEST(VtNetFunction, ChoosesByWeight) {
    std::map<int32_t, int> drawn;
    const std::vector<int32_t> rates{50, 50, 50, 0};
    // With `true` the weights count relative to their sum, even though it is 150 and not 100:
    // 10,000 * 50 / 150 is about 3333 for each of the first three. The weight 0 must not be drawn.
    for (int i = 0; i < 10'000; ++i) ++drawn[VtNetFunction::SelectChance(rates, 100, true)];
    // The size is read before the loop, because drawn[index] would itself add a missing entry.
    EXPECT_EQ(drawn.size(), 3u);
    for (int32_t index : {0, 1, 2}) EXPECT_NEAR(drawn[index], 3333, 350);
    drawn.clear();
    // With `false` the total stays 100. The weights 10 and 20 cover 30 of it, and the other 70
    // give -1, about 7000 times in 10,000. The tolerance of 350 is over seven standard deviations,
    // so chance hardly ever fails the test.
    for (int i = 0; i < 10'000; ++i) ++drawn[VtNetFunction::SelectChance(std::vector{10, 20}, 100, false)];
    EXPECT_NEAR(drawn[-1], 7000, 350);
    EXPECT_EQ(VtNetFunction::SelectChance({}, 100, true), -1);
    EXPECT_EQ(VtNetFunction::SelectChance(std::vector{0, 0}, 0, true), -1);

    for (int i = 0; i < 100; ++i) EXPECT_EQ(VtNetRandom::SelectChance(std::vector{0, 5}), 1);
    // Unlike VtNetFunction::SelectChance, this one gives index 0 and not -1 if all weights are 0.
    EXPECT_EQ(VtNetRandom::SelectChance(std::vector{0, 0}), 0);
    EXPECT_EQ(VtNetRandom::CreateRandomNumber(5, 5), 5);
    EXPECT_EQ(VtNetRandom::CreateRandomString(32).find_first_not_of("0123456789ABCDEF"), std::string::npos);
    // Each of the 32 bytes becomes two hexadecimal digits.
    EXPECT_EQ(VtNetRandom::CreateRandomString(32).size(), 64u);
}

TEST(VtNetFunction, CopiesUseOldObjectsAgain) {
    auto old2 = Aged(1);
    Dict<int32_t, std::shared_ptr<Animal>> old{{1, Aged(1)}, {2, old2}}, source{{2, Aged(20)}, {3, Aged(30)}};
    // Key 2 is in both maps, so its old object is filled with the new age 20 and used again. Key 3
    // has no old object and gets a new one, separate from the source's.
    auto copy = VtNetFunction::DeepCopyDictionary(source, &old);
    EXPECT_EQ(copy[2], old2);
    EXPECT_EQ(old2->age, 20);
    EXPECT_EQ(copy[3]->age, 30);
    EXPECT_NE(copy[3], source[3]);
    // A reused object is taken out of `old`, so what remains there, here key 1, is what the copy
    // no longer needs.
    EXPECT_EQ(old.size(), 1u);
    EXPECT_TRUE(old.Contains(1));

    List<std::shared_ptr<Animal>> oldList{old2}, list{Aged(5), Aged(6)};
    auto copied = VtNetFunction::DeepCopyList(list, &oldList);
    // The one old object serves the first item, and the second item is a new object.
    EXPECT_EQ(copied[0], old2);
    EXPECT_EQ(old2->age, 5);
    EXPECT_EQ(copied[1]->age, 6);
    // A single null item makes the whole copy None, not just that item.
    list.push_back(nullptr);
    EXPECT_TRUE(VtNetFunction::DeepCopyList(list).IsNone());

    EXPECT_EQ(VtNetFunction::DeepCopyByJson(*Aged(7))->age, 7);
    Value endless;
    // Each round wraps the value in one more list. 200 levels are too deep for the way through
    // JSON, so there is no copy.
    for (int i = 0; i < 200; ++i) endless = Value::Items{endless};
    EXPECT_FALSE(VtNetFunction::DeepCopyByJson(endless));
}

TEST(VtNetFunction, PacksTexts) {
    std::string text = "별나무 ";
    // The text has 10 bytes in UTF-8 and is doubled ten times, which makes 10,240. The packed form
    // must therefore stay below 1024 bytes.
    for (int i = 0; i < 10; ++i) text += text;
    EXPECT_LT(VtNetFunction::Compress(text).size(), text.size() / 10);
    EXPECT_EQ(VtNetFunction::Decompress(VtNetFunction::Compress(text)), text);
    EXPECT_EQ(VtNetFunction::Decompress("no base64!"), "");
    // Packed, this text is tiny, so the limit applies to the unpacked length. The result is the
    // same empty text as for broken input, and a caller can't tell the two apart.
    EXPECT_EQ(VtNetFunction::Decompress(VtNetFunction::Compress(std::string(2'000'000, 'a'))), "") << "too long";
}

TEST(VtNetConstants, ConvertsDatesColoursAndFiles) {
    EXPECT_FALSE(VtNetConstants::CheckValidDateTime(VtTimeSystem::MinValue));
    EXPECT_TRUE(VtNetConstants::CheckValidDateTime(VtTimeSystem::MaxValue));
    // The parts form 0xFF010203, which is 4278256131 without a sign. Minus 2^32, that is
    // -16711165.
    EXPECT_EQ(VtNetConstants::ARGBToInt32(255, 1, 2, 3), -16711165);
    // Parts above 255 must not spill into their neighbours: all 32 bits are set, which is -1.
    EXPECT_EQ(VtNetConstants::ARGBToInt32(511, 511, 511, 511), -1);

    std::string path = testing::TempDir() + "VtNetConstantsTest";
    // This must come before the file is written. The deletion below makes it hold for the next run
    // too.
    EXPECT_TRUE(VtNetConstants::FileToByteArray(path).IsNone());
    EXPECT_TRUE(VtNetConstants::ByteArrayToFile(path, VtNetConstants::ObjectToByteArray(Animal{7})));
    EXPECT_EQ(VtNetConstants::ByteArrayToObject<Animal>(VtNetConstants::FileToByteArray(path))->age, 7);
    Files::Delete(path);

    // Only the scheme is replaced, and only for social addresses. The game address in the second
    // check stays as it is.
    VtNetworkDefine::Custom_Social_Service = "test://";
    EXPECT_EQ(VtNetworkDefine::GetURI("velmora_social://v1/timeline"), "test://v1/timeline");
    EXPECT_EQ(VtNetworkDefine::GetURI("velmora_game://v1/shop"), "velmora_game://v1/shop");
    VtNetworkDefine::Custom_Social_Service.clear();
}

// Cheat requests and requests for access keys have no Reply type, so the game can't send them.
TEST(VtNetwork, UnsentRequestsCantBeSent) {
    EXPECT_TRUE(Sendable<Login2Req>);
    EXPECT_FALSE(Sendable<GetS3ConfigReq>);
    EXPECT_FALSE(Sendable<Cheat_OpenZoneReq>);
}

struct VtNetworkServices : testing::Test {
    ManualEngine engine;
};

TEST_F(VtNetworkServices, TheLoadingScreenShowsTheConnection) {
    StandInDevice device;
    std::vector<std::string> shown;
    Hooks::showConnection = [&](const std::string& icon) { shown.push_back(icon); };
    VtNetworkTypeChecker* checker = VtNetworkTypeChecker::Get();
    Engine::Frame(0.1f);
    // The second Carrier changes nothing and must not be shown again, so three steps add only two
    // icons to the first "wifi".
    for (Reachability next : {Reachability::Carrier, Reachability::Carrier, Reachability::None}) {
        device.reachability = next;
        Engine::Frame(0.25f);
    }
    checker->Stop();
    device.reachability = Reachability::Carrier;
    // The connection is back, but the stopped checker must not show it.
    Engine::Frame(1);
    // The hook refers to the local `shown`, so it must be gone before this test ends.
    Hooks::showConnection = nullptr;
    EXPECT_THAT(shown, ElementsAre("wifi", "cellular", "lost"));
}

TEST_F(VtNetworkServices, SpeaksJsonOverHttp) {
    std::vector<std::string> asked;
    LocalHandlers handlers;
    handlers.request = [&](const LocalRequest& request) {
        // Method, path and body are joined by spaces, so a request without a body leaves a space
        // at the end.
        asked.push_back(request.method + " " + request.path + " " + request.body);
        LocalReply reply;
        reply.body = request.method == "POST" && request.path == "/packed" ? VtNetFunction::Compress("hello")
                                                                           : R"({"retCode":300006})";
        // Even the 404 carries a readable body with a `retCode`. The callers must go by the status
        // and not be misled by it.
        reply.status = request.path == "/missing" ? 404 : 200;
        return reply;
    };
    LocalServer server(std::move(handlers));
    std::string url = server.HttpAddress();
    EXPECT_EQ(HttpUtility::HttpGet<Res_Base>(url, {"a/b?", "c"})->retCode, 300006);
    // The slash at the end of the address must not be doubled: the server has to see /missing.
    EXPECT_EQ(HttpUtility::HttpPost(url + "/", Animal{3}, {"missing"}), 404);
    // With `true` the reply is unpacked, so the caller gets "hello" and not its packed form.
    EXPECT_EQ(HttpUtility::HttpPostToString(url, Animal{3}, true, {"packed"}), "hello");
    EXPECT_THROW(HttpUtility::HttpGet<Res_Base>(url, {"missing"}), std::runtime_error);

    std::vector<Ref_CmdResult> results;
    auto post = [&](const std::string& piece) {
        auto function =
            std::make_shared<VtCommandFunction>(VtCommandEvent<Res_Base>([&](Ref_CmdResult cmdResult, Res_Base&) {
                results.push_back(cmdResult);
                return eCommonResponse::PassThrough;
            }));
        RoutineHandle routine = Routines::Free().Start(HttpUtility::HttpPost2(url, function, Animal{3}, {piece}));
        // Waits for the routine to finish, so the results are in the order of the calls and
        // `function` has been called before the next post.
        EXPECT_TRUE(Until([&] { return !routine.IsRunning(); }));
    };
    post("form");
    post("missing");
    // The `retCode` 300006 of the first reply becomes the matching Ref_CmdResult, while the 404
    // becomes CONNECT_ERROR in spite of the same body.
    EXPECT_THAT(results, ElementsAre(Ref_CmdResult::INVALID_SESSION_USER_ID, Ref_CmdResult::CONNECT_ERROR));
    // The slash and the question mark inside a piece are escaped, so "a/b?" stays one part of the
    // path.
    EXPECT_EQ(asked[0], "GET /a%2Fb%3F/c ");
    EXPECT_EQ(asked[1], R"(POST /missing {"age":3})");
    // Entries 2 and 3 are the packed POST and the GET that threw, so the first HttpPost2 is number
    // 4. It sends the JSON as a form field, and %7B%22age%22%3A3%7D is {"age":3}.
    EXPECT_EQ(asked[4], "POST /form mesg=%7B%22age%22%3A3%7D");
}
