/// Shows the best score of a song or a week. Hidden if there is none yet. Used in the rows of song lists and on the
/// week screen.
#pragma once

#include "game/core/language/TextTranslatorUI.h"
#include "game/data/GameMode.h"

namespace rvx {

/// The inherited `id` is the key under which the score is stored.
class HighScore : public TextTranslatorUI {
public:
    void Describe(engine::Describer&);

    GameMode gameMode = GameMode::FreePlay;
    bool hasPrefix = true; ///< "HighScore: 1,234", else only the number

    void RefreshInfo(GameMode mode, std::string scoreKey);

    void OnCreated() override;
    void OnStarted() override { OnUpdateTextLanguage(); }
    void OnUpdateTextLanguage() override { RefreshInfo(gameMode, id); }

private:
    void FindText();
};

} // namespace rvx
