// Fuzzes templates and assets with every class of the engine. The first byte chooses the kind of file, and whether it
// counts as downloaded.
#include "engine/object/World.h"
#include "engine/scene/Package.h"

#include <map>

using namespace engine;

namespace {

class OneFile : public PackageFiles {
public:
    OneFile(std::string name, std::string text)
        : files{{name, text}, {"known.template", "Known\n    Part\n        +Label\n"}}
    {}
    bool Has(const std::string& path) const override { return files.contains(path); }
    Result<std::string> Read(const std::string& path) const override { return files.at(path); }
    std::vector<std::string> List() const override { return {"known.template"}; }

private:
    std::map<std::string, std::string> files;
};

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    if (!size)
        return 0;
    std::string text(reinterpret_cast<const char*>(data + 1), size - 1);
    bool isAsset = data[0] & 1;
    auto files = std::make_unique<OneFile>(isAsset ? "a.asset" : "a.template", text);
    {
        Package package("fuzz", std::move(files), data[0] & 2 ? Package::Trust::Foreign : Package::Trust::Ours);
        if (isAsset)
            package.Load<Asset>("a");
        else if (Ref<Object> tree = package.Template("a"))
            DestroyNow(World::Get().CopyDetached(tree, "copy"));
    }
    World::Get().RunFrame(11); // frees the memory of destroyed objects
    return 0;
}
