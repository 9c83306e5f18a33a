#pragma once

#include <string>
#include <typeindex>

// As it is written in the code. A lambda's begins with the function that contains it.
std::string TypeName(std::type_index type);
