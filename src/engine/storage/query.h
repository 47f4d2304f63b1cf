#pragma once
#include <string>
#include <string_view>

// Escapes a value for the query of an address: every byte but letters, digits and "-._~" becomes "%XX".
std::string escapeForQuery(std::string_view value);
// Returns the value of a name in the query of an address, with each "%XX" turned back into a byte; empty when the name
// is missing.
std::string valueInQuery(std::string_view address, std::string_view name);
