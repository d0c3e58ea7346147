/// Configuration values that the operators can change without a new release: texts by short keys. They come from the
/// delivered file content/config/remote.json, so the program also works without a network. Its key SERVER, or the
/// environment variable RVX_SERVER, can name a server. The values in that server's /config/remote.json override the
/// delivered ones.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class RemoteValues {
public:
    virtual ~RemoteValues() = default;

    /// Returns false until the values of this run are loaded, then true. If the server doesn't answer within a few
    /// seconds, the program continues without its answer.
    virtual bool IsReady() const = 0;
    virtual std::optional<std::string> Value(std::string_view key) const = 0;
    /// Returns true if the configured server gave no valid answer. Its values are then taken from an earlier run, if
    /// there was one.
    virtual bool IsServerSilent() const { return false; }

    static std::unique_ptr<RemoteValues> Delivered(bool asksServer = true);

    /// Starts to load the values. Before this call, IsReady returns false and no key has a value.
    static void Start(std::unique_ptr<RemoteValues> source = Delivered());
    static const RemoteValues& Get();
};

} // namespace engine
