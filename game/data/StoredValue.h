/// A stored setting that is read and written like a member: `if (isVibration)`, `VolumeLevel = 7`.
#pragma once

#include <string>
#include <string_view>

namespace rvx {

enum class Saved { Later, AtOnce }; ///< AtOnce: the assignment returns after the settings were written to the disk

/// T is bool, int or float.
template<class T> class StoredValue {
public:
    constexpr StoredValue(std::string_view key, T fallback, Saved saved = Saved::Later)
        : key(key), fallback(fallback), saved(saved)
    {}
    /// For a default that can change while the program runs.
    constexpr StoredValue(std::string_view key, T (*fallback)(), Saved saved = Saved::Later)
        : key(key), findFallback(fallback), saved(saved)
    {}

    operator T() const { return Read(); }
    void operator=(T value) const { Write(value); }

    T Read() const;
    void Write(T value) const;

protected:
    std::string_view key;

private:
    T fallback{};
    T (*findFallback)() = nullptr;
    Saved saved;
};

/// An option that is on or off. Switches of the interface find it by its key.
class StoredFlag : public StoredValue<bool> {
public:
    StoredFlag(std::string_view key, bool isOnAtFirst, Saved saved = Saved::Later);
    using StoredValue::operator=;

    static const StoredFlag* Find(std::string_view key);
};

class StoredTextValue {
public:
    constexpr explicit StoredTextValue(std::string_view key, std::string (*findFallback)() = nullptr)
        : key(key), findFallback(findFallback)
    {}

    operator std::string() const { return Read(); }
    void operator=(std::string_view value) const;
    std::string Read() const;

private:
    std::string_view key;
    std::string (*findFallback)();
};

} // namespace rvx
