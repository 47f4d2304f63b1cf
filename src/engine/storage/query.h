#pragma once
#include <string>
#include <string_view>

// Percent-encodes a value for the query of a URL: every byte but letters, digits and "-._~" becomes "%XX".
std::string urlEncode(std::string_view value);
// Returns the percent-decoded value of a parameter in a URL's query. It is empty if the parameter is missing.
std::string queryParameter(std::string_view url, std::string_view name);
