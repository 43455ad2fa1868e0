// Compares a long guest book (500 entries) with a short one (50 entries): how long it takes to add an entry, and to
// scroll the book.
#include <benchmark/benchmark.h>

#include "bench/game/Compare.h"
#include "bench/game/DrawnGame.h"
#include "engine/base/JsonMapper.h"
#include "engine/scene/Engine.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/guestbook/GuestBookTexts.h"
#include "game/social/guestbook/VtUIWindowGuestBookMain.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/net/timeline.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

namespace {

// Fills the guest book's window with invented entries and times two things: adding one more entry,
// and scrolling. MakeEntry signs its text as the logged-in user, so it works only after the login.
// Both measurements begin with `fill`, which refreshes the book and adds the entries one by one,
// outside the timer.
GuestBook MakeEntry(int number) {
    const CDUser& me = *CDUser::Mine();
    GuestBook entry;
    entry.guestBookId = std::to_string(number);
    entry.hostId = me.Profile->UserID();
    entry.guestId = "2000002.standin";
    entry.nickname = "Juniper";
    entry.level = 16;
    // The number serves as id and as time, so entries with higher numbers are also later ones.
    entry.regTime = number;
    entry.content = JsonMapper::ToJson(SignGuestBookText(me, "Entry " + entry.guestBookId));
    return entry;
}

void GuestBookList(benchmark::State& state) {
    DrawnGame game;
    game.LogIn(Account::Rich);
    game.Launch();
    game.RunToFirstInput();
    VtUIMode::Begin(eVtUIMode::Guestbook);
    game.Settle();
    VtUIWindowGuestBookMain& book = *VtUIMode::WindowGuestBookMain();
    const auto fill = [&](int count) {
        book.OnRefresh();
        game.Settle();
        for (int i = 0; i < count; ++i) book.AddOneGuestBookData(MakeEntry(i));
        // Lets the new entries go through a few frames first, so that this work doesn't fall into
        // the measurement.
        for (int i = 0; i < 5; ++i) Engine::Frame(ScriptedGame::FrameSeconds);
    };
    // `fill` uses the numbers from 0 to count - 1, at most 499 here. New entries start at 100,001
    // and count on across runs, so their ids never repeat.
    int last = 100'000;
    const auto add = [&](int count) {
        fill(count);
        return Seconds([&] {
            book.AddOneGuestBookData(MakeEntry(++last));
            Engine::Frame(ScriptedGame::FrameSeconds);
        });
    };
    const auto scroll = [&](int count) {
        fill(count);
        return Seconds([&] {
            for (int i = 1; i <= 40; ++i) {
                // Step i goes to position 30 * i, so the 40 steps end at 1200. The result is the
                // time for all 40, each with its frame.
                book.GuestBookScrollView->SetShowPosition({0, float(i * 30)}, {}, true, true);
                Engine::Frame(ScriptedGame::FrameSeconds);
            }
        });
    };
    for (auto _ : state) {
        Compare(
            "a new entry in a guest book with 500", "that in one with 50", 2, [&] { return add(500); },
            [&] { return add(50); });
        Compare(
            "a step of scrolling through 500 entries", "that through 50", 1.1, [&] { return scroll(500); },
            [&] { return scroll(50); });
    }
    game.Close();
}
BENCHMARK(GuestBookList)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
