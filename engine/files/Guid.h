#pragma once
#include <optional>
#include <string>
#include <string_view>

// An id of 36 characters: 32 hexadecimal digits, always lower case, in groups of 8-4-4-4-12.
class Guid {
public:
    Guid() = default; // all zeros
    // From a secure source.
    static Guid Random();
    static std::optional<Guid> Parse(std::string_view text);

    const std::string& ToText() const { return text; }
    bool IsEmpty() const { return *this == Guid(); }

    friend auto operator<=>(const Guid&, const Guid&) = default;

private:
    std::string text = "00000000-0000-0000-0000-000000000000";
};
