/// Shows how well a note was hit: a word, the digits of the combo and a line of text. Rises, fades, and returns to its
/// pool.
#pragma once

#include "engine/ui/Label.h"
#include "engine/view/SpriteRenderer.h"
#include "game/core/GameObjectPool.h"

#include <string>
#include <string_view>
#include <vector>

namespace rvx {

class TextScoreBonusEffect : public PoolItemComponent {
public:
    void Describe(engine::Describer&);

    /// From best to worst. Misses aren't shown.
    enum JudgementKind { PERFECT, GOOD, COOL, BAD };

    /// Text colours of the short form.
    engine::Color colorEffectBad, colorEffectCool, colorEffectGood, colorEffectPerfect;
    engine::Ref<engine::Object> gTextBad, gTextCool, gTextGood, gTextPerfect;
    engine::Ref<engine::Object> container; ///< parent of all parts; if null, a short form is shown
    engine::Ref<engine::Object> ratingContainer;
    engine::Ref<engine::Object> comboContainer;
    engine::Ref<engine::Label> mainText;
    std::vector<engine::Ref<engine::SpriteRenderer>> numSprites; ///< digits from left to right
    std::vector<engine::SpriteRef> numSpritesSource;             ///< 0 to 9
    std::string id = "default-id";                               ///< id of its pool; each look needs an id of its own

    /// `combo` in decimal digits, or "". The picture and the digits are drawn at `sortingOrder`.
    void PlayEffectByState(JudgementKind state, std::string_view combo, std::string_view text, int sortingOrder);
    void PlayTextEffect(engine::Ref<engine::Object> gTextEffect, std::string_view combo, std::string_view text,
                        const engine::Color& color, int sortingOrder);
    /// Shows the short form: only the word and the text.
    void PlayTextEffect(engine::Ref<engine::Object> gTextEffect, std::string_view text, const engine::Color& color,
                        int sortingOrder);
    /// Shows a perfect hit without any movement, for screens on which players choose a look.
    void Preview();

    void OnCreated() override;
    void OnStarted() override;

private:
    void ShowWord(engine::Ref<engine::Object> word, int sortingOrder);
    void ShowDigits(std::string_view combo, int sortingOrder);
    void MakeRoomAmongEarlier();
    void StepUp(float height);
    void RememberPlaces();
    void RiseAndFade();
    void Finish();
    void ReturnToPool();

    /// Pictures that a look adds to the words. They fade together with the words.
    std::vector<engine::Ref<engine::SpriteRenderer>> ornaments;

    // State of the effect that is shown
    engine::Ref<engine::Object> shownWord;
    float wordHeight = 0;
    float steppedUp = 0; ///< how far it was moved up for later hits of a chord
    double startTime = 0;
    std::vector<float> digitHeights;
};

} // namespace rvx
