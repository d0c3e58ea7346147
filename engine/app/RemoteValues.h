/// Values that the operators change without a new release, as texts by short keys. Without a server they come from the
/// delivered file content/config/remote.json, so the program also runs complete without a network. Its key SERVER, or
/// the environment variable RVX_SERVER, names a server whose values win: it is asked for its own /config/remote.json.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class RemoteValues {
public:
    virtual ~RemoteValues() = default;

    /// False until the values of this run are there; never false again after that. Nobody waits for ever.
    virtual bool IsReady() const = 0;
    virtual std::optional<std::string> Value(std::string_view key) const = 0;
    /// There is a server, and it hasn't answered: its values are those of an earlier run.
    virtual bool IsServerSilent() const { return false; }

    static std::unique_ptr<RemoteValues> Delivered(bool asksServer = true);

    /// Begins to fetch. Before that nothing is ready, and no key has a value.
    static void Start(std::unique_ptr<RemoteValues> source = Delivered());
    static const RemoteValues& Get();
};

} // namespace engine
