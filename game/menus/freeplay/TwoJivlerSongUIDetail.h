/// Before a song for two players, asks which singer the first player takes. The singer can also be chosen at random.
#pragma once

#include "engine/object/Routine.h"
#include "engine/ui/Image.h"
#include "game/menus/freeplay/SongServices.h"

namespace rvx {

class TwoJivlerSongUIDetail : public engine::Component, public ITwoPlayerChoice {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    ObjectRef container;
    engine::Ref<engine::Image> character1, character2; ///< the singers of the player's and of the opponent's part
    ObjectRef selectCharacter1, selectCharacter2;      ///< mark the first player's singer
    std::vector<ObjectRef> marksOfSecond;              ///< the second player's marks in both of them

    void Show(SongRef song, std::function<void()> play) override;
    void Hide() { container->SetActive(false); }
    void SelectCharacter1() { Select(true); }
    void SelectCharacter2() { Select(false); }
    void SelectRandomCharacter();
    void PlaySong();

    void OnCreated() override;

private:
    void Select(bool isFirst);
    void Choose(bool isFirst);
    void ShowChoice();
    void FaceSecondPlayer();
    engine::Routine RandomPickRoutine();

    std::function<void()> playSong;
    bool isRandomPicking = false;
};

} // namespace rvx
