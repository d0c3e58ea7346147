/// Opens bundles: content that is added while the program runs. Each bundle is an archive (Archive.h) and becomes a
/// foreign package of its own.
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

/// Expires when the bundle is closed. Lock it only within one statement, because a lock keeps the package alive after
/// it was closed.
using BundleRef = std::weak_ptr<Package>;

class BundleOpening : public Operation {
public:
    explicit BundleOpening(std::string path);

    /// Returns true at once if the bundle was already open, even if it has been closed since.
    bool IsDone() const override { return !job || job.Done(); }
    float Progress() const { return IsDone() ? 1 : progress->load(); }
    /// Returns the bundle when done. The reference is expired if the file is missing or damaged, or if the bundle was
    /// closed.
    BundleRef Get();
    std::string Problem() const;

private:
    std::string path;
    std::shared_ptr<std::atomic<float>> progress = std::make_shared<std::atomic<float>>(0.0f);
    Job<Archive> job;
    BundleRef bundle;
};

struct Bundles {
    /// Opens a bundle. If the file is already open, its package is shared, and the operation is done at once.
    static std::shared_ptr<BundleOpening> OpenAsync(std::string path);
    static Result<BundleRef> Open(const std::string& path);

    enum class Loaded {
        Dies,  ///< its templates are destroyed at once, even if something still refers to them
        Lives, ///< its templates remain, with the resources that they use
    };
    static void Close(const BundleRef& bundle, Loaded loaded);

    /// Returns the bundle's files with their extensions, in the order of its manifest.
    static const std::vector<std::string>& Names(const Package& bundle);
};

} // namespace engine
