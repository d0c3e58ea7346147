#include "game/data/BinaryObjectStore.h"

#include "engine/base/Files.h"
#include "engine/object/RecordBinary.h"

namespace rvx {

using namespace engine;

BinaryObjectStore& BinaryObjectStore::Instance()
{
    static BinaryObjectStore store;
    return store;
}

Result<std::string> BinaryObjectStore::PathOf(Name name)
{
    const std::string file = std::string(name.value_or("gamedata")) + ".dat";
    if (file.find_first_of(std::string_view("/\0", 2)) != std::string::npos)
        return Error{"\"" + file + "\" is no plain file name"};
    return GetFolders().persistent + "/" + file;
}

Outcome BinaryObjectStore::Save(const ValueType& type, const void* object, Name name)
{
    const Result<std::string> path = PathOf(name), bytes = WriteBinary(type, object);
    if (!path || !bytes)
        return Error{path ? bytes.Message() : path.Message()};
    return WriteFile(*path, *bytes);
}

bool BinaryObjectStore::Load(const ValueType& type, void* object, Name name)
{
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
    const Result<std::string> path = PathOf(name);
    return path ? DeleteFile(*path) : Outcome(Error{path.Message()});
}

} // namespace rvx
