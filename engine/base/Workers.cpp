/*
 * Runs queued work on a small set of threads that all jobs share. Work passes from the waiting
 * queue to a thread, and its state then goes to the finished list, until Deliver marks it as
 * visible on the main thread. One lock protects both lists, the count of unfinished work and
 * hasEnded. The threads start with the first call that needs the pool.
 */
#include "engine/base/Workers.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

namespace {

class Pool {
public:
    Pool()
    {
        // Gives 2 to 4 threads. The lower bound also covers a result of 0, which means that the
        // number of cores is unknown.
        unsigned count = std::clamp(std::thread::hardware_concurrency(), 3u, 5u) - 1;
        for (unsigned i = 0; i < count; i++)
            threads.emplace_back([this] { Work(); });
    }

    /// Waits for all work that was started, because it may be writing the player's files.
    ~Pool()
    {
        {
            std::lock_guard guard(lock);
            closing = true;
        }
        added.notify_all();
        for (std::thread& thread : threads)
            thread.join();
    }

    void Add(std::shared_ptr<JobState> state, std::function<void()> work)
    {
        {
            std::lock_guard guard(lock);
            waiting.push_back({std::move(state), std::move(work)});
            unfinished++;
        }
        added.notify_one();
    }

    // The state must have been passed to Add, otherwise the wait never ends. Work that is taken
    // back doesn't reach the finished list, so its job never becomes Done.
    void End(const std::shared_ptr<JobState>& state)
    {
        Task takenBack; // destroyed after the lock is released
        std::unique_lock guard(lock);
        auto found = std::ranges::find(waiting, state, &Task::state);
        if (found == waiting.end()) {
            ended.wait(guard, [&] { return state->hasEnded; });
            return;
        }
        takenBack = std::move(*found);
        waiting.erase(found);
        state->hasEnded = true;
        --unfinished;
        guard.unlock();
        ended.notify_all();
    }

    void Deliver()
    {
        std::vector<std::shared_ptr<JobState>> ready;
        {
            std::lock_guard guard(lock);
            ready.swap(finished);
        }
        // No lock is needed here, because only the main thread uses this flag.
        for (auto& state : ready)
            state->visible = true;
    }

    void WaitForAll()
    {
        std::unique_lock guard(lock);
        ended.wait(guard, [this] { return unfinished == 0; });
    }

private:
    // Holds the state while the work waits and runs. The work itself has only a plain pointer to
    // it, and all handles may be gone by then.
    struct Task {
        std::shared_ptr<JobState> state;
        std::function<void()> work;
    };

    void Work()
    {
        std::unique_lock guard(lock);
        while (true) {
            added.wait(guard, [this] { return closing || !waiting.empty(); });
            // Closing alone doesn't stop a thread. It leaves only when the queue is empty, so work
            // that is still waiting gets done.
            if (waiting.empty())
                return;
            Task task = std::move(waiting.front());
            waiting.pop_front();
            guard.unlock();
            task.work();
            // Destroys what the work has captured before hasEnded is set, because the caller of
            // End may then destroy things that the captures refer to.
            task.work = nullptr;
            guard.lock();
            task.state->hasEnded = true;
            finished.push_back(std::move(task.state));
            --unfinished;
            ended.notify_all();
        }
    }

    std::mutex lock;
    std::condition_variable added, ended;
    std::deque<Task> waiting;
    std::vector<std::shared_ptr<JobState>> finished;
    // Counts waiting and running work. An empty queue alone wouldn't show that all work has ended.
    size_t unfinished = 0;
    bool closing = false;
    std::vector<std::thread> threads;
};

Pool& SharedPool()
{
    static Pool pool;
    return pool;
}

} // namespace

void StartWork(std::shared_ptr<JobState> state, std::function<void()> work)
{
    SharedPool().Add(std::move(state), std::move(work));
}

void EndWork(const std::shared_ptr<JobState>& state) { SharedPool().End(state); }

void DeliverFinishedWork() { SharedPool().Deliver(); }

void FinishAllWork()
{
    SharedPool().WaitForAll();
    SharedPool().Deliver();
}

} // namespace engine
