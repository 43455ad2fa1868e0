// Takes screenshots and writes them to files.
#pragma once

#include "engine/gfx/Texture.h"
#include "engine/scene/Component.h"

class ScreenCapture : public Component {
    CLASS_TYPE(ScreenCapture)

public:
    ~ScreenCapture() override;

    std::string folder;               // where Export writes the files; if empty, the game's own folder
    std::string prefix = "capture_";  // a number is appended to make the file name

    // Takes a screenshot at the end of this frame. onEnded fires in the next frame.
    void Capture();
    Event<> onEnded;

    const std::vector<Ref<Texture>>& GetPictures() const { return pictures; }
    // Writes the pictures as PNG files on a worker thread.
    Routine Export();
    // The path of the first picture's file; empty until Export has written all files.
    const std::string& GetPath() const { return path; }
    // Forgets the pictures and paths; files stay.
    void Clear();

private:
    Routine _Capture();

    std::vector<Ref<Texture>> pictures;
    std::string path;
};
