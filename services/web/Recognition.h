#pragma once
#include <cstdint>
#include <string_view>

class Content;
class Json;

// Finds cars in a picture without looking at it: its bytes and the day decide. So a picture shows the same
// plate all day long and another car the next day, and a few pictures are enough for ever.
Json Recognise(const Content& content, std::string_view picture, int64_t day, int vehicles);
