#pragma once
#include "engine/storage/http.h"

// Real connections: http and https, with the server's certificate checked.
std::unique_ptr<HttpTransport> makeHttpNetwork();
