// Puts looks that the player has chosen, and those of the stage, into the play: countdown, effects, bars and texts.
// Also prepares the stage's films, so that they start with the music.
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/DebugLog.h"
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"
#include "game/play/field/FieldLooks.h"
#include "game/play/hud/GameUI.h"
#include "game/play/hud/HealthBar.h"
#include "game/play/hud/MusicTimeBar.h"
#include "game/play/music/MusicController.h"
#include "game/play/notes/BoxBase.h"
#include "game/play/start/ChosenLook.h"
#include "game/play/video/YoutubeVideoPlayer.h"
#include "game/stage/MapData.h"
#include "game/ui/animation/ShowAnimation.h"

#include <algorithm>

namespace rvx {

using namespace engine;

static const PlayerSettingStorage& Chosen() { return ApplicationStorageFactory::Instance().PlayerSettingStorage; }

// If UseLook can't load the chosen look, it doesn't call `take` and the map keeps its own
// introAsset. The flag is set in both cases, so a later call returns at once instead of trying
// again.
Routine GameController::LoadCountDownIntro(MapRef map)
{
    if (GameConfig::COUNT_DOWN_START_GAME_ENABLE < 1 || !Chosen().HasCustomCountDown() || isCountDownIntroLoaded)
        co_return;
    auto take = [map](ObjectRef found) { map->introAsset = found->Get<IntroData>(); };
    co_await UseLook(&CustomObjectCacheManager::countDownStartGame, take);
    isCountDownIntroLoaded = true;
}

// Puts the chosen effect in two places: the stage's tapEffect and the templates of short and long
// notes. Neither changes if the look can't be loaded.
Routine GameController::LoadCustomTouchEffect()
{
    if (GameConfig::CUSTOM_TOUCH_EFFECT_ENABLE < 1 || !Chosen().HasCustomTouchEffect())
        co_return;
    auto take = [this](ObjectRef found) {
        mapData->tapEffect = found;
        // Comes before the loop, whose list reads boxSquarePrefab and boxSquareLongPrefab only
        // after this call has returned. Both templates must have a BoxBase.
        fieldLooks.OwnNoteTemplates();
        for (const ObjectRef& note : {boxSquarePrefab, boxSquareLongPrefab})
            note->Get<BoxBase>()->touchEffPrefab = found;
    };
    co_await UseLook(&CustomObjectCacheManager::touchEffect, take);
}

Routine GameController::LoadCustomComboText(MapRef map)
{
    if (GameConfig::CUSTOM_COMBO_TEXT_ENABLE < 1 || !Chosen().HasCustomComboText())
        co_return;
    auto take = [map](ObjectRef found) { map->textScoreBonusEffect = found->Get<TextScoreBonusEffect>(); };
    co_await UseLook(&CustomObjectCacheManager::comboText, take);
}

// Looks for a source in three steps: the chosen look, then the stage's own effect, then the usual
// prefab. If all three are absent, comboTextEffectEachTurn stays as it was.
Routine GameController::LoadComboTextEachTurn()
{
    if (GameConfig::CUSTOM_COMBO_TEXT_EACH_TURN_ENABLE >= 1 && Chosen().HasCustomComboTextEachTurn()) {
        auto take = [this](ObjectRef found) { mapData->comboTextEachTurnEffect = found->Get<ComboTextEffect>(); };
        co_await UseLook(&CustomObjectCacheManager::comboTextEachTurn, take);
    }
    // Read only after the wait above, because `take` writes the chosen look to this same field.
    Ref<ComboTextEffect> source = mapData->comboTextEachTurnEffect;
    if (!source)
        if (ObjectRef usual = Resources::Template("Prefabs/ComboTextEffectEachTurn"))
            source = usual->Get<ComboTextEffect>();
    if (!source)
        co_return;
    comboTextEffectEachTurn =
        Instantiate(Ref<Object>(&source->GetObject()), &mapData->GetObject())->Get<ComboTextEffect>();
    comboTextEffectEachTurn->GetTransform().SetLocalPosition({0, 1, 0});
    comboTextEffectEachTurn->GetTransform().SetLocalScale({1, 1, 1});
    // Only the container gets a scale of zero. The text is therefore invisible at first, although
    // its root has its full size.
    comboTextEffectEachTurn->container->transform.SetLocalScale({});
}

// Bars of the display

/// Moves the new object to the place of the old one, and lets it appear in the same way.
static void TakePlaceOf(Object& old, Object& newcomer)
{
    // A song may name an object that isn't an element of the interface.
    RectShape shape = newcomer.transform.Shape() ? *newcomer.transform.Shape() : RectShape{};
    // The old object must be an element of the interface, since its shape is read here. The
    // newcomer takes over anchors, pivot and scale but keeps its own size.
    const RectShape& place = *old.transform.Shape();
    shape.anchorMin = place.anchorMin;
    shape.anchorMax = place.anchorMax;
    shape.pivot = place.pivot;
    newcomer.transform.SetLocalScale(old.transform.LocalScale());

    Ref<ShowAnimation> oldWay = old.Get<ShowAnimation>(), way = newcomer.Get<ShowAnimation>();
    // An object with a ShowAnimation may be at its hidden position just now, so the animation's
    // default position is taken instead of the present one.
    const Vec3 at = oldWay ? oldWay->DefaultPosition() : Vec3{place.anchoredPosition.x, place.anchoredPosition.y, 0};
    // With a ShowAnimation of its own, the newcomer gets its place through SetDefaultPosition
    // below.
    if (!way)
        shape.anchoredPosition = at.XY();
    newcomer.transform.SetShape(shape);
    if (way) {
        way->SetDefaultPosition(at);
        if (oldWay)
            way->showAnimType = oldWay->showAnimType;
        // Comes after the place and the type are set, so that the object hides according to the
        // new values.
        way->ResetToHidden();
    }
    newcomer.SetSiblingIndex(old.SiblingIndex());
}

// Replaces the first entry that has a `Bar`, which keeps its position in the list. Call it before
// the old bar is destroyed: the entry is recognised by the component of its object. Without such
// an entry, nothing changes.
template<class Bar> static void ReplaceInDisplay(GameUI& display, const Ref<Object>& newcomer)
{
    for (Ref<Object>& object : display.listStartGame)
        if (object && object->Get<Bar>()) {
            object = newcomer;
            return;
        }
}

static void UseHealthBar(GameController& play, Ref<Object> source)
{
    if (!source->Get<HealthBar>())
        return LogError("The health bar \"{}\" has no HealthBar", source->name);
    Ref<Object> old = &play.healthBar->GetObject();
    // An object that already has a parent is used itself. One without a parent is treated as a
    // template and copied, so the template stays unchanged.
    Ref<Object> bar = source->Parent() ? source : Instantiate(source, old->Parent());
    bar->SetParent(old->Parent(), false);
    bar->SetActive(true);
    TakePlaceOf(*old, *bar);
    // Before the game has started the bar is hidden again. It stands in listStartGame in place of
    // the old one.
    bar->SetActive(play.isGameStarted);
    Ref<HealthBar> newBar = bar->Get<HealthBar>();
    // Copies from the old bar, so this must happen before that is destroyed and play.healthBar is
    // replaced.
    newBar->Copy(play.healthBar);
    ReplaceInDisplay<HealthBar>(*play.gameUI, bar);
    DestroyNow(old);
    play.healthBar = newBar;
    // play.healthBar is the new bar by now, so its own icons begin to move to the beat.
    for (const Ref<Image>& icon : {play.healthBar->myIcon, play.healthBar->opIcon})
        if (icon)
            play.musicController->Add(&icon->GetObject());
}

// A chosen bar takes precedence, because it overwrites the stage's healthBarCustom. If it can't be
// loaded, the stage's bar is used, and without either the present bar stays.
Routine GameController::LoadCustomHealthBar(MapRef map)
{
    if (GameConfig::CUSTOM_HEALTH_BAR_ENABLE > 0 && Chosen().HasCustomHealthBar()) {
        auto take = [map](ObjectRef found) { map->healthBarCustom = found; };
        co_await UseLook(&CustomObjectCacheManager::healthBar, take);
    }
    if (map->healthBarCustom)
        UseHealthBar(*this, map->healthBarCustom);
}

// First exchanges the time bar for the stage's, then places it relative to the health bar. Call it
// after LoadCustomHealthBar, because the offset and the base position come from the final health
// bar.
void GameController::SetUpTimeBar()
{
    if (mapData->timeBarCustom && timeBar) {
        ObjectRef old = &timeBar->GetObject(), bar = Instantiate(mapData->timeBarCustom, old->Parent());
        TakePlaceOf(*old, *bar);
        bar->SetActive(false);
        ReplaceInDisplay<MusicTimeBar>(*gameUI, bar);
        Destroy(old);
        // A further call therefore skips the exchange. The code below finds the bar through
        // listStartGame instead.
        timeBar = nullptr;
    }
    if (!healthBar->timeBarTransformPosition)
        return;
    auto& shown = gameUI->listStartGame;
    auto bar = std::find_if(shown.begin(), shown.end(), [](const ObjectRef& o) { return o && o->Get<MusicTimeBar>(); });
    if (bar == shown.end())
        return;
    Ref<ShowAnimation> healthWay = healthBar->Get<ShowAnimation>(), way = (*bar)->Get<ShowAnimation>();
    // Again the default position counts, as the health bar may be hidden. For example, a base of
    // (0, -200, 0) and a timeBarPosition of (0, 30, 0) give (0, -170, 0).
    const Vec3 base = healthWay ? healthWay->DefaultPosition() : healthBar->GetTransform().LocalPosition();
    (*bar)->SetActive(isGameStarted);
    if (way) {
        way->SetDefaultPosition(base + healthBar->timeBarPosition);
        way->ResetToHidden();
    } else {
        (*bar)->transform.SetLocalPosition(base + healthBar->timeBarPosition);
    }
}

// Films. Loading each of them has a time limit, so that none can block the play.

/// Prepares a film. A hidden one can't load, so it is activated as a child of `beside` until it is ready.
static Routine PrepareVideo(Ref<VideoPlayer> video, Ref<Object> beside)
{
    Ref<Object> object = &video->GetObject();
    Ref<Object> parent = object->Parent();
    const size_t place = object->SiblingIndex();
    // Switched off for the time of loading, so that activating the object doesn't start the film.
    // The old value is put back afterwards.
    const bool isShown = object->IsActive(), playsOnStart = std::exchange(video->playOnStart, false);
    const bool isMoved = !video->IsRunning();
    if (isMoved) {
        object->SetActive(true);
        object->SetParent(beside);
    }
    DebugLog::Log("Preload video : {}", video->Name());
    video->Prepare();
    // Also ends if the film fails or is destroyed during the wait. A destroyed film has nothing
    // left to restore.
    co_await Until([video] { return !video || video->IsPrepared() || video->HasFailed(); });
    if (!video)
        co_return;
    if (video->IsPrepared())
        DebugLog::Log("Preload video finished : {}", video->Name());
    video->playOnStart = playsOnStart;
    if (isMoved) {
        object->SetActive(isShown);
        object->SetParent(parent);
        // The index counts among the children of the parent, so the parent must be restored first.
        object->SetSiblingIndex(place);
    }
}

static Routine PreloadVideo(Ref<YoutubeVideoPlayer> video)
{
    Ref<Object> object = &video->GetObject();
    const Vec3 scale = object->transform.LocalScale();
    object->SetActive(true);
    // The object must be active to load, and a scale of zero keeps it out of sight meanwhile.
    object->transform.SetLocalScale({});
    video->Preload();
    co_await Until([video] { return !video || !video->IsRunning() || video->IsPrepared(); });
    if (!video)
        co_return;
    // A stream that began to play during the wait stays active. Others are hidden until they are
    // needed, even if they were active before.
    object->SetActive(video->isPlayed);
    object->transform.SetLocalScale(scale);
}

/// Returns true for films before or after the song, and for the film that is the song's music. They are loaded when
/// they are needed.
static bool LoadsLater(const GameController& play, Ref<Object> item)
{
    auto has = [&item](const GameController::Objects& items) {
        return std::find(items.begin(), items.end(), item) != items.end();
    };
    const MapData& stage = *play.mapData;
    return has(play.startAnimations) || has(stage.listEndAnimation) || has(stage.listLoseAnimation) ||
           (stage.videoPlayer && item == &stage.videoPlayer->GetObject());
}

Routine GameController::PreloadVideos()
{
    const std::vector<Ref<VideoPlayer>> films = mapData->GetObject().AllInChildren<VideoPlayer>(true);
    // Films load one after another. Each is checked again when its turn comes, as it may have been
    // destroyed or started during the waits. Those with a YoutubeVideoPlayer are left to the
    // second loop.
    for (Ref<VideoPlayer> film : films)
        if (film && !film->IsOnline() && !film->IsPlaying() && !film->Get<YoutubeVideoPlayer>())
            co_await PrepareVideo(film, &GetObject());
    const std::vector<Ref<YoutubeVideoPlayer>> streams = mapData->GetObject().AllInChildren<YoutubeVideoPlayer>(true);
    for (Ref<YoutubeVideoPlayer> stream : streams)
        if (stream && !stream->isPlayed && !LoadsLater(*this, &stream->GetObject()))
            co_await PreloadVideo(stream);
}

} // namespace rvx
