/// A temporary folder for one test. While it exists, the program's folders and the stored settings lie in it. The
/// destructor deletes it.
#pragma once

#include "engine/base/Files.h"
#include "engine/base/Settings.h"

#include <cstdlib>

struct TestFolder {
    engine::Folders before = engine::GetFolders();
    std::string path;

    TestFolder()
    {
        char name[] = "/tmp/rvx-test-XXXXXX";
        path = mkdtemp(name);
        engine::SetFolders(engine::Folders::Below(path));
        engine::ReopenStoredSettings();
    }
    ~TestFolder()
    {
        engine::SetFolders(before);
        engine::ReopenStoredSettings();
        (void)engine::DeleteFolder(path);
    }
    std::string operator/(std::string_view name) const { return path + "/" + std::string(name); }
};
