// Tests the reminders that the device shows while the game is closed, for example when crops are ripe.
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/files/VtUtilPath.h"
#include "core/time/VtTimeSystem.h"
#include "data/GameTables.h"
#include "engine/device/Files.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "game/mail/ReminderSources.h"
#include "game/mail/VtLocalNotificationMgr.h"
#include "standin/platform/StandInDevice.h"

using testing::ElementsAre;

namespace {

class VtLocalNotificationTest : public GameTables {
protected:
    void SetUp() override {
        GameTables::SetUp();
        Clock::Manual::Begin();
        Engine::Reset();
        SetHour(12);
        Open(
            R"(INSERT INTO PushData (Value, PushTitle_Kor, PushDesc_Kor) VALUES (1, 'farm', '{0}'), (2, 'up', '{0} {1}'),
                    (3, 'shop', 'S'), (23, 'box', 'L'), (28, 'sky', 'B');
                INSERT INTO FarmData (FarmId, Name_Kor) VALUES (1, 'wheat'), (2, 'corn');
                INSERT INTO ItemData (ItemId, Name_Kor, Grade) VALUES (5, 'oven', 2))");
        Start();
    }
    void TearDown() override {
        // The answers are cleared before Init(), so that the bridge starts from a device without
        // them. Otherwise an inbox style planted by one test could reach the next.
        device.pluginAnswers.clear();
        TsNotificationBridge::Init();
        Engine::Reset();
        Clock::Manual::End();
        GameTables::TearDown();
    }
    // Moves the device to a time zone where the clock now shows this hour.
    static void SetHour(int hour) {
        Clock::Manual::SetLocalOffset(0);
        // The offset is the wanted hour minus the time of day in UTC. At 14:30:10 UTC, SetHour(12)
        // gives 43200 - 52210 = -9010 seconds, so the local clock shows exactly 12:00:00.
        Clock::Manual::SetLocalOffset((hour * 3600 - VtTimeSystem::UtcNow().Hour() * 3600 -
                                       VtTimeSystem::UtcNow().Minute() * 60 - VtTimeSystem::UtcNow().Second()) *
                                      Clock::TicksPerSecond);
    }
    // The manager may still be there from an earlier test, so both Init() calls are made by hand.
    // Whatever they tell the device is dropped, and a test begins with an empty list.
    void Start() {
        VtLocalNotificationMgr::Get();
        TsNotificationBridge::Init();  // Get() calls this only when it creates the manager
        VtLocalNotificationMgr::Get().Init();
        device.ForgetCalls();
    }
    ReminderSources sources;

    // Sets the reminders. Returns the ids of the cancelled reminders, and each new reminder as "id delay text".
    std::vector<std::string> Set() {
        device.ForgetCalls();
        VtLocalNotificationMgr::Get().SetNotificationAll(sources);
        return Told();
    }
    std::vector<std::string> Told() {
        // Calls keep the order in which they were made. Delays arrive in milliseconds, and the
        // integer division cuts them to whole seconds.
        std::vector<std::string> told;
        for (const StandIn::Call& call : device.GetCalls()) {
            if (call.name == "CancelNotification") told.push_back(call.arguments[0].ToString());
            if (call.name != "SetNotification") continue;
            EXPECT_EQ(call.arguments[0].ToInt(), -1000);
            told.push_back(call.arguments[1].ToString() + " " + std::to_string(call.arguments[2].ToInt() / 1000) + " " +
                           call.arguments[4].ToText());
        }
        device.ForgetCalls();
        return told;
    }
    static void Switch(bool day, bool night) {
        CDGameOption& option = VtGlobalLocalDBMgr::Get()->GameOption();
        option.SetPush_Alarm_ON(day);
        option.SetPush_Night_ON(night);
        VtLocalNotificationMgr::Get().SetPushAlarm();
    }

    TempFolder folder;
    StandInDevice device;
};

}  // namespace

TEST_F(VtLocalNotificationTest, EachKindOfWaitHasItsReminder) {
    const Date now = VtTimeSystem::UtcNow(), next = now + std::chrono::milliseconds(60'900);
    sources = {.crops = {{1, 100.2f}, {1, 50.7f}, {2, 0.3f}, {9, 5}, {2, 8}},
               .upgrades = {{5, now + std::chrono::milliseconds(300)}, {5, now + std::chrono::seconds(20)}},
               .npcShopWaits = {90, 70.4f},
               .freeLuckyBoxes = {{0, 3, next}, {1, 3, next}, {3, 3, next}},
               .airBalloonWait = 80.9f};
    Switch(true, true);
    // Ids follow the order of the sources, while the calls are sorted by delay. For one farm the
    // shortest wait counts: 50.7 beats 100.2 and is rounded to 51, as 0.3 is to 0. The shop's 70.4
    // becomes 70. Farm 9 has no row and gets no reminder, nor does the upgrade due in 0.3 seconds.
    // Three boxes share one reminder, and the oven of grade 2 is announced with a 3.
    EXPECT_THAT(Set(), ElementsAre("2 0 corn", "3 20 oven 3", "1 51 wheat", "5 60 L", "4 70 S", "6 80 B"));
    EXPECT_THAT(Set(), ElementsAre("1", "2", "3", "4", "5", "6", "2 0 corn", "3 20 oven 3", "1 51 wheat", "5 60 L",
                                   "4 70 S", "6 80 B"));
    Switch(false, true);
    // Without the day switch, the night switch has no effect: the six old reminders are cancelled
    // and no new ones are set. The next call then finds nothing left to cancel.
    EXPECT_THAT(Set(), ElementsAre("1", "2", "3", "4", "5", "6"));
    EXPECT_THAT(Set(), ElementsAre());
}

TEST_F(VtLocalNotificationTest, NobodyIsWokenAtNight) {
    for (const auto& [hour, isNight] : std::map<int, bool>{{20, false}, {21, true}, {0, true}, {7, true}, {8, false}}) {
        SetHour(hour);
        // The clock stands at the full hour, so 0 and 3599 seconds ahead are its first and last
        // second. Night lasts from 21:00 until 7:59:59.
        EXPECT_EQ(VtLocalNotificationMgr::IsInNight(0), isNight) << hour;
        EXPECT_EQ(VtLocalNotificationMgr::IsInNight(3599), isNight) << hour;
    }
    SetHour(20);
    sources = {.crops = {{1, 7200}}, .airBalloonWait = 1800.0f};
    Switch(true, false);
    // From 20:00, the crop would be ripe at 22:00 and is dropped. The balloon is due at 20:30 and
    // stays. It has id 2, because the dropped crop has used up id 1.
    EXPECT_THAT(Set(), ElementsAre("2 1800 B"));
}

TEST_F(VtLocalNotificationTest, EachReminderRepeatsTheEarlierOnesWhereOnlyOneIsShown) {
    device.pluginAnswers["IsSupportedInboxStyle"] = true;
    // The bridge has to start again after the answer is planted, or it would go on with the one
    // from Start().
    TsNotificationBridge::Init();
    sources = {.crops = {{1, 10}}, .npcShopWaits = {20}, .airBalloonWait = 30.0f};
    Switch(true, true);
    EXPECT_THAT(Set(), ElementsAre("1 10 wheat", "2 20 S\nwheat", "3 30 B\nS\nwheat"));
}

TEST_F(VtLocalNotificationTest, ALaterRunCancelsEarlierReminders) {
    const std::string path = VtUtil::pathForDocumentsFile("LocalNotification.xml");
    const auto write = [&](const char* ids) {
        Files::Write(path, std::string("<VtLocalNotificationXml><ids>") + ids + "</ids></VtLocalNotificationXml>");
        TsNotificationBridge::Init();
        VtLocalNotificationMgr::Get().RemoveNotificationAll();
        return Told();
    };
    // Parts that aren't usable ids are skipped one by one: the letter, the empty part, and the
    // number that is too large for 32 bits. A file that isn't valid XML cancels nothing.
    EXPECT_THAT(write("2|x||5|99999999999"), ElementsAre("2", "5"));
    EXPECT_THAT(write("<"), ElementsAre());
    sources.crops = {{1, 10}, {2, 20}};
    Switch(true, true);
    Set();
    std::string text;
    Files::Read(path, text);
    EXPECT_THAT(text, testing::HasSubstr("<ids>1|2</ids>"));
}
