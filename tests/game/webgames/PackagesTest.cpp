/*
 * Installs a small game named "lamp" from a test server or from delivered files, and checks which
 * version ends up on the disk. The tests change what the server offers, run the installation
 * through Ensure until a callback has answered, and then read the installed files back. Versions
 * have separate folders, so a failed update can be compared with the older version that must
 * survive it. Installed packages stay between the steps of a test, so the order of the steps
 * matters, and ClearCachedPackage marks each fresh start.
 */
#include "engine/base/Hash.h"
#include "engine/base/Json.h"
#include "game/core/AppUtils.h"
#include "game/core/RoutineHosts.h"
#include "game/webgames/packages/PackageInstall.h"
#include "tests/game/content/Downloads.h"

using namespace engine;
using namespace rvx;
using Manager = WebGamePackageManager;
using Mode = test::TestServer::Mode;

namespace {

class PackagesTest : public test::DownloadTest {
protected:
    // The pretended network is set through static functions and would outlast the fixture, so the
    // destructor passes an empty value.
    PackagesTest() { AppUtils::PretendNetwork(true); }
    ~PackagesTest() override { AppUtils::PretendNetwork({}); }

    // A delivered version of 0 means that the program brings no copy of the game. The addresses do
    // not contain the version, so all versions share one list and the tests must replace the
    // served files themselves.
    WebGameEntryRef Game(int64_t version, int64_t delivered = 0) const
    {
        return std::make_shared<WebGameEntry>(WebGameEntry{.gameId = "lamp",
                                                           .url = Url("lamp/"),
                                                           .webVersion = version,
                                                           .packageManifestUrl = Url("lamp/list.json"),
                                                           .bundledWebVersion = delivered,
                                                           .bundledPackageManifestPath = "games/lamp.json"});
    }
    /// Serves a list of files with these entries.
    void ServeList(const std::string& file) { Serve("lamp/list.json", R"({"files": [)" + file + "]}"); }

    /// Installs the game. Returns "installed VERSION", or the code of an error.
    std::string Ensure(const WebGameEntryRef& game)
    {
        // An empty result means that neither callback has run yet. Both write to this local
        // variable by reference, which is why the function waits before it returns.
        std::string result;
        Start(&RoutineFunctions::Instance(),
              Manager::EnsurePackage(game,
                                     {.onSuccess =
                                          [&](const WebGameInstalledPackageMetadata& installed) {
                                              result = "installed " + std::to_string(installed.webVersion);
                                          },
                                      .onError = [&](const std::string& code, const std::string&) { result = code; }}));
        Until([&] { return !result.empty(); });
        return result;
    }
    // Reads the page from the folder of exactly this version. "none" stands for a file that cannot
    // be read.
    static std::string Page(const WebGameEntryRef& game, int64_t version)
    {
        const Result<std::string> page = ReadFile(Manager::GetInstallRoot(game, version) + "/index.html");
        return page ? *page : "none";
    }
};

} // namespace

TEST_F(PackagesTest, WhatIsNotAsPromisedLeavesTheOldVersion)
{
    Serve("lamp/index.html", "first");
    ServeList(R"({"path": "index.html", "url": "index.html"})");
    ASSERT_EQ(Ensure(Game(1)), "installed 1");
    Serve("lamp/index.html", "second");
    Serve("lamp/sign-in", "\n<!DOCTYPE html><form action='/sign-in'><input type=password></form>");
    const std::string hash = Sha256Hex("second");
    // "second" has 6 bytes, so a promised size of 5 must fail, as must the wrong checksum. The
    // sign-in page arrives as a normal answer but must be accepted neither as a page nor as a
    // script. A list that can be read but has no usable entry is MANIFEST_INVALID, while text that
    // is not JSON is MANIFEST_LOAD_FAILED.
    constexpr const char* cases[][2] = {
        {R"({"path": "index.html", "url": "index.html", "sha256": "00"})", "FILE_DOWNLOAD_FAILED"},
        {R"({"path": "index.html", "url": "index.html", "sizeBytes": 5})", "FILE_DOWNLOAD_FAILED"},
        {R"({"path": "index.html", "url": "nowhere.html"})", "FILE_DOWNLOAD_FAILED"},
        {R"({"path": "index.html", "url": "sign-in"})", "FILE_DOWNLOAD_FAILED"},
        {R"({"path": "code.js", "url": "sign-in"})", "FILE_DOWNLOAD_FAILED"},
        {R"({"path": "../../../x.js", "url": "index.html"})", "INVALID_PATH"},
        {R"({"path": "index.html", "url": "file:///etc/hostname"})", "MANIFEST_INVALID"},
        {R"({"path": "index.html", "url": "http://127.0.0.1:1/other-program"})", "MANIFEST_INVALID"},
        {R"({"path": ""})", "MANIFEST_INVALID"},
        {"", "MANIFEST_INVALID"},
        {"x", "MANIFEST_LOAD_FAILED"},
    };
    for (const auto& [file, code] : cases) {
        ServeList(file);
        EXPECT_EQ(Ensure(Game(2)), code) << file;
        // This asks for exactly version 2, the next line for the newest version of any number: a
        // failure must not register the new version nor remove the old one.
        EXPECT_FALSE(Manager::TryGetInstalledPackage(Game(2)));
        EXPECT_EQ(Manager::TryGetNewestInstalledPackage(Game(2))->webVersion, 1) << file;
    }
    EXPECT_EQ(Page(Game(1), 1), "first");

    // The new version brings its own list, at the same address.
    Serve("lamp/more.js", "more");
    // In JSON the path is "\index.html"; the leading backslash must be dropped, because Page reads
    // index.html directly in the version's folder.
    ServeList(R"({"path": "\\index.html", "url": "index.html", "sizeBytes": 6, "sha256": ")" + hash +
              R"("}, {"path": "js/more.js", "url": "more.js"})");
    EXPECT_EQ(Ensure(Game(2)), "installed 2");
    EXPECT_EQ(Page(Game(2), 2), "second");
    EXPECT_TRUE(FileExists(Manager::GetInstallRoot(Game(2), 2) + "/js/more.js"));
    // 6 bytes of "second" and 4 of "more" make 10, although the list gives no size for more.js.
    EXPECT_EQ(Manager::TryGetNewestInstalledPackage(Game(2))->estimatedSizeBytes, 10);

    // When the new version runs, older versions and incomplete downloads are deleted.
    const std::string brokenOff = Manager::GetInstallRoot(Game(3), 3) + "_staging/index.html";
    ASSERT_TRUE(WriteFile(brokenOff, "thi"));
    const RoutineRef clear = Start(&RoutineFunctions::Instance(), Manager::ClearOlderVersions(Game(2), 2));
    Until([&] { return clear->IsDone(); });
    EXPECT_EQ(Page(Game(1), 1), "none");
    EXPECT_FALSE(FileExists(brokenOff));
    EXPECT_EQ(Page(Game(2), 2), "second");
    Manager::ClearCachedPackage(Game(2));
    EXPECT_FALSE(Manager::TryGetNewestInstalledPackage(Game(2)));
}

TEST_F(PackagesTest, ADamagedGameIsFetchedAnew)
{
    Serve("lamp/index.html", "whole");
    Serve("lamp/more.js", "more");
    // The first list promises nothing about more.js, the second its size and checksum.
    for (const std::string& about : {std::string(), R"(, "sizeBytes": 4, "sha256": ")" + Sha256Hex("more") + "\""}) {
        ServeList(R"({"path": "index.html", "url": "index.html"}, {"path": "more.js", "url": "more.js")" + about + "}");
        ASSERT_EQ(Ensure(Game(1)), "installed 1");
        const std::string file = Manager::GetInstallRoot(Game(1), 1) + "/more.js";
        // "none" deletes the file, "mo" cuts it to 2 of its 4 bytes, and "less" keeps the length
        // of "more". Without a promised size, the short file must still be noticed.
        for (const char* damage : {"none", "mo", "less"}) {
            if (about.empty() && damage == std::string("less"))
                continue; // only a checksum can tell
            SCOPED_TRACE(damage + about);
            ASSERT_TRUE(damage == std::string("none") ? DeleteFile(file) : WriteFile(file, damage));
            // Offline the damage can only be reported, which shows that installed files are
            // checked before they are used. With the network back, the same call must repair them.
            AppUtils::PretendNetwork(false);
            EXPECT_EQ(Ensure(Game(1)), "OFFLINE_NOT_READY");
            AppUtils::PretendNetwork(true);
            EXPECT_EQ(Ensure(Game(1)), "installed 1");
            EXPECT_EQ(*ReadFile(file), "more");
        }
        // Otherwise the next round would start from the package that was installed with the other
        // list.
        Manager::ClearCachedPackage(Game(1));
    }
}

TEST_F(PackagesTest, TheNearestSourceIsTaken)
{
    Folders folders = GetFolders();
    folders.data = folder / "program";
    folders.streaming = folder / "program/streaming";
    SetFolders(folders);
    // The delivered list has no addresses: its files lie beside it in the games folder. Different
    // texts in the two pages tell later which source was used.
    ASSERT_TRUE(WriteFile(folders.streaming + "/games/lamp.json", R"({"files": [{"path": "index.html"}]})"));
    ASSERT_TRUE(WriteFile(folders.streaming + "/games/index.html", "delivered"));
    Serve("lamp/index.html", "served");
    ServeList(R"({"path": "index.html", "url": "index.html"})");

    struct Case {
        int64_t wanted, delivered;
        bool hasNetwork;
        const char* result;
    };
    // A delivered copy of the wanted version is taken even with a network. Version 5 is fetched if
    // possible; offline, the delivered version 3 replaces it, and without a delivered copy the
    // call fails.
    for (const Case& c : {Case{3, 3, true, "installed 3"}, Case{5, 3, false, "installed 3"},
                          Case{5, 0, false, "OFFLINE_NOT_READY"}, Case{5, 3, true, "installed 5"}}) {
        AppUtils::PretendNetwork(c.hasNetwork);
        Manager::ClearCachedPackage(Game(c.wanted));
        const WebGameEntryRef game = Game(c.wanted, c.delivered);
        EXPECT_EQ(Ensure(game), c.result)
            << "wanted " << c.wanted << ", delivered " << c.delivered << ", network " << c.hasNetwork;
        // The delivered copy must be installed under its own version 3, even if version 5 was
        // wanted.
        EXPECT_EQ(Page(game, 3), c.result == std::string("installed 3") ? "delivered" : "none");
    }
    EXPECT_EQ(Page(Game(5), 5), "served");
    AppUtils::PretendNetwork(false);
    EXPECT_EQ(Ensure(Game(5)), "installed 5"); // it is already installed
    EXPECT_EQ(Ensure(Game(6, 3)), "OFFLINE_NOT_READY")
        << "must fail, so that version 5 is opened and not the older one that was delivered";
    AppUtils::PretendNetwork(true);
    server.SetMode(Mode::Error);
    EXPECT_EQ(Ensure(Game(6, 3)), "MANIFEST_LOAD_FAILED");
    // Without version 5, nothing newer than the delivered copy is installed, so the same request
    // that failed above now falls back to version 3.
    Manager::ClearCachedPackage(Game(5));
    EXPECT_EQ(Ensure(Game(6, 3)), "installed 3"); // although there is no list
    EXPECT_EQ(Ensure(std::make_shared<WebGameEntry>()), "INVALID_ENTRY");
    // The patience is static, so the old value is put back below for later tests.
    const int patience = std::exchange(PackageDownload::patience, 1);
    server.SetMode(Mode::Stalled);
    EXPECT_EQ(Ensure(Game(6)), "MANIFEST_LOAD_FAILED") << "must give up soon, because version 3 can be played";
    PackageDownload::patience = patience;
}
