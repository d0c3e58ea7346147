/// Checks whether the network can be reached. Requests an address at regular intervals, until too many requests in a
/// row have failed.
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
    float checkNetworkTime = 10; ///< seconds between two requests
    int checkNetworkCount = 3;   ///< failures in a row after which `isConnected` is false
    bool activeOnEnable = false;

    bool isChecking = false;
    bool isConnected = true;

    void SetActive(bool active) { isChecking = active; }
    /// Sends one request. Its result changes nothing in this object.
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
