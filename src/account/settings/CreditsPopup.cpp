#include <sstream>

#include "account/api/AccountMessages.h"
#include "account/api/AccountPanelIds.h"
#include "core/text/ColorString.h"
#include "engine/base/need.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/LocalisedURLOpener.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/panels/UIPanelService.h"

namespace {
// Shows the credits from `lines`. The first line of a section is the localisation key of its title. Each further line
// is "name,role,URL", where role and URL are optional. An empty line ends the section.
class CreditsPopup : public UIPanel {
public:
    void OnShowPopup(const UIShowCreditsEvent&) { PanelService().Show(PanelId()); }

protected:
    void OnInit() override {
        SceneObject* section = nullptr;
        for (const std::string& line : lines) section = AddLine(section, line);
    }

    std::vector<std::string> lines;
    std::string sectionTemplate, entryTemplate;
    Ref<SceneObject> sectionContainer;
    Color titleColor;  // the text colour of the roles

private:
    // Adds a section title or an entry. Returns the section that the next line belongs to, or null if the next line
    // starts a new section.
    SceneObject* AddLine(SceneObject* section, const std::string& line) {
        std::istringstream parts(line);
        std::string name, role, address;
        std::getline(parts, name, ',');
        std::getline(parts, role, ',');
        std::getline(parts, address);
        if (name.empty()) return nullptr;
        if (section) {
            SceneObject& entry = spawn(entryTemplate, object().scope(), section);
            entry.name = name;
            need(entry.getBelow<Label>()).setText(role.empty() ? name : name + " - " + ColorString(role, titleColor));
            need(entry.get<LocalisedURLOpener>()).SetAddress(address);
        } else {
            section = &spawn(sectionTemplate, object().scope(), sectionContainer.get());
            section->name = "Section - " + name;
            section->getBelow<Label>()->setKey(name);
        }
        return section;
    }
};
}  // namespace

CONTENT(CreditsPopup, BASE(UIPanel), lines, sectionTemplate, entryTemplate, sectionContainer, titleColor)
OPENED_BY(CreditsPopup, POPUP_CREDITS, UIShowCreditsEvent)
