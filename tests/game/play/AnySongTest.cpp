// Plays each song on other stages, to other music and with other singers, and checks what players see and hear when the
// stage or the singers change. Each song is played in a few ways only; with RVX_EVERY_WAY=1 on all stages and in all
// modes of the list below.
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/PlayerSettingStorage.h"
#include "game/data/SettingController.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongRun.h"
#include "game/modes/words/TextGameController.h"
#include "game/play/events/DataEventHandler.h"
#include "game/play/music/MusicController.h"
#include "game/play/stage/AllModLoader.h"
#include "game/play/talk/Dialog.h"
#include "game/play/talk/TutorialController.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/animation/TextAnimation.h"
#include "game/ui/dialogs/CommonPopup.h"
#include "game/ui/loading/AlphaLoading.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"
#include "tests/engine/base/TestLog.h"
#include "tests/game/play/SongPlay.h"

#include <cmath>
#include <cstdlib>
#include <fmt/format.h>
#include <optional>

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

// The id names the song, its stage and its template under "maps/". An empty girlfriend means that
// nobody may stand in the third place.
struct SongCast {
    const char *id, *opponent, *girlfriend;
};
// OnAnyStage picks stages, music and modes by position in this list, so a song inserted in the
// middle changes the ways in which others are played.
constexpr SongCast Songs[] = {
    {"tutorial", "juno", ""},
    {"copper-carnival", "bram", "juno"},
    {"lamplight-strut", "bram", "juno"},
    {"umbrella-boogie", "bram", "juno"},
    {"nine-barrels", "tamsin", "juno"},
    {"ferry-tango", "tamsin", "juno"},
    {"salt-lantern", "tamsin", "juno"},
    {"paper-comets", "odette", "juno"},
    {"glass-elevator", "odette", "juno"},
    {"tin-moon-radio", "odette", "juno"},
    {"storm-kite", "gale", "juno"},
};
constexpr std::string_view Carnival = "copper-carnival", Snake = "brass-snake";

/// How a song is played. An empty text means that nothing was chosen.
struct Way {
    // Stage and music are both given as song ids, singer and opponent as character ids.
    GameMode mode = GameMode::FreePlay;
    std::string stage, music, singer, opponent;
    bool isSwapped = false;
};

/// The events of a song's stage, read from its template.
class Script {
public:
    // Reads the template instead of the stage being played, so the expectations don't depend on
    // what happened in the play. The length of a beat must belong to the music whose events are
    // read.
    Script(const std::string& song, float secondsPerBeat) : beat(secondsPerBeat)
    {
        const Ref<Object> stage = Resources::Template("maps/" + song);
        events = stage->GetInChildren<DataEventHandler>(true);
    }

    // Visits an event once for each of its beats and once for each of its start times. Beats are
    // turned into seconds: beat 8 at 0.5 seconds per beat is second 4. The visits follow the list,
    // not the time, so callers have to compare times themselves.
    template<class F> void ForEach(NoteTriggerType type, F visit) const
    {
        for (const NoteEventItemRef& item : events->listNoteEvents)
            if (item->triggerType == type) {
                for (int at : item->curBeats)
                    visit(item, float(at) * beat);
                for (float time : item->startTimes)
                    visit(item, time);
            }
    }
    /// Returns the last event of this type up to a time, and when it happens. Returns null and -1 if there is none.
    std::pair<NoteEventItemRef, float> LastOf(NoteTriggerType type, float time) const
    {
        std::pair<NoteEventItemRef, float> last{nullptr, -1.0f};
        ForEach(type, [&](const NoteEventItemRef& item, float at) {
            // Since the visits aren't sorted by time, each one is compared with the latest found
            // so far. Of two events at the same time the one visited later wins, and starting from
            // -1 lets an event at second 0 count.
            if (at <= time && at >= last.second)
                last = {item, at};
        });
        return last;
    }

private:
    Ref<DataEventHandler> events;
    float beat;
};

// Plays the song of the parameter with AutoPlay. PlayIn stores the choices, opens the song, and
// jumps to each moment at which the stage, a singer or the lyrics change; there it listens and
// compares singers, camera and lyrics with the script. The choices are stored settings and thus
// outlast a play, so Choose writes or erases each of them every time.
class AnySong : public SongPlay, public testing::WithParamInterface<SongCast> {
protected:
    AnySong()
    {
        SceneSound::Get().mixer.onBlock = [this](const float* stereo, int frames) {
            // The samples of left and right alternate, so a block holds twice as many values as
            // frames. The maximum grows until ListenToBoth resets it.
            for (int i = 0; i < 2 * frames; ++i)
                loudest = std::max(loudest, std::abs(stereo[i]));
        };
    }
    ~AnySong() override
    {
        // The mixer outlives this object, and the callback writes to one of its members, so it
        // must be removed here. Choose then erases the stored choices, so that the next test
        // starts without them.
        SceneSound::Get().mixer.onBlock = {};
        Choose({});
    }

    void Choose(const Way& way)
    {
        auto choose = [](const char* key, const std::string& id) {
            // An empty id erases the key instead of storing an empty text, because nothing chosen
            // is expressed by a missing entry.
            id.empty() ? StoredSettings().Erase(key) : StoredSettings().SetText(key, id);
        };
        choose("MAP-InUseCharacter", way.stage);
        choose("SONG-InUseCharacter", way.music);
        choose("InUseCharacter", way.singer);
        choose("OP-InUseCharacter", way.opponent);
        // The reset follows the writing, so that a selection read afterwards finds the new ids.
        SelectedCharacterResource::Instance().ResetSelectedCharacter();
        if (ComingPlay::ins)
            ComingPlay::ins->isSwapCharacter = way.isSwapped;
    }

    // Plays the song once in the given way and checks it around each moment of the script. Each
    // call opens the song anew, so calls don't build on one another.
    void PlayIn(const Way& way)
    {
        SCOPED_TRACE(fmt::format("{} in {}, on {}, to {}, with {} and {}{}", GetParam().id, NameOf(way.mode), way.stage,
                                 way.music, way.singer, way.opponent, way.isSwapped ? ", swapped" : ""));
        Choose(way);
        // Drops errors logged earlier, so that the check at the end speaks of this play alone.
        errors.Take();
        Open(GetParam().id, way.mode);
        EXPECT_TRUE(Until([this] { return play->timeUntilMusicStart <= 0; }, 5));
        AudioManager2::Instance().EffectOn(false);
        // Turns the music off, so that only the singers are heard
        play->musicController->musicPlayer->SetVolume(false, 0);
        // The chosen music brings its own events, but only in modes that allow it. Elsewhere the
        // song keeps its own music, and so its own script.
        const Script script(way.music.empty() || !ModeChoice::ins->CanCustomMusicSong() ? GetParam().id : way.music,
                            play->musicController->timePerBeat);
        const float end = play->musicController->GetTotalTimePlay();
        for (float moment : Moments(script)) {
            // The moments are sorted, so none after this one can lie within the song.
            if (moment > end)
                break;
            SCOPED_TRACE(fmt::format("second {}", moment));
            // SkipTime takes a distance, not a position: to reach second 29 for a change at second
            // 30 while standing at 12, it gets 17. The distance is negative if two moments lie
            // less than about three seconds apart.
            play->SkipTime(moment - 1 - play->GetSongPosition());
            // Listening starts a second before the change and normally ends two seconds after it,
            // so the checks below see the new state. Near the end it is shorter: with an end at
            // 100 and a change at 98 it lasts 1.5 seconds, from 97 to 98.5.
            ListenToBoth(std::min(3.0f, end - moment - 0.5f));
            ExpectNothingOver();
            ExpectCast(way, script);
            ExpectDirection(script);
            // AutoPlay hits the notes, so a miss would mean that the jump or the change made it
            // lose some.
            EXPECT_EQ(play->missCount, 0);
        }
        EXPECT_EQ(errors.Take(), "");
    }

    /// Opens the song. If a conversation comes first, as in the story, checks that it belongs to this song, and skips
    /// it.
    void Open(const std::string& song, GameMode mode)
    {
        // The difficulty is set before StartGame, so that it already holds when the song starts.
        ModeChoice::ins->gameDifficultMode = Difficulty::normal;
        SongRun::ins->StartGame(mode, song, false);
        LoadScene(SongRun::ins->GetSceneGameName());
        Frames(2);
        play = FindFirst<GameController>();
        play->AutoPlay();
        // Either the song starts directly or a conversation opens first; both end the wait.
        ASSERT_TRUE(Until([this] { return play->isPlaying() || FindFirst<Dialog>(); }, 10));
        if (const Ref<Dialog> talk = FindFirst<Dialog>()) {
            EXPECT_EQ(talk->dialogTextId, "talk/" + song + "/before");
            EXPECT_TRUE(Until([] { return !FindFirst<AlphaLoading>(); }, 0.2)) << "the loading cover must have gone";
            play->SkipAnimation();
        }
        if (const Ref<TutorialController> lesson = FindFirst<TutorialController>())
            DestroyNow(lesson); // the tutorial would stop the song for each new kind of note
        ASSERT_TRUE(Until([this] { return play->isPlaying(); }, 10));
    }

    /// Returns when the stage or a singer changes, and when the first lyrics after second 20 are shown.
    std::vector<float> Moments(const Script& script)
    {
        std::vector<float> moments;
        if (const Ref<AllModLoader> stages = FindFirst<AllModLoader>())
            for (const TimingMap& stage : stages->listMapId)
                if (stage.time > 0)
                    moments.push_back(stage.time);
        auto add = [&](const NoteEventItemRef&, float at) { moments.push_back(at); };
        script.ForEach(NoteTriggerType::Change_Character, add);
        std::optional<float> words;
        script.ForEach(NoteTriggerType::Lyric, [&](const NoteEventItemRef&, float at) {
            // Keeps the earliest, as the events may come in any order: of lyrics at 25 and 22
            // seconds, 22 remains.
            if (at > 20 && (!words || at < *words))
                words = at;
        });
        if (words)
            moments.push_back(*words);
        // PlayIn needs the times in ascending order, because it stops at the first one beyond the
        // end.
        std::ranges::sort(moments);
        return moments;
    }

    /// Checks that the singing of both sides can be heard. A side counts as singing from the moment it hits a note
    /// until the other side hits one.
    void ListenToBoth(double seconds)
    {
        struct Side {
            int frames = 0;
            float sound = 0;
        } sides[2];
        // Until the first note is hit nobody counts as singing, and those frames are left out.
        Side* singing = nullptr;
        // The index is the flag itself: 0 for the player's side, 1 for the opponent's. The
        // listener refers to local variables, so it must be removed before this method returns.
        const int listener = play->onTouchBox.Add([&](Ref<BoxBase> note) { singing = &sides[note->isOpponent]; });
        for (double time = 0; time < seconds; time += 1 / 60.0) {
            // The mixer callback raises this value while the frame runs, so it has to start at
            // zero for each frame.
            loudest = 0;
            Frames(1, 1 / 60.0);
            if (singing) {
                ++singing->frames;
                singing->sound += loudest;
            }
        }
        play->onTouchBox.Remove(listener);
        for (const Side& side : sides)
            if (side.frames > 0)
                EXPECT_GT(side.sound / float(side.frames), 0.05f) << "silent: side " << &side - sides;
    }

    void ExpectNothingOver()
    {
        EXPECT_TRUE(play->isPlaying());
        EXPECT_FALSE(FindFirst<AlphaLoading>());
        // These two screens exist all the time, so their content must be hidden, whereas the
        // loading cover and the dialog must not exist at all.
        EXPECT_FALSE(SceneLoading::Instance()->content->IsActive());
        EXPECT_FALSE(SceneLoadingIcon::Instance()->content->IsActive());
        EXPECT_FALSE(FindFirst<Dialog>());
    }

    // Checks that this character stands in the place, visible and near the middle of the stage. An
    // empty name means that the place must be empty.
    void ExpectSinger(const Ref<Character>& singer, std::string_view who)
    {
        SCOPED_TRACE(who);
        if (who.empty()) {
            EXPECT_FALSE(singer);
            return;
        }
        ASSERT_TRUE(singer);
        const bool isSnake = who == Snake; // the snake has Bram's icon
        EXPECT_EQ(singer->icon, Resources::Load<Sprite>(fmt::format("icons/{}-calm", isSnake ? "bram" : who)));
        EXPECT_EQ(singer->GetArt() == Character::Art::Skeleton, isSnake);
        EXPECT_TRUE(singer->GetObject().IsActiveInTree());
        EXPECT_GT(singer->GetAlpha(), 0.9f);
        // Measured in the stage's own coordinates, so that camera moves and the size of the stage
        // don't affect the limits.
        const Vec3 foot = play->mapData->GetTransform().PointToLocal(singer->GetFootPosition());
        EXPECT_LT(std::abs(foot.x), 2);
        EXPECT_LT(std::abs(foot.y), 1.2f);
    }

    // Works out who should stand in each place at the current second, in this order: the chosen
    // opponent or the song's own, then the snake, then Pip as a substitute, and last the swapped
    // sides.
    void ExpectCast(const Way& way, const Script& script)
    {
        const float now = play->GetSongPosition();
        std::string opponent = way.opponent.empty() ? GetParam().opponent : way.opponent;
        if (GetParam().id == Carnival) {
            const auto [change, at] = script.LastOf(NoteTriggerType::Change_Character, now);
            const bool isAtHome = way.stage.empty() || way.stage == Carnival, isParade = now > 61.4f && now < 74.4f;
            // A change event to the snake applies even to a chosen opponent. The parade needs the
            // song's own stage and no chosen opponent: at second 70 the snake is expected there,
            // but with "gale" chosen, Gale stays unless such an event came before.
            if ((change && change->mappingEventData2 == "BrassSnake") || (isAtHome && isParade && way.opponent.empty()))
                opponent = Snake;
        }
        // If the chosen singer already stands on the stage in another place, Pip takes that place.
        std::string companion = GetParam().girlfriend;
        for (std::string* other : {&opponent, &companion})
            if (*other == way.singer && !way.singer.empty())
                *other = "pip";
        const MapData& stage = *play->mapData;
        const bool isSwapped = ComingPlay::ins->isSwapCharacter; // in the story, sides can't be swapped
        // When sides are swapped, the chosen singer is expected in the opponent's place and the
        // opponent in the player's.
        ExpectSinger(isSwapped ? stage.opPlayer : stage.myPlayer, way.singer.empty() ? "pip" : way.singer);
        ExpectSinger(isSwapped ? stage.myPlayer : stage.opPlayer, opponent);
        ExpectSinger(stage.girlFriendPlayer, companion);
    }

    // Checks the camera zoom and the lyrics against the latest events up to now.
    void ExpectDirection(const Script& script)
    {
        const float now = play->GetSongPosition();
        const auto [zoom, since] = script.LastOf(NoteTriggerType::Set_Cam_Zoom, now);
        // Zooming in makes the camera's size smaller: a base size of 6 and a size of 3 mean a zoom
        // of 2. Without a zoom event it must be 1.
        EXPECT_NEAR(play->mapCameraBaseSize / play->mapCameraSize, zoom ? std::stof(zoom->mappingEventData1) : 1, 1e-3);
        const auto [line, said] = script.LastOf(NoteTriggerType::Lyric, now);
        // Lyrics are checked only while they are fresh. PlayIn stops about two seconds after a
        // change, which is still within this limit.
        if (line && now - said < 2.5f) {
            const Ref<TextAnimation> words = play->mapData->GetObject().GetInChildren<TextAnimation>(true);
            ASSERT_TRUE(words);
            // The shown text may hold more than this line, so it only has to contain it.
            EXPECT_NE(words->textUI->Text().find(line->mappingEventData2), std::string::npos) << words->textUI->Text();
        }
    }

    // Collects errors for as long as the test lives; PlayIn empties it before and after each play.
    LogLines errors{LogLevel::Error};
    float loudest = 0; ///< the loudest sample of this frame
};

} // namespace

/// The game modes that show a stage.
constexpr GameMode Modes[] = {
    GameMode::FreePlay,  GameMode::FreePlayNoteUp,       GameMode::StoryMode,       GameMode::FreePlayLandscape,
    GameMode::TwoJivler, GameMode::FreePlayShottingGame, GameMode::StoryModeNoteUp, GameMode::FreePlayNoteUpLandscape,
    GameMode::Challenge, GameMode::PracticeFreePlay};

TEST_P(AnySong, OnAnyStage)
{
    const size_t song = size_t(std::ranges::find(Songs, GetParam().id, &SongCast::id) - Songs);
    // Counts on from this song and wraps around: from "tin-moon-radio" at index 9, two further is
    // index 11 % 11 = 0, the tutorial.
    auto other = [song](size_t distance) { return Songs[(song + distance) % std::size(Songs)].id; };
    auto mode = [song](size_t distance) { return Modes[(song + distance) % std::size(Modes)]; };
    // Any value switches this on, even 0. It makes 11 stages in 10 modes, each with and without
    // other music and singers: 220 plays for each song.
    if (std::getenv("RVX_EVERY_WAY")) {
        for (size_t stage = 0; stage < std::size(Songs); ++stage)
            for (size_t i = 0; i < std::size(Modes); ++i) {
                PlayIn({Modes[i], other(stage)});
                PlayIn({Modes[i], other(stage), other(i), "juno", "gale", true});
            }
        return;
    }
    const bool isOdd = song % 2 == 1;
    // The stage of "copper-carnival" changes its opponent on the way, so the other songs are
    // played there, and that song itself on the next one's stage.
    PlayIn({mode(0), GetParam().id == Carnival ? other(1) : std::string(Carnival), "", isOdd ? "juno" : ""});
    PlayIn({GameMode::FreePlay, "", "", "juno", "gale", !isOdd});
    // For example "lamplight-strut", index 2, is played in the mode at index 8, Challenge, on the
    // stage of "nine-barrels" to the music of "paper-comets". It is even, so it keeps its opponent
    // and isn't swapped.
    PlayIn({mode(6), other(2), other(5), "", isOdd ? "tamsin" : "", isOdd});
}

/// The events of a stage are written for certain notes. If a song gets new notes, its events may no longer fit.
TEST_P(AnySong, IsDirectedByWhoSings)
{
    Open(GetParam().id, GameMode::FreePlay);
    const std::vector<BoxRef>& notes = play->musicController->levelData->boxes;
    auto hasNote = [&](float from, float to, auto isMeant) {
        return std::ranges::any_of(notes, [&](const BoxRef& note) {
            // Finds notes that overlap the span, even if they begin before it: one from 9.8 to
            // 10.2 counts for 10 to 10.5. Notes that only touch its border don't. The condition
            // may be a function or a member of the note.
            return std::invoke(isMeant, *note) && note->start_time < to && note->EndTime() > from;
        });
    };
    auto sings = [&](std::string_view who, float from, float to) {
        return hasNote(from, to, [who](const BoxBaseData& note) {
            // A note marked for the girlfriend is hers, whichever side the other flag names, so
            // that flag is asked first.
            return who == (note.gfSection ? "gf" : note.mustHitSection ? "bf" : "dad");
        });
    };
    const Script script(GetParam().id, play->musicController->timePerBeat);
    script.ForEach(NoteTriggerType::Play_Animation, [&](const NoteEventItemRef& item, float at) {
        // An animation must not start while the same character sings, nor within half a second
        // before.
        EXPECT_FALSE(sings(item->mappingEventData2, at, at + 0.5f)) << item->mappingEventData1 << " at " << at;
    });
    script.ForEach(NoteTriggerType::Change_Character, [&](const NoteEventItemRef& item, float at) {
        const float songEnd = notes.back()->EndTime();
        // The new character's time lasts until the same place changes again, or else until the
        // last note. With changes of "dad" at 40 and 60 seconds, the first needs a note of "dad"
        // between them.
        float until = std::max(songEnd, at);
        script.ForEach(NoteTriggerType::Change_Character, [&](const NoteEventItemRef& other, float next) {
            if (next > at && other->mappingEventData1 == item->mappingEventData1)
                until = std::min(until, next);
        });
        // A change after the last note is allowed, since nobody sings any more.
        EXPECT_TRUE(at > songEnd || sings(item->mappingEventData1, at, until)) << item->mappingEventData2;
    });
    // While players spell a word, there must be no notes for them to hit.
    auto isWordOpen = [] {
        const Ref<TextGameController> word = TextGameController::ins;
        return word && word->timeCountDown->GetObject().IsActiveInTree();
    };
    script.ForEach(NoteTriggerType::None, [&](const NoteEventItemRef& item, float at) {
        // Lands just before the event, so that it is passed in normal play rather than jumped
        // over.
        play->SkipTime(at - 0.1f - play->GetSongPosition());
        EXPECT_TRUE(Until([&] { return isWordOpen() || play->GetSongPosition() > at + 1; }, 5));
        // Not each event of this type opens a word. If none is open a second after its time, there
        // is nothing to check, and the next event follows.
        if (!isWordOpen())
            return;
        const float opened = play->GetSongPosition();
        EXPECT_TRUE(Until([&] { return !isWordOpen(); }, 12));
        // Notes may begin again shortly before the word closes: if it is open from 50 to 56
        // seconds, the player's notes are forbidden only up to 55.7.
        constexpr float ToReturn = 0.3f;
        EXPECT_FALSE(hasNote(opened, play->GetSongPosition() - ToReturn, &BoxBaseData::mustHitSection))
            << item->eventName << " at " << at;
    });
}

INSTANTIATE_TEST_SUITE_P(Songs, AnySong, testing::ValuesIn(Songs), [](const auto& song) {
    std::string name = song.param.id;
    // GoogleTest allows only letters, digits and underscores in these names.
    std::ranges::replace(name, '-', '_');
    return name;
});
