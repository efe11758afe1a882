#include "engine/files/Json.h"
#include "engine/core/text/Utf8.h"
#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

namespace {

constexpr size_t DeepestNesting = 200;

class Builder : public nlohmann::json_sax<nlohmann::json> {
public:
    bool null() override { return Put(Json()); }
    bool boolean(bool value) override { return Put(value); }
    bool number_integer(int64_t value) override { return Put(value); }
    bool number_unsigned(uint64_t value) override {
        return value <= uint64_t(INT64_MAX) ? Put(int64_t(value)) : Put(double(value));
    }
    bool number_float(double value, const std::string&) override { return Put(value); }
    bool string(std::string& value) override { return Put(std::move(value)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(size_t) override { return Open(Json::MakeObject()); }
    bool start_array(size_t) override { return Open(Json::MakeList()); }
    bool end_object() override { return Close(); }
    bool end_array() override { return Close(); }
    bool key(std::string& value) override {
        keys.back() = std::move(value);
        return true;
    }
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception&) override {
        return false;
    }

    Json root;

private:
    bool Put(Json value) {
        if (open.empty())
            root = std::move(value);
        else if (open.back().IsList())
            open.back().EditItems().push_back(std::move(value));
        else
            open.back().EditMembers().emplace_back(std::move(keys.back()), std::move(value));
        return true;
    }
    bool Open(Json value) {
        open.push_back(std::move(value));
        keys.emplace_back();
        return open.size() <= DeepestNesting;
    }
    bool Close() {
        Json value = std::move(open.back());
        open.pop_back();
        keys.pop_back();
        return Put(std::move(value));
    }

    std::vector<Json> open;
    std::vector<std::string> keys;
};

void WriteText(const std::string& text, std::string& out) {
    // A broken character would make the whole file unreadable.
    if (!Utf8::IsValid(text)) return WriteText(Utf8::Encode(Utf8::Decode(text)), out);
    static const char digits[] = "0123456789abcdef";
    out += '"';
    for (char c : text) {
        switch (c) {
        case '"':
            out += "\\\"";
            break;
        case '\\':
            out += "\\\\";
            break;
        case '\n':
            out += "\\n";
            break;
        case '\r':
            out += "\\r";
            break;
        case '\t':
            out += "\\t";
            break;
        default:
            if (static_cast<unsigned char>(c) < 0x20) {
                out += "\\u00";
                out += digits[c >> 4];
                out += digits[c & 15];
            } else {
                out += c;
            }
        }
    }
    out += '"';
}

void WriteNumber(double number, std::string& out) {
    if (!std::isfinite(number)) {
        out += "null";
        return;
    }
    char buffer[32];
    std::string_view text(buffer, std::to_chars(buffer, buffer + sizeof buffer, number).ptr - buffer);
    out += text;
    if (text.find_first_of(".e") == std::string_view::npos) out += ".0";
}

}

std::optional<Json> Json::Parse(std::string_view text) {
    Builder builder;
    if (!nlohmann::json::sax_parse(text.begin(), text.end(), &builder)) return {};
    return std::move(builder.root);
}

std::string Json::ToText() const {
    std::string text;
    Write(text);
    return text;
}

void Json::Write(std::string& out) const {
    if (auto* object = std::get_if<Object>(&value)) {
        out += '{';
        for (const Member& member : *object) {
            if (&member != object->data()) out += ',';
            WriteText(member.first, out);
            out += ':';
            member.second.Write(out);
        }
        out += '}';
    } else if (auto* list = std::get_if<List>(&value)) {
        out += '[';
        for (const Json& item : *list) {
            if (&item != list->data()) out += ',';
            item.Write(out);
        }
        out += ']';
    } else if (auto* text = std::get_if<std::string>(&value)) {
        WriteText(*text, out);
    } else if (auto* whole = std::get_if<int64_t>(&value)) {
        char buffer[24];
        out.append(buffer, std::to_chars(buffer, buffer + sizeof buffer, *whole).ptr);
    } else if (auto* real = std::get_if<double>(&value)) {
        WriteNumber(*real, out);
    } else if (auto* flag = std::get_if<bool>(&value)) {
        out += *flag ? "true" : "false";
    } else {
        out += "null";
    }
}

std::optional<bool> Json::Bool() const {
    if (auto* found = std::get_if<bool>(&value)) return *found;
    return {};
}

std::optional<int64_t> Json::Int64() const {
    if (auto* whole = std::get_if<int64_t>(&value)) return *whole;
    auto* real = std::get_if<double>(&value);
    if (real && std::trunc(*real) == *real && std::abs(*real) < 0x1p63) return int64_t(*real);
    return {};
}

std::optional<int> Json::Int() const {
    auto whole = Int64();
    if (whole && *whole == int(*whole)) return int(*whole);
    return {};
}

std::optional<double> Json::Number() const {
    if (auto* whole = std::get_if<int64_t>(&value)) return double(*whole);
    if (auto* real = std::get_if<double>(&value)) return *real;
    return {};
}

std::optional<std::string> Json::Text() const {
    if (auto* text = std::get_if<std::string>(&value)) return *text;
    return {};
}

const Json::List& Json::Items() const {
    static const List none;
    auto* list = std::get_if<List>(&value);
    return list ? *list : none;
}

const Json::Object& Json::Members() const {
    static const Object none;
    auto* object = std::get_if<Object>(&value);
    return object ? *object : none;
}

const Json* Json::Find(std::string_view key) const {
    for (const Member& member : Members())
        if (member.first == key) return &member.second;
    return nullptr;
}

static const Json null;

const Json& Json::operator[](std::string_view key) const {
    const Json* found = Find(key);
    return found ? *found : null;
}

const Json& Json::operator[](size_t index) const { return index < Items().size() ? Items()[index] : null; }

Json::List& Json::EditItems() {
    if (!IsList()) value = List();
    return std::get<List>(value);
}

Json::Object& Json::EditMembers() {
    if (!IsObject()) value = Object();
    return std::get<Object>(value);
}

Json& Json::operator[](std::string_view key) {
    for (Member& member : EditMembers())
        if (member.first == key) return member.second;
    return EditMembers().emplace_back(std::string(key), Json()).second;
}

Json& Json::Add(Json item) {
    EditItems().push_back(std::move(item));
    return *this;
}

void Json::Remove(std::string_view key) {
    std::erase_if(EditMembers(), [&](const Member& member) { return member.first == key; });
}
