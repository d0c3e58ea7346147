/// Stores whole objects in files of the persistent folder, one object in each file. Meant for lists that are too large
/// for the stored settings. An object can be any described record, or a list of records. Include this header only in
/// source files, because it includes Describe.h.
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
    /// The name of the file without ".dat". Without a name, the file is "gamedata.dat".
    using Name = std::optional<std::string_view>;

    static BinaryObjectStore& Instance();

    /// Replaces the whole file. If that fails, the old file remains.
    template<class T> engine::Outcome Save(const T& object, Name name)
    {
        return Save(engine::TypeOf<T>(), &object, name);
    }
    /// Like Save, but if the file can't be written, for example because the disk is full, keeps the object in the
    /// stored settings, which are saved as soon as possible. Load returns it from there until a later save succeeds.
    template<class T> engine::Outcome SaveOrKeep(const T& object, Name name)
    {
        return SaveOrKeep(engine::TypeOf<T>(), &object, name);
    }
    /// Like Save, but if the old file can't be loaded, keeps it with ".bad" added to its name.
    template<class T> engine::Outcome Replace(const T& object, Name name)
    {
        if (!Load<T>(name))
            if (engine::Outcome kept = SetAside(name); !kept)
                return kept;
        return Save(object, name);
    }
    /// Returns nothing if the file is missing or damaged, or if it contains another type.
    template<class T> std::optional<T> Load(Name name) const
    {
        std::optional<T> object(std::in_place);
        if (!Load(engine::TypeOf<T>(), &*object, name))
            object.reset();
        return object;
    }
    /// Deletes the file. Returns success if there is no such file.
    engine::Outcome Delete(Name name);

private:
    static engine::Result<std::string> PathOf(Name name);
    static engine::Outcome SetAside(Name name);
    static engine::Outcome Save(const engine::ValueType& type, const void* object, Name name);
    static engine::Outcome SaveOrKeep(const engine::ValueType& type, const void* object, Name name);
    static bool Load(const engine::ValueType& type, void* object, Name name);
};

} // namespace rvx
