/// The interface to a network of advertisements. Its callbacks must come in a later frame, never during a call.
#pragma once

#include <functional>
#include <memory>
#include <string>

namespace rvx {

enum class AdFormat { Interstitial, Rewarded, RewardedInterstitial, AppOpen };

/// An advertisement that covers the screen. After `Show`, it calls either onClosed or onFailedToShow exactly once, even
/// if nobody refers to it any more.
class FullScreenAd {
public:
    virtual ~FullScreenAd() = default;
    virtual bool CanShow() const = 0; ///< each can be shown only once
    virtual void Show() = 0;

    std::function<void()> onOpened;
    std::function<void()> onRewarded; ///< called before onClosed
    std::function<void()> onClosed;
    std::function<void(const std::string& error)> onFailedToShow;
};

/// A strip at the bottom of the screen, as wide as the screen. It appears when it is loaded, unless it was hidden, and
/// disappears when this object is destroyed.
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
    /// If `ad` is null, none could be loaded, and `error` says why.
    using Loaded = std::function<void(std::shared_ptr<FullScreenAd> ad, const std::string& error)>;

    virtual ~IAdsNetwork() = default;
    virtual void Start(std::function<void()> ready) = 0;
    virtual void Load(AdFormat format, const std::string& unitId, Loaded loaded) = 0;
    /// A collapsible banner is larger at first.
    virtual std::shared_ptr<BannerView> LoadBanner(const std::string& unitId, bool isCollapsible) = 0;
    virtual void SetVolume(float volume) = 0;
};

} // namespace rvx
