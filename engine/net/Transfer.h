/// A request in progress, shared by the caller and the threads that work on it. Only for use in this folder.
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

    // Used by one thread after the other. The main thread may read them once the transfer is visible.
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

/// Called when an answer is complete or has failed. On a worker thread, moves a successful answer to its file or
/// decodes it. Then the transfer becomes visible.
void FinishTransfer(std::shared_ptr<HttpTransfer> transfer, std::shared_ptr<FileReplacement> file);

} // namespace engine
