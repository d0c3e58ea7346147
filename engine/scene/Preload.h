/// Content on its way into the caches of its package, with everything it needs, while the picture moves. Files are read
/// and pictures decoded on other threads; when it is done, all is at hand at once.
#pragma once

#include "engine/base/Workers.h"
#include "engine/object/Routine.h"
#include "engine/scene/Package.h"

#include <functional>
#include <set>

namespace engine {

/// What a frame may spend on it; without end on the stepped clock.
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

    /// One file of the notation, with what its lines name.
    static std::shared_ptr<Preload> File(Package& package, const std::string& file);

    /// Before a package goes: nothing may read from it any more. What ends early is loaded when it is asked for.
    static void Leave(const Package& package);

protected:
    explicit Preload(Package& package) : package(package), life(package.Life()) {}
    void Want(const std::type_info& type, std::string_view path);
    static void Begin(std::shared_ptr<Preload> preload);

    Package& package; ///< not after the end of its life
    const std::weak_ptr<const void> life;

private:
    /// Takes what has arrived, for as long as it may.
    void Advance(const FrameShare& share);
    static void AdvanceAll();

    void WantTemplate(Package& source, std::string_view path);
    void WantFile(Package& source, const std::string& file);
    void WantResource(Package& source, const std::type_info& type, std::string_view path);
    void WantLines(Package& source, const Node& line);
    void WantFields(Package& source, const Node& record, const ClassInfo& type);
    void WantValue(Package& source, const Node& value, const ValueType& type);

    /// Something that another thread reads.
    struct Part {
        const Package* source;
        std::shared_ptr<JobState> job;
        std::function<void()> take; ///< once the job is done
    };
    std::vector<Part> parts;
    std::set<std::string> seen;
    std::vector<std::shared_ptr<void>> held; ///< so that nobody throws it away meanwhile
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

    /// A template, or a shared resource or data asset; none when there is none, or when the package has gone.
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
