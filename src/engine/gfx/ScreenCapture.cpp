#include "engine/gfx/ScreenCapture.h"

#include "engine/device/Files.h"
#include "engine/gfx/Drawing.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Clock.h"

DESCRIBE(ScreenCapture, Component, FIELD(folder), FIELD(prefix))

ScreenCapture::~ScreenCapture() { Clear(); }

void ScreenCapture::Capture() { Start(_Capture()); }

Routine ScreenCapture::_Capture() {
    co_await EndOfFrame();
    pictures.push_back(Drawing::ReadScreen({0, 0, float(Screen::Size().x), float(Screen::Size().y)}));
    co_await NextFrame();
    onEnded();
}

bool ScreenCapture::Export() {
    path.clear();
    const std::string where = folder.empty() ? Files::Folders().persistent : folder;
    for (size_t i = 0; i < pictures.size(); ++i) {
        if (!pictures[i]) continue;
        const std::string file = where + "/" + prefix + std::to_string(Clock::UtcTicks() / 10000) +
                                 (i ? "_" + std::to_string(i) : "") + ".png";
        const std::string bytes = pictures[i]->EncodePng();
        if (bytes.empty() || Files::Write(file, bytes) != FileResult::Done) return false;
        if (path.empty()) path = file;
    }
    return true;
}

void ScreenCapture::Clear() {
    for (auto& picture : pictures)
        if (picture) picture->Destroy();
    pictures.clear();
    path.clear();
}
