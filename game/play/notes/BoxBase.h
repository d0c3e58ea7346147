/// A note that moves to the tap area. It handles its own hit, hold and miss, and returns to its pool when it has left
/// the screen.
#pragma once

#include "engine/object/Event.h"
#include "engine/view/SpriteRenderer.h"
#include "game/chart/BoxBaseData.h"
#include "game/core/GameObjectPool.h"
#include "game/stage/TextScoreBonusEffect.h"

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace rvx {

class Character;
class GameController;
class NoteSpriteList;

class BoxBase : public PoolItemComponent {
public:
    using SpriteList = std::vector<engine::SpriteRef>;
    using SpriteTable = std::map<std::string, engine::SpriteRef, std::less<>>;
    using JudgementKind = TextScoreBonusEffect::JudgementKind;

    void Describe(engine::Describer&);

    // World units
    static constexpr float SIZE_X = 0.79f; ///< half the width in which a finger hits it
    static constexpr float EXTRA_X = 0.3f; ///< added to SIZE_X if the finger is on no note
    static constexpr float OFFSET_Y_END_LONG_NOTE = 0;
    static constexpr float SIZE_Y_SHOW_EFFECT = 3; ///< length that is held between two bursts
    /// The names that note skins use for the lanes, whatever colours their pictures have.
    static const std::array<std::string_view, 4> colorList;

    // Set in the template
    SpriteList iconSpriteList, iconSpriteListOpponent; ///< by lane
    SpriteList lineSpriteList, lineSpriteListOpponent;
    SpriteList lineEndSpriteList, lineEndSpriteListOpponent;
    std::vector<engine::Color> customColors{4};
    engine::Ref<engine::SpriteRenderer> icon; ///< the head
    /// The body of a long note, stretched to its length. Null for short notes.
    engine::Ref<engine::Object> lineObj;
    /// Parts of lineObj: the line, one unit high, and the cap at its far end.
    engine::Ref<engine::SpriteRenderer> line, lineEnd;
    engine::Ref<engine::Object> touchEffPrefab;
    engine::Ref<TextScoreBonusEffect> textScoreBonusEffectPrefab;
    int priorityCheckTouch = 10; ///< if a finger is on several notes, the one with the lowest value is hit
    int linePressSortingOrder = 99, lineEndPressSortingOrder = 100;
    bool isMustTouch = true;         ///< if false, the note is only decoration
    bool isMustTouchExactly = false; ///< a finger a little beside it doesn't hit it
    bool isBoxTouchFail = false;     ///< if true, the note can't be missed and doesn't leave
    engine::Event<> onInit, onPerfectLine, onMiss, onTap;

    // Set when the note is spawned
    engine::Ref<GameController> gameController;
    BoxRef boxBaseData;
    engine::Ref<BoxBase> previousBox, nextBox; ///< in the order of the chart; null once they have left
    int boxID = 0;                             ///< number of the note in this play, from 1
    int lane = 0;
    int animIndex = 0; ///< direction in which the singer sings
    int noteId = -1;
    int midi = 0;
    int touchIndex = -1; ///< the finger that hit it; only used when trying singers
    std::string noteTag;
    float noteStartTime = 0;
    float lengthNote = 0, midiLengthNote = 0; ///< seconds
    float sizeY = 0;                          ///< length from the head to the end
    bool isOpponent = false;
    bool isNoteDownToUp = false;
    bool isForUpper = false; ///< belongs to the upper tap area; with two players: to the upper or right player
    bool isShowNote = true;
    bool ignoreTouch = false; ///< if true, it can't be missed
    bool isLastBox = false;   ///< the last note of the chart

    // The note's state during the play
    engine::Vec3 boxPosition; ///< in the world; updated in each frame
    bool isTouched = false, isTouchEnded = false;
    bool canTouchLong = false; ///< it was hit and can be held
    bool awaitsFinger = false; ///< was held when the notes stopped; the finger may return
    bool isHitJudged = false;
    bool hasHitItself = false; ///< was hit without a finger
    bool isTriggerPerfect = false, isTriggerMissed = false, isExitedBottom = false;
    bool isCountedAsMiss = false; ///< cleared if the song jumps back and the note is then hit
    JudgementKind boxState = JudgementKind::BAD;
    float startTouchPositionY = 0;
    float heldLength = 0, lastHoldEffectLength = 0;

    void SetInfo(engine::Ref<GameController> play);
    void initBox(int id, int newLane, int direction, bool ofOpponent, bool isShown, const std::string& tag, int note,
                 float length, engine::Vec3 place, float startTime, int pitch);
    void reset();
    void setScaleBox(float size);
    void SetScaleBoxForLongNote(float size);
    /// Replaces the pictures of the player's notes by those of a note skin. The names of its pictures begin with those
    /// in colorList.
    void SetSprite(const SpriteTable& table, bool isLong);
    void UpdateNoteSprite(bool asOpponent);

    /// Hits the note. Returns false if it was hit before.
    bool touchedBox();
    /// Hits the note as if it had just reached the tap area.
    void TouchAtLine();
    /// Holds the note. `progress` is how far the tap area has come along it, from its head.
    void longTouchedBox(float progress);
    void touchEnd();
    void HandleMissNote();
    virtual void OnTriggerPerfect();
    void endMoving();
    void TurnRound(); ///< reverses the direction, because the tap area moved to the other end of the screen

    bool IsLongNote() const { return lengthNote > 0; }
    static bool IsLongNote(float length) { return length > 0; }
    bool IsMustTouch() const { return isMustTouch && !ignoreTouch; }
    bool Hurts() const; ///< touching it harms the player
    bool IsTouchEnd() const { return isTouched && isTouchEnded; }
    bool isBonus() const { return false; }
    JudgementKind GetBoxState() const { return boxState; }
    bool IsHoldEndReached() const;
    bool IsLetGoEarly() const;
    bool IsBeingHeld() const { return canTouchLong && !isTouchEnded; }
    /// Returns true if the note was held before a pause or a revival and the finger still has time to return to it.
    bool CanWaitForFinger() const;

    float DistanceBeyondTapArea() const; ///< how far the head is beyond the tap area; negative before it arrives
    float MissLimit() const;             ///< the note is missed when DistanceBeyondTapArea exceeds this

    int TotalTouchedNotes() const; ///< a long note counts as several, by the length that was held
    int calculateScore() const;
    int CalculateScorePP() const;
    static int calculateLength(float length); ///< converts a length to points of health
    float getTopAnchor() const { return boxPosition.y + sizeY; }
    float getTopAnchorLocal() const { return GetTransform().LocalPosition().y + sizeY + 0.1f; }

    /// Returns how far the note has moved since its next event was due. Events are those that happen without a finger:
    /// the song stops to wait for a hit, an automatic hit, the end of a hold, a miss. Negative if none is due.
    float Overdue();
    void HandleDueEvent();

    void OnFrame() override;

private:
    // Appearance: NoteLook.cpp
    void ApplyLaneSprites();
    void ApplyMask();
    void ApplyLaneColor();
    void ApplySortingOrder();
    size_t LaneIndex() const { return size_t(lane & 3); }

    // Long notes: LongNotes.cpp
    void StretchBody(float length);
    void HideBody();
    void BeginHold();
    void EndHold();

    bool IsPlayersInChart() const;
    bool PlaysItself() const;
    bool IsDueForAutomaticHit() const; ///< has reached the tap area and is to be hit without a finger
    void HoldByItself();
    void BeginTouch();
    void EndHurting();
    void JudgeHit();
    void SingShort();
    void OnPassedTouchArea();
    void LeaveThroughBottom();
    int HeldPieces() const;
    float PerfectY() const;
    bool HasFeedback() const; ///< the tap area shows its hits, because a player plays it
    std::vector<engine::Ref<Character>> Singers() const;

    std::vector<int> baseSortingOrders; ///< of its parts, as set in the template
};

} // namespace rvx
