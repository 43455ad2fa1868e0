/*
 * Checks that log lines reach the living LogReceivers, whichever thread writes them. A receiver
 * listens from its construction to its destruction, may log or even destroy itself while it is
 * being called, and can ask a line for the stack that wrote it.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"

TEST(Log, TellsEveryReceiverFromAnyThread) {
    std::atomic<int> count = 0;
    std::vector<std::pair<LogLevel, std::string>> lines;
    LogReceiver all([&](const LogLine& line) {
        // The vector has no lock of its own, so this relies on the receiver being called by one
        // thread at a time.
        lines.emplace_back(line.level, line.text);
        if (lines.size() == 1) LogInfo("a receiver that logs is not told of it");
    });
    {
        LogReceiver second([&](const LogLine&) { count++; });
        std::vector<std::thread> threads;
        for (int t = 0; t < 4; t++) {
            threads.emplace_back([] {
                for (int i = 0; i < 50; i++) LogWarning("w");
            });
        }
        // Joining before the block ends lets second count all 4 * 50 lines. It is gone when "late"
        // is written, so its count stays at 200.
        for (auto& thread : threads) thread.join();
    }
    WriteLog(LogLevel::Exception, "late");
    EXPECT_EQ(count, 200);
    ASSERT_EQ(lines.size(), 201u);
    EXPECT_EQ(lines.back(), (std::pair{LogLevel::Exception, std::string("late")}));
}

TEST(Log, AReceiverMayEndItselfWhileItReceives) {
    int count = 0;
    std::unique_ptr<LogReceiver> receiver;
    receiver = std::make_unique<LogReceiver>([&](const LogLine&) {
        count++;
        // Destroys the receiver during its own call, so nothing captured may be used afterwards.
        receiver.reset();
    });
    LogReceiver other([](const LogLine&) {});
    LogInfo("1");
    LogInfo("2");
    EXPECT_EQ(count, 1);
}

namespace {
// Without inlining, the function keeps a stack frame of its own between the test and the logger.
__attribute__((noinline)) std::string InnerOfLogTest() {
    std::string stack;
    LogReceiver receiver([&](const LogLine& line) { stack = line.Stack(); });
    LogError("where am I");
    return stack;
}
}  // namespace

TEST(Log, KnowsWhereALineWasWritten) {
    std::string stack = InnerOfLogTest();
    EXPECT_EQ(stack.find("WriteLog"), std::string::npos) << stack;
    EXPECT_NE(stack.find("KnowsWhereALineWasWritten"), std::string::npos) << stack;
}
