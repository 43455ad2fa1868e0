// Writes files without holding up the frame: a worker thread does it, in the order of the calls. Until a file is
// written, the other functions of Files wait for it, so nobody sees its old content.
#pragma once

#include "engine/device/Files.h"
#include "engine/scene/Routine.h"

// WriteLater returns this operation. IsDone() becomes true when the writing has ended. A failure is logged.
struct FileWriting : Operation {
    FileResult result = FileResult::Done;
};

namespace Files {

// Writes a file as Write does, but later. If Workers::IsSynchronous(), it is written within the call.
std::shared_ptr<FileWriting> WriteLater(std::string path, std::string content);
// Writes a file in several steps, which run on a worker.
std::shared_ptr<FileWriting> WriteLater(std::string path, std::function<FileResult()> steps);

// Waits until all files are written. Called when the game ends, and before a pause in which the device may end it.
void FinishWriting();
// Waits until one file is written. All functions that use a file call this first.
void FinishWriting(const std::string& path);

}  // namespace Files
