#include "ui/popups/LoadingBar.h"

#include "engine/canvas/label.h"
#include "engine/template.h"
#include "ui/popups/SplashScreen.h"
#include "ui/widgets/FillBar.h"

CONTENT(LoadingBar, _loadingBar, _loadingProgressInfoText)

void LoadingBar::Update() {
    if (_shownStep == SplashScreen::CurrentLoadingStep) return;
    _shownStep = SplashScreen::CurrentLoadingStep;
    _loadingBar->FillTo(SplashScreen::LoadingProgress());
    _loadingProgressInfoText->setKey(format("Loading_Step_zpiigoku_{:02}", _shownStep + 1));
}
