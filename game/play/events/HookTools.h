/// Helpers for the functions of AnimationTool: access to the current play, and reading numbers from a text.
#pragma once

#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "game/play/GameController.h"
#include "game/play/GameStatic.h"

#include <array>
#include <optional>

namespace rvx {

inline engine::Ref<GameController> PresentPlay()
{
    return GameStatic::ins ? GameStatic::ins->gameController : engine::Ref<GameController>();
}

/// Calls `act` with the current play. Does nothing if there is none.
template<class F> void WithPlay(F act)
{
    if (const engine::Ref<GameController> play = PresentPlay())
        act(*play);
}

/// Returns the first N numbers in the text, or nothing if one of them is missing or invalid.
template<size_t N> std::optional<std::array<float, N>> NumbersIn(const std::string& text, std::string_view separator)
{
    const std::vector<std::string> parts = engine::Split(text, separator);
    std::array<float, N> numbers{};
    for (size_t i = 0; i < N; ++i) {
        const std::optional<float> number = i < parts.size() ? engine::ParseFloat(parts[i]) : std::nullopt;
        if (!number) {
            engine::LogWarning("A clip passes \"{}\" to a function that needs {} numbers", text, N);
            return {};
        }
        numbers[i] = *number;
    }
    return numbers;
}

} // namespace rvx
