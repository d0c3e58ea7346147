/*
 * Keeps a table of the open bundles that owns their packages, while callers get only weak
 * references. Opening looks up the path in the table first. If it isn't there, the archive is
 * read, on a worker for OpenAsync and on the calling thread for Open, and Keep makes a package of
 * it. A bundle opened by OpenAsync enters the table only when Get is called after the job is done.
 * The table has no lock, so these functions belong on one thread.
 */
#include "engine/scene/Bundles.h"

#include <algorithm>

namespace engine {

namespace {

struct OpenBundle {
    std::string path;
    std::shared_ptr<Package> package;
    std::vector<std::string> names;
};

std::vector<OpenBundle>& AllOpen()
{
    // Never destroyed, because the templates belong to the world, which is destroyed first when the program ends.
    static auto& open = *new std::vector<OpenBundle>;
    return open;
}

BundleRef FindOpen(const std::string& path)
{
    auto found = std::ranges::find(AllOpen(), path, &OpenBundle::path);
    return found == AllOpen().end() ? BundleRef() : found->package;
}

/// Adds the bundle to the open ones. If the same file was opened by another call meanwhile, returns that bundle
/// instead.
BundleRef Keep(const std::string& path, Archive& archive)
{
    BundleRef known = FindOpen(path);
    if (!known.expired())
        return known;
    auto package = std::make_shared<Package>(archive.name, std::move(archive.files), Package::Trust::Foreign);
    AllOpen().push_back({path, package, std::move(archive.names)});
    return package;
}

} // namespace

// The member path is declared before bundle and so already has its value when FindOpen reads it.
BundleOpening::BundleOpening(std::string where) : path(std::move(where)), bundle(FindOpen(path))
{
    if (bundle.expired())
        job = RunInBackground(
            [path = path, progress = progress] { return OpenArchive(path, [&](float share) { *progress = share; }); });
}

BundleRef BundleOpening::Get()
{
    // Once Keep has moved files into a package, the pointer is null, and later calls return the
    // stored reference.
    if (job.Done() && job.Get() && job.Get()->files)
        bundle = Keep(path, *job.Get());
    return bundle;
}

std::string BundleOpening::Problem() const { return job.Done() && !job.Get() ? job.Get().Message() : ""; }

std::shared_ptr<BundleOpening> Bundles::OpenAsync(std::string path)
{
    return std::make_shared<BundleOpening>(std::move(path));
}

Result<BundleRef> Bundles::Open(const std::string& path)
{
    BundleRef known = FindOpen(path);
    if (!known.expired())
        return known;
    Result<Archive> archive = OpenArchive(path);
    if (!archive)
        return Error{archive.Message()};
    return Keep(path, *archive);
}

void Bundles::Close(const BundleRef& bundle, Loaded loaded)
{
    std::shared_ptr<Package> package = bundle.lock();
    if (!package)
        return;
    if (loaded == Loaded::Lives)
        package->KeepTemplatesAlive();
    // The table holds the owning pointer. Without it, the package dies with the local pointer at
    // the end of this function, unless someone else holds a lock. KeepTemplatesAlive therefore has
    // to come first.
    std::erase_if(AllOpen(), [&](const OpenBundle& open) { return open.package == package; });
}

const std::vector<std::string>& Bundles::Names(const Package& bundle)
{
    static const std::vector<std::string> none;
    auto found = std::ranges::find(AllOpen(), &bundle, [](const OpenBundle& open) { return open.package.get(); });
    return found == AllOpen().end() ? none : found->names;
}

} // namespace engine
