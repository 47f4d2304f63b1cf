#include "core/save/SaveWrittenEvent.h"
#include "engine/scene/template.h"

namespace {
// Says over everything that nothing is being saved, for as long as that is so.
class SaveWarning : public Component {
protected:
    void Awake() override {
        on([this](const SaveWrittenEvent& save) { _message->setActive(!save.HasReachedTheDisk); });
    }
    Ref<SceneObject> _message;
};
}  // namespace

CONTENT(SaveWarning, _message)
