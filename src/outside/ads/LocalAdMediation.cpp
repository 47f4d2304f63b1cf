#include "outside/ads/LocalAdMediation.h"

#include <algorithm>
#include <bit>

#include "engine/base/log.h"
#include "engine/canvas/image.h"
#include "outside/ads/AdScreen.h"

static constexpr double FirstRetrySeconds = 2, LongestRetrySeconds = 64;
static constexpr double RevenueOfOne = 0.01;
static constexpr const char* LocalNetwork = "Local";

static size_t SlotOf(AdType format) { return size_t(std::countr_zero(unsigned(format))); }

static bool TakeOne(int& count) {
    if (count <= 0) return false;
    --count;
    return true;
}

Task<> LocalAdMediation::Initialize() {
    co_await nextFrame();
    _isInitialized = true;
    OnSdkInitializedEvent();
}

void LocalAdMediation::ShowMediationDebugger() {
    logInfo("Advertising: {}, player '{}', {} consent, {} films shown", _isInitialized ? "started" : "not started",
            _userId, _hasConsent ? "with" : "without", _filmsShown);
    for (const AdType format : AllAdTypes) {
        const Slot& slot = _slots[SlotOf(format)];
        logInfo("Advertising: {} '{}' is {}", enumName(format), slot.unit,
                slot.isReady             ? "ready"
                : slot.loading.running() ? "loading"
                                         : "not asked for");
    }
}

void LocalAdMediation::Report(const AdEvent& event) {
    if (_isVerbose) logInfo("Advertising: event {} of '{}'", int(event.Kind), event.Ad.AdUnitIdentifier);
    OnAdEvent(event);
}

void LocalAdMediation::LoadAd(AdType format, const std::string& unit) {
    Slot& slot = _slots[SlotOf(format)];
    slot.unit = unit;
    if (!slot.isReady && !slot.loading.running()) slot.loading = Load(format, false);
}

Task<> LocalAdMediation::Load(AdType format, bool afterFailure) {
    Slot& slot = _slots[SlotOf(format)];
    for (;; afterFailure = true) {
        if (afterFailure) {
            slot.retrySeconds = std::clamp(2 * slot.retrySeconds, FirstRetrySeconds, LongestRetrySeconds);
            co_await realSeconds(slot.retrySeconds);
        }
        co_await realSeconds(LoadSeconds);
        if (!TakeOne(NoFills)) break;
        Report({.Kind = AdEvent::Kinds::LoadFailed,
                .Format = format,
                .Ad = {.AdUnitIdentifier = slot.unit},
                .Error = {.ErrorCode = 204, .Message = "No fill", .NetworkName = LocalNetwork}});
    }
    slot.isReady = true;
}

bool LocalAdMediation::IsAdReady(AdType format, const std::string& unit) const {
    const Slot& slot = _slots[SlotOf(format)];
    return slot.isReady && slot.unit == unit;
}

bool LocalAdMediation::ShowAd(AdType format, const std::string& unit, const std::string& placement) {
    if (!IsAdReady(format, unit) || _showing.running() || TakeOne(Refusals)) return false;
    _slots[SlotOf(format)].isReady = false;
    _showing = Show(format, placement);
    return true;
}

Task<> LocalAdMediation::Show(AdType format, std::string placement) {
    using enum AdEvent::Kinds;
    Slot& slot = _slots[SlotOf(format)];
    AdEvent event{.Format = format, .Ad = {slot.unit, LocalNetwork, placement, enumName(format), RevenueOfOne}};
    const auto report = [this, &event](AdEvent::Kinds kind) {
        event.Kind = kind;
        Report(event);
    };
    if (!TakeOne(FailedDisplays)) _screen = spawn("outside/ads/Screen", *_scope).get<AdScreen>();
    if (_screen) _screen->Play(_filmsShown++);
    co_await nextFrame();
    if (!_screen) {
        slot.loading = Load(format, true);
        event.Error = {.ErrorCode = -1, .Message = "The advertisement could not be displayed"};
        co_return report(DisplayFailed);
    }
    slot.retrySeconds = 0;
    report(Displayed);
    report(RevenuePaid);
    event.Reward = {"Reward", 1};
    on(_screen->OnClicked, [report] { report(Clicked); });
    if (format == AdType::RewardedVideo) on(_screen->OnWatched, [report] { report(ReceivedReward); });
    co_await until([this] { return !_screen->IsOpen(); });
    _screen->object().destroy();
    report(Hidden);
}

void LocalAdMediation::CreateBanner(const std::string&) {
    if (!_banner) _banner = spawn("outside/ads/Banner", *_scope).get<MockBannerAd>();
}

void LocalAdMediation::SetBannerBackgroundColor(const std::string&, Color color) {
    if (_banner) _banner->object().getBelow<Image>()->setColor(color);
}

void LocalAdMediation::ShowBanner(const std::string&) {
    if (_banner) _banner->OpenAd();
}

void LocalAdMediation::HideBanner(const std::string&) {
    if (_banner) _banner->CloseAd();
}

void LocalAdMediation::DestroyBanner(const std::string&) {
    if (_banner) _banner->object().destroy();
}
