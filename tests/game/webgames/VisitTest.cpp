// Runs the whole program with the real browser. Tests what a page does with the player's files and microphone, and what
// a link does while a game is running.
#include "engine/base/BuildFolders.h"
#include "engine/base/Hash.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/server/TestServer.h"

#include <cmath>
#include <cstdlib>
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <numbers>
#include <random>
#include <thread>

using namespace engine;

namespace {

// Runs the program as a separate process, so tests see its results in the files that it leaves.
// Pages and the catalogue come from a local server, and the player's data lies in the same
// temporary folder.
class VisitTest : public testing::Test {
protected:
    /// Runs a drive script in the program, with the same player files each time. Fails if a line of the script fails.
    void Play(const std::string& script)
    {
        // The lines before the script choose the data folder and the catalogue, then wait until
        // the home scene has finished starting. A second Play in one test uses the same data
        // folder, so it finds what the first has saved.
        const std::string file = folder / "visit.drive";
        ASSERT_TRUE(WriteFile(file, fmt::format("size 540 960\nrealtime\ndata {}/player/rvx\nconfig ISLOGINBE 0\n"
                                                "config WEBGCCU {}/files/catalog.json\nnetwork on\n"
                                                "until scene Home 30\nuntil HomeController.startupFinished 30\n{}",
                                                folder.path, server.Address(), script)));
        // The exit code is 0 only if the script succeeded. The environment stands directly before
        // the program's path.
        EXPECT_EQ(std::system((environment + BuildFolder() + "/rvx --drive " + file).c_str()), 0);
    }
    /// Returns a file that pages outside the catalogue have stored.
    std::string Stored(const std::string& name) const
    {
        // An error becomes the returned text, so a failed comparison shows why there was no file.
        const Result<std::string> file = ReadFile(folder / "player/rvx/files/web-game-storage/default/" + name);
        return file ? *file : file.Message();
    }

    TestFolder folder;
    test::TestServer server{{.folder = folder / "served"}};
    // Shell assignments for the program, such as "NAME=value ". They must end with a space,
    // because the command follows at once.
    std::string environment;
};

// Starts when the bridge announces nativeReady. If there is no save yet, the page writes one,
// picks a file piece by piece, records for 3 seconds, plays the sound and shares the save. If
// there is one, it just reads it. Either way it stores a report, or the error in its place, before
// it closes the game, so the test can read the result after the program has ended.
constexpr const char* Page = R"(<meta charset='utf-8'><body><script>
    const ask = (action, payload) => __zovraBridge.call(action, payload);
    const bytesOf = text => Uint8Array.from(atob(text), letter => letter.charCodeAt(0));

    async function pickInPieces() {
        const {sessionId} = await ask('pickFileStart');
        const pieces = [];
        for (let offset = 0, piece = {hasMore: true}; piece.hasMore; offset += piece.length) {
            piece = await ask('pickFileChunk', {sessionId, offset});
            pieces.push(bytesOf(piece.contentBase64));
        }
        await ask('pickFileClose', {sessionId});
        const hash = await crypto.subtle.digest('SHA-256', await new Blob(pieces).arrayBuffer());
        return pieces.length + ' ' + Array.from(new Uint8Array(hash), b => b.toString(16).padStart(2, '0')).join('');
    }

    async function recordAndPlay() {
        const {sessionId} = await ask('startRecording');
        await new Promise(done => setTimeout(done, 3000));
        const sound = await ask('stopRecording', {sessionId});
        const player = new Audio('data:' + sound.mimeType + ';base64,' + sound.audioBase64);
        await new Promise((done, fail) => { player.onended = done; player.onerror = fail; player.play().catch(fail); });
        const heard = await new AudioContext().decodeAudioData(bytesOf(sound.audioBase64).buffer);
        const loudest = heard.getChannelData(0).reduce((most, now) => Math.max(most, now), 0);
        const isWhole = player.currentTime > 1 && loudest > 0.3 && loudest < 0.7; // a busy machine records less
        return isWhole ? 'as it was' : player.currentTime + ' s, ' + loudest;
    }

    addEventListener('zovra-bridge-message', async ({detail}) => {
        if (detail.event !== 'nativeReady') return;
        let report;
        try {
            if ((await ask('queryStorageFile', {path: 'save'})).exists) {
                report = 'again: ' + (await ask('readStorageFile', {path: 'save'})).content;
            } else {
                await ask('writeStorageFile', {path: 'save', content: 'ñ 音 ♪'});
                report = await pickInPieces() + '\n' + await recordAndPlay();
                await ask('shareStorageFile', {path: 'save', fileName: 'note.txt'});
            }
        } catch (error) { report = JSON.stringify(error) + error; }
        await ask('writeStorageFile', {path: 'report', content: report});
        ask('closeGame');
    });
</script>)";

} // namespace

TEST_F(VisitTest, APageUsesTheFilesAndTheMicrophoneAndFindsItsSavesAgain)
{
    // Random bytes with a fixed seed: lost or swapped pieces change the hash, and each run picks
    // the same file.
    std::string picked(600'000, 0);
    std::ranges::generate(picked, std::mt19937(7));
    std::vector<float> tone(48000 * 20);
    // A tone of 441 Hz at 44100 samples per second, so a wave takes 100 samples. The remainder
    // keeps the angle small enough for a float and wraps after 441 whole waves, without a jump.
    // The peak of 0.5 lies in the middle of the 0.3 to 0.7 that the page accepts after lossy
    // encoding.
    for (size_t i = 0; i < tone.size(); ++i)
        tone[i] = 0.5f * std::sin(float(i % 44100) * 441 * 2 * std::numbers::pi_v<float> / 44100);
    ASSERT_TRUE(WriteFile(folder / "picked.bin", picked));
    ASSERT_TRUE(WriteFile(folder / "sound.raw", {reinterpret_cast<const char*>(tone.data()), tone.size() * 4}));
    ASSERT_TRUE(WriteFile(folder / "served/visit.html", Page));
    // A picked file that an earlier run has left. It must be gone at the end, like the copies of
    // this run.
    ASSERT_TRUE(WriteFile(folder / "player/rvx/cache/picked-files/left-by-a-crash", ""));
    // The tone serves as the microphone, and what the program plays is thrown away.
    environment = "SDL_AUDIODRIVER=disk SDL_DISKAUDIOFILE=/dev/null SDL_DISKAUDIOFILEIN=" + folder.path + "/sound.raw ";
    const std::string open = "webgame " + server.Address() + "/files/visit.html\n";

    // The two choices are used in the order in which the page asks: first the file to pick, then
    // the place for the shared save.
    Play("choose " + folder.path + "/picked.bin\n" + "choose " + folder.path + "/exported.txt\n" + open +
         "until CommonPopup.messageText.text == \"This page wants to use the microphone.\" 30\n"
         "wait 0.3\n"
         "click Allow\n"
         "wait 2\n"
         "tap 270 480\n" // pages may only save files after a touch. The recording still runs
         "until scene ModeSelect5 30\n");
    // The 600000 bytes must arrive in 3 pieces, so a piece holds at least 200000 bytes but fewer
    // than 300000.
    EXPECT_EQ(Stored("report"), "3 " + Sha256Hex(picked) + "\nas it was");
    EXPECT_EQ(*ReadFile(folder / "exported.txt"), "ñ 音 ♪");
    EXPECT_TRUE(ListFiles(folder / "player/rvx/cache/picked-files").empty());

    // Needs no choices and no click, because the page finds its save and leaves out the picking
    // and recording.
    Play(open + "until scene ModeSelect5 30\n");
    EXPECT_EQ(Stored("report"), "again: ñ 音 ♪");
}

TEST_F(VisitTest, ALinkOpensItsGameWhileAnotherRunsAndOnlyOnce)
{
    // A path in the catalogue, here the cacheKey, must not lead out of the folder for packages.
    const std::string outside = folder / "player/rvx/x/1/kept.txt";
    // From files/web-game-packages, the cacheKey "../../x" leads to player/rvx/x, and version 1 to
    // x/1. Unpacking or clearing a package there would touch this file.
    ASSERT_TRUE(WriteFile(outside, "kept"));
    // Doubled braces are single ones in the result, and {0} is the server's address. "first" has
    // no package, while "lantern-tower" has a manifest and so needs a folder for its package.
    ASSERT_TRUE(WriteFile(folder / "served/catalog.json", fmt::format(R"({{"version": 9,
            "portal": {{"gameId": "portal", "url": "webgames/portal.html", "loadUrlDirectly": true}},
            "games": [{{"gameId": "first", "title": "First", "url": "webgames/spark-catcher.html"}},
                      {{"gameId": "lantern-tower", "title": "Lantern Tower", "url": "{0}/webgames/lantern-tower/",
                        "webVersion": 1, "packageManifestUrl": "{0}/webgames/lantern-tower/web-package.json",
                        "cacheKey": "../../x"}}]}})",
                                                                      server.Address())));
    // The screenshot doubles as a signal: once it exists, the first game is running with its
    // question open.
    const std::string running = folder / "running.png";
    // Play blocks this thread until the program ends, so the link has to come from another one. It
    // waits up to 60 seconds for the screenshot. XDG_DATA_HOME leads the second program to the
    // same player/rvx folder as the first, and the game must then open in the first.
    const std::jthread player([&] { // opens a link in another program
        for (int i = 0; i < 600 && !FileExists(running); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
        (void)std::system(
            ("XDG_DATA_HOME=" + folder.path + "/player " + BuildFolder() + "/rvx 'rvx://play?d=1&g=lantern-tower'")
                .c_str());
    });
    // The tap in the portal starts "first", and Close leaves its question open when the link
    // arrives. Escape must then raise a new question for "lantern-tower". After Yes, the 3 seconds
    // of waiting show that the link doesn't open its game a second time.
    Play("load ModeSelect5\n"
         "until ModeSelectController 20\n"
         "wait 1\n"
         "call ModeSelectController.OpenGameWebShell\n"
         "until WebView.isShown == true 30\n"
         "wait 1\n"
         "tap 270 280\n"
         "until WebShellGame.activeEntry.gameId == first 20\n"
         "until WebView.isLoading == false 20\n"
         "wait 1\n"
         "click Close\n" // the question closes with its game
         "shot " +
         running + "\n" +
         "until WebShellGame.activeEntry.gameId == lantern-tower 30\n"
         "until WebView.isShown == true 30\n"
         "wait 1\n"
         "key Escape\n"
         "until WebShellGame.isCloseConfirmationPending == true 10\n"
         "click Yes\n"
         "until scene ModeSelect5 20\n"
         "wait 3\n"
         "expect scene ModeSelect5\n");
    EXPECT_EQ(*ReadFile(outside), "kept");
    // The whole list is compared, so that a folder made anywhere else in the player's data is
    // noticed too.
    EXPECT_EQ(ListFolders(folder / "player/rvx"), (std::vector<std::string>{"files", "settings", "work", "x"}));
    EXPECT_EQ(ListFolders(folder / "player/rvx/x"), std::vector<std::string>{"1"});
    // The package still got a folder, but inside the one for packages.
    EXPECT_EQ(ListFolders(folder / "player/rvx/files/web-game-packages").size(), 1u);
}
