/*
 * Owns the application from OnCreate until OnApplicationQuit and passes the engine's callbacks on
 * to it. Callbacks that arrive while there is none are ignored.
 */
#include "framework/AppLoader.h"

#include "engine/scene/Fields.h"

#include <stdexcept>

void AppLoader::OnCreate()
{
    app = CreateApp();
    // The base CreateApp returns null, so a loader that does not override it ends here.
    if (!app)
        throw std::logic_error("Please create app!");
    app->Init(*this);
}

void AppLoader::OnUpdate()
{
    if (app)
        app->Update();
}

void AppLoader::OnFixedUpdate()
{
    if (app)
        app->FixUpdate();
}

void AppLoader::OnLateUpdate()
{
    if (app)
        app->LateUpdate();
}

void AppLoader::OnApplicationPause(bool isPaused)
{
    if (app)
        app->Pause(isPaused);
}

void AppLoader::OnApplicationQuit()
{
    // A second quit finds the pointer empty and does nothing.
    if (!app)
        return;
    app->Quit();
    // While everything that it has to tidy up is still there.
    app.reset();
}

void AppLoader::Describe(Fields& field)
{
    field("developPackage", developPackage);
    field("bundleServerType", bundleServerType, { "local", "test", "release" });
    field("debugLowDevice", debugLowDevice);
    field("disableGameObjectPoolFlag", disableGameObjectPoolFlag);
    field("version", version);
    field("buildVersionNum", buildVersionNum);
}
