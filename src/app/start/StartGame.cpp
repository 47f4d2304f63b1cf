#include "app/start/StartGame.h"

#include <algorithm>

#include "app/links/DeepLinkService.h"
#include "core/application/ErrorLogger.h"
#include "debug/console/KeptLog.h"
#include "engine/base/error.h"
#include "engine/platform/options.h"
#include "engine/scene/prefab.h"
#include "localisation/LocalisationService.h"
#include "presentation/assets/AddressableGroupDownloader.h"
#include "ui/panels/UIPanelSettings.h"

static void CheckPanel(const std::string& id) {
    std::vector<std::string> known;
    for (const UIPanelReference& panel : Asset<UIPanelSettings>("settings/ui/UIPanelSettings")->PanelTemplates)
        known.push_back(panel.panelID.ToString());
    if (std::ranges::count(known, id)) return;
    const std::string hint = didYouMean(id, known);
    throw Error("There is no panel '{}'{}", id, hint.empty() ? "; they all lie in content/panels/" : hint);
}

static void CheckLink(const std::string& link) {
    const Asset<DeepLinkSettings> settings("settings/app/DeepLinkSettings");
    if (link.starts_with(DeepLinkScheme) && settings->GetDeepLinkAsset(DeepLinkService::GetKeys(link))) return;
    throw Error("The link {} leads to nothing in this version{}", link, didYouMean(link, settings->Links()));
}

// Throws if an option names an unknown panel. An unknown link is only an error in headless mode, because players' links
// may come from web pages that were made for other versions.
static void CheckOptions(const ProgramOptions& options) {
    if (!options.panel.empty()) CheckPanel(options.panel);
    if (!options.link.empty() && options.isHeadless()) CheckLink(options.link);
}

// The program's scope is already built, so it creates new services on demand. `get` creates those that are needed from
// the start.
void StartGame(Scope& program) {
    CheckOptions(program.get<ProgramOptions>());
    program.service<ErrorLogger>();
    program.get<ErrorLogger>();
    program.service<KeptLog>();
    program.get<KeptLog>();
    program.service<AddressableGroupDownloader>();
    program.service<LocalisationService>();
    program.get<LocalisationService>();
    spawn("startup/Initialisation", program);
}
