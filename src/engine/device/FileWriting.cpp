#include "engine/device/FileWriting.h"

#include <condition_variable>
#include <cstdlib>

#include "engine/base/Log.h"
#include "engine/scene/Engine.h"
#include "engine/scene/MainThread.h"

namespace {

struct Job {
    std::string path;
    std::function<FileResult()> steps;
    std::shared_ptr<FileWriting> writing;
};

thread_local bool isWriter = false;  // true while this thread runs a job, so that Finish doesn't wait for this job

void Do(const Job& job) {
    const bool wasWriter = std::exchange(isWriter, true);
    job.writing->result = FileResult::Failed;  // this result stays if the steps throw an exception
    Engine::Guard("writing a file", [&] { job.writing->result = job.steps(); });
    isWriter = wasWriter;
    if (job.writing->result != FileResult::Done) LogError("The device doesn't take the file " + job.path);
}

// The files to write. A thread that waits for a file also writes queued files itself, because workers may be busy.
class Queue {
public:
    static Queue& Get() {
        static Queue* queue = [] {
            std::atexit([] { Get().Finish({}); });
            return new Queue;  // never deleted, since it is used to the very end
        }();
        return *queue;
    }

    void Add(Job job) {
        {
            const std::lock_guard guard(lock);
            jobs.push_back(std::move(job));
            ++count;
        }
        Workers::Run([this] { Work(); });
    }

    // Waits until the file is written. If `path` is empty, waits for all files.
    void Finish(const std::string& path) {
        if (count == 0 || isWriter) return;
        std::unique_lock guard(lock);
        const auto isWaiting = [&] {
            return path.empty() ? !jobs.empty()
                                : std::ranges::any_of(jobs, [&](const Job& job) { return job.path == path; });
        };
        while (isWaiting()) isBusy ? changed.wait(guard) : DoFirst(guard);
        const bool isLeft = !jobs.empty() && !isBusy;
        guard.unlock();
        if (isLeft) Workers::Run([this] { Work(); });
    }

private:
    void Work() {
        std::unique_lock guard(lock);
        while (!jobs.empty() && !isBusy) DoFirst(guard);
    }

    void DoFirst(std::unique_lock<std::mutex>& guard) {
        isBusy = true;
        const Job& job = jobs.front();
        guard.unlock();
        Do(job);
        MainThread::Post([writing = job.writing] { writing->Finish(); });
        guard.lock();
        jobs.pop_front();
        --count;
        isBusy = false;
        changed.notify_all();
    }

    std::mutex lock;
    std::condition_variable changed;
    std::deque<Job> jobs;
    std::atomic<size_t> count = 0;  // the number of jobs, to be read without the lock
    bool isBusy = false;            // the first job is being done
};

}  // namespace

std::shared_ptr<FileWriting> Files::WriteLater(std::string path, std::function<FileResult()> steps) {
    Job job{std::move(path), std::move(steps), std::make_shared<FileWriting>()};
    const std::shared_ptr<FileWriting> writing = job.writing;
    if (!Workers::IsSynchronous()) {
        Queue::Get().Add(std::move(job));
        return writing;
    }
    FinishWriting();
    Do(job);
    writing->Finish();
    return writing;
}

std::shared_ptr<FileWriting> Files::WriteLater(std::string path, std::string content) {
    auto steps = [path, content = std::move(content)] { return Write(path, content); };
    return WriteLater(std::move(path), std::move(steps));
}

void Files::FinishWriting() { Queue::Get().Finish({}); }
void Files::FinishWriting(const std::string& path) { Queue::Get().Finish(path); }
