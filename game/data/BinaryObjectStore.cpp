/*
 * Converts objects to bytes and writes each to its own file, with the stored settings as a second
 * place. SaveOrKeep puts the bytes there if the file can't be written, and Load looks there first.
 * A successful Save or a Delete clears them, so that an old kept copy can't hide a newer file.
 */
#include "game/data/BinaryObjectStore.h"

#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/object/RecordBinary.h"
#include "game/data/OwnKeys.h"
#include "game/data/StoredKey.h"

namespace rvx {

using namespace engine;

// The default name must match the one in PathOf, so that key and file belong together.
static StoredKey KeptKey(BinaryObjectStore::Name name) { return StoredKey(KeptFilePrefix, name.value_or("gamedata")); }

BinaryObjectStore& BinaryObjectStore::Instance()
{
    static BinaryObjectStore store;
    return store;
}

Result<std::string> BinaryObjectStore::PathOf(Name name)
{
    const std::string file = std::string(name.value_or("gamedata")) + ".dat";
    // The length 2 is needed because the text would otherwise end before the zero character.
    if (file.find_first_of(std::string_view("/\0", 2)) != std::string::npos)
        return Error{"\"" + file + "\" is no plain file name"};
    return GetFolders().persistent + "/" + file;
}

Outcome BinaryObjectStore::Save(const ValueType& type, const void* object, Name name)
{
    const Result<std::string> path = PathOf(name), bytes = WriteBinary(type, object);
    if (!path || !bytes)
        return Error{path ? bytes.Message() : path.Message()};
    Outcome written = WriteFile(*path, *bytes);
    // Done only after the write: if that fails, the kept copy may be the latest data.
    if (written)
        StoredSettings().Erase(KeptKey(name));
    return written;
}

Outcome BinaryObjectStore::SaveOrKeep(const ValueType& type, const void* object, Name name)
{
    Outcome saved = Save(type, object, name);
    // A name that PathOf refuses fails here and isn't kept.
    if (saved || !PathOf(name))
        return saved;
    const Result<std::string> bytes = WriteBinary(type, object);
    if (!bytes)
        return saved;
    Store(KeptKey(name), *bytes);
    // Success here means that the object is kept, not that the file was written.
    return Done{};
}

bool BinaryObjectStore::Load(const ValueType& type, void* object, Name name)
{
    // If the kept copy can't be read, the load fails; the file isn't tried instead.
    if (const std::string_view kept = StoredSettings().ViewText(KeptKey(name)); !kept.empty())
        return bool(ReadBinary(kept, type, object));
    const Result<std::string> path = PathOf(name);
    if (!path || !FileExists(*path))
        return false;
    const Result<std::string> bytes = ReadFile(*path);
    return bytes && ReadBinary(*bytes, type, object);
}

Outcome BinaryObjectStore::SetAside(Name name)
{
    const Result<std::string> path = PathOf(name);
    if (!path)
        return Error{path.Message()};
    return FileExists(*path) ? MoveFile(*path, *path + ".bad") : Done{};
}

Outcome BinaryObjectStore::Delete(Name name)
{
    StoredSettings().Erase(KeptKey(name));
    const Result<std::string> path = PathOf(name);
    return path ? DeleteFile(*path) : Outcome(Error{path.Message()});
}

} // namespace rvx
