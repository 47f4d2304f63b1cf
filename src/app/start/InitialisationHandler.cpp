#include <memory>

#include "analytics/Guarded.h"
#include "analytics/api/ConsentState.h"
#include "app/start/GameLifetimeScope.h"
#include "core/save/SaveFile.h"
#include "core/util/OpenURL.h"
#include "core/util/SavePreferences.h"
#include "engine/animation/tween.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/platform/options.h"
#include "engine/scene/prefab.h"
#include "engine/storage/content_downloader.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "outside/Analytics.h"
#include "outside/SocialSignIn.h"
#include "outside/TrackingIds.h"
#include "presentation/assets/AddressableGroupDownloader.h"

namespace {
// The game's entry point: selects the content server, asks the player once for consent to data collection, and then
// creates the application's root scope, which it owns.
class InitialisationHandler : public Component {
public:
    void UI_DataConsentAgreeClicked() { _playerConsent = ConsentState::ConsentGiven; }
    void UI_DataConsentDeclineClicked() { _playerConsent = ConsentState::ConsentDeclinedFromBeginning; }
    void UI_PrivacyPolicyClicked();
    void UI_TermsOfServiceClicked() { UI_PrivacyPolicyClicked(); }  // the terms are on the same page

protected:
    void Start() override { run(Initialise()); }

    Ref<SceneObject> _splash;    // shown if the startup has to wait for something
    Ref<SceneObject> _progress;  // the loading bar on _splash, shown once the player has answered the consent form
    Ref<SceneObject> _dataConsentForm, _dataConsentPopup;
    std::string _contentHost;   // empty if all content ships with the program
    std::string _fallbackHost;  // used if _contentHost is unavailable
    std::string _privacyPage;

private:
    Task<> Initialise();
    Task<> CheckCDNAvailability();
    void SetUnconsentedSaveAside();
    Task<> AuthenticateGameCenter();
    Task<> InitialiseTrackingIds();
    Task<> ShowSplashSoon();
    Task<> RequestDataConsent();
    Task<ConsentState> AskForConsent();

    ConsentState _playerConsent = ConsentState::HasNotBeenAsked;
    std::unique_ptr<Scope> _rootScope;
    Inject<AddressableGroupDownloader> _groupDownloader;
    Inject<ContentDownloader> _content;
    Inject<HttpClient> _http;
    Inject<IAnalytics> _analytics;
    Inject<ITrackingIds> _trackingIds;
    Inject<ISocialSignIn> _socialSignIn;
    Inject<Preferences> _preferences;
    Inject<ProgramOptions> _options;
};
}  // namespace

CONTENT(InitialisationHandler, _splash, _progress, _dataConsentForm, _dataConsentPopup, _contentHost, _fallbackHost,
        _privacyPage, ACTION(UI_DataConsentAgreeClicked), ACTION(UI_DataConsentDeclineClicked),
        ACTION(UI_PrivacyPolicyClicked), ACTION(UI_TermsOfServiceClicked))

void InitialisationHandler::UI_PrivacyPolicyClicked() { OpenURL(_privacyPage); }

Task<> InitialisationHandler::Initialise() {
    co_await CheckCDNAvailability();
    run(_groupDownloader->DownloadAddressableGroup());
    if (!_preferences->has(DataConsentKey)) SetUnconsentedSaveAside();
    run(AuthenticateGameCenter());
    co_await InitialiseTrackingIds();
    co_await RequestDataConsent();
    if (ConsentState(_preferences->getInt(DataConsentKey)) == ConsentState::ConsentGiven)
        Guarded("Start Engine Analytics Data Collection", [this] { _analytics->StartDataCollection(); });

    logInfo("Kicking off BootStrap");
    _rootScope = std::make_unique<Scope>("Root", &object().scope());
    GameLifetimeScope::Configure(*_rootScope);
    _rootScope->build();
    co_await seconds(0.5);
    object().setActive(false);
}

// Selects the server from which all further content is downloaded.
Task<> InitialisationHandler::CheckCDNAvailability() {
    if (_contentHost.empty()) co_return;
    _splash->setActive(true);
    const HttpCall call(*_http, {.url = _contentHost, .method = HttpMethod::Head, .timeLimit = 3});
    co_await until([&] { return call.done(); });
    _content->server = call.response.ok() ? _contentHost : _fallbackHost;
}

// Moves the save aside, so that a new game begins, if the save is unreadable or its player was never asked for consent.
// Called when the preferences do not say whether the player was asked.
void InitialisationHandler::SetUnconsentedSaveAside() {
    const std::string save = SaveFile::PathIn(_options->data);
    if (!fileExists(save) || SaveFile::IsOfAPlayer(_options->data)) return;
    const Result<std::string> aside = setAside(save, DatedEnding("without-consent"));
    if (!aside) return logError("{}", aside.error);
    logWarning("Nobody here has been asked for consent: the save that was found is now {}", *aside);
}

Task<> InitialisationHandler::AuthenticateGameCenter() {
    constexpr auto provider = LoginKinds::GooglePlay;
    if (_socialSignIn->Account(provider)) co_return;
    if (co_await _socialSignIn->Authenticate(provider, true) == SignInStatus::Success) {
        logInfo("Game Center: Authentication successful, user: {}", _socialSignIn->Account(provider)->Id);
    } else {
        logInfo("Game Center: Authentication failed");
    }
}

// Gives up after ten seconds, because the game works without the tracking IDs.
Task<> InitialisationHandler::InitialiseTrackingIds() {
    constexpr const char* environment = "production";
    logInfo("Starting the online services: {}", environment);
    const Task<> splash = ShowSplashSoon();  // cancelled if the response arrives first
    try {
        if (!co_await within(10, _trackingIds->Initialise(environment))) throw Error("There was no answer");
        logInfo("Started the online services");
    } catch (const std::exception& error) {
        logError("The online services did not start: {}", error.what());
    }
}

Task<> InitialisationHandler::ShowSplashSoon() {
    co_await seconds(0.5);
    _splash->setActive(true);
}

Task<> InitialisationHandler::RequestDataConsent() {
    if (_preferences->getInt(DataConsentKey)) co_return;
    logInfo("Data Consent has not been requested before, kicking off request");
    _preferences->setInt(DataConsentKey, int(co_await AskForConsent()));
    SavePreferences(*_preferences);
}

Task<ConsentState> InitialisationHandler::AskForConsent() {
    const bool nobodyIsThere = _options->isHeadless() && _options->touch.empty();
    if (nobodyIsThere) co_return ConsentState::ConsentDeclinedFromBeginning;
    const auto scaleTo = [this](float scale) { _dataConsentPopup->setLocalScale(Vec3{1, 1, 1} * scale); };
    _splash->setActive(true);
    _dataConsentForm->setActive(true);
    tween(*this, {0.25, Ease::OutBack}, 0.8f, 1.f, scaleTo);
    co_await until([this] { return _playerConsent != ConsentState::HasNotBeenAsked; });
    const ConsentState answer = _playerConsent;
    _progress->setActive(true);
    const Motion fade = tween(*this, {0.18, Ease::Linear}, 1.f, 0.f, scaleTo);
    co_await until([&] { return !fade.running(); });
    _dataConsentForm->setActive(false);
    co_await seconds(0.1);
    logInfo(answer == ConsentState::ConsentGiven ? "Analytics consent given" : "Analytics consent declined");
    co_return answer;
}
