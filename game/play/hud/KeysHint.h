/// A text that tells two players their keys. {0} stands for the keys of the lower player, {1} for those of the upper
/// one.
#pragma once

#include "game/core/language/TextTranslatorUI.h"

#include <vector>

namespace rvx {

class KeysHint : public TextTranslatorUI {
public:
    void Describe(engine::Describer&);

    std::vector<std::string> lower, upper; ///< names of keys, as in LaneKeys

    void OnCreated() override;
    void OnUpdateTextLanguage() override;

private:
    void NameKeys();
};

} // namespace rvx
