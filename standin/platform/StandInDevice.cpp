/*
 * Plays a phone whose state is held in public fields that tests can set. Requests with a callback
 * go through StandIn::Reply, while the others are recorded or answered from the fields directly.
 */
#include "standin/platform/StandInDevice.h"

StandInDevice::StandInDevice() : before(Use(this)) {
    platform = DevicePlatform::Android;
    sdkLevel = 33;
    system = "Android 13 / SDK 33";
    language = "ko-KR";
    timeZone = "Asia/Seoul";
}

// Fake devices that overlap must be destroyed in reverse order. Otherwise, this restores the wrong
// one.
StandInDevice::~StandInDevice() { Use(before); }

bool StandInDevice::ReadMemory(MemoryFigures& figures) const {
    figures = memory;
    // A test can set memory.total to 0 to simulate figures that can't be read.
    return memory.total > 0;
}

void StandInDevice::RequestPermission(const std::string& permission, std::function<void(const std::string&)> granted,
                                      std::function<void(const std::string&)> denied) {
    Reply("RequestPermission", {permission}, [=, this](const PzResult& result) {
        // The permission is added before the callback runs, so IsPermissionGranted already returns
        // true inside `granted`.
        if (result.isSuccess) permissions.insert(permission);
        (result.isSuccess ? granted : denied)(permission);
    });
}

bool StandInDevice::ShowLink(const std::string& url, const std::function<void()>&) {
    Record("OpenLink", {url});
    return true;
}

void StandInDevice::TakePhoto(std::function<void(const PickedImage&)> answer) {
    Reply("TakePhoto", {}, [=, this](const PzResult& result) {
        // `image` is read when the answer is given, not when the photo is requested.
        answer(result.isSuccess ? image : PickedImage{PickedImage::Cancelled});
    });
}

void StandInDevice::PickImage(const std::string&, std::function<void(const PickedImage&)> answer) {
    Reply("PickImage", {}, [=, this](const PzResult& result) {
        answer(result.isSuccess ? image : PickedImage{PickedImage::Cancelled});
    });
}

Value StandInDevice::CallPlugin(const std::string& plugin, const std::string& function, const Value::Items& arguments) {
    Record(function, arguments);
    auto value = pluginAnswers.find(function);
    return value == pluginAnswers.end() ? Value() : value->second;
}
