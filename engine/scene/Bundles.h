/// Content that arrives while the program runs: archives (Archive.h), each opened as a foreign package of its own.
///
///     auto opening = Bundles::OpenAsync(file);
///     co_await opening;
///     if (auto bundle = opening->Get().lock())
///         Instantiate(bundle->Template("my-song"));
#pragma once

#include "engine/base/Workers.h"
#include "engine/object/Routine.h"
#include "engine/scene/Archive.h"

#include <atomic>

namespace engine {

/// Expired once the bundle is closed, whoever closed it. Lock it for a statement, never for longer.
using BundleRef = std::weak_ptr<Package>;

class BundleOpening : public Operation {
public:
    explicit BundleOpening(std::string path);

    /// At once for a bundle that was open, even if it has been closed since.
    bool IsDone() const override { return !job || job.Done(); }
    float Progress() const { return IsDone() ? 1 : progress->load(); }
    /// When done; expired when the file is missing or bad.
    BundleRef Get();
    std::string Problem() const;

private:
    std::string path;
    std::shared_ptr<std::atomic<float>> progress = std::make_shared<std::atomic<float>>(0.0f);
    Job<Archive> job;
    BundleRef bundle;
};

struct Bundles {
    /// A file that is open already is shared; that is known at once.
    static std::shared_ptr<BundleOpening> OpenAsync(std::string path);
    static Result<BundleRef> Open(const std::string& path);

    enum class Loaded {
        Dies,  ///< its templates are gone at once, also for who still refers to them
        Lives, ///< they stay, with all they show
    };
    static void Close(const BundleRef& bundle, Loaded loaded);

    /// The bundle's files with their extensions, in the order in which it was made.
    static const std::vector<std::string>& Names(const Package& bundle);
};

} // namespace engine
