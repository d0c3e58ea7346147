/*
 * Turns one SVG drawing into a PNG and a JSON file with its measures. LoadPicture supplies the
 * trimmed pixels and the numbers, and RenderDrawing converts the pixels and writes both files
 * under the same name.
 */
#include "tools/bundle/Drawings.h"

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/graphics/Bitmap.h"
#include "tools/atlas/Picture.h"

#include <cstring>
#include <stdexcept>

using engine::Json;

static Json List(std::initializer_list<float> numbers)
{
    Json list = Json::List();
    for (float number : numbers)
        list.Add(number);
    return list;
}

static std::string Measures(const Picture& picture)
{
    Json json = Json::Object();
    json.Set("size", List({picture.width, picture.height}));
    // Left, bottom, width and height of the part that was kept, converted from pixels to units.
    // With left 4, 20 columns and unitsX 0.5, it starts at 2 and is 10 wide.
    json.Set("kept", List({float(picture.left) * picture.unitsX, float(picture.bottom) * picture.unitsY,
                           float(picture.columns) * picture.unitsX, float(picture.rows) * picture.unitsY}));
    json.Set("pivot", List({picture.pivotX, picture.pivotY}));
    json.Set("border", List({picture.border[0], picture.border[1], picture.border[2], picture.border[3]}));
    return json.Write();
}

void RenderDrawing(const std::filesystem::path& folder, const std::filesystem::path& file,
                   const std::filesystem::path& output)
{
    const Picture picture = LoadPicture(folder, file, output / ".rendered");
    engine::Bitmap bitmap(picture.columns, picture.rows);
    // The copy below moves whole texels as bytes, which works only if both types have the same
    // size.
    static_assert(sizeof(engine::Pixel) == sizeof(uint32_t));
    std::memcpy(bitmap.Pixels().data(), picture.texels.data(), picture.texels.size() * sizeof(uint32_t));
    // PNG stores colours that aren't multiplied by alpha.
    engine::Unpremultiply(bitmap.Pixels());

    const std::string path = (output / picture.name).string();
    engine::Outcome written = engine::WriteFile(path + ".sprite.json", Measures(picture));
    // The picture is written only if the measures were, so the message below is that of the first
    // failure.
    if (written)
        written = bitmap.WritePng(path + ".png");
    if (!written)
        throw std::runtime_error(written.Message());
}
