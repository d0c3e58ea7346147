/// A result that is still counted up, or the story's end. What else the player has won waits until it is told.
#pragma once

#include "engine/object/Managed.h"

namespace rvx {

class IResultReveal {
public:
    virtual ~IResultReveal() = default;
    virtual bool IsTelling() const = 0;

    static inline engine::Ref<IResultReveal> current;
};

inline bool IsResultTold() { return !IResultReveal::current || !IResultReveal::current->IsTelling(); }

} // namespace rvx
