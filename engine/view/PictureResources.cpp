/// Loads the sprites, textures and materials that content files name: `sprite=play/note/left`, `material=Additive`.
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/PictureMemory.h"
#include "engine/graphics/Texture.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/scene/FieldReader.h"
#include "engine/scene/Resources.h"

namespace engine {

namespace {

Finish<Texture> LoadTexture(const Package& package, const std::string& path)
{
    std::optional<Package::File> file = package.ReadAny(path, {".png", ".jpg", ".jpeg", ".webp", ".gif"});
    if (!file)
        return {};
    const std::string name = path.substr(path.rfind('/') + 1);
    const auto bytes = std::as_bytes(std::span(file->bytes));
    auto texture = package.pictureRoom ? package.pictureRoom->Load(bytes, name) : Texture::FromBytes(bytes, name);
    if (!texture)
        return {};
    return [texture] { return texture; };
}

Finish<Sprite> LoadDrawn(const std::string& path)
{
    SpriteRef drawn = Atlas::Shared().Find(path);
    if (!drawn)
        return {};
    return [drawn] {
        Atlas::Shared().Expect(*drawn);
        return std::const_pointer_cast<Sprite>(drawn);
    };
}

Rect ReadRect(const Json& numbers)
{
    return {numbers[0].AsFloat(), numbers[1].AsFloat(), numbers[2].AsFloat(), numbers[3].AsFloat()};
}

/// Reads the measures that a bundle can contain beside a picture: its full size, the part that wasn't cut off, its
/// pivot and its border. The packer writes them for drawings.
/// `{"size": [40, 90], "kept": [2, 0, 36, 88], "pivot": [0.5, 0], "border": [0, 0, 0, 0]}`
void ReadMeasures(const Json& measures, Sprite& sprite)
{
    Rect border = ReadRect(measures["border"]);
    sprite.size = {measures["size"][0].AsFloat(), measures["size"][1].AsFloat()};
    sprite.kept = ReadRect(measures["kept"]);
    sprite.pivot = {measures["pivot"][0].AsFloat(), measures["pivot"][1].AsFloat()};
    sprite.border = {border.x, border.y, border.width, border.height};
}

Finish<Sprite> LoadFromFile(const Package& package, const std::string& path)
{
    Finish<Texture> texture = LoadTexture(package, path);
    if (!texture)
        return {};
    Json measures;
    if (std::string file = path + ".sprite.json"; package.Files().Has(file))
        if (Result<std::string> text = package.Files().Read(file))
            if (Result<Json> json = Json::Parse(*text))
                measures = std::move(*json);
    return [texture, measures] {
        auto sprite = std::const_pointer_cast<Sprite>(MakeSprite(texture()));
        if (measures["size"][0].AsFloat() > 0 && measures["size"][1].AsFloat() > 0)
            ReadMeasures(measures, *sprite);
        return sprite;
    };
}

/// Looks for built-in sprites in the packed art first, because nearly all of them are there. In a bundle, its own
/// pictures are found before built-in ones of the same name.
Finish<Sprite> LoadSprite(const Package& package, const std::string& path)
{
    Finish<Sprite> first = package.IsBuiltIn() ? LoadDrawn(path) : LoadFromFile(package, path);
    if (first)
        return first;
    return package.IsBuiltIn() ? LoadFromFile(package, path) : LoadDrawn(path);
}

/// Restores the values of shared materials when the scene ends, because the scene may have changed them.
class MaterialKeeper {
public:
    static MaterialKeeper& Get()
    {
        static MaterialKeeper keeper;
        return keeper;
    }

    void Keep(const std::shared_ptr<Material>& material) { kept.push_back({material, *material}); }

private:
    struct Kept {
        std::weak_ptr<Material> material;
        Material original;
    };

    MaterialKeeper()
    {
        World::Get().On(Phase::SceneEnd, [this] { Restore(); });
    }

    void Restore()
    {
        std::erase_if(kept, [](const Kept& each) { return each.material.expired(); });
        for (const Kept& each : kept)
            *each.material.lock() = each.original;
    }

    std::vector<Kept> kept;
};

/// Reads a file with one line: `Silhouette _Color=#4b1e80 _Amount=0.7`.
std::shared_ptr<Material> ReadMaterial(const Node& file, Problems& problems, const std::string& name)
{
    if (file.children.size() != 1)
        return problems.Add("a material must have one line with its shader and its values"), nullptr;
    const Node& line = file.children[0];
    std::shared_ptr<const Shader> shader = Shader::Find(line.text);
    if (!shader)
        return problems.Add(line, "unknown shader \"" + line.text + '"'), nullptr;
    auto material = std::make_shared<Material>(shader, name);
    FieldReader reader(Package::BuiltIn(), problems);
    for (const Node& field : line.fields) {
        auto property = std::find_if(shader->properties.begin(), shader->properties.end(),
                                     [&](const ShaderProperty& each) { return each.name == field.key; });
        if (property == shader->properties.end()) {
            problems.Add(field, "unknown property \"" + field.key + '"');
        } else if (property->kind == ShaderProperty::Kind::Float) {
            float value = 0;
            if (reader.ReadValue(field, TypeOf<float>(), &value))
                material->SetFloat(field.key, value);
        } else if (property->kind == ShaderProperty::Kind::Color) {
            Color value;
            if (reader.ReadValue(field, TypeOf<Color>(), &value))
                material->SetColor(field.key, value);
        } else {
            std::shared_ptr<Texture> value;
            if (reader.ReadValue(field, TypeOf<std::shared_ptr<Texture>>(), &value))
                material->SetTexture(field.key, value);
        }
    }
    return material;
}

/// Loads a `.material` file. If there is none, but a shader of this name, returns a material with the shader's usual
/// values.
Finish<Material> LoadMaterial(const Package& package, const std::string& path)
{
    const std::string name = path.substr(path.rfind('/') + 1);
    if (package.Files().Has(path + ".material"))
        return [parsed = package.ParseFile(path + ".material"), name]() mutable {
            std::shared_ptr<Material> material = ReadMaterial(parsed.node, parsed.problems, name);
            parsed.problems.Log();
            if (material)
                MaterialKeeper::Get().Keep(material);
            return material;
        };
    if (!Shader::Find(path))
        return {};
    return [path] {
        auto material = std::make_shared<Material>(Shader::Find(path), path);
        MaterialKeeper::Get().Keep(material);
        return material;
    };
}

const bool areRegistered = Resources::Register<Texture>("texture", LoadTexture) &&
                           Resources::Register<Sprite>("sprite", LoadSprite) &&
                           Resources::Register<Material>("material", LoadMaterial);

} // namespace

} // namespace engine
