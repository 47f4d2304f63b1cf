#include "backend/game/PlayerDelivery.h"

#include <utility>

#include "backend/client/ServerService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "engine/storage/ciphers.h"
#include "engine/storage/codecs.h"

const std::string& PlayerDelivery::Read() { return _text = Downloaded(); }

std::string PlayerDelivery::Downloaded() const {
    const TextMap& data = ServerService::User().DownloadedUserData;
    const auto found = data.find(_key);
    return found == data.end() || found->second == "{}" ? "" : found->second;
}

std::string& PlayerDelivery::Note() const { return *_playerData->Section<AccountData>().*_note; }

bool PlayerDelivery::OfferTo(IPlayerDataService& playerData) {
    _playerData = &playerData;
    if (_text.empty() || Note() != toHex(sha256(_text))) {
        Note().clear();  // any hash here is from an earlier delivery, which the backend no longer has
        return true;
    }
    _text.clear();
    run(EraseOnceSaved());
    return false;
}

void PlayerDelivery::NoteReceived() {
    if (_text.empty() || !_playerData) return;
    Note() = toHex(sha256(std::exchange(_text, "")));
    publish(SaveGameEvent{.ForceSave = true, .Source = _key});
    run(EraseOnceSaved());
}

// Erases the delivery from the backend once the save has been written. If that fails, the next start tries again.
Task<> PlayerDelivery::EraseOnceSaved() {
    if (!co_await _playerData->WaitUntilSaved()) co_return;
    // A renewed login may have brought a new delivery in the meantime. That one stays on the backend until the next
    // start.
    if (Note() != toHex(sha256(Downloaded()))) co_return;
    co_await ServerService::Server().UserData.SaveAsync(_key, Json::object());
    Note().clear();
    publish(SaveGameEvent{.EndOfFrame = true, .Source = _key});
}
