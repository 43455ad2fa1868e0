// Tests the simulated phone line twice: with InProcessSockets in the game's time, and with a LineProxy in real time.
#include <gmock/gmock.h>

#include "engine/device/Http.h"
#include "engine/device/WebSocket.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/scene/MainThread.h"
#include "standin/web/InProcessSockets.h"
#include "standin/web/Line.h"
#include "standin/web/LineProxy.h"
#include "standin/web/LocalServer.h"

namespace {

using testing::ElementsAre;

// Every client gets this as its last argument. The half-open test expects Ping() to turn false
// only after about this much silence.
constexpr double answerSeconds = 0.3;
constexpr std::chrono::milliseconds frame(10);
const std::string Buy = R"(["game://buy",{}])", Look = R"(["game://look",{}])";

// The parameter picks the variant: true sends the traffic through a LineProxy and measures real
// time, false uses InProcessSockets and counts the time of the frames. The tests are written once,
// because Change(), Address() and Until() hide the difference.
class LineTest : public testing::TestWithParam<bool> {
protected:
    LineTest() {
        Clock::Manual::Begin();
        Workers::SetSynchronous(!isProxy);
        if (isProxy)
            proxy.emplace(server.Port());
        else
            inProcess.emplace(server, line);
    }
    // The client goes before the InProcessSockets that it talks through. The static state of
    // Workers, Clock and Engine is put back so that it can't reach the next test.
    ~LineTest() override {
        client.reset();
        inProcess.reset();
        Workers::SetSynchronous(false);
        Clock::Manual::End();
        Engine::Reset();
    }

    // The proxy may run the change on another thread. The lambda refers to local variables here,
    // so this must wait until the change is done, and the flag is atomic.
    void Change(const std::function<void(Line&)>& change) {
        if (!isProxy) return change(line);
        std::atomic<bool> isDone = false;
        proxy->Change([&](Line& line) { change(line), isDone = true; });
        while (!isDone) std::this_thread::yield();
    }
    void Befall(const Line::Mishap& mishap) {
        Change([&](Line& line) { line.Befall(mishap); });
    }
    std::string Address(const char* protocol) {
        return std::string(protocol) + "://127.0.0.1:" + std::to_string(isProxy ? proxy->Port() : server.Port());
    }
    // Runs frames until isDone() is true. Returns the seconds that it took.
    double Until(const std::function<bool()>& isDone, double longest = 5) {
        using Time = std::chrono::steady_clock;
        const Time::time_point start = Time::now();
        double seconds = 0;
        // A condition that stays false ends the loop after the longest time without an error, so
        // the caller must check the result itself. Tests also pass a condition that is always
        // false, just to let time go by.
        while (!isDone() && seconds < longest) {
            Engine::Frame(std::chrono::duration<float>(frame).count());
            if (isProxy) std::this_thread::sleep_for(frame);
            // In-process, each frame adds exactly 0.01 s, so 0.3 s are about 30 frames on a
            // machine of any speed. With the proxy, a frame can take longer than its sleep, so the
            // steady clock counts.
            seconds = isProxy ? std::chrono::duration<double>(Time::now() - start).count()
                              : seconds + std::chrono::duration<double>(frame).count();
        }
        return seconds;
    }
    // The events of the latest connection. Note() leaves out late events of earlier connections.
    struct Events {
        std::mutex lock;
        std::vector<std::string> list;
        int connection = 0;
    };
    // Without a number the event is noted in any case, as the server does with "request". With a
    // number it must match the latest connection: once connection 2 has begun, an "end" from
    // connection 1 is dropped.
    static void Note(Events& events, const std::string& event, std::optional<int> connection = {}) {
        const std::lock_guard guard(events.lock);
        if (connection.value_or(events.connection) == events.connection) events.list.push_back(event);
    }
    std::vector<std::string> TakeEvents() {
        const std::lock_guard guard(events->lock);
        return std::exchange(events->list, {});
    }
    // Counts everything since the list was last emptied, not just new events. After "open", one
    // echoed message adds "request" and "answer", so a test waits for 3.
    double UntilEvents(size_t count) {
        return Until([&] {
            const std::lock_guard guard(events->lock);
            return events->list.size() >= count;
        });
    }
    // Clears and counts up under one lock, so no late event of the old connection can slip in
    // between the two.
    int BeginConnection() {
        const std::lock_guard guard(events->lock);
        events->list.clear();
        return ++events->connection;
    }
    // Opens a new connection. Returns the seconds until its first event.
    double Connect() {
        client.reset();
        // BeginConnection() runs once here, so all three callbacks carry the same number. They
        // share ownership of the events and may therefore outlive the fixture.
        const auto note = [events = events, number = BeginConnection()](const char* event) {
            return [=] { Note(*events, event, number); };
        };
        client.emplace(Address("ws") + "/game",
                       WebSocketEvents{.open = note("open"),
                                       .text = [answer = note("answer")](const std::string&) { answer(); },
                                       .close = note("end")},
                       answerSeconds);
        // The first event can also be "end", so this returns as well when no connection comes
        // about.
        return UntilEvents(1);
    }

    const bool isProxy = GetParam();
    // Declared before the server and so destroyed after it, because the server's text handler
    // writes to it.
    const std::shared_ptr<Events> events = std::make_shared<Events>();
    LocalServer server{{.request = [](const LocalRequest&) { return LocalReply{.body = std::string(30'000, 'x')}; },
                        .text =
                            [this](const LocalHandlers::Socket& socket, const std::string& text) {
                                Note(*events, "request");
                                socket->Send(text);
                            }}};
    // Only the in-process variant uses this line. A LineProxy passes a line to the change by
    // itself.
    Line line;
    std::optional<InProcessSockets> inProcess;
    std::optional<LineProxy> proxy;
    std::optional<WebSocket> client;
};

TEST_P(LineTest, ASlowLineTakesItsTimeAndStopsNobody) {
    Change([](Line& line) { line.terms = {.roundTrip = 0.2, .rate = 100}; });
    EXPECT_GE(Connect(), 0.35);
    client->Send(Look);
    EXPECT_GE(UntilEvents(3), 0.15);
    // The stall of 0.4 s and a round trip of 0.2 s make about 0.6 s, so 0.5 leaves some slack.
    // Three messages with two events each and the "open" give 7.
    Befall({.kind = Line::Mishap::Stall, .seconds = 0.4});
    client->Send(Look);
    client->Send(Buy);
    EXPECT_GE(UntilEvents(7), 0.5);
    EXPECT_EQ(TakeEvents().size(), 7);

    const HttpRequest file = HttpRequest::Get(Address("http") + "/file");
    EXPECT_FALSE(file.IsDone());
    EXPECT_GE(Until([&] { return file.Progress() > 0.5f; }), 0.2);
    EXPECT_FALSE(file.IsDone());
    Until([&] { return file.IsDone(); });
    EXPECT_EQ(file.Body().size(), 30'000);
}

TEST_P(LineTest, ACutTakesTheRequestOrItsReply) {
    for (const bool isAnswerLost : {false, true}) {
        Connect();
        // The mishap waits for a message with this address, so the Look passes unharmed. On the
        // way up, the Buy never reaches the server; on the way down, the server notes it and only
        // the answer is lost.
        Befall({.kind = Line::Mishap::Cut,
                .seconds = 0.3,
                .address = "game://buy",
                .way = isAnswerLost ? Line::Way::Down : Line::Way::Up});
        client->Send(Look);
        UntilEvents(3);
        client->Send(Buy);
        UntilEvents(isAnswerLost ? 5 : 4);
        if (isAnswerLost)
            EXPECT_THAT(TakeEvents(), ElementsAre("open", "request", "answer", "request", "end"));
        else
            EXPECT_THAT(TakeEvents(), ElementsAre("open", "request", "answer", "end"));
        Connect();
        EXPECT_THAT(TakeEvents(), ElementsAre("end")) << "there is no network";
        const HttpRequest file = HttpRequest::Get(Address("http") + "/file");
        Until([&] { return file.IsDone(); });
        EXPECT_FALSE(file.Error().empty());
        // Outlasts the cut of 0.3 s, so that the second round starts with a working network.
        Until([] { return false; }, 0.4);
    }
}

TEST_P(LineTest, AHalfOpenLineAnswersNothing) {
    Connect();
    Befall({.kind = Line::Mishap::Dead});
    client->Send(Look);
    EXPECT_TRUE(client->Ping()) << "nobody knows yet";
    const double silence = Until([&] { return !client->Ping(); });
    EXPECT_GE(silence, answerSeconds - 0.05);
    // Until() gives up after 5 seconds, so this proves that Ping() really turned false.
    EXPECT_LT(silence, 5);
    EXPECT_FALSE(client->IsHeard());
    Befall({.address = "game://buy"});
    client->Send(Buy);  // the dead connection loses this Buy, so the next Buy triggers the mishap
    Until([] { return false; }, 0.1);
    EXPECT_THAT(TakeEvents(), ElementsAre("open"));

    Connect();
    EXPECT_TRUE(client->IsHeard());
    client->Send(Look);
    UntilEvents(3);
    client->Send(Buy);
    UntilEvents(4);
    EXPECT_THAT(TakeEvents(), ElementsAre("open", "request", "answer", "end"));
}

INSTANTIATE_TEST_SUITE_P(, LineTest, testing::Bool(),
                         [](const auto& test) { return test.param ? "proxy" : "in_process"; });

}  // namespace
