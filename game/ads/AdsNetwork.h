/// What the game needs of a network of advertisements. Every answer comes in a later frame, none inside a call.
#pragma once

#include <functional>
#include <memory>
#include <string>

namespace rvx {

enum class AdFormat { Interstitial, Rewarded, RewardedInterstitial, AppOpen };

/// One advertisement that fills the screen. Once it is shown it ends exactly once, closed or failed, also when nobody
/// holds it any more.
class FullScreenAd {
public:
    virtual ~FullScreenAd() = default;
    virtual bool CanShow() const = 0; ///< each only once
    virtual void Show() = 0;

    std::function<void()> onOpened;
    std::function<void()> onRewarded; ///< before it closes
    std::function<void()> onClosed;
    std::function<void(const std::string& error)> onFailedToShow;
};

/// A strip at the bottom of the screen, as wide as the screen. It is seen as soon as it is loaded, unless it was
/// hidden, and goes with its last holder.
class BannerView {
public:
    virtual ~BannerView() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    /// In pixels; 0 until it is loaded.
    virtual float Width() const = 0;
    virtual float Height() const = 0;

    std::function<void()> onLoaded;
    std::function<void(const std::string& error)> onFailedToLoad;
    std::function<void()> onClicked;
};

class IAdsNetwork {
public:
    /// No advertisement means that there is none, and why.
    using Loaded = std::function<void(std::shared_ptr<FullScreenAd> ad, const std::string& error)>;

    virtual ~IAdsNetwork() = default;
    virtual void Start(std::function<void()> ready) = 0;
    virtual void Load(AdFormat format, const std::string& unitId, Loaded loaded) = 0;
    /// A collapsible one starts larger.
    virtual std::shared_ptr<BannerView> LoadBanner(const std::string& unitId, bool isCollapsible) = 0;
    virtual void SetVolume(float volume) = 0;
};

} // namespace rvx
