#pragma once
#include <string>

// Small values by key that outlive the run. A read sees a write at once; the file follows beside the frames.
// A value that is missing or of another type reads as the given default.
namespace Preferences {

bool Has(const std::string& key);
int GetInt(const std::string& key, int otherwise = 0);
float GetFloat(const std::string& key, float otherwise = 0);
std::string GetText(const std::string& key, const std::string& otherwise = "");

void SetInt(const std::string& key, int value);
void SetFloat(const std::string& key, float value);
void SetText(const std::string& key, const std::string& value);
void Delete(const std::string& key);

// For the frame loop, after each frame and at the end of the program.
void Save();

}
