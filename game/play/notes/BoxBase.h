/// A note on its way to the tap area. It asks the play where it is and looks after itself: it is hit, held, missed, and
/// goes back to its pool when it has left the screen.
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
    static constexpr float SIZE_X = 0.79f; ///< half the width in which a finger finds it
    static constexpr float EXTRA_X = 0.3f; ///< more of it when no other note is nearer
    static constexpr float OFFSET_Y_END_LONG_NOTE = 0;
    static constexpr float SIZE_Y_SHOW_EFFECT = 3;          ///< held between two bursts
    static const std::array<std::string_view, 4> colorList; ///< by lane: keys of note skins, whatever colour they are

    // The template
    SpriteList iconSpriteList, iconSpriteListOpponent; ///< by lane
    SpriteList lineSpriteList, lineSpriteListOpponent;
    SpriteList lineEndSpriteList, lineEndSpriteListOpponent;
    std::vector<engine::Color> customColors{4};
    engine::Ref<engine::SpriteRenderer> icon; ///< the head
    engine::Ref<engine::Object> lineObj;      ///< the part to hold, stretched to its length; short notes have none
    engine::Ref<engine::SpriteRenderer> line, lineEnd; ///< in it: one unit high, and the cap at its far end
    engine::Ref<engine::Object> touchEffPrefab;
    engine::Ref<TextScoreBonusEffect> textScoreBonusEffectPrefab;
    int priorityCheckTouch = 10; ///< of several under one finger the lowest is hit
    int linePressSortingOrder = 99, lineEndPressSortingOrder = 100;
    bool isMustTouch = true;         ///< others are decoration
    bool isMustTouchExactly = false; ///< a finger beside it doesn't find it
    bool isBoxTouchFail = false;     ///< stands still
    engine::Event<> onInit, onPerfectLine, onMiss, onTap;

    // This note
    engine::Ref<GameController> gameController;
    BoxRef boxBaseData;
    engine::Ref<BoxBase> previousBox, nextBox; ///< in the order of the chart, while they are on their way
    int boxID = 0;                             ///< counted from 1 in a play
    int lane = 0;
    int animIndex = 0; ///< the direction that is sung
    int noteId = -1;
    int midi = 0;
    int touchIndex = -1; ///< the finger, in modes that ask
    std::string noteTag;
    float noteStartTime = 0;
    float lengthNote = 0, midiLengthNote = 0; ///< seconds
    float sizeY = 0;                          ///< from the head to the end
    bool isOpponent = false;
    bool isNoteDownToUp = false;
    bool isForUpper = false; ///< of two players: of the one above, or on the right
    bool isShowNote = true;
    bool ignoreTouch = false; ///< passing by is no miss
    bool isLastBox = false;   ///< of the chart

    // What has happened to it
    engine::Vec3 boxPosition; ///< in the world, as new as the frame
    bool isTouched = false, isTouchEnded = false;
    bool canTouchLong = false; ///< can be held: it was hit
    bool awaitsFinger = false; ///< it was held when the notes stopped
    bool isHitJudged = false;
    bool hasHitItself = false; ///< no finger did
    bool isTriggerPerfect = false, isTriggerMissed = false, isExitedBottom = false;
    bool isCountedAsMiss = false; ///< until it is hit after all: the song may have been taken back
    JudgementKind boxState = JudgementKind::BAD;
    float startTouchPositionY = 0;
    float heldLength = 0, lastHoldEffectLength = 0;

    void SetInfo(engine::Ref<GameController> play);
    void initBox(int id, int newLane, int direction, bool ofOpponent, bool isShown, const std::string& tag, int note,
                 float length, engine::Vec3 place, float startTime, int pitch);
    void reset();
    void setScaleBox(float size);
    void SetScaleBoxForLongNote(float size);
    /// Replaces the player's pictures by those of a skin, which names them by colour.
    void SetSprite(const SpriteTable& table, bool isLong);
    void UpdateNoteSprite(bool asOpponent);

    /// False when it was hit before.
    bool touchedBox();
    /// The same, as if it had just arrived.
    void TouchAtLine();
    /// `progress`: how far the tap area has come along it.
    void longTouchedBox(float progress);
    void touchEnd();
    void HandleMissNote();
    virtual void OnTriggerPerfect();
    void endMoving();
    void TurnRound(); ///< its tap area has come to the other end of the screen

    bool IsLongNote() const { return lengthNote > 0; }
    static bool IsLongNote(float length) { return length > 0; }
    bool IsMustTouch() const { return isMustTouch && !ignoreTouch; }
    bool Hurts() const; ///< whoever touches it
    bool IsTouchEnd() const { return isTouched && isTouchEnded; }
    bool isBonus() const { return false; }
    JudgementKind GetBoxState() const { return boxState; }
    bool IsHoldEndReached() const;
    bool IsLetGoEarly() const;
    bool IsBeingHeld() const { return canTouchLong && !isTouchEnded; }
    /// After a pause or a revival a finger has some time to take it up again.
    bool CanWaitForFinger() const;

    float WayOfLine() const; ///< from its head, down or up; negative before it arrives
    float MissLimit() const; ///< how far beyond its head the tap area passes it for good

    int TotalTouchedNotes() const; ///< held notes count in pieces
    int calculateScore() const;
    int CalculateScorePP() const;
    static int calculateLength(float length); ///< what a length means for the health
    float getTopAnchor() const { return boxPosition.y + sizeY; }
    float getTopAnchorLocal() const { return GetTransform().LocalPosition().y + sizeY + 0.1f; }

    /// How far the tap area is beyond what comes to it next without a finger: the place where it waits for one, its
    /// arrival, the end of its hold, its miss. Negative: nothing is due.
    float Overdue();
    void TakeWhatIsDue();

    void OnFrame() override;

private:
    // How it looks: NoteLook.cpp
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
    bool MeetsItself() const; ///< has arrived, and needs no finger
    void HoldByItself();
    void BeginTouch();
    void EndHurting();
    void JudgeHit();
    void SingShort();
    void OnPassedTouchArea();
    void LeaveThroughBottom();
    int HeldPieces() const;
    float PerfectY() const;
    bool HasFeedback() const; ///< on the tap area, for somebody who plays it
    std::vector<engine::Ref<Character>> Singers() const;

    std::vector<int> baseSortingOrders; ///< of its parts, as the template has them
};

} // namespace rvx
