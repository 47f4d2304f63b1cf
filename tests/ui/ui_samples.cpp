#include "app/api/AppPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "core/util/NetworkCheck.h"
#include "support/gallery.h"
#include "ui/api/SystemPopupMessages.h"
#include "ui/api/UiPanelIds.h"

namespace {
using namespace TollmarkPanelIds;

const GallerySample exitSample({.panel = POPUP_EXIT, .show = [](Driver& game) { game.back(); }});

const GallerySample splashSample({.panel = SPLASH_SCREEN,
                                  .show = [](Driver&) { publish(LoadMiningGameEvent()); },
                                  .after = 0.5});

template <class Message>
GallerySample errorSample(const char* state) {
    return GallerySample(
        {.panel = POPUP_ERROR, .state = state, .show = [](Driver&) { publish(Message()); }, .stays = true});
}
const GallerySample errorSamples[] = {errorSample<UIShowErrorPopupEvent>("Error"),
                                      errorSample<InternetNotReachableEvent>("NoInternet"),
                                      errorSample<SlowInternetEvent>("SlowInternet")};

GallerySample tryAgainSample(const char* state, const char* reason) {
    return GallerySample({.panel = POPUP_TRY_AGAIN, .state = state, .show = [reason](Driver&) {
                              publish(UIShowTryAgainPopupEvent{reason});
                          }});
}
const GallerySample tryAgainSamples[] = {tryAgainSample("Save", "TryAgain_Save"),
                                         tryAgainSample("Backend", "TryAgain_Backend")};
}  // namespace
