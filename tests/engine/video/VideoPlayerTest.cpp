/*
 * Plays generated films on a small offscreen display and compares three clocks: the player's time,
 * the time read from the picture's brightness, and the time read from the last sample heard. The
 * fixture's listeners append a word to one string for each event, so a single comparison checks
 * which events came, how often and in what order. Prepare writes a film to the test's folder and
 * leaves the player ready, with the events already taken. Other tests cover the visible middle of
 * a film, the limits of foreign packages, and sources that fail.
 */
#include "engine/video/VideoPlayer.h"

#include "engine/audio/SceneSound.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "engine/view/Camera.h"
#include "engine/view/Display.h"
#include "engine/view/SpriteRenderer.h"
#include "tests/engine/audio/TestSounds.h"
#include "tests/engine/base/TestFolder.h"
#include "tests/engine/object/Probe.h"
#include "tests/engine/scene/Parts.h"
#include "tests/engine/video/TestFilm.h"

#include <chrono>
#include <cmath>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using namespace engine;
using namespace engine::test;

namespace {

class VideoPlayerTest : public ::test::WorldTest {
protected:
    // The folder and the display are members with initializers, so both exist before this body
    // uses the folder and creates objects.
    VideoPlayerTest()
    {
        World::Get().SetStepped(true); // films then follow the stepped clock too
        Resources::SetFolder(folder.path);
        // With so small a size the camera sees just a patch around the film's middle, which is
        // where ShownTime reads its pixel.
        CreateObject("Camera")->Add<Camera>()->size = 0.1f;
        Ref<Object> screen = CreateObject("Screen");
        screen->Add<SpriteRenderer>();
        player = screen->Add<VideoPlayer>();
        player->onPrepared.Add([this] { events += "prepared "; });
        player->onStarted.Add([this] { events += "started "; });
        player->onSeekCompleted.Add([this] { events += "sought "; });
        player->onEndReached.Add([this] { events += "end "; });
        player->onError.Add([this](const std::string&) { events += "error "; });
    }

    // The world and the resource folder are shared by the whole program, so the next test must
    // find them as they were.
    ~VideoPlayerTest() override
    {
        World::Get().SetStepped(false);
        Resources::SetFolder(GetFolders().data);
    }

    void Prepare(const std::string& film)
    {
        // The name stays film.mkv even when the content is a mov, so the player can't rely on the
        // ending.
        EXPECT_TRUE(WriteFile(folder / "film.mkv", film));
        player->SetSource("film");
        player->Prepare();
        EXPECT_EQ(TakeEvents(), "") << "events must not be raised inside the call";
        ::test::Frames(2);
        EXPECT_EQ(TakeEvents(), "prepared ");
    }
    std::string TakeEvents() { return std::exchange(events, ""); }

    // One pixel in the middle is enough, because each picture has the same brightness all over.
    double ShownTime() const { return TimeOfPicture(display->ReadScreen().At(32, 32).r); }
    /// Returns the difference between two times within a second. The end of a second is close to its beginning.
    static double Apart(double a, double b) { return std::abs(std::remainder(a - b, 1)); }

    TestFolder folder;
    std::unique_ptr<Display> display = std::move(*Display::Open({.width = 64, .height = 64, .offscreen = true}));
    Ref<VideoPlayer> player;
    std::string events;
};

} // namespace

TEST_F(VideoPlayerTest, PictureAndSoundShowTheSameTime)
{
    for (const char* container : {"mov", "matroska"}) {
        SCOPED_TRACE(container);
        Prepare(MakeFilm(container, 4));
        EXPECT_NEAR(player->Length(), 4, 0.05);
        player->Play();
        ::test::Frames(3);
        MixerRecorder heard(SceneSound::Get().mixer);
        // Short, long and uneven frames must not pull picture and sound apart. Together they last
        // about 1.26 seconds, so the test passes from one second into the next but stays clear of
        // the film's end.
        for (double frame : {1 / 60.0, 1 / 30.0, 1 / 144.0, 0.1})
            for (int i = 0; i < 8; ++i) {
                ::test::Frames(1, frame);
                const double sound = TimeOfSample(heard.Left(heard.Frames() - 1));
                EXPECT_LE(Apart(sound, player->Time()), 0.001);
                // A picture stays for 0.04 seconds, so it may be that much older than the sound,
                // plus a little for rounding.
                EXPECT_LE(Apart(sound, ShownTime()), 0.041) << player->Time();
            }
        EXPECT_EQ(TakeEvents(), "started ");
    }
}

TEST_F(VideoPlayerTest, PauseHoldsBothAndSeeksLeadAnywhere)
{
    Prepare(MakeFilm("matroska", 4));
    player->Play();
    ::test::Frames(30);
    player->Pause();
    ::test::Frames(2);
    const double paused = player->Time(), shown = ShownTime();
    ::test::Frames(60);
    // Exact equality is meant here: a paused clock must not creep at all during a second of
    // frames.
    EXPECT_EQ(player->Time(), paused);
    EXPECT_EQ(ShownTime(), shown);
    EXPECT_EQ(TakeEvents(), "started ");

    // The jumps go forwards and backwards. The player is still paused, so after four frames its
    // time must still be the one asked for.
    for (double time : {3.3, 0.52, 2.0, 3.9}) {
        player->SetTime(time);
        EXPECT_EQ(TakeEvents(), "");
        ::test::Frames(4);
        EXPECT_EQ(TakeEvents(), "sought ");
        EXPECT_NEAR(player->Time(), time, 0.001);
        EXPECT_LE(Apart(ShownTime(), time), 0.041) << time;
    }
    player->Play();
    ::test::Frames(60);
    // Playing goes on from the last seek at 3.9 seconds, so the film of 4 seconds ends well within
    // these 60 frames.
    EXPECT_EQ(TakeEvents(), "started end ");
    EXPECT_FALSE(player->IsPlaying());
}

TEST_F(VideoPlayerTest, SilentFilmsPlayAndLoop)
{
    player->loop = true;
    Prepare(MakeFilm("mov", 1, false));
    player->Play();
    ::test::Frames(150);
    // 150 frames are 2.5 seconds, so a film of one second ends twice. Starting over raises no
    // second "started".
    EXPECT_EQ(TakeEvents(), "started end end ");
    EXPECT_TRUE(player->IsPlaying());
    EXPECT_LE(Apart(ShownTime(), player->Time()), 0.041);
}

TEST_F(VideoPlayerTest, AFilmThatTellsItsMiddleGoesOnAroundItsPlace)
{
    const Ref<Image> place = player->GetObject().Add<Image>();
    place->preserveAspect = true;
    place->GetTransform().SetSize({100, 60});
    const struct {
        const char* middle;
        // The middle is fitted into 100 x 60 and the whole film grows with it. For "32x16" the
        // factor is the smaller of 100 / 32 and 60 / 16, so 3.125, and 64 pixels become 200. For
        // "16x32" it is 60 / 32, which gives 120. Without a readable size the whole film is
        // fitted, which gives 60.
        float side; ///< width and height of the whole film
    } cases[] = {{nullptr, 60}, {"32x16", 200}, {"16x32", 120}, {"much", 60}};
    for (const auto& [middle, side] : cases) {
        Resources::SetFolder(folder.path); // otherwise the film of the case before would be used again
        Prepare(MakeFilm("matroska", 1, false, middle));
        DrawList list;
        Painter painter{list, {}};
        place->Draw(painter);
        ASSERT_EQ(list.Quads().size(), 1u);
        // Corners 0 and 2 lie opposite each other. Their distance is taken without sign, so the
        // direction of the axes doesn't matter.
        const auto& corner = list.Quads()[0].corner;
        EXPECT_FLOAT_EQ(std::abs(corner[2].x - corner[0].x), side) << (middle ? middle : "all");
        EXPECT_FLOAT_EQ(std::abs(corner[2].y - corner[0].y), side) << (middle ? middle : "all");
    }
}

// The same template is loaded twice, first as foreign content and then with the default trust. The
// foreign one may play the film in its own package, but gets neither an address nor a file of the
// machine.
TEST_F(VideoPlayerTest, DownloadedStagesHaveFilmsOfTheirOwnOnly)
{
    const char* text = "Stage\n"
                       "    Own\n        +VideoPlayer  source=film\n"
                       "    Spy\n        +VideoPlayer  address={url=\"http://127.0.0.1:1/me.webm\"}\n"
                       "    File\n        +VideoPlayer  source=\"file:///etc/film\"\n";
    Package stage =
        ::test::MakePackage({{"a.template", text}, {"film.mkv", MakeFilm("matroska", 1)}}, Package::Trust::Foreign);
    const Ref<Object> tree = Instantiate(stage.Template("a"));
    auto film = [&tree](const char* name) { return tree->Find(name)->Get<VideoPlayer>(); };
    film("Own")->Play();
    ::test::Frames(3);
    EXPECT_TRUE(film("Own")->IsPlaying());
    EXPECT_FALSE(film("Spy")->IsOnline());
    EXPECT_EQ(film("File")->Name(), "none");
    Package ours = ::test::MakePackage({{"a.template", text}});
    EXPECT_TRUE(ours.Template("a")->Find("Spy")->Get<VideoPlayer>()->IsOnline())
        << "the program's own content may load films from addresses";
}

TEST_F(VideoPlayerTest, ComeFromAddressesOrEndInOneError)
{
    const std::string film = MakeFilm("mov", 2);
    ASSERT_TRUE(WriteFile(folder / "page.mp4", "<html>no film</html>"));
    // A mov written this way has its index at the end, so the first half lacks what is needed to
    // open it.
    ASSERT_TRUE(WriteFile(folder / "half.mp4", film.substr(0, film.size() / 2)));
    ASSERT_TRUE(WriteFile(folder / "whole.mp4", film));
    const int server = socket(AF_INET, SOCK_STREAM, 0); // accepts connections, but never answers
    // Port 0 lets the system choose a free port, which getsockname reads back for the last case.
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    ASSERT_EQ(bind(server, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(listen(server, 5), 0);
    getsockname(server, reinterpret_cast<sockaddr*>(&address), &size);

    const struct {
        std::string source;
        const char* events;
    } cases[] = {
        {"file://" + (folder / "whole.mp4"), "prepared started "},
        {"file://" + (folder / "nothing.mp4"), "error "},
        {"file://" + (folder / "page.mp4"), "error "},
        {"page", "error "},
        {"half", "error "},
        {"no/such/film", "error "},
        {"http://127.0.0.1:1/film.mp4", "error "},
        {"http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/film.mp4", "error "},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.source);
        player->SetSource(c.source);
        player->Prepare();
        // Play comes before the film is ready. The player must remember it and start once it is
        // prepared, and a failed film must not count as playing.
        player->Play();
        EXPECT_EQ(TakeEvents(), "");
        // 700 frames are more than 11 seconds of stepped time, enough for the case in which the
        // server stays silent. The short sleep gives work outside this thread real time to run.
        for (int frame = 0; frame < 700 && events.empty(); ++frame) { // opening a film fails after ten seconds
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            ::test::Frames();
        }
        ::test::Frames(5);
        EXPECT_EQ(TakeEvents(), c.events);
        EXPECT_EQ(player->IsPlaying(), c.events[0] == 'p');
    }
    close(server);
}
