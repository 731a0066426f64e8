#pragma once

#include "engine/core/Json.h"
#include "engine/core/Routine.h"
#include "sdk/outside/RemoteSettings.h"

#include <map>
#include <memory>

// Remote settings from the server that the game's edition names. It sends one JSON object.
class ServerSettings final : public RemoteSettings {
public:
    void Fetch(Callback<bool> onEnd) override;
    std::vector<std::string> Keys() const override;
    std::string Value(const std::string& key) const override;

    // The server's answer; false when it is none.
    bool Read(const std::string& answer) { return Read(answer, *values); }

private:
    using Values = std::map<std::string, std::string>;

    static Routine Ask(std::shared_ptr<Values> values, Callback<bool> onEnd);
    static bool Read(const std::string& answer, Values& values);

    std::shared_ptr<Values> values = std::make_shared<Values>();
};
