#include "engine/files/Records.h"
#include "engine/core/Log.h"
#include <charconv>
#include <strings.h>

namespace {

class JsonReader : public Visitor {
public:
    explicit JsonReader(const Json& root) : Visitor(true), path{&root} {}
    using Visitor::Value;

    std::string Describe(const FieldError& error) const {
        return (place.empty() ? "" : place + ": ") + error.what();
    }

protected:
    bool Enter(std::string_view name) override {
        const Json* member = Here().Find(name);
        for (auto& [key, value] : Here().Members()) {
            if (member) break;
            if (key.size() == name.size() && strncasecmp(key.data(), name.data(), name.size()) == 0)
                member = &value;
        }
        if (!member) return false;
        path.push_back(member);
        return true;
    }
    void Leave() override { path.pop_back(); }
    bool Recover(std::string_view name, const Error&) override {
        place = std::string(name) + (place.empty() ? "" : ".") + place;
        return false;
    }

    void Value(bool& value) override { Take(value, Here().Bool(), "true or false"); }
    void Value(int64_t& value) override { Take(value, Here().Int64(), "a whole number"); }
    void Value(double& value) override { Take(value, Here().Number(), "a number"); }
    void Value(std::string& value) override { Take(value, Here().Text(), "a text"); }
    void Value(Json& value) override { value = Here(); }
    void Value(Color& value) override {
        auto text = Here().Text();
        Take(value, text ? Color::Parse(*text) : std::nullopt, "a colour");
    }
    void Enum(int64_t& value, std::span<const EnumName> names) override {
        if (auto text = Here().Text()) {
            for (const EnumName& entry : names)
                if (entry.name == *text) {
                    value = entry.value;
                    return;
                }
            for (const EnumName& entry : names)
                if (strcasecmp(std::string(entry.name).c_str(), text->c_str()) == 0) {
                    value = entry.value;
                    return;
                }
        }
        Value(value);
    }
    void Numbers(std::span<float> values) override {
        static const char* const keys[] = {"x", "y", "z", "w"};
        for (size_t i = 0; i < values.size(); ++i)
            if (auto number = (Here().IsList() ? Here()[i] : Here()[keys[i]]).Number())
                values[i] = float(*number);
    }

    bool Optional(bool) override { return !Here().IsNull(); }
    size_t BeginList(size_t size) override {
        if (Here().IsNull()) return size;
        if (!Here().IsList()) Refuse("a list");
        return Here().Items().size();
    }
    void EnterElement(size_t index) override { path.push_back(&Here()[index]); }
    void Skipped(const FieldError& error) override {
        Log::Warning("an element of a list was passed over: " + Describe(error));
        place.clear();
    }
    std::vector<std::string> BeginMap() override {
        if (!Here().IsObject() && !Here().IsNull()) Refuse("an object");
        std::vector<std::string> keys;
        for (auto& member : Here().Members()) keys.push_back(member.first);
        return keys;
    }
    void EnterKey(const std::string& key) override { path.push_back(&Here()[key]); }
    void BeginRecord() override {
        if (!Here().IsObject() && !Here().IsNull()) Refuse("an object");
    }

private:
    const Json& Here() const { return *path.back(); }

    template <class T> void Take(T& value, std::optional<T> found, const char* wanted) {
        if (found)
            value = *found;
        else if (!Here().IsNull())
            Refuse(wanted);
    }
    // Names no value: it may be a secret.
    [[noreturn]] void Refuse(const char* wanted) const {
        const char* found = Here().IsText()     ? "a text"
                            : Here().IsNumber() ? "a number"
                            : Here().IsBool()   ? "true or false"
                            : Here().IsList()   ? "a list"
                                                : "an object";
        throw FieldError(std::string("expected ") + wanted + ", found " + found);
    }

    std::vector<const Json*> path;
    std::string place; // of the faulty field, put together while its error is on its way out
};

class JsonWriter : public Visitor {
public:
    JsonWriter() : Visitor(false), path{&root} {}
    using Visitor::Value;

    Json root;

protected:
    bool Enter(std::string_view name) override {
        path.push_back(&(*path.back())[name]);
        return true;
    }
    void Leave() override { path.pop_back(); }

    void Value(bool& value) override { *path.back() = value; }
    void Value(int64_t& value) override { *path.back() = value; }
    void Value(double& value) override { *path.back() = value; }
    void Value(float& value) override {
        // The shortest decimal that reads back as this float.
        char text[32];
        double shortest = value;
        std::from_chars(text, std::to_chars(text, std::end(text), value, std::chars_format::scientific).ptr,
                        shortest);
        *path.back() = shortest;
    }
    void Value(std::string& value) override { *path.back() = value; }
    void Value(Json& value) override { *path.back() = value; }
    void Value(Color& value) override { *path.back() = "#" + value.ToHex(value.a < 1); }
    void Enum(int64_t& value, std::span<const EnumName>) override { *path.back() = value; }
    void Numbers(std::span<float> values) override {
        static const char* const keys[] = {"x", "y", "z", "w"};
        for (size_t i = 0; i < values.size(); ++i) (*path.back())[keys[i]] = double(values[i]);
    }
    size_t BeginList(size_t size) override {
        path.back()->EditItems().resize(size);
        return size;
    }
    void EnterElement(size_t index) override { path.push_back(&path.back()->EditItems()[index]); }
    void Skipped(const FieldError&) override {}
    std::vector<std::string> BeginMap() override {
        path.back()->EditMembers();
        return {};
    }
    void BeginRecord() override { path.back()->EditMembers(); }

private:
    std::vector<Json*> path;
};

}

void Records::Read(const Json& json, const std::function<void(Visitor&)>& visit) {
    JsonReader reader(json);
    try {
        visit(reader);
    } catch (const FieldError& error) {
        throw FieldError(reader.Describe(error));
    }
}

Json Records::Write(const std::function<void(Visitor&)>& visit) {
    JsonWriter writer;
    visit(writer);
    return std::move(writer.root);
}

void Records::LogUnreadable(const FieldError& error) {
    Log::Warning(std::string("a record could not be read: ") + error.what());
}
