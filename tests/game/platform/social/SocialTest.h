// A fixture for tests with messenger friends. It creates a player, the game's real windows, and tables with a few rows.
// Message boxes and screens are recorded in `events`.
#pragma once

#include "core/settings/VtServerConstants.h"
#include "core/state/VtGameReset.h"
#include "data/DatabaseImage.h"
#include "engine/ui/TouchPlayer.h"
#include "game/GameWindows.h"
#include "game/platform/PlatformTest.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/player/NewPlayer.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/VtUtilFriend.h"
#include "generated/net/player.h"
#include "generated/net/social.h"
#include "net/EtcDataFormat.h"
#include "ui/window/VtUIMode.h"

using testing::ElementsAre;
using testing::IsEmpty;

class SocialTest : public PlatformTest {
protected:
    // Level 5 matches the player made in SetUp. The markers {0} and {1} are filled in by the code
    // under test: string 1132 becomes "by Mori" for this player.
    static constexpr const char* Rows = R"(
        INSERT INTO ItemData (ItemId, Desc_Kor) VALUES (10, 'a potion{0}');
        INSERT INTO LevelTable (UserLevel, OrrinLvupFeed) VALUES (5, 'http://level5');
        INSERT INTO GameString (String_ID, Name_Kor) VALUES (1131, '{0} is {1}'), (1132, 'by {0}'), (1133, 'title?'),
            (1134, 'level?'), (1135, 'photo?'), (1139, 'come'))";

    // The order matters. The tables are opened before the player is made, leftovers of an earlier
    // player are cleared before NewPlayer, and the windows come last, when both the tables and the
    // player exist.
    void SetUp() override {
        PlatformTest::SetUp();
        OpenTables(MakeImage(Rows));
        VtGameReset::Clear(VtGameReset::Player);
        CDUser& me = NewPlayer();
        me.Profile->SetNickName("Mori");
        me.LevelInfo->SetUserLevel(5);
        // These ids have the form that AddFriend makes, so AddFriend("blocked") adds a friend who
        // is on the block list.
        CDFriend::Get()->SetBlockNimboPlayerIds({"blocked.id"});
        CDFriend::Get()->SetBlockerNimboPlayerIds({"blocker.id"});
        windows.emplace();
    }
    // Undoes SetUp in reverse, so the windows are gone before the tables close. The promotion
    // switch is turned off because the server constants are shared and would carry a test's
    // setting into the next one.
    void TearDown() override {
        VtServerConstants::Get().SetWAKEUP_PROMOTION(false);
        windows.reset();
        CloseTables();
        VtGameReset::Clear(VtGameReset::Player);
        PlatformTest::TearDown();
    }

    // Adds a friend who plays the game and was last seen this many days ago. "ann" has the id "ann.id" on the platform.
    PzPlayer AddFriend(const std::string& name, int daysAway = 0, bool isAllowedMessage = true) {
        auto profile = std::make_shared<PzOrrinProfile>();
        profile->uuid = name + ".uuid";
        profile->nickname = name;
        profile->isAllowedMessage = isAllowedMessage;
        // The friend is recorded twice: with the messenger as "ann" and with the game's server as
        // "ann!". The shared id joins the two records, and the different nicknames show which of
        // them a result came from.
        const PzPlayer player{name + ".id", profile};
        services.friends.push_back(player);

        UserBriefProfile& inGame = server->players.Get(player.playerId).info.Make().profile.Make();
        inGame.playerId = player.playerId;
        inGame.nickname = name + "!";
        inGame.level = 7;
        inGame.lastLoginTime = (VtTimeSystem::UtcNow() - std::chrono::days(daysAway)).ToUnixMilliseconds();
        return player;
    }
    // The messages that the server has recorded: "FriendInvite ann.uuid=10 " for an invitation sent ten days ago.
    std::string Stored() {
        std::string text;
        for (const char* kind : {"FriendInvite", "FriendWakeUp"})
            if (const Dict<Text, Text>* values = server->players.Get(playerId).etcData.Find(kind))
                for (const auto& [uuid, value] : *values) {
                    const std::optional<Date> date = EtcDataFormat::ReadDate(value);
                    // Rounding to the nearest day hides small differences in time, so ten days
                    // less a few seconds still reads as 10. A date that can't be read counts from
                    // a default Date instead of throwing.
                    const auto ago =
                        std::chrono::round<std::chrono::days>(VtNetwork::PacketRecvServerTime - date.value_or(Date()));
                    text += std::string(kind) + " " + std::string(uuid) + "=" + std::to_string(ago.count()) + " ";
                }
        return text;
    }
    // Must return void, because ASSERT_TRUE leaves the function with a plain return. That ends
    // just Tap, before the null pointer is used, and the calling test goes on.
    static void Tap(Node& window, std::string_view part) {
        Node* found = window.FindDeep(part);
        ASSERT_TRUE(found) << part;
        TouchPlayer().Tap(*found);
    }

    static void Follow(const Text& playerId) {
        // Only the id is filled in, and the list that is passed on has this single player.
        FriendInfo info;
        info.briefProfile.Make().playerId = playerId;
        CDFriend::Get()->SetNimboFriend({info});
    }

    // Optional, so that SetUp can build the windows after the tables are open and TearDown can
    // destroy them before the tables close.
    std::optional<GameWindows> windows;
};
