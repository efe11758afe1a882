#pragma once
#include <string>

class Json;

// The JSON text for a log: passwords, tokens, codes and keys are masked at any depth.
std::string MaskedText(const Json& json);
