#pragma once
#include "engine/base/error.h"
#include "outside/BackendRecords.h"

// Thrown when the backend answers with an error.
class PlayFabAPIException : public Error {
public:
    PlayFabAPIException(const std::string& message, BackendErrorCodes code) : Error(message), _errorCode(code) {}
    BackendErrorCodes ErrorCode() const { return _errorCode; }

private:
    BackendErrorCodes _errorCode;
};

// Logs and throws the error of an answer, if there is one.
void VerifyPlayFabError(const std::optional<BackendError>& error);
