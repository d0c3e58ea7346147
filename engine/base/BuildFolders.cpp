#include "engine/base/BuildFolders.h"

namespace engine {

const std::string& SourceFolder()
{
    static const std::string& folder = *new std::string(RVX_SOURCE_DIR);
    return folder;
}

const std::string& ContentFolder()
{
    static const std::string& folder = *new std::string(RVX_SOURCE_DIR "/content");
    return folder;
}

const std::string& BuildFolder()
{
    static const std::string& folder = *new std::string(RVX_BUILD_DIR);
    return folder;
}

} // namespace engine
