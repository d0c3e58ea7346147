/// Whether the network can be reached: asks one address again and again, until it has failed too often in a row.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"

#include <functional>
#include <string>

namespace rvx {

class NetworkConnectionStatus : public engine::Component {
public:
    void Describe(engine::Describer&);

    static inline engine::Ref<NetworkConnectionStatus> ins;

    std::string checkNetworkURL;
    float checkNetworkTime = 10; ///< seconds from one question to the next
    int checkNetworkCount = 3;   ///< failures in a row that mean "no"
    bool activeOnEnable = false;

    bool isChecking = false;
    bool isConnected = true;

    void SetActive(bool active) { isChecking = active; }
    /// Asks once, and changes nothing here.
    void checkNetwork(std::function<void(bool)> onAnswer);

    void OnStarted() override { ins = this; }
    void OnEnabled() override { isChecking |= activeOnEnable; }
    void OnFrame() override;

private:
    engine::Routine Ask(std::function<void(bool)> onAnswer);
    void TakeAnswer(bool isReached);

    float currentTime = 0;
    int numberError = 0;
};

} // namespace rvx
