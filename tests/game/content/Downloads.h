/// Downloads files from a server that runs during the test. Tests wait for it in real time.
#pragma once

#include "engine/base/Files.h"
#include "engine/scene/Archive.h"
#include "tests/game/content/ContentTest.h"
#include "tests/server/TestServer.h"

#include <chrono>
#include <thread>

namespace test {

class DownloadTest : public ContentTest {
protected:
    /// Puts a file on the server, below /files/.
    void Serve(const std::string& name, std::string_view bytes)
    {
        EXPECT_TRUE(engine::WriteFile(folder / "served/" + name, bytes));
    }
    void ServeBundle(const std::string& name, std::initializer_list<std::pair<const char*, std::string>> files)
    {
        const std::string source = folder / "source-" + name;
        for (const auto& [file, text] : files)
            EXPECT_TRUE(engine::WriteFile(source + "/" + file, text));
        EXPECT_TRUE(engine::WriteArchive(source, name, folder / "served/" + name));
    }
    std::string Url(const std::string& name) const { return server.Address() + "/files/" + name; }

    template<class F> void Until(F holds)
    {
        for (int i = 0; i < 1000 && !holds(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            Frames();
        }
        EXPECT_TRUE(holds()) << "the test waited too long for this condition";
    }
    /// Runs the routine to its end and returns its last item.
    engine::Item Run(engine::Routine routine)
    {
        Until([&] { return !routine.Step(); });
        return routine.Current();
    }

    TestServer server{{.folder = Served()}};

private:
    std::string Served() const
    {
        EXPECT_TRUE(engine::CreateFolder(folder / "served"));
        return folder / "served";
    }
};

} // namespace test
