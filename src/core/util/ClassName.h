#pragma once
#include <string>
#include <typeinfo>

// ClassName(typeid(object)) gives the name of the object's real class, even if the code knows only a base class of it.
// Namespaces are left out.
std::string ClassName(const std::type_info& type);
