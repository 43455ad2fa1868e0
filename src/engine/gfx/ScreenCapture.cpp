/*
 * Collects screenshots as textures and exports them as PNG files. Capture starts a routine that
 * adds one picture; Export gathers the pictures on the calling side, lets a worker encode and
 * write them, and then publishes the first path. Clear destroys the textures.
 */
#include "engine/gfx/ScreenCapture.h"

#include "engine/device/Files.h"
#include "engine/gfx/Drawing.h"
#include "engine/gfx/PngFile.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/scene/MainThread.h"

DESCRIBE(ScreenCapture, Component, FIELD(folder), FIELD(prefix))

namespace {

using File = std::pair<std::string, Bitmap>;

// Shared by the waiting routine and the worker's callbacks through a shared_ptr, so it lives until
// the last of them is done.
struct Writing : Operation {
    std::vector<File> files;
    bool isWritten = false;
};

bool Write(const File& file) {
    const std::string bytes = PngFile::Encode(file.second);
    return !bytes.empty() && Files::Write(file.first, bytes) == FileResult::Done;
}

}  // namespace

ScreenCapture::~ScreenCapture() { Clear(); }

void ScreenCapture::Capture() { Start(_Capture()); }

Routine ScreenCapture::_Capture() {
    // The screen is read only once the frame has been drawn.
    co_await EndOfFrame();
    pictures.push_back(Drawing::ReadScreen({0, 0, float(Screen::Size().x), float(Screen::Size().y)}));
    co_await NextFrame();
    onEnded();
}

Routine ScreenCapture::Export() {
    path.clear();
    const auto writing = std::make_shared<Writing>();
    const std::string where = folder.empty() ? Files::Folders().persistent : folder;
    for (size_t i = 0; i < pictures.size(); ++i) {
        const Texture* picture = pictures[i].Get();
        if (!picture) continue;
        writing->files.emplace_back(
            where + "/" + prefix + std::to_string(Clock::UtcTicks() / 10000) + (i ? "_" + std::to_string(i) : "") +
                ".png",
            Bitmap{picture->GetWidth(), picture->GetHeight(), picture->GetFormat(), {picture->GetBytes()}});
    }
    // Writing stops at the first failure, so earlier files may exist although isWritten is false.
    // Finish runs in the second callback and lets the routine below go on.
    Workers::Run([writing] { writing->isWritten = std::ranges::all_of(writing->files, Write); },
                 [writing] { writing->Finish(); });
    co_await writing;
    // An empty list also counts as written, hence the check before front().
    if (writing->isWritten && !writing->files.empty()) path = writing->files.front().first;
}

void ScreenCapture::Clear() {
    for (auto& picture : pictures)
        if (picture) picture->Destroy();
    pictures.clear();
    path.clear();
}
