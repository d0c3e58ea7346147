/// What healing skills heal.
#pragma once

namespace rvx {

class IHealthRefillable {
public:
    virtual ~IHealthRefillable() = default;
    virtual void RefillHealth(int percent) = 0; ///< of the most that there can be
};

} // namespace rvx
