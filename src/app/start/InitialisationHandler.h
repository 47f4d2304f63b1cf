#pragma once
#include <memory>

#include "analytics/api/ConsentState.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class AddressableGroups;
class ContentGroups;
class HttpClient;
class IAnalytics;
class IOnlineServices;
class ISocialSignIn;
class Preferences;
struct ProgramOptions;

// The first thing in the program: it finds the content, asks the player once for consent to data collection, and then
// makes the application's scope, which it owns.
class InitialisationHandler : public Component {
public:
    void UI_DataConsentAgreeClicked() { _playerConsent = ConsentState::ConsentGiven; }
    void UI_DataConsentDeclineClicked() { _playerConsent = ConsentState::ConsentDeclinedFromBeginning; }
    void UI_PrivacyPolicyClicked();
    void UI_TermsOfServiceClicked() { UI_PrivacyPolicyClicked(); }  // they stand on the same page

protected:
    void Start() override { run(Initialise()); }

    Ref<SceneObject> _splash;    // seen when something takes longer than a moment
    Ref<SceneObject> _progress;  // in it, until the splash screen goes on with it
    Ref<SceneObject> _dataConsentForm, _dataConsentPopup;
    std::string _contentHost;   // empty: all content comes with the program
    std::string _fallbackHost;  // serves when the first one does not answer
    std::string _privacyPage;

private:
    Task<> Initialise();
    Task<> CheckCDNAvailability();
    void SetUnconsentedSaveAside();
    Task<> AuthenticateGameCenter();
    Task<> InitialiseOnlineServices();
    Task<> RequestDataConsent();
    Task<ConsentState> AskForConsent();

    ConsentState _playerConsent = ConsentState::HasNotBeenAsked;
    std::unique_ptr<Scope> _rootScope;
    Inject<AddressableGroups> _addressableGroups;
    Inject<ContentGroups> _content;
    Inject<HttpClient> _http;
    Inject<IAnalytics> _analytics;
    Inject<IOnlineServices> _onlineServices;
    Inject<ISocialSignIn> _socialSignIn;
    Inject<Preferences> _preferences;
    Inject<ProgramOptions> _options;
};
