/*
 * Reads files and resources in background jobs and stores the results in the caches of their
 * packages, spread over frames. The Want methods skip what is cached or already requested, start a
 * job for the rest and queue a part for it. In the Arrivals phase, AdvanceAll hands one FrameShare
 * to the active preloads in turn, and Advance takes the parts whose jobs have finished. Taking a
 * file walks its lines and queues what they refer to, so the work grows while it runs, and a
 * preload is done once no parts are left.
 */
#include "engine/scene/Preload.h"

#include "engine/base/SteadyClock.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <limits>

namespace engine {

namespace {

std::vector<std::shared_ptr<Preload>>& Active()
{
    static std::vector<std::shared_ptr<Preload>> active;
    return active;
}

} // namespace

FrameShare::FrameShare()
{
    constexpr double Seconds = 0.004;
    // An infinite end makes IsUsedUp return false whatever the clock says, so on the stepped clock
    // the amount loaded in a frame doesn't depend on the speed of the machine.
    until = World::Get().IsStepped() ? std::numeric_limits<double>::infinity() : SteadyNow() + Seconds;
}

bool FrameShare::IsUsedUp() const { return std::isfinite(until) && SteadyNow() > until; }

std::shared_ptr<Preload> Preload::File(Package& package, const std::string& file)
{
    std::shared_ptr<Preload> preload(new Preload(package));
    preload->WantFile(package, file);
    Begin(preload);
    return preload;
}

void Preload::Begin(std::shared_ptr<Preload> preload)
{
    static const InFrame inFrame(Phase::Arrivals, AdvanceAll);
    Active().push_back(std::move(preload));
}

void Preload::AdvanceAll()
{
    FrameShare share;
    // Uses an index and asks for the size again, because a preload that begins during Advance is
    // appended to this vector, which can invalidate iterators.
    for (size_t i = 0; i < Active().size(); ++i)
        Active()[i]->Advance(share);
    std::erase_if(Active(), [](const auto& preload) { return preload->done; });
}

void Preload::Advance(const FrameShare& share)
{
    // On the stepped clock, this repeats until nothing is left: taking a file can queue further
    // parts, whose jobs the next round finishes.
    do {
        if (World::Get().IsStepped())
            FinishAllWork();
        // The index stays where it is after a part was taken, because erasing moves the next part
        // into its place.
        for (size_t i = 0; i < parts.size() && !share.IsUsedUp();) {
            if (!parts[i].job->visible) {
                ++i;
                continue;
            }
            // Moved out first: it may add parts, which moves the list.
            std::function<void()> take = std::move(parts[i].take);
            parts.erase(parts.begin() + i);
            take();
            ++arrived;
        }
    } while (World::Get().IsStepped() && !parts.empty());
    // The 1 keeps the value below 1 until the end, and max keeps it from falling when a file adds
    // parts. With 3 arrived and 1 waiting it is 3/5 = 0.6; if that one adds 4 parts, 4/9 would be
    // less, so 0.6 stays.
    progress = std::max(progress, float(arrived) / float(arrived + parts.size() + 1));
    if (parts.empty()) {
        done = true;
        progress = 1;
    }
}

void Preload::Leave(const Package& package)
{
    for (const auto& preload : Active()) {
        // A preload of this package loses all its parts, so its next Advance doesn't use the
        // package, and AdvanceAll then drops it. Other preloads lose just the parts read from this
        // package and continue.
        const bool isItsOwn = &preload->package == &package;
        std::erase_if(preload->parts, [&](const Part& part) {
            const bool ends = isItsOwn || part.source == &package;
            if (ends)
                EndWork(part.job);
            return ends;
        });
        preload->done |= isItsOwn;
    }
}

void Preload::Want(const std::type_info& type, std::string_view path)
{
    const ClassInfo* info = FindClass(type);
    Package& source = package.SourceOf(path);
    if (type == typeid(Object))
        WantTemplate(source, path);
    else if (info && info->IsA(ClassOf<Asset>()))
        WantFile(source, std::string(path) + ".asset");
    else
        WantResource(source, type, path);
}

void Preload::WantTemplate(Package& source, std::string_view path)
{
    for (const std::string& name : Package::TemplateNames(path))
        WantFile(source, name + ".template");
}

void Preload::WantFile(Package& source, const std::string& file)
{
    // Removes a leading slash: starts_with gives 0 or 1 as the start position. "/ui/Row.template"
    // becomes "ui/Row.template", and `known` becomes "ui/Row", because templates and assets are
    // stored without extension but parsed files with it.
    std::string path = file.substr(file.starts_with('/'));
    std::string known = path.substr(0, path.rfind('.'));
    bool isLoaded = source.templates.contains(known) || source.assets.contains(known) || source.parsed.contains(path);
    // The key contains the address of the package, because two packages can have the same path.
    // Remembering it also ends the search when templates refer to each other in a circle. A
    // missing file is skipped without a message.
    if (isLoaded || !seen.insert(fmt::format("{} {}", fmt::ptr(&source), path)).second || !source.Files().Has(path))
        return;
    Job<Package::Parsed> job =
        RunInBackground([&source, path]() -> Result<Package::Parsed> { return source.ParseFile(path); });
    auto take = [this, job, path, &source] {
        if (!job.Get())
            return;
        // Look for what the file needs before storing it, because afterwards any caller may take the file.
        WantLines(source, job.Get()->node);
        source.parsed.try_emplace(path, std::move(*job.Get()));
    };
    parts.push_back({&source, job.GetState(), take});
}

void Preload::WantResource(Package& source, const std::type_info& type, std::string_view path)
{
    path.remove_prefix(path.starts_with('/'));
    const ResourceKind* kind = FindResourceKind(type);
    std::string key(path);
    if (!kind || source.resources[type].contains(key) ||
        !seen.insert(fmt::format("{} {} {}", fmt::ptr(&source), kind->name, key)).second)
        return;
    Job<Finish<void>> job =
        RunInBackground([&source, key, load = kind->load]() -> Result<Finish<void>> { return load(source, key); });
    // The job returns a second function, which is called here and not in the background. Capturing
    // `type` by reference is fine, because type_info objects live until the program ends.
    auto take = [this, job, key, &source, &type] {
        std::shared_ptr<void> resource = job.Get() && *job.Get() ? (*job.Get())() : nullptr;
        // If the resource was loaded by other means meanwhile, try_emplace keeps that one, and
        // `held` gets the cached object instead of the new one.
        held.push_back(source.resources[type].try_emplace(key, resource).first->second);
    };
    parts.push_back({&source, job.GetState(), take});
}

void Preload::WantLines(Package& source, const Node& line)
{
    if (const Node* from = line.Field("from"))
        WantTemplate(source.SourceOf(from->text), from->text);
    const Node* as = line.text.starts_with('+') ? line.Field("as") : nullptr;
    std::string_view name = as ? as->text : line.text;
    // Takes the text after the last "+" or "/": "+body/Lamp" gives "Lamp", and a text without
    // either is used whole. With `as`, the derived class counts, because it may have more fields.
    if (const ClassInfo* type = FindClass(name.substr(name.find_last_of("+/") + 1)))
        WantFields(source, line, *type);
    for (const Node& child : line.children)
        WantLines(source, child);
}

void Preload::WantFields(Package& source, const Node& record, const ClassInfo& type)
{
    for (const Node& node : record.fields)
        if (const Field* field = type.FindField(node.key))
            WantValue(source, node, *field->type);
}

void Preload::WantValue(Package& source, const Node& value, const ValueType& type)
{
    bool isPath = !value.text.empty() && value.text != "none";
    switch (type.kind) {
    case Kind::Resource:
        if (isPath)
            WantResource(source.SourceOf(value.text), *type.resource, value.text);
        return;
    case Kind::Reference:
        if (isPath)
            WantTemplate(source.SourceOf(value.text), value.text);
        return;
    case Kind::List:
        for (const Node& element : value.fields)
            WantValue(source, element, type.element());
        return;
    case Kind::Asset:
        if (value.kind != Node::Kind::Record) {
            if (isPath)
                WantFile(source.SourceOf(value.text), value.text + ".asset");
            return;
        }
        // An asset written in place as a record has fields of its own, so it is searched like an
        // owned object.
        [[fallthrough]];
    case Kind::Record:
    case Kind::Owned:
        if (const ClassInfo* info = value.text.empty() ? &type.classInfo() : FindClass(value.text))
            WantFields(source, value, *info);
        return;
    default:
        return;
    }
}

} // namespace engine
