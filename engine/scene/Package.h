/// A set of content files: the built-in content, or a bundle (Bundles.h). Content is found by its path without
/// extension, loaded once, and then shared. If it is missing or has another type, the result is null, and nothing is
/// logged, because callers often try several paths.
#pragma once

#include "engine/base/Result.h"
#include "engine/object/Asset.h"
#include "engine/object/Object.h"
#include "engine/scene/Notation.h"

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>

namespace engine {

class PictureMemory;
template<class T> class Request;

/// Reads the files of a package. Called from any thread. Paths that lead out of the package count as missing.
class PackageFiles {
public:
    virtual ~PackageFiles() = default;
    virtual bool Has(const std::string& path) const = 0;
    virtual Result<std::string> Read(const std::string& path) const = 0;
    /// Returns all files with their extensions, sorted.
    virtual std::vector<std::string> List() const = 0;
};
std::unique_ptr<PackageFiles> FilesBelow(std::string folder);

class Package;

/// The second step of loading a resource. Runs on the main thread, because textures can only be created there.
template<class T> using Finish = std::function<std::shared_ptr<T>()>;
/// The first step of loading a resource: finds, reads and decodes the file. Runs on any thread. Returns an empty
/// function if there is no such resource.
template<class T> using ResourceLoader = std::function<Finish<T>(const Package&, const std::string& path)>;

/// A text file with its original line ends. Its path is given without the extension: .txt, .json, .csv, .xml, .html or
/// .lua.
struct TextAsset {
    std::string name, text;
};

class Package {
public:
    enum class Trust : uint8_t {
        Ours,
        Foreign, ///< may only use classes, methods and built-in templates that are open
    };

    Package(std::string name, std::unique_ptr<PackageFiles> files, Trust trust);
    /// Destroys the templates, unless KeepTemplatesAlive was called. Resources and data assets exist as long as
    /// something holds them.
    ~Package();
    /// Keeps the templates when the package is destroyed, because they are still in use. They exist until other code
    /// destroys them.
    void KeepTemplatesAlive() { templates.clear(); }
    Package(const Package&) = delete;

    /// Returns the package for the program's content folder.
    static Package& BuiltIn();

    const std::string& Name() const { return name; }
    bool IsForeign() const { return trust == Trust::Foreign; }
    bool IsBuiltIn() const;
    /// Expires when the package is destroyed. For objects that may exist longer than the package.
    std::weak_ptr<const void> Life() const { return life; }
    const PackageFiles& Files() const { return *files; }

    /// Returns a template: a tree of objects outside the scene, created once for each path. Changes to it remain until
    /// it is destroyed. The path may begin with "Prefabs/" or omit it.
    Ref<Object> Template(std::string_view path);
    /// Returns the path with and without "Prefabs/", the given one first.
    static std::array<std::string, 2> TemplateNames(std::string_view path);
    /// Returns true while the template is being built from its file. It can then be referred to, but not copied.
    bool IsBuilding(std::string_view path) const;
    /// Loads a sprite, a clip, a text or another resource, or a data asset. Each path is loaded once and shared.
    template<class T> std::shared_ptr<T> Load(std::string_view path);

    std::shared_ptr<void> LoadResource(const std::type_info& type, std::string_view path);
    std::shared_ptr<Asset> LoadAsset(std::string_view path);

    /// Sets the built-in templates that foreign packages may use: whole folders, or single templates. Returns true, so
    /// that it can initialise a static variable.
    static bool SetOpenTemplates(std::vector<std::string_view> paths);
    static bool IsOpenTemplate(std::string_view path);
    /// Returns the reason why this package's files can't use the template, or "" if they can.
    std::string WhyClosed(std::string_view path) const;
    /// Returns the template that a path in this package's files refers to. Foreign packages get a copy of a built-in
    /// template, because a change to the template itself would remain until the program ends.
    Ref<Object> ReferredTemplate(std::string_view path);

    /// Loads a resource with everything that it needs into the caches, while frames continue. T may be Object for
    /// templates.
    template<class T> std::shared_ptr<Request<T>> LoadAsync(std::string_view path);

    /// Returns the package that a path in this package's files refers to: with a leading "/" the built-in content, else
    /// this package.
    Package& SourceOf(std::string_view path) { return path.starts_with('/') ? BuiltIn() : *this; }

    struct File {
        std::string path, bytes;
    };
    /// Reads the first existing file of this name with one of the extensions. Returns nothing if there is none, or if
    /// it can't be read, which is logged.
    std::optional<File> ReadAny(const std::string& path, std::initializer_list<const char*> extensions) const;

    /// Forgets resources that nothing else holds, and templates that were destroyed. They are loaded again when needed.
    void ReleaseUnused();

    NotationLimits Limits(std::string_view file) const;
    /// Limits the memory for the package's pictures. Null for our own packages, which have no limit. To replace it, set
    /// it before anything is loaded.
    std::shared_ptr<PictureMemory> pictureRoom;
    bool hasStarted = false; ///< the creation of the first scene has begun
    /// Returns the end of a message, `, did you mean "x"?`, with the most similar file name. Searches the files with
    /// this extension, or all files if it is "".
    std::string SuggestFile(std::string_view path, std::string_view extension) const;

    /// The content of a file, with the problems found in it.
    struct Parsed {
        Node node;
        Problems problems;
    };
    /// Reads and parses a file. May be called from any thread.
    Parsed ParseFile(const std::string& file) const;
    /// Returns the file as a Preload has parsed it, or parses it now.
    Parsed TakeFile(const std::string& file);

private:
    friend class Preload;
    struct Tree {
        Ref<Object> root;
        bool isBuilding = false;
    };
    template<class T> using ByPath = std::map<std::string, T, std::less<>>;

    Ref<Object> FindTemplate(const std::string& path);
    Ref<Object> BuildTemplate(const std::string& path, Tree& tree);

    std::shared_ptr<const void> life = std::make_shared<char>();
    std::string name;
    std::unique_ptr<PackageFiles> files;
    Trust trust;
    ByPath<Parsed> parsed; ///< parsed by a Preload, not yet used
    ByPath<Tree> templates;
    ByPath<std::shared_ptr<Asset>> assets;
    std::map<std::type_index, ByPath<std::shared_ptr<void>>> resources;
};

/// Tells how to load a kind of resource. The name is for messages.
struct ResourceKind {
    std::string_view name;
    ResourceLoader<void> load;
};
const ResourceKind* FindResourceKind(const std::type_info& type);
void RegisterResourceKind(const std::type_info& type, ResourceKind kind);

template<class T> std::shared_ptr<T> Package::Load(std::string_view path)
{
    if constexpr (std::is_base_of_v<Asset, T>)
        return std::dynamic_pointer_cast<T>(LoadAsset(path));
    else
        return std::static_pointer_cast<T>(LoadResource(typeid(T), path));
}

} // namespace engine
