#include "core/save/SaveAttemptedEvent.h"
#include "engine/scene/prefab.h"

namespace {
// Shows a warning on top of everything while the game cannot be saved.
class SaveWarning : public Component {
protected:
    void Awake() override {
        on([this](const SaveAttemptedEvent& save) { _message->setActive(!save.HasReachedTheDisk); });
    }
    Ref<SceneObject> _message;
};
}  // namespace

CONTENT(SaveWarning, _message)
