// Writes files on a worker thread, so that the game doesn't wait. The files are written in the order of the calls.
#pragma once

#include "engine/device/Files.h"
#include "engine/scene/Routine.h"

// WriteLater returns this operation. IsDone() becomes true when the writing has ended. A failure is logged.
struct FileWriting : Operation {
    FileResult result = FileResult::Done;
};

namespace Files {

// Like Write, but writes the file in the background. If Workers::IsSynchronous(), the file is written within the call.
std::shared_ptr<FileWriting> WriteLater(std::string path, std::string content);
// Writes a file in several steps. `steps` runs on a worker thread, or on a thread that is waiting in FinishWriting.
std::shared_ptr<FileWriting> WriteLater(std::string path, std::function<FileResult()> steps);

// Waits until all files are written. Called when the game ends or is paused, as the system may kill a paused game.
void FinishWriting();
// Waits until the file at `path` is written. All functions that use a file call this first.
void FinishWriting(const std::string& path);

}  // namespace Files
