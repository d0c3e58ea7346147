#include "engine/app/RemoteValues.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/scene/Resources.h"

namespace engine {

namespace {

class NotStarted : public RemoteValues {
public:
    bool IsReady() const override { return false; }
    std::optional<std::string> Value(std::string_view) const override { return {}; }
};

class DeliveredValues : public RemoteValues {
public:
    bool IsReady() const override
    {
        if (file && file->IsDone())
            Read();
        return !file;
    }
    std::optional<std::string> Value(std::string_view key) const override
    {
        const Json& value = IsReady() ? values[key] : Json();
        return value ? std::optional(value.AsText()) : std::nullopt;
    }

private:
    /// Ready with a broken file too: then every key has its built-in value.
    void Read() const
    {
        std::shared_ptr<TextAsset> text = std::exchange(file, nullptr)->Get();
        Result<Json> parsed = text ? Json::Parse(text->text) : Error{"the file is missing"};
        if (parsed)
            values = std::move(*parsed);
        else
            LogError("{}: {}", Path, parsed.Message());
    }

    static constexpr std::string_view Path = "config/remote";
    mutable std::shared_ptr<Request<TextAsset>> file = Resources::LoadAsync<TextAsset>(Path);
    mutable Json values;
};

std::unique_ptr<RemoteValues>& Current()
{
    static std::unique_ptr<RemoteValues> current = std::make_unique<NotStarted>();
    return current;
}

} // namespace

void RemoteValues::Start(std::unique_ptr<RemoteValues> source) { Current() = std::move(source); }
const RemoteValues& RemoteValues::Get() { return *Current(); }
std::unique_ptr<RemoteValues> RemoteValues::Delivered() { return std::make_unique<DeliveredValues>(); }

} // namespace engine
