#pragma once

#include "ui/UIPopUp.h"

#include <string>
#include <vector>

class Dropdown;
class InputField;

// What developers change to test the game. Only develop mode opens it: by the Tab key, the version in the
// settings, or a reward code.
class UIDevelop final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;

    int Number(std::string_view input) const; // that was typed; 0 for anything else
    void AddNumberEvent(std::string_view button, std::string input, Callback<int> change);
    // The panel closes itself after these.
    void AddClosingEvent(std::string_view button, Action change);
    static void Close();

    void BindWallet();
    void BindBoard();
    void BindRooms();
    void BindTools();
    void RefreshBubble() const;

    // --- Who the player is, in ui_develop/Player.cpp ---
    void BindPlayer();
    void BindPurchases();
    void BindUserTypes();
    void RefreshPlayer();
    void RefreshIDFA() const;

    // His groups in tests of one kind.
    struct ABTest {
        Ref<Dropdown> tests;
        Ref<InputField> group;
        std::vector<std::string> (*list)();
    };
    void BindABTest(ABTest& row, std::string_view ending);
    static void ShowGroup(const ABTest& row);
    static void SetGroup(const ABTest& row);

    ABTest userAB, eventAB;

    // --- Where the content comes from, in ui_develop/Server.cpp ---
    void BindServer();
    static void ChangeCountry(std::string_view countryCode);
};
