// Checks films on a stage: beside the song, in place of its music, before it, and films that can't be loaded.
#include "engine/scene/Resources.h"
#include "engine/video/VideoPlayer.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "engine/view/SpriteRenderer.h"
#include "game/data/SettingController.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/play/flow/InGameAnimationControl.h"
#include "game/play/flow/Pausing.h"
#include "game/play/music/MusicController.h"
#include "game/play/video/ColorFromVideo.h"
#include "game/play/video/YoutubeVideoPlayer.h"
#include "tests/engine/video/TestFilm.h"
#include "tests/game/play/SongPlay.h"

#include <algorithm>

using namespace engine;
using namespace rvx;
using namespace ::test;

namespace {

// The tests hang their films on the template of the "click" stage, start the song, and then
// compare the clocks of film and music in the running game. Changes to the template must therefore
// come before Start, while Music() and Film() can be used only after it, when play is set.
class Films : public SongPlay {
protected:
    Films() { EXPECT_TRUE(WriteFile(folder / "film.mkv", engine::test::MakeFilm("matroska", 8))); }

    std::string File(const char* name) { return "file://" + (folder / name); }
    Ref<MapData> Stage() { return clicks->Template("click")->Get<MapData>(); }

    // Makes the film a child of the stage, which alone leaves it beside the song. To tie it to the
    // song, the caller must also set it as the stage's videoPlayer.
    Ref<VideoPlayer> AddFilm(const char* name, const std::string& source)
    {
        Ref<Object> screen = World::Get().CreateDetached(name, &Stage()->GetObject());
        screen->Add<SpriteRenderer>();
        Ref<VideoPlayer> film = screen->Add<VideoPlayer>();
        film->SetSource(source);
        film->timeLimit = 2;
        return film;
    }

    MusicPlayer& Music() { return *play->musicController->musicPlayer; }
    const VideoPlayer& Film() { return *play->mapData->videoPlayer; }
    /// Waits until the music plays. Before that, the first notes fall for a while.
    void HearMusic()
    {
        // A failure here ends only this helper, and the test that called it goes on.
        ASSERT_TRUE(Until([this] { return Music().GetTime() > 0.5f; }, 5));
    }
    /// Returns the seconds between the times of the film and of the song.
    double Apart() { return std::abs(Film().Time() - Music().GetTime()); }
};

} // namespace

// The scale is the largest at which the middle part of the film still fits into the window, and
// the whole picture must then leave no bare edge. With a middle of 3 by 4 and a window of 9 by 21
// the scale is min(3, 5.25) = 3, so the film must be at least 7 high.
TEST(OwnFilms, FillWindowsOfAnyShape)
{
    for (const char* name : {"film/intro", "film/kitchen-enter", "film/kitchen-end"}) {
        const auto film = Film::Open(Resources::Load<FilmFile>(name)->bytes);
        ASSERT_TRUE(film) << name;
        const Vec2 middle = (*film)->Middle();
        for (const Vec2 window : {Vec2{9, 21}, {9, 16}, {3, 4}, {1, 1}, {16, 9}, {21, 9}}) {
            const float scale = std::min(window.x / middle.x, window.y / middle.y);
            EXPECT_GE(float((*film)->Width()) * scale, window.x * 0.999f) << name;
            EXPECT_GE(float((*film)->Height()) * scale, window.y * 0.999f) << name;
        }
    }
}

TEST_F(Films, PlayWithTheSongAndPauseWithIt)
{
    Stage()->videoPlayer = AddFilm("Film", "film/lantern");
    Start("click");
    HearMusic();
    EXPECT_LE(Apart(), 0.04);

    play->PauseGame();
    // Lets the pause take hold before the time is read, since the comparison below allows no
    // difference at all.
    Play(0.1);
    const double paused = Film().Time();
    Play(1);
    EXPECT_EQ(Film().Time(), paused);
    play->ResumeGame();
    ASSERT_TRUE(Until([this, paused] { return Film().Time() > paused + 0.5; }, 10));
    EXPECT_LE(Apart(), 0.04);

    Play(2);
    play->PreGameOver();
    play->Revival(false);
    ASSERT_TRUE(Until([this] { return play->isPlaying() && Film().IsPlaying(); }, 10));
    // Both clocks must have run for a while after the revival, or the check would only see where
    // they were set.
    Play(0.5);
    EXPECT_LE(Apart(), 0.04) << "after a revival";
}

TEST_F(Films, BehindTheSingersHaveEnoughPixelsForAWideWindow)
{
    Screen::Fit(1920, 1080);
    Start("copper-carnival");
    HearMusic();
    Play(0.5);
    const Ref<SpriteRenderer> film = FindFirst<VideoPlayer>()->Get<SpriteRenderer>();
    ASSERT_TRUE(film->sprite);
    const Rect place = film->WorldBounds();
    // The width of the film on the screen in pixels. It may not exceed the width of the sprite, or
    // the picture would be stretched.
    const float shown =
        play->mapCamera->WorldToScreen({place.Right(), 0, 0}).x - play->mapCamera->WorldToScreen({place.x, 0, 0}).x;
    EXPECT_LE(shown, film->sprite->size.x);
    Screen::Fit(540, 960);
}

TEST_F(Films, BesideTheSongWaitWhileHeadphonesAreAskedFor)
{
    AddFilm("Beside", "film/lantern");
    Start("click");
    HearMusic();
    const Ref<VideoPlayer> film = play->mapData->GetObject().GetInChildren<VideoPlayer>();
    // This film is not the song's videoPlayer, so its lead over the music is measured instead of
    // expected to be zero. If it ran on during the 3 seconds of waiting, the lead would grow by
    // about 3, far beyond the 0.1 allowed.
    const double ahead = film->Time() - Music().GetTime();
    play->OnAudioOutputChanged(true);
    Play(3);
    play->pausing.OnAudioChangeConfirmed();
    const float time = Music().GetTime();
    ASSERT_TRUE(Until([this, time] { return Music().GetTime() > time + 0.5f; }, 10));
    EXPECT_NEAR(film->Time() - Music().GetTime(), ahead, 0.1);
}

TEST_F(Films, ThatAreOverStayOver)
{
    ASSERT_TRUE(WriteFile(folder / "short.mkv", engine::test::MakeFilm("matroska", 2)));
    AddFilm("Beside", File("short.mkv"));
    Stage()->videoPlayer = AddFilm("Film", File("short.mkv"));
    Start("click");
    ASSERT_TRUE(Until([this] { return Music().GetTime() > 3; }, 10));
    const std::vector<Ref<VideoPlayer>> films = play->mapData->GetObject().AllInChildren<VideoPlayer>();
    // Without this check the loop in expectOver would pass on an empty list.
    ASSERT_EQ(films.size(), 2u);
    // Lets the music go on for half a second before looking, so that a film that was started again
    // by mistake has moved away from its end.
    auto expectOver = [&](const char* after) {
        const float time = Music().GetTime();
        ASSERT_TRUE(Until([this, time] { return Music().GetTime() > time + 0.5f; }, 10));
        for (const Ref<VideoPlayer>& film : films)
            EXPECT_EQ(film->Time(), film->Length()) << film->GetObject().name << " after " << after;
    };
    expectOver("its end");
    play->PauseGame();
    play->ResumeGame();
    expectOver("a pause");
    play->PreGameOver();
    play->Revival(false);
    expectOver("a revival");
}

TEST_F(Films, MayBeTheSongItself)
{
    Ref<VideoPlayer> film = AddFilm("Film", File("film.mkv"));
    Ref<YoutubeVideoPlayer> stream = film->GetObject().Add<YoutubeVideoPlayer>();
    // The song is the part of the film from 2 to 6 seconds. Its length is thus 4, and the music's
    // time 0 is the film's time 2.
    stream->startTime = 2;
    stream->endTime = 6;
    Stage()->videoPlayer = film;
    Start("click");
    EXPECT_FLOAT_EQ(Music().GetLength(), 4);
    HearMusic();
    EXPECT_NEAR(Film().Time(), Music().GetTime() + 2, 0.001);
    EXPECT_TRUE(Until([this] { return !play->isPlaying(); }, 6)) << "the song must end with its film";
}

TEST_F(Films, ThatDontComeLeaveTheSongToItsFiles)
{
    for (bool isVideoOnly : {true, false}) {
        SCOPED_TRACE(isVideoOnly);
        // Nothing is expected to answer at this port of the local machine, so the film fails
        // without any outside network.
        Ref<VideoPlayer> film = AddFilm("Film", "http://127.0.0.1:1/film.mkv");
        film->GetObject().Add<YoutubeVideoPlayer>();
        Stage()->videoPlayer = film;
        Stage()->isYoutubeVideoOnly = isVideoOnly;
        Start("click");
        HearMusic();
        // The song's own file is longer than 4 seconds, and the music must come from it whether or
        // not the stage asks for the video only.
        EXPECT_GT(Music().GetLength(), 4);
        EXPECT_FALSE(Film().IsPrepared());
    }
}

TEST_F(Films, KeepTheirPlaceWhileTheStageIsHidden)
{
    for (const bool isVideoOnly : {false, true}) {
        const Ref<VideoPlayer> film = AddFilm("Film", File("film.mkv"));
        film->GetObject().Add<YoutubeVideoPlayer>();
        Stage()->videoPlayer = film;
        Stage()->isYoutubeVideoOnly = isVideoOnly;
        Start("click");
        HearMusic();
        play->PauseGame();
        const float time = Music().GetTime();
        // The stage is hidden and shown within the pause, so the music must still be where it was
        // when the game resumes.
        play->pausing.ShowStage(false);
        Play(0.5);
        play->pausing.ShowStage(true);
        EXPECT_NEAR(Music().GetTime(), time, 0.01) << isVideoOnly;
        play->ResumeGame();
        EXPECT_TRUE(Until([&] { return Music().GetTime() > time + 0.5f; }, 10));
        EXPECT_LE(Apart(), 0.04);
    }
}

TEST_F(Films, GetReadyUnseenAndNoneHoldsThePlay)
{
    for (const char* source : {"film/lantern", "no/such/film"})
        AddFilm(source, source)->GetObject().SetActive(false);
    // These two are left active here, unlike the two above, yet the check below expects them to be
    // inactive once the song has started.
    for (const std::string& source : {File("film.mkv"), File("nothing.mkv")})
        AddFilm(source.c_str(), source)->GetObject().Add<YoutubeVideoPlayer>();
    Start("click");
    std::string found;
    // The argument true includes inactive objects, without which the list would miss these films.
    for (const Ref<VideoPlayer>& film : play->mapData->GetObject().AllInChildren<VideoPlayer>(true)) {
        found += film->IsPrepared() ? "ready " : film->HasFailed() ? "failed " : "nothing ";
        EXPECT_FALSE(film->GetObject().IsActive()) << film->Name();
    }
    // The films are listed in the order in which they were added, so each missing source shows up
    // right after one that loads.
    EXPECT_EQ(found, "ready failed ready failed ");
}

TEST_F(Films, ComeBeforeTheSongOneAfterTheOther)
{
    // The missing film comes first, to prove that a failed one is passed over and the next still
    // plays.
    for (const std::string& source : {File("nothing.mkv"), File("film.mkv")}) {
        Ref<VideoPlayer> film = AddFilm(source.c_str(), source);
        film->GetObject().SetActive(false);
        Stage()->listStartAnimation.push_back(&film->GetObject());
    }
    Stage()->videoPlayer = AddFilm("Behind", "film/lantern");
    GameConfig::IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 1;
    SongRun::ins->StartGame(GameMode::FreePlay, "click", false);
    // Hands over the bundle whose stage was changed above, so that the game plays with these
    // films.
    AssetDeliveryDownload::Instance().TakeMapBundle(SongCatalog::ins->GetSong("click"), clicks);
    LoadScene("Game");
    Frames(2);
    play = FindFirst<GameController>();
    // IsOnline tells the films before the song, which have file links, from the one behind it,
    // which is a resource and may be playing too.
    auto isShown = [] {
        return std::ranges::any_of(FindAll<VideoPlayer>(),
                                   [](auto& film) { return film->IsPlaying() && film->IsOnline(); });
    };
    ASSERT_TRUE(Until(isShown, 5));
    // The film lasts 8 seconds, so after 7.5 it must still be on and the song must not have begun.
    Play(7.5);
    EXPECT_TRUE(isShown());
    EXPECT_FALSE(play->isPlaying());
    EXPECT_TRUE(Until([this] { return play->isPlaying(); }, 8));
    EXPECT_FALSE(isShown());
    EXPECT_EQ(Film().GetTransform().LocalPosition(), Vec3()) << "the film behind the song must be back in its place";
}

TEST_F(Films, LendASpriteTheirColours)
{
    Ref<Object> light = CreateObject("Light");
    Ref<Object> screen = CreateObject("Screen");
    Ref<VideoPlayer> film = screen->Add<VideoPlayer>();
    film->SetSource(File("film.mkv"));
    Ref<ColorFromVideo> color = light->Add<ColorFromVideo>();
    color->videoPlayer = film;
    color->targetSpriteRenderer = light->Add<SpriteRenderer>();
    // Recording starts before the film does. In 1.1 seconds about 27 pictures pass, and the check
    // for more than 20 leaves room for a few missed ones.
    color->Record();
    film->Play();
    Play(1.1);
    // The test's film gets brighter in each second, 8 of 255 with each of its 25 pictures.
    ASSERT_GT(color->Colors.size(), 20u);
    // The two lists belong together by index: each colour needs the time at which it starts.
    ASSERT_EQ(color->Colors.size(), color->ColorTimes.size());

    Ref<Object> copy = CreateObject("Other light");
    Ref<ColorFromVideo> follower = copy->Add<ColorFromVideo>();
    follower->videoPlayer = film;
    follower->targetSpriteRenderer = copy->Add<SpriteRenderer>();
    follower->Colors = {Color{1, 0, 0, 1}, Color{0, 1, 0, 1}, Color{0, 0, 1, 1}};
    follower->ColorTimes = {0.5, 1, 1.5};
    // Goes back to the start, as the film has already run past the first two times of the track.
    // At about 0.6 the entry for 0.5 holds, which is red.
    film->SetTime(0);
    auto red = [&follower] { return follower->targetSpriteRenderer->color; };
    Play(0.6);
    EXPECT_EQ(red(), (Color{1, 0, 0, 1}));
    // The film is now at about 2.6, past the last time of 1.5, but the colour stays green and
    // never turns to the blue of the last entry.
    Play(2);
    EXPECT_EQ(red(), (Color{0, 1, 0, 1})) << "the last entry only ends the track";
}
