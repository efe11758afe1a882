#pragma once
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// A free JSON value. Objects keep the order of their keys, 64-bit integers stay exact.
class Json {
public:
    using Member = std::pair<std::string, Json>;
    using List = std::vector<Json>;
    using Object = std::vector<Member>;

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool value) : value(value) {}
    Json(int value) : value(int64_t(value)) {}
    Json(int64_t value) : value(value) {}
    Json(double value) : value(value) {}
    Json(const char* value) : value(std::string(value)) {}
    Json(std::string value) : value(std::move(value)) {}
    Json(std::string_view value) : value(std::string(value)) {}
    Json(List value) : value(std::move(value)) {}
    Json(std::initializer_list<Member> members) : value(Object(members)) {}
    static Json MakeObject() { return Object(); }
    static Json MakeList() { return List(); }

    // None when the text is not JSON.
    static std::optional<Json> Parse(std::string_view text);
    std::string ToText() const;

    bool IsNull() const { return std::holds_alternative<std::monostate>(value); }
    bool IsBool() const { return std::holds_alternative<bool>(value); }
    bool IsNumber() const { return IsWhole() || std::holds_alternative<double>(value); }
    bool IsWhole() const { return std::holds_alternative<int64_t>(value); }
    bool IsText() const { return std::holds_alternative<std::string>(value); }
    bool IsList() const { return std::holds_alternative<List>(value); }
    bool IsObject() const { return std::holds_alternative<Object>(value); }

    // Absent when the value is of another type. 3.0 reads as a whole number.
    std::optional<bool> Bool() const;
    std::optional<int> Int() const;
    std::optional<int64_t> Int64() const;
    std::optional<double> Number() const;
    std::optional<std::string> Text() const;

    // Elements of a list and members of an object; empty for all other types.
    const List& Items() const;
    const Object& Members() const;
    size_t Size() const { return IsList() ? Items().size() : Members().size(); }

    // Null when missing or of another type, so that look-ups can be chained.
    const Json& operator[](std::string_view key) const;
    const Json& operator[](size_t index) const;
    const Json& operator[](int index) const { return (*this)[size_t(index)]; }
    const Json* Find(std::string_view key) const;
    bool Has(std::string_view key) const { return Find(key) != nullptr; }

    // These make the value an object or a list where it is none yet.
    Json& operator[](std::string_view key);
    Json& operator[](const char* key) { return (*this)[std::string_view(key)]; }
    const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    Json& Add(Json item);
    List& EditItems();
    Object& EditMembers();
    void Remove(std::string_view key);

    friend bool operator==(const Json&, const Json&) = default;

private:
    Json(Object value) : value(std::move(value)) {}
    void Write(std::string& out) const;

    std::variant<std::monostate, bool, int64_t, double, std::string, List, Object> value;
};
