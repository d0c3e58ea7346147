#include "engine/object/Managed.h"

#include <cstdlib>
#include <vector>

namespace engine {

namespace {

// The table never moves, because references read it without a lock. Only its addresses are reserved here: the system
// provides memory when a part is first used.
constexpr uint32_t MaxSlots = 1u << 24;

struct Slots {
    std::vector<uint32_t> free;
    uint32_t used = 1;
};

Slots& TheSlots()
{
    static Slots slots;
    return slots;
}

} // namespace

namespace detail {
static uint32_t* ReserveGenerations() { return static_cast<uint32_t*>(std::calloc(MaxSlots, sizeof(uint32_t))); }
uint32_t* generations = ReserveGenerations();
} // namespace detail

Managed::Managed()
{
    Slots& slots = TheSlots();
    if (!slots.free.empty()) {
        slot = slots.free.back();
        slots.free.pop_back();
    } else {
        if (slots.used == MaxSlots)
            throw std::length_error("more than 16 million objects and components");
        slot = slots.used++;
        detail::generations[slot] = 1;
        // Reserves room for all slots now, so that no destructor has to allocate memory during a frame.
        if (slots.free.capacity() < slots.used)
            slots.free.reserve(2 * size_t(slots.used));
    }
    generation = detail::generations[slot];
}

Managed::~Managed()
{
    detail::generations[slot] = generation + 2;
    TheSlots().free.push_back(slot);
}

void Managed::MarkDestroyed()
{
    if (detail::generations[slot] == generation)
        detail::generations[slot] = generation + 1;
}

} // namespace engine
