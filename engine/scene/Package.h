/// A set of content files: what is built in, or a bundle (Bundles.h). Everything is found by its path without
/// extension, is made once and shared. What is missing, or of another kind, is none: chains of attempts are normal.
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

class PictureRoom;
template<class T> class Request;

/// Where a package's files lie. Called from any thread; paths that lead out of the package hold nothing.
class PackageFiles {
public:
    virtual ~PackageFiles() = default;
    virtual bool Has(const std::string& path) const = 0;
    virtual Result<std::string> Read(const std::string& path) const = 0;
    /// All files with their extensions, sorted.
    virtual std::vector<std::string> List() const = 0;
};
std::unique_ptr<PackageFiles> FilesBelow(std::string folder);

class Package;

/// The second half of loading a resource: runs on the main thread, where textures may be made.
template<class T> using Finish = std::function<std::shared_ptr<T>()>;
/// The first half, on any thread: finds, reads and decodes. Returns nothing when there is no such resource.
template<class T> using ResourceLoader = std::function<Finish<T>(const Package&, const std::string& path)>;

/// A file of text, with its line ends as they are. Found by its name before .txt, .json, .csv, .xml, .html or .lua.
struct TextAsset {
    std::string name, text;
};

class Package {
public:
    enum class Trust : uint8_t {
        Ours,
        Foreign, ///< may name only classes and methods that are marked open
    };

    Package(std::string name, std::unique_ptr<PackageFiles> files, Trust trust);
    /// Takes its templates along, unless they were left; what is shared lives on where it is held.
    ~Package();
    /// They live until somebody destroys them. For a package that goes while its templates are still wanted.
    void LeaveTemplates() { templates.clear(); }
    Package(const Package&) = delete;

    /// The content folder of the program.
    static Package& BuiltIn();

    const std::string& Name() const { return name; }
    bool IsForeign() const { return trust == Trust::Foreign; }
    bool IsBuiltIn() const;
    /// Expires with it: for who may be left behind.
    std::weak_ptr<const void> Life() const { return life; }
    const PackageFiles& Files() const { return *files; }

    /// A living tree outside the scene, one for each path. A change lasts as long as it.
    /// Names are found with and without "Prefabs/" before them.
    Ref<Object> Template(std::string_view path);
    /// Both names of a template, that of the path first.
    static std::array<std::string, 2> TemplateNames(std::string_view path);
    /// Its file is being read right now: it can be referred to, but not copied.
    bool IsBuilding(std::string_view path) const;
    /// Sprites, clips and so on, text assets and data assets (one shared object for each path).
    template<class T> std::shared_ptr<T> Load(std::string_view path);

    std::shared_ptr<void> LoadResource(const std::type_info& type, std::string_view path);
    std::shared_ptr<Asset> LoadAsset(std::string_view path);

    /// Brings it and all that it needs into the caches while the picture moves. T may be Object for templates.
    template<class T> std::shared_ptr<Request<T>> LoadAsync(std::string_view path);

    /// Paths in files with a leading "/" mean the built-in content.
    Package& SourceOf(std::string_view path) { return path.starts_with('/') ? BuiltIn() : *this; }

    struct File {
        std::string path, bytes;
    };
    /// The first file of this name with one of the extensions. None when there is none, or when it can't be read, which
    /// is logged.
    std::optional<File> ReadAny(const std::string& path, std::initializer_list<const char*> extensions) const;

    /// Forgets the resources that nobody holds, and templates that were destroyed: whoever asks gets them anew.
    void ReleaseUnused();

    NotationLimits Limits(std::string_view file) const;
    /// For its pictures. Ours need none; who wants another one puts it here before anything is loaded.
    std::shared_ptr<PictureRoom> pictureRoom;
    bool hasStarted = false; ///< its first scene has been made
    /// For messages: the file of this kind (".template", "" for any) that is named most like it.
    std::string SuggestFile(std::string_view path, std::string_view extension) const;

    /// A file that was read, with what was wrong with it.
    struct Parsed {
        Node node;
        Problems problems;
    };
    /// On any thread.
    Parsed ParseFile(const std::string& file) const;
    /// The same, or what was read ahead.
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
    ByPath<Parsed> parsed; ///< read ahead, not yet built
    ByPath<Tree> templates;
    ByPath<std::shared_ptr<Asset>> assets;
    std::map<std::type_index, ByPath<std::shared_ptr<void>>> resources;
};

/// How a kind of resource is loaded; the name is for messages.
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
