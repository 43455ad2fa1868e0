// A fake phone for tests. The constructor makes it the current Device, and the destructor restores the previous one.
// Tests can script how the fake phone answers requests for permissions and pictures.
#pragma once

#include "engine/device/Device.h"
#include "standin/platform/StandIn.h"

class StandInDevice final : public Device, public StandIn {
public:
    StandInDevice();
    ~StandInDevice() override;

    Reachability reachability = Reachability::LocalNetwork;
    MemoryFigures memory{.total = 4'000'000, .free = 1'000'000, .available = 2'000'000};
    std::set<std::string> permissions;           // those that are granted
    PickedImage image;                           // the result of TakePhoto and PickImage
    std::map<std::string, Value> pluginAnswers;  // the results of CallPlugin, by function name

    Reachability GetReachability() const override { return reachability; }
    bool ReadMemory(MemoryFigures& figures) const override;
    void ReleaseMemory() override { Record("ReleaseMemory"); }
    bool IsPermissionGranted(const std::string& permission) const override { return permissions.contains(permission); }
    void RequestPermission(const std::string& permission, std::function<void(const std::string&)> granted,
                           std::function<void(const std::string&)> denied) override;
    bool HasCamera() const override { return true; }
    void TakePhoto(std::function<void(const PickedImage&)> answer) override;
    void PickImage(const std::string& title, std::function<void(const PickedImage&)> answer) override;
    Value CallPlugin(const std::string& plugin, const std::string& function, const Value::Items& arguments) override;
    void Restart() override { Record("Restart"); }

protected:
    bool ShowLink(const std::string& url, const std::function<void()>& failed) override;

private:
    Device* before;
};
