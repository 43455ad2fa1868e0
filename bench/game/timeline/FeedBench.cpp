// Measures how long it takes to open the timeline with many posts, to scroll over pictures, and to fill a post's row.
#include <benchmark/benchmark.h>

#include "bench/game/Compare.h"
#include "bench/game/DrawnGame.h"
#include "engine/base/Format.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/timeline/feed/VtUILayoutTimelineArticleSlot.h"
#include "game/timeline/feed/VtUIWindowTimelineMain.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/net/timeline.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Posts.h"
#include "standin/game/StandInGameServer.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

namespace {

void Start(ScriptedGame& game) {
    game.LogIn(Account::Rich);
    game.Launch();
    game.RunToFirstInput();
}

// Replaces all posts on the server's timeline.
void SetPosts(ScriptedGame& game, int count) {
    // The change is made in the server's world, not in the game, so the window sees the posts only
    // when it loads its list.
    game.World().Change(game.World().services.playerId, [count](RequestContext& context) {
        PostPlace& timeline = context.server.posts.Edit("timeline");
        timeline.posts.clear();
        for (int i = 0; i < count; ++i) {
            Post& post = timeline.posts.emplace_back();
            // The count is part of the id, so a run with 1000 posts and one with 50 share no ids:
            // bench-1000-0 and bench-50-0 are different posts.
            post.id = Format("bench-{0}-{1}", count, i);
            post.writerId = GetNeighbours()[size_t(i) % 4];
            post.content = Format("Post number {0}", i);
            post.regTime = i;
        }
    });
}

// Returns the time from opening the window until its list has at least ten items, so `count` must
// be 10 or more. Closing the window isn't counted, but is needed so that the next call starts with
// a closed timeline.
double OpenFeed(ScriptedGame& game, int count) {
    SetPosts(game, count);
    const double seconds = Seconds([&] {
        VtUIMode::Begin(eVtUIMode::TimeLine);
        game.WaitUntil([] { return VtUIMode::WindowTimelineMain()->ArticleScrollView->GetLayoutItems().size() > 9; },
                       9);
    });
    VtUIMode::End(eVtUIMode::TimeLine);
    game.Settle();
    return seconds;
}

SharedArticle MakeArticle(int number, bool hasPicture) {
    Article article;
    // The prefix keeps articles with pictures apart from those without: p7 and w7 can exist side
    // by side in the manager that SetByArticle puts them through.
    article.articleId = Format("{0}{1}", hasPicture ? "p" : "w", number);
    article.authorId = GetNeighbours()[0];
    article.nickname = "Bori";
    article.level = 13;
    article.content = Format("Post number {0}", number);
    article.canComment = article.canLove = true;
    article.regTime = number;
    if (hasPicture) {
        article.type = Article::Type::GAME_FEED;
        // Neighbouring rows get different pictures: odd numbers show the garden, even ones the
        // room.
        article.imageUrl = number % 2 ? "view_garden.png" : "view_room.png";
        article.gameFeed.Make().type = int32_t(Ref_GameFeed::FIELD_);
    }
    return VtTimelineMgr::Get()->SetByArticle(article);
}

double Scroll(ScriptedGame& game, bool hasPicture) {
    VtUIWindowTimelineMain& window = *VtUIMode::WindowTimelineMain();
    // Without posts on the server, the refreshed list holds just the 60 articles that are added
    // below, whatever an earlier measurement left there.
    SetPosts(game, 0);
    window.RefrestList();
    game.Settle();
    for (int i = 0; i < 60; ++i) window.AddArticle(MakeArticle(i, hasPicture));
    // These frames handle the added articles before the timer starts.
    for (int i = 0; i < 30; ++i) Engine::Frame(ScriptedGame::FrameSeconds);
    return Seconds([&] {
        for (int i = 1; i <= 60; ++i) {
            window.ArticleScrollView->SetShowPosition({0, float(i * 30)}, {}, true, true);
            Engine::Frame(ScriptedGame::FrameSeconds);
        }
    });
}

// Both ways of filling a row end with this call, so the measuring of the texts counts in both
// results.
void MeasureLabels(const std::vector<Label*>& labels) {
    for (const Label* label : labels) benchmark::DoNotOptimize(label->GetTextSize());
}

void Feed(benchmark::State& state) {
    DrawnGame game;
    Start(game);
    for (auto _ : state) {
        Compare(
            "the timeline opened with 1,000 posts", "that with 50", 2, [&] { return OpenFeed(game, 1000); },
            [&] { return OpenFeed(game, 50); });
        // OpenFeed has closed the timeline, so it is opened again for everything that follows.
        VtUIMode::Begin(eVtUIMode::TimeLine);
        game.Settle();
        Compare(
            "a step of scrolling over posts with pictures", "that over words", 2, [&] { return Scroll(game, true); },
            [&] { return Scroll(game, false); });

        VtUIWindowTimelineMain& window = *VtUIMode::WindowTimelineMain();
        // Takes the first row that is drawn; the last Scroll has left articles in the list. The
        // labels and sprites below belong to this row and are collected once, so the row must stay
        // alive until both variants are done.
        auto* row = window.ArticleScrollView->FindDrawItems<VtUILayoutTimelineArticleSlot>(true, true).front();
        const auto labels = row->GetNode().GetAllBelow<Label>();
        const auto sprites = row->GetNode().GetAllBelow<Sprite>();
        int turn = 0;
        Compare(
            "a post's row, filled again", "filling a plain row of as many widgets", 1.5,
            [&] {
                return Seconds([&] {
                    for (int i = 0; i < 50; ++i) {
                        // The owner is read before the row is despawned, and given back to it
                        // before it is spawned again.
                        VtUILayoutItem& item = *row->OwnerItem();
                        row->OnDespawnedDrawItem();
                        row->SetOwnerItem(&item);
                        row->OnSpawnedDrawItem(item);
                        MeasureLabels(labels);
                    }
                });
            },
            [&] {
                return Seconds([&] {
                    // `turn` is declared outside and keeps counting between runs, so each pass
                    // sets a text that differs from the last one and swaps the sprites between
                    // leaf and star.
                    for (int i = 0; i < 50; ++i, ++turn) {
                        for (Label* label : labels) label->SetText(std::to_string(turn));
                        for (Sprite* sprite : sprites)
                            VtUtil::SetSpriteName(sprite, turn % 2 ? "icon_leaf" : "icon_star");
                        MeasureLabels(labels);
                    }
                });
            });
    }
    game.Close();
}
BENCHMARK(Feed)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
