#pragma once

#include "framework/GameBundleManager.h"
#include "ui/UIPopUp.h"

class Button;
class Image;

// Base of the windows that lead into a room. They show its picture, and a bar while its art is on its way;
// when that fails, the player can test the connection.
class RoomDownloadWindow : public UIPopUp {
protected:
    virtual int TargetRoom() const = 0; // its index
    virtual void EnterRoom() = 0; // the player wants to

    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;
    void OnHideOver() override;
    void OnDestroy() override;

private:
    void Listen(bool listens);
    bool IsOurs(const BundleRequest& request) const;
    void Download() const;
    void RefreshButtons();
    void OnProgress(const BundleRequest& request, float share);
    void OnError(const BundleRequest& request);
    void Ping();
    void OnReply(int server, HttpRequest::Result result, float seconds);

    std::vector<std::string> bundles; // of the room
    bool hasFailed = false; // in this showing
    float nextLook = 0; // when to ask again what is on the device
    Ref<Image> roomImg, progress;
    Ref<Node> btnNext, progressBg, tip, tip_1;
    Ref<Button> btnPing;
};
