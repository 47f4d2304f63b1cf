#pragma once
#include <string>
#include <string_view>

// A value for the query of an address: every byte but letters, digits and "-._~" becomes "%XX".
std::string escapeForQuery(std::string_view value);
