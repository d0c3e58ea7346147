/*
 * Imitates an advertisement network with templates from the scene. Load waits for the delay of the
 * format and then answers with an advertisement or an error; LoadBanner returns a view at once and
 * fills it later. Showing a full-screen advertisement creates a LocalAdCard, whose result comes
 * back as onRewarded and onClosed. The answers to loading and showing go through After, so a
 * caller has time to set its listeners on what it received.
 */
#include "game/ads/LocalAds.h"

#include "engine/base/Log.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/Button.h"
#include "engine/view/Screen.h"
#include "game/ads/LocalAdCard.h"

namespace rvx {

using namespace engine;

DESCRIBE(LocalAdRules) { FIELDS(fill, loadDelay, length, paysReward, failsToShow) }

DESCRIBE(LocalAds)
{
    BASES(IAdsNetwork)
    FIELDS(interstitial, rewarded, rewardedInterstitial, appOpen, banner, card, bannerStrip)
    CALLABLE(SwitchOn)
}

void LocalAds::SwitchOn(const std::string& format)
{
    // Pointers to the fields, so that the loop below changes the rules of this component and not
    // copies.
    const std::pair<const char*, LocalAdRules*> formats[] = {{"interstitial", &interstitial},
                                                             {"rewarded", &rewarded},
                                                             {"rewardedInterstitial", &rewardedInterstitial},
                                                             {"appOpen", &appOpen},
                                                             {"banner", &banner}};
    for (auto [name, rules] : formats)
        if (format == name) {
            // Takes effect even for a load that is already waiting, because fill is read after the
            // delay.
            rules->fill = true;
            return;
        }
    LogError("unknown format of advertisements: \"{}\"", format);
}

const LocalAdRules& LocalAds::RulesOf(AdFormat format) const
{
    // Indexed by the number of the format, so the order here has to follow AdFormat. Banners
    // aren't in the list; LoadBanner reads its rules directly.
    const LocalAdRules* rules[] = {&interstitial, &rewarded, &rewardedInterstitial, &appOpen};
    return *rules[int(format)];
}

/// Calls `run` after this time, but never in the same frame.
void LocalAds::After(float seconds, std::function<void()> run)
{
    // Qualified, because the member Start would hide the function of the engine.
    engine::Start(this, [seconds, run = std::move(run)]() -> Routine {
        co_await SecondsReal(seconds);
        run();
    });
}

void LocalAds::Start(std::function<void()> ready)
{
    inUse = this;
    After(0, std::move(ready));
}

namespace {

// An advertisement for a single use. Show schedules Open, Open creates the card, and the end of
// the card schedules End. Each of these steps holds a shared pointer to the object, so the caller
// may drop its own after Show.
class LocalFullScreenAd : public FullScreenAd, public std::enable_shared_from_this<LocalFullScreenAd> {
public:
    // The rules are copied, so later changes to LocalAds don't affect an advertisement that is
    // already loaded. paysReward is true by default in the rules of each format, hence the
    // additional test of the format: an interstitial pays nothing.
    LocalFullScreenAd(AdFormat format, const LocalAdRules& rules, Ref<Object> card,
                      std::function<void(std::function<void()>)> later)
        : rules(rules), card(card), later(std::move(later)),
          paysReward(rules.paysReward && (format == AdFormat::Rewarded || format == AdFormat::RewardedInterstitial))
    {}

    bool CanShow() const override { return !isUsed; }

    void Show() override
    {
        // Used from the first call on, even if the opening fails afterwards. A second call does
        // nothing, and a new advertisement has to be loaded.
        if (std::exchange(isUsed, true))
            return;
        // The callbacks keep this object alive until the advertisement has ended.
        later([self = shared_from_this()] { self->Open(); });
    }

private:
    void Open()
    {
        // A failure is reported through onFailedToShow alone; neither onOpened nor onClosed
        // follows.
        if (rules.failsToShow || !card)
            return Tell(onFailedToShow, card ? "failsToShow is set" : "there is no card to show");
        Ref<Object> shown = Instantiate(card);
        // The card outlives a change of scene, so it goes away only when something destroys it,
        // such as its close button.
        KeepAcrossScenes(shown);
        shown->Get<LocalAdCard>()->Play(rules.length, paysReward, [self = shared_from_this()](bool isWatched) {
            // The card reports while its button is handled or while it is being destroyed. The
            // listeners run in a later frame, outside of that.
            self->later([self, isWatched] { self->End(isWatched); });
        });
        Tell(onOpened);
    }
    void End(bool isWatched)
    {
        // A skipped card only tells onClosed. After a watched one the reward comes first, so a
        // listener of onClosed can already know about it.
        if (isWatched && paysReward)
            Tell(onRewarded);
        Tell(onClosed);
    }
    // type_identity_t keeps the arguments out of the deduction, so A comes from the listener alone
    // and a literal can be passed where it expects a string.
    template<class... A>
    static void Tell(const std::function<void(A...)>& listener, std::type_identity_t<A>... arguments)
    {
        if (listener)
            listener(arguments...);
    }

    const LocalAdRules rules;
    const Ref<Object> card;
    const std::function<void(std::function<void()>)> later;
    const bool paysReward;
    bool isUsed = false;
};

// A banner that the caller holds before its strip exists. Until Load has run, Show and Hide are
// only remembered in isShown, and the size is zero.
class LocalBannerView : public BannerView {
public:
    ~LocalBannerView() override
    {
        // The strip is kept across scenes, so the view has to remove it itself.
        if (strip)
            Destroy(strip);
    }
    void Load(Ref<Object> source)
    {
        strip = Instantiate(source);
        KeepAcrossScenes(strip);
        // Applies a Show or Hide that came before the strip was loaded.
        strip->SetActive(isShown);
        if (Ref<Button> button = strip->GetInChildren<Button>(true))
            button->click.Add([this] {
                if (onClicked)
                    onClicked();
            });
    }
    void Show() override { SetShown(true); }
    void Hide() override { SetShown(false); }
    float Width() const override { return PixelSize().x; }
    float Height() const override { return PixelSize().y; }

private:
    void SetShown(bool value)
    {
        isShown = value;
        if (strip)
            strip->SetActive(value);
    }
    /// The strip is as wide as the screen. Its height follows from its shape.
    Vec2 PixelSize() const
    {
        if (!strip)
            return {};
        // The first child gives the shape: 320x50 on a screen 1080 pixels wide results in
        // 1080x168.75. A child without width gives a size of zero instead of a division by zero.
        Vec2 size = strip->Child(0)->transform.Size();
        float width = float(Screen::Width());
        return size.x > 0 ? Vec2{width, size.y * width / size.x} : Vec2{};
    }

    Ref<Object> strip;
    bool isShown = true;
};

} // namespace

void LocalAds::Load(AdFormat format, const std::string&, Loaded loaded)
{
    After(RulesOf(format).loadDelay, [this, format, loaded = std::move(loaded)] {
        // Looked up again after the delay, so that a SwitchOn in the meantime counts.
        const LocalAdRules& rules = RulesOf(format);
        if (!rules.fill)
            return loaded(nullptr, "no fill");
        // The advertisement can outlive this component. Its remaining steps are then dropped, and
        // its listeners hear nothing more.
        auto later = [self = Ref<LocalAds>(this)](std::function<void()> run) {
            if (self)
                self->After(0, std::move(run));
        };
        loaded(std::make_shared<LocalFullScreenAd>(format, rules, card, later), "");
    });
}

std::shared_ptr<BannerView> LocalAds::LoadBanner(const std::string&, bool)
{
    auto view = std::make_shared<LocalBannerView>();
    // Holds the view only weakly: if the caller drops it during the delay, no strip is created and
    // no listener is called.
    After(banner.loadDelay, [this, weak = std::weak_ptr(view)] {
        std::shared_ptr<LocalBannerView> view = weak.lock();
        if (!view)
            return;
        if (banner.fill && bannerStrip) {
            view->Load(bannerStrip);
            if (view->onLoaded)
                view->onLoaded();
        } else if (view->onFailedToLoad) {
            view->onFailedToLoad("no fill");
        }
    });
    return view;
}

} // namespace rvx
