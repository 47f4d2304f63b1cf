#include "support/gallery.h"
#include "ui/panels/UIPanelService.h"

static const GallerySample languageSample(
    {.panel = TollmarkPanelIds::POPUP_LANGUAGE_SETTINGS,
     .show = [](Driver& game) { game.service<UIPanelService>().Show(TollmarkPanelIds::POPUP_LANGUAGE_SETTINGS); }});
