#pragma once

#include "framework/GameDebug.h"
#include "framework/QVProject.h"
#include "framework/QVSetting.h"
#include "framework/Resources.h"

// Finds the edition that this program is: the record "CurrentProject", from remote configuration or from the package.
template <class T> struct QVProjectSetting : PackagedSetting {
    std::vector<T> projects;

    TextAsset* GetTextAsset(std::string_view) const override { return Resources::LoadText("CurrentProject"); }
    void OnRuntimeLoadComplete() override { GetCurrent(); }

    // Null when neither source has one. Once found it stays for the run.
    static std::shared_ptr<T> GetCurrent()
    {
        if (!current)
            current = ReadRemote();
        if (!current)
            if (TextAsset* packaged = Resources::LoadText("CurrentProject"))
                current = Read(packaged->Text());
        return current;
    }

    JSON_FIELDS_DERIVED(QVProjectSetting, PackagedSetting, projects)

protected:
    static inline std::shared_ptr<T> current;

private:
    static std::shared_ptr<T> Read(std::string_view text)
    {
        auto project = QVJson::FromEngineJson<T>(text);
        return project ? std::make_shared<T>(std::move(*project)) : nullptr;
    }
    static std::shared_ptr<T> ReadRemote()
    {
        const std::string text = CloudFlag::GetString("CurrentProject");
        try {
            return Read(text);
        } catch (const std::exception&) {
            GameDebug::LogError("QVProjectSetting", "远程CurrentProject配置错误：" + text);
            return nullptr;
        }
    }
};
