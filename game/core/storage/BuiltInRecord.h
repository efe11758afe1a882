#pragma once
#include "engine/files/Files.h"
#include "engine/files/Records.h"

// A record that ships with the game and that nothing works without: an error when it is missing or faulty.
template <class T> Ptr<T> ReadBuiltInRecord(const std::string& name) {
    auto json = Json::Parse(Files::ReadText(name, Folders::BuiltIn()).value_or(""));
    Ptr<T> record = json ? Records::FromJson<T>(*json) : nullptr;
    if (!record) throw Error(name + " is missing or faulty");
    return record;
}
