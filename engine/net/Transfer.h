/// A request under way, shared by who waits for it and the threads that work on it. For this folder only.
#pragma once

#include "engine/base/Workers.h"
#include "engine/net/Http.h"

#include <atomic>

namespace engine {

class FileReplacement;

struct HttpTransfer : JobState {
    HttpRequest request;
    std::string certificates;
    std::atomic<bool> isCancelled = false;
    std::atomic<float> progress = 0;

    // One thread after the other; the main thread once it is visible.
    HttpResult result = HttpResult::Running;
    int status = 0;
    std::string bytes, problem;
    std::shared_ptr<void> decoded;

    void Fail(HttpResult how, std::string why)
    {
        result = how;
        problem = std::move(why);
    }
};

/// On a worker, with the whole answer: puts the file in its place or decodes the bytes. Then it is visible.
void FinishTransfer(std::shared_ptr<HttpTransfer> transfer, std::shared_ptr<FileReplacement> file);

} // namespace engine
