/// A fresh folder for one test, gone with it. The program's folders point into it meanwhile.
#pragma once

#include "engine/base/Files.h"

#include <cstdlib>

struct TestFolder {
    engine::Folders before = engine::GetFolders();
    std::string path;

    TestFolder()
    {
        char name[] = "/tmp/rvx-test-XXXXXX";
        path = mkdtemp(name);
        engine::SetFolders(engine::Folders::Below(path));
    }
    ~TestFolder()
    {
        engine::SetFolders(before);
        (void)engine::DeleteFolder(path);
    }
    std::string operator/(std::string_view name) const { return path + "/" + std::string(name); }
};
