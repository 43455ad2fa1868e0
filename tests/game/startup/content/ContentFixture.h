// The fixture for tests of downloaded content. It records the texts of message boxes, and answers the boxes.
#pragma once

#include <gmock/gmock.h>

#include "data/DatabaseImage.h"
#include "data/FakeMessageBoxes.h"
#include "data/text/VtString.h"
#include "engine/asset/Packer.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/scene/MainThread.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/startup/content/VtLoadAsset.h"
#include "game/startup/content/VtPatcher.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "standin/content/Publisher.h"
#include "standin/content/StandInContentServer.h"
#include "standin/platform/StandInDevice.h"
#include "standin/platform/StandInServices.h"

// Answers each message box in the next frame instead of showing it. The answer is OK, unless the test gives another
// one.
class PlayersBoxes final : public FakeMessageBoxes {
public:
    std::string told;  // each message box's text id and values, such as "114(0.50 MB) 109Type=10 "
    std::deque<Type_MessageBoxResult> answers;

private:
    VtUIMessageBox* Show(const ShownBox& box) override {
        told += std::to_string(box.id) + box.text;
        for (const Value& value : box.values) told += "(" + value.ToString() + ")";
        told += " ";
        Type_MessageBoxResult answer = Type_MessageBoxResult::OkYes;
        if (!answers.empty()) {
            answer = answers.front();
            answers.pop_front();
        }
        MainThread::Post([receive = box.receive, answer] { receive(nullptr, answer); });
        return reinterpret_cast<VtUIMessageBox*>(this);
    }
};

class ContentTest : public testing::Test {
protected:
    void SetUp() override {
        Clock::Manual::Begin();
        Engine::Reset();
        device.platform = DevicePlatform::Android;
        services.configuration.appVersion = "2.5.0";
        VtLoadAsset::Quality = eBundleQuality::High;
    }
    void TearDown() override {
        VtAssetBundlesMgr::DestroyAllAssetBundle();
        VtAssetBundlesMgr::AssetBundleUnloadWithDestroy = true;
        VtLoadAsset::Quality = eBundleQuality::High;
        Engine::Reset();
        Assets::Reset();
        CloseTables();
        Clock::Manual::End();
    }

    // Waits in real time, since downloads are slow on a busy machine.
    template <class Done>
    bool Until(Done done) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        while (!done() && std::chrono::steady_clock::now() < end) {
            Engine::Frame(0.25f);
            std::this_thread::sleep_for(std::chrono::microseconds(500));
        }
        return done();
    }
    void Run(Routine routine) {
        SetAddress(address);  // again, in case the engine was restarted
        const RoutineHandle handle = Routines::Free().Start(std::move(routine));
        EXPECT_TRUE(Until([&] { return !handle.IsRunning() || Engine::IsQuitting(); }));
    }
    // Packs these files as the game's own content, and starts to use it.
    void Install(const std::map<std::string, std::string>& files) {
        const std::string source = folder.path + "/source/", packs = Files::Folders().persistent;
        Files::Write(source + "builtin/VtBuildInfo.template", "BuildInfo\n");
        for (const auto& [path, content] : files) Files::Write(source + path, content);
        ASSERT_THAT(Packer::Pack(source, packs, VtAssetBundlesMgr::ManifestName), testing::IsEmpty());
        ASSERT_TRUE(Assets::UseBuiltIn(packs + "/builtin"));
        Run(VtLoadAsset::Get()->Init());
    }
    // Sets the content's address, as the platform's start does.
    void SetAddress(const std::string& next) {
        services.appOptions["cdnAddr1"] = address = next;
        VtPlatformMgr::Get()->Status = VtPlatformMgr::eStatus::Start;
        VtPlatformMgr::Get()->InitInfoDeskOption(true);
    }
    std::string Told() { return std::exchange(boxes.told, ""); }

    // Returns the content of a file on the device.
    std::string Device(const std::string& file) {
        std::string content;
        Files::Read(Files::Folders().persistent + "/" + file, content);
        return content;
    }

    TempFolder folder;
    StandInServices services;
    StandInDevice device;
    PlayersBoxes boxes;
    std::string address = "http://127.0.0.1:1/";  // nobody listens there
};
