/*
 * Passes work between threads. Workers::Run queues a job for the pool, and the thread that has run
 * it hands `then` to MainThread::Post, whose calls the engine runs at the start of a frame. In
 * synchronous mode the job runs inside Workers::Run, but `then` still goes through Post.
 */
#include "engine/scene/MainThread.h"

#include <unistd.h>

#include <condition_variable>
#include <cstdio>
#include <cstdlib>
#include <deque>

#include "engine/scene/Engine.h"

namespace {

// Relies on static initialization taking place on the main thread.
const std::thread::id mainThread = std::this_thread::get_id();
std::mutex postMutex;
std::vector<std::function<void()>> posted;
std::atomic<bool> synchronous = false;

// A few threads that live as long as the program. The pool itself is never freed.
class Pool {
public:
    static Pool& Get() {
        static Pool* pool = [] {
            // Unlike atexit, on_exit passes the exit status, which End needs for _exit.
            on_exit([](int status, void*) { Get().End(status); }, nullptr);
            return new Pool;
        }();
        return *pool;
    }
    void Add(std::function<void()> job) {
        {
            std::lock_guard lock(mutex);
            jobs.push_back(std::move(job));
        }
        wake.notify_one();
    }

private:
    Pool() {
        unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 4u);
        for (unsigned i = 0; i < count; ++i) threads.emplace_back([this] { Work(); });
    }

    void Work() {
        std::unique_lock lock(mutex);
        while (true) {
            wake.wait(lock, [this] { return ending || !jobs.empty(); });
            // Jobs that haven't started by now are dropped.
            if (ending) return;
            std::function<void()> job = std::move(jobs.front());
            jobs.pop_front();
            ++busyCount;
            lock.unlock();
            Engine::Guard("work on another thread", job);
            // Frees the job's captures while the mutex is unlocked, because their destructors may
            // run any code, even Add.
            job = nullptr;
            lock.lock();
            --busyCount;
            rest.notify_all();
        }
    }

    // Lets running jobs finish unless they take long: decoding a huge picture must not keep the program from ending.
    void End(int status) {
        constexpr std::chrono::seconds longest(2);
        std::unique_lock lock(mutex);
        ending = true;
        wake.notify_all();
        if (!rest.wait_for(lock, longest, [this] { return busyCount == 0; })) {
            std::fflush(nullptr);
            _exit(status);
        }
        // The threads need the mutex to see `ending`, so joining them with the lock held would
        // never end.
        lock.unlock();
        for (std::thread& thread : threads) thread.join();
    }

    std::mutex mutex;
    std::condition_variable wake, rest;
    std::deque<std::function<void()>> jobs;
    std::vector<std::thread> threads;
    int busyCount = 0;
    bool ending = false;
};

}  // namespace

void MainThread::Post(std::function<void()> call) {
    std::lock_guard lock(postMutex);
    posted.push_back(std::move(call));
}

bool MainThread::IsHere() { return std::this_thread::get_id() == mainThread; }

void MainThread::Run() {
    std::vector<std::function<void()>> calls;
    {
        std::lock_guard lock(postMutex);
        // Takes the calls out first, so that a call can use Post without a deadlock.
        calls.swap(posted);
    }
    for (auto& call : calls) Engine::Guard("a call from another thread", call);
}

void MainThread::Clear() {
    std::lock_guard lock(postMutex);
    posted.clear();
}

void Workers::Run(std::function<void()> work, std::function<void()> then) {
    auto job = [work = std::move(work), then = std::move(then)]() mutable {
        Engine::Guard("work on another thread", work);
        // Frees the captures of `work` before `then` can run.
        work = nullptr;
        if (then) MainThread::Post(std::move(then));
    };
    if (synchronous) return job();
    Pool::Get().Add(std::move(job));
}

void Workers::SetSynchronous(bool isSynchronous) { synchronous = isSynchronous; }
bool Workers::IsSynchronous() { return synchronous; }
