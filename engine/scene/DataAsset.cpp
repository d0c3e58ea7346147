/*
 * Builds a data asset from its parsed file: checks that there is one top line, creates a record of
 * the class named there, and lets FieldReader fill it. Lines below go to the asset itself if it
 * implements ReadsLines.
 */
#include "engine/scene/DataAsset.h"

#include "engine/object/Asset.h"
#include "engine/object/Describe.h"
#include "engine/scene/FieldReader.h"

namespace engine {

void BuildAsset(Package& package, const Node& file, Problems& problems, std::shared_ptr<Asset>& asset)
{
    if (file.children.size() != 1) {
        problems.Add("a data asset must have one line with its class, and only fields below it");
        return;
    }
    const Node& line = file.children[0];
    FieldReader reader(package, problems);
    ClassInfo* type = reader.FindClassFor(line, line.text, ClassOf<Asset>());
    if (!type)
        return;
    std::shared_ptr<void> record = type->makeRecord();
    // Shares ownership with the record but points to its Asset part, which may lie at another
    // address.
    asset = {record, static_cast<Asset*>(type->Cast(record.get(), ClassOf<Asset>()))};
    reader.ReadFields(line, *type, record.get());
    if (auto* lines = dynamic_cast<ReadsLines*>(asset.get()))
        lines->ReadLines(line, reader);
    else if (!line.children.empty())
        problems.Add(line.children[0], "a data asset must have one line with its class, and only fields below it");
}

} // namespace engine
