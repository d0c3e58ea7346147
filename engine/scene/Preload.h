/// Loads content, with everything that it needs, into the caches of its package, while frames continue. Other threads
/// read the files and decode the pictures. When the Preload is done, the content can be used without waiting.
#pragma once

#include "engine/base/Workers.h"
#include "engine/object/Routine.h"
#include "engine/scene/Package.h"

#include <functional>
#include <set>

namespace engine {

/// Limits the time that loading takes in one frame. There is no limit on the stepped clock.
class FrameShare {
public:
    FrameShare();
    bool IsUsedUp() const;

private:
    double until;
};

class Preload : public Operation {
public:
    bool IsDone() const override { return done; }
    float Progress() const { return progress; } ///< 0 to 1

    /// Loads a scene, template or data asset file, with everything that its lines refer to.
    static std::shared_ptr<Preload> File(Package& package, const std::string& file);

    /// Cancels the loading of the package's content. Called before the package is destroyed, because other threads must
    /// not read from it any more. If it was still waiting for content of other packages, they load that when it is
    /// needed.
    static void Leave(const Package& package);

protected:
    explicit Preload(Package& package) : package(package), life(package.Life()) {}
    void Want(const std::type_info& type, std::string_view path);
    static void Begin(std::shared_ptr<Preload> preload);

    Package& package; ///< don't use after `life` has expired
    const std::weak_ptr<const void> life;

private:
    /// Takes the parts that have arrived, until the time for this frame is used up.
    void Advance(const FrameShare& share);
    static void AdvanceAll();

    void WantTemplate(Package& source, std::string_view path);
    void WantFile(Package& source, const std::string& file);
    void WantResource(Package& source, const std::type_info& type, std::string_view path);
    void WantLines(Package& source, const Node& line);
    void WantFields(Package& source, const Node& record, const ClassInfo& type);
    void WantValue(Package& source, const Node& value, const ValueType& type);

    /// A file or resource that another thread reads.
    struct Part {
        const Package* source;
        std::shared_ptr<JobState> job;
        std::function<void()> take; ///< called when the job is done
    };
    std::vector<Part> parts;
    std::set<std::string> seen;
    std::vector<std::shared_ptr<void>> held; ///< so that ReleaseUnused doesn't remove them
    size_t arrived = 0;
    float progress = 0;
    bool done = false;
};

template<class T> class Request : public Preload {
public:
    Request(Package& package, std::string_view path) : Preload(package), path(path) { Want(typeid(T), path); }
    static std::shared_ptr<Request> Start(Package& package, std::string_view path)
    {
        auto request = std::make_shared<Request>(package, path);
        Begin(request);
        return request;
    }

    /// Returns the template, resource or data asset. Returns null if there is none, or if the package was destroyed.
    auto Get() const
    {
        if constexpr (std::is_same_v<T, Object>)
            return life.expired() ? Ref<Object>() : package.Template(path);
        else
            return life.expired() ? std::shared_ptr<T>() : package.Load<T>(path);
    }

private:
    std::string path;
};

template<class T> std::shared_ptr<Request<T>> Package::LoadAsync(std::string_view path)
{
    return Request<T>::Start(*this, path);
}

} // namespace engine
