#include "engine/scene/DataAsset.h"

#include "engine/object/Asset.h"
#include "engine/object/Describe.h"
#include "engine/scene/FieldReader.h"
#include "engine/scene/Resources.h"

namespace engine {

void BuildAsset(Package& package, const Node& file, Problems& problems, std::shared_ptr<Asset>& asset)
{
    if (file.children.size() != 1) {
        problems.Add("a data asset is one line with its class, and fields below it");
        return;
    }
    const Node& line = file.children[0];
    FieldReader reader(package, problems);
    ClassInfo* type = reader.FindClassFor(line, line.text, ClassOf<Asset>());
    if (!type)
        return;
    std::shared_ptr<void> record = type->makeRecord();
    asset = {record, static_cast<Asset*>(type->Cast(record.get(), ClassOf<Asset>()))};
    reader.ReadFields(line, *type, record.get());
    if (auto* lines = dynamic_cast<ReadsLines*>(asset.get()))
        lines->ReadLines(line, reader);
    else if (!line.children.empty())
        problems.Add(line.children[0], "a data asset is one line with its class, and fields below it");
}

static Finish<TextAsset> LoadText(const Package& package, const std::string& path)
{
    for (const char* extension : {".txt", ".json", ".csv", ".xml", ".html"}) {
        if (!package.Files().Has(path + extension))
            continue;
        Result<std::string> text = package.Files().Read(path + extension);
        if (!text)
            return {};
        auto asset = std::make_shared<TextAsset>(TextAsset{path.substr(path.rfind('/') + 1), std::move(*text)});
        return [asset] { return asset; };
    }
    return {};
}

static const bool textIsRegistered = Resources::Register<TextAsset>("text", LoadText);

} // namespace engine
