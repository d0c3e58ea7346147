/// A screen that still counts up a result or tells the end of the story. Rewards wait until it has finished.
#pragma once

#include "engine/object/Managed.h"

namespace rvx {

class IResultReveal {
public:
    virtual ~IResultReveal() = default;
    virtual bool IsStillShowing() const = 0;

    static inline engine::Ref<IResultReveal> current;
};

inline bool IsResultTold() { return !IResultReveal::current || !IResultReveal::current->IsStillShowing(); }

} // namespace rvx
