/*
 * Finds content by path, builds it once and keeps it in caches of its package. Templates and data
 * assets are parsed through TakeFile, which prefers what a Preload has left in `parsed`, while
 * resources go through the loader registered for their type. A path that yields nothing is cached
 * as null too, so the files aren't searched again at each request. Templates and assets enter
 * their cache before they are built, because content may refer back to itself, and `nestedFiles`
 * limits how deep such loading can go. The caches have no locks; only ParseFile and the const
 * readers are meant for other threads.
 */
#include "engine/scene/Package.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/graphics/PictureMemory.h"
#include "engine/object/World.h"
#include "engine/scene/DataAsset.h"
#include "engine/scene/Preload.h"
#include "engine/scene/Resources.h"
#include "engine/scene/TreeBuilder.h"

#include <algorithm>
#include <filesystem>
#include <fmt/format.h>
#include <fmt/ranges.h>

namespace engine {

namespace {

// Serves a package from a folder on disk. Has and Read both pass through Locate, so they accept
// the same paths.
class FolderFiles : public PackageFiles {
public:
    explicit FolderFiles(std::string folder) : folder(std::move(folder)) {}

    bool Has(const std::string& path) const override
    {
        Result<std::string> file = Locate(path);
        return file && FileExists(*file);
    }
    Result<std::string> Read(const std::string& path) const override
    {
        Result<std::string> file = Locate(path);
        return file ? ReadFile(*file) : file;
    }
    std::vector<std::string> List() const override
    {
        std::vector<std::string> files;
        Collect("", files);
        std::sort(files.begin(), files.end());
        return files;
    }

private:
    /// Accepts only the path that List returns, so that a path such as "maps/../menu/Home" can't leave its folder.
    Result<std::string> Locate(const std::string& path) const
    {
        // If JoinInside changes the text of the path, for example by resolving "..", the result no
        // longer ends with what was given and is refused.
        Result<std::string> file = JoinInside(folder, path);
        if (file && !file->ends_with("/" + path))
            return Error{fmt::format("\"{}\" isn't a plain path", path)};
        return file;
    }

    /// Doesn't follow links to folders, because they may lead out of the package or back into it.
    void Collect(const std::string& below, std::vector<std::string>& files) const
    {
        // `below` is either empty or ends with "/", so names come out relative to the package:
        // "maps/" and "Home.template" give "maps/Home.template".
        for (const std::string& file : ListFiles(folder + "/" + below))
            files.push_back(below + file);
        for (const std::string& name : ListFolders(folder + "/" + below))
            if (std::error_code error; !std::filesystem::is_symlink(folder + "/" + below + name, error))
                Collect(below + name + "/", files);
    }

    std::string folder;
};

// Holds null until SetFolder runs, which BuiltIn does itself on first use.
std::unique_ptr<Package>& TheBuiltIn()
{
    // Never destroyed, because its templates belong to the world, which is destroyed first when the program ends.
    static auto& package = *new std::unique_ptr<Package>;
    return package;
}

// A static inside a function exists as soon as it is asked for, so initialisers of static
// variables in other files can register kinds in any order.
std::map<std::type_index, ResourceKind>& Kinds()
{
    static std::map<std::type_index, ResourceKind> kinds;
    return kinds;
}

// The views don't own their text, so whoever calls SetOpenTemplates must keep the strings alive,
// as literals are.
std::vector<std::string_view>& OpenPaths()
{
    static std::vector<std::string_view> paths;
    return paths;
}

std::string_view WithoutSlash(std::string_view path) { return path.substr(path.starts_with('/')); }

/// Limits how many files can be loading because one needs the next. A chain of thousands would overflow the stack.
constexpr int MostNestedFiles = 50;
// Shared by all packages, and by templates and assets alike, because a chain may pass through each
// of them on the same stack.
int nestedFiles = 0;
// Lowers the count on every way out of a function, so that it reflects the current chain and not
// the total of loaded files.
struct FileUnderWay {
    FileUnderWay() { ++nestedFiles; }
    ~FileUnderWay() { --nestedFiles; }
};

} // namespace

std::unique_ptr<PackageFiles> FilesBelow(std::string folder)
{
    return std::make_unique<FolderFiles>(std::move(folder));
}

// The `trust` that decides about pictureRoom is the parameter. The member of the same name is
// initialised last and has no value at that point.
Package::Package(std::string name, std::unique_ptr<PackageFiles> files, Trust trust)
    : pictureRoom(trust == Trust::Foreign ? std::make_shared<PictureMemory>() : nullptr), name(std::move(name)),
      files(std::move(files)), trust(trust)
{}

// Leaves the Preload first, while the caches still exist. After KeepTemplatesAlive the map is
// empty, and the loop destroys nothing.
Package::~Package()
{
    Preload::Leave(*this);
    for (auto& [path, tree] : templates)
        DestroyNow(tree.root);
}

Package& Package::BuiltIn()
{
    if (!TheBuiltIn())
        Resources::SetFolder(GetFolders().data);
    return *TheBuiltIn();
}

// Doesn't create the built-in package, so the answer is false as long as there is none.
bool Package::IsBuiltIn() const { return this == TheBuiltIn().get(); }

// Replaces an earlier built-in package and destroys it with its templates, so references that
// BuiltIn returned before must not be used afterwards.
void Resources::SetFolder(std::string folder)
{
    TheBuiltIn() = std::make_unique<Package>("content", FilesBelow(std::move(folder)), Package::Trust::Ours);
}

/// Returns lower limits for foreign packages. Those for data assets are higher than those for templates, because
/// catalogues name thousands of songs, and templates contain calls, which take longer to read.
NotationLimits Package::Limits(std::string_view file) const
{
    if (!IsForeign())
        return {};
    return file.ends_with(".asset") ? NotationLimits{4 << 20, 200'000} : NotationLimits{1 << 20, 50'000};
}

// Logs nothing: a failed read becomes an entry in the problems, and the caller decides when to log
// them. It changes no member, which lets a Preload call it from other threads.
Package::Parsed Package::ParseFile(const std::string& file) const
{
    Problems problems(file);
    Result<std::string> text = files->Read(file);
    if (!text)
        problems.Add(text.Message());
    Node node = ReadNotation(text ? *text : "", problems, Limits(file));
    return {std::move(node), std::move(problems)};
}

// Moves the parsed file out of the cache, so it serves one caller. A later call for the same file
// parses it again.
Package::Parsed Package::TakeFile(const std::string& file)
{
    auto ahead = parsed.extract(file);
    return ahead ? std::move(ahead.mapped()) : ParseFile(file);
}

// "/Prefabs/Door" gives "Prefabs/Door" and "Door"; "Door" gives "Door" and "Prefabs/Door".
std::array<std::string, 2> Package::TemplateNames(std::string_view path)
{
    constexpr std::string_view Folder = "Prefabs/";
    std::string plain(WithoutSlash(path));
    std::string other = plain.starts_with(Folder) ? plain.substr(Folder.size()) : std::string(Folder) + plain;
    return {std::move(plain), std::move(other)};
}

Ref<Object> Package::Template(std::string_view path)
{
    for (const std::string& name : TemplateNames(path))
        if (Ref<Object> tree = FindTemplate(name))
            return tree;
    return {};
}

bool Package::SetOpenTemplates(std::vector<std::string_view> paths)
{
    OpenPaths() = std::move(paths);
    return true;
}

// Matches whole parts of a path: if "ui" is open, so is "ui/Button", but not "uikit/Button". Open
// paths must have no "/" at either end. They may omit "Prefabs/", since both spellings are
// compared.
bool Package::IsOpenTemplate(std::string_view path)
{
    for (const std::string& name : TemplateNames(path))
        for (std::string_view open : OpenPaths())
            if (name.starts_with(open) && (name.size() == open.size() || name[open.size()] == '/'))
                return true;
    return false;
}

std::string Package::WhyClosed(std::string_view path) const
{
    if (!IsForeign() || !path.starts_with('/') || IsOpenTemplate(path))
        return "";
    return fmt::format("the template \"{}\" isn't open to downloaded content, only those in {}", path,
                       fmt::join(OpenPaths(), ", "));
}

// The copy is made at the first reference and then shared within this package, whose destructor
// destroys it.
Ref<Object> Package::ReferredTemplate(std::string_view path)
{
    if (!IsForeign() || !path.starts_with('/'))
        return SourceOf(path).Template(path);
    if (!WhyClosed(path).empty())
        return {};
    auto [found, isNew] = templates.try_emplace(std::string(path)); // the package's own paths have no leading "/"
    if (Ref<Object> original = isNew ? BuiltIn().Template(path) : Ref<Object>())
        found->second.root = World::Get().CopyDetached(original, original->name);
    return found->second.root;
}

// Uses find, because an entry added here would make FindTemplate take the template for one already
// tried.
bool Package::IsBuilding(std::string_view path) const
{
    auto found = templates.find(WithoutSlash(path));
    return found != templates.end() && found->second.isBuilding;
}

// The entry exists before the build starts, so a reference back to this path gets the root built
// so far, or null, instead of starting a second build. Later insertions don't invalidate the
// reference to the entry, because std::map keeps its elements in place.
Ref<Object> Package::FindTemplate(const std::string& path)
{
    auto [found, isNew] = templates.try_emplace(path);
    return isNew ? BuildTemplate(path, found->second) : found->second.root;
}

Ref<Object> Package::BuildTemplate(const std::string& path, Tree& tree)
{
    std::string file = path + ".template";
    // Up to 50 files can be under way; the next one gives null. The entry then keeps its null root
    // until ReleaseUnused removes it.
    if (nestedFiles >= MostNestedFiles || !files->Has(file))
        return {};
    FileUnderWay underWay;
    tree.isBuilding = true;
    auto [node, problems] = TakeFile(file);
    if (node.children.size() != 1)
        problems.Add("a template must have exactly one root element");
    else {
        TreeBuilder builder(*this, node, problems);
        // Set the root after the first step, because references may lead back to it while the rest is built.
        if (builder.Step() && !builder.Roots().empty())
            tree.root = builder.Roots()[0];
        builder.Run();
        (void)builder.TakeRoots();
    }
    tree.isBuilding = false;
    problems.Log();
    return tree.root;
}

std::string Package::SuggestFile(std::string_view path, std::string_view extension) const
{
    // The names are views into these strings, so the list must live until the suggestion is made.
    std::vector<std::string> all = files->List();
    std::vector<std::string_view> names;
    for (const std::string& file : all)
        if (file.ends_with(extension))
            names.push_back(std::string_view(file).substr(0, file.rfind('.')));
    return Suggestion(WithoutSlash(path), names);
}

std::shared_ptr<Asset> Package::LoadAsset(std::string_view path)
{
    path = WithoutSlash(path);
    if (auto found = assets.find(path); found != assets.end())
        return found->second;
    // Added before the file is read, so a request for the same path during BuildAsset finds this
    // entry. The reference stays valid while nested calls add others.
    std::shared_ptr<Asset>& asset = assets[std::string(path)];
    std::string file = std::string(path) + ".asset";
    if (nestedFiles >= MostNestedFiles || !files->Has(file))
        return {};
    FileUnderWay underWay;
    auto [node, problems] = TakeFile(file);
    BuildAsset(*this, node, problems, asset);
    // "songs/Intro" gives "Intro". Without a "/", rfind returns npos, and adding 1 wraps to 0,
    // which keeps the whole path.
    if (asset)
        asset->name = path.substr(path.rfind('/') + 1);
    problems.Log();
    return asset;
}

// Runs both steps of loading at once, so it belongs on the main thread. An unregistered type, a
// missing file and a failed second step all end as a cached null.
std::shared_ptr<void> Package::LoadResource(const std::type_info& type, std::string_view path)
{
    path = WithoutSlash(path);
    auto& known = resources[type];
    if (auto found = known.find(path); found != known.end())
        return found->second;
    std::string key(path);
    const ResourceKind* kind = FindResourceKind(type);
    Finish<void> finish = kind ? kind->load(*this, key) : Finish<void>();
    std::shared_ptr<void> resource = finish ? finish() : nullptr;
    known.emplace(std::move(key), resource);
    return resource;
}

// The order of the extensions decides which file wins. One that exists but can't be read ends the
// search, so that another file doesn't silently take its place.
std::optional<Package::File> Package::ReadAny(const std::string& path,
                                              std::initializer_list<const char*> extensions) const
{
    for (const char* extension : extensions) {
        if (!files->Has(path + extension))
            continue;
        Result<std::string> bytes = files->Read(path + extension);
        if (bytes)
            return File{path + extension, std::move(*bytes)};
        LogError("{}{}: {}", path, extension, bytes.Message());
        return {};
    }
    return {};
}

void Package::ReleaseUnused()
{
    // A template under construction may not have a root yet, but BuildTemplate still holds a
    // reference to its entry, so it must stay.
    std::erase_if(templates, [](const auto& entry) { return !entry.second.root && !entry.second.isBuilding; });
    // A count of 1 is the cache's own reference, and 0 is a cached null. Dropping the nulls lets
    // files that have appeared since be found.
    for (auto& [type, known] : resources)
        std::erase_if(known, [](const auto& entry) { return entry.second.use_count() <= 1; });
}

const ResourceKind* FindResourceKind(const std::type_info& type)
{
    auto found = Kinds().find(type);
    return found == Kinds().end() ? nullptr : &found->second;
}

// A second registration for the same type replaces the first.
void RegisterResourceKind(const std::type_info& type, ResourceKind kind) { Kinds()[type] = std::move(kind); }

static Finish<TextAsset> LoadText(const Package& package, const std::string& path)
{
    std::optional<Package::File> file = package.ReadAny(path, {".txt", ".json", ".csv", ".xml", ".html", ".lua"});
    if (!file)
        return {};
    // Text needs no work on the main thread, so the asset is complete here and the second step
    // only hands it over.
    auto asset = std::make_shared<TextAsset>(TextAsset{path.substr(path.rfind('/') + 1), std::move(file->bytes)});
    return [asset] { return asset; };
}

static const bool textIsRegistered = Resources::Register<TextAsset>("text", LoadText);

} // namespace engine
