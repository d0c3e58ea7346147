/// Keeps whole objects in files of the persistent folder, one in each, under short names: lists that are too large for
/// the stored settings. Any described record, or a list of them. For source files: it brings Describe.h along.
///
///     BinaryObjectStore& store = BinaryObjectStore::Instance();
///     auto counts = store.Load<ListPlayerPPData>("PlayerInfo1_NumTimePlaySongData").value_or(ListPlayerPPData{});
///     if (Outcome saved = store.Save(counts, "PlayerInfo1_NumTimePlaySongData"); !saved) ...
#pragma once

#include "engine/base/Result.h"
#include "engine/object/Describe.h"

#include <optional>
#include <string_view>

namespace rvx {

class BinaryObjectStore {
public:
    /// A file has this name with ".dat" behind it; without a name it is "gamedata.dat".
    using Name = std::optional<std::string_view>;

    static BinaryObjectStore& Instance();

    /// Replaces the file as a whole: when it fails, what was there before stays.
    template<class T> engine::Outcome Save(const T& object, Name name)
    {
        return Save(engine::TypeOf<T>(), &object, name);
    }
    /// The same, but a file that can't be read any more stays beside the new one, with ".bad" behind its name.
    template<class T> engine::Outcome Replace(const T& object, Name name)
    {
        if (!Load<T>(name))
            if (engine::Outcome kept = SetAside(name); !kept)
                return kept;
        return Save(object, name);
    }
    /// Nothing when there is no usable object of this type, for whatever reason.
    template<class T> std::optional<T> Load(Name name) const
    {
        std::optional<T> object(std::in_place);
        if (!Load(engine::TypeOf<T>(), &*object, name))
            object.reset();
        return object;
    }
    /// Something absent counts as deleted.
    engine::Outcome Delete(Name name);

private:
    static engine::Result<std::string> PathOf(Name name);
    static engine::Outcome SetAside(Name name);
    static engine::Outcome Save(const engine::ValueType& type, const void* object, Name name);
    static bool Load(const engine::ValueType& type, void* object, Name name);
};

} // namespace rvx
