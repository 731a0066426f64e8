/*
 * Prepares a folder with a save, runs the pilot on it as a child process and reads back what that
 * has left there. Play starts the child, and Kill or WaitForEnd must follow before the next Play,
 * as there is room for one process id. Saved and Paid read the files afterwards, while Progress
 * and Money take a save's text apart so that saves can be compared.
 */
#include "PhoneOfAnna.h"

#include "engine/core/BackgroundWork.h"
#include "engine/files/Files.h"
#include "framework/DB.h"
#include "shell/local_user/UserKeys.h"

#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <spawn.h>
#include <sstream>
#include <sys/wait.h>

Progress Progress::Of(const std::string& save)
{
    // A save without these keys counts as a new one: level 1 with no experience.
    return { DB::ReadFromRaw(save, UserKeys::MergeLevel, 1), DB::ReadFromRaw(save, UserKeys::MergeExp, 0) };
}

Money Money::Of(const std::string& save)
{
    // An empty list gives no transaction, as getline fails at once. From 'b,a' come two, sorted to
    // a, b, so that the order of buying does not matter in a comparison.
    Money money { .diamonds = DB::ReadFromRaw(save, UserKeys::UserDiamond, 0) };
    std::istringstream list(DB::ReadFromRaw(save, "Store_Transactions", std::string()));
    for (std::string transaction; std::getline(list, transaction, ',');)
        money.transactions.push_back(transaction);
    std::ranges::sort(money.transactions);
    return money;
}

PhoneOfAnna::PhoneOfAnna(const std::string& ownFolder)
    : folder(ownFolder)
{
    DB::Open(folder + "/data/save.json");
    // She knows the story and the lessons.
    DB::SetString("Key_DialogGroup", R"({"keys":[1,2,3,4,5,6],"values":[0,0,0,0,0,0]})");
    DB::SetInt("UpgradeNoFtue", 1);
    DB::Save();
    // The save must be complete on the disk before a pilot opens it.
    BackgroundWork::WaitForAll();
    // Developers get experience from their panel.
    Files::Write(folder + "/data/preferences.json", R"({"DevelopMode":1})");
}

void PhoneOfAnna::Play(const std::string& server, const std::string& commands)
{
    const std::string script = folder + "/commands", log = folder + "/log", data = folder + "/data";
    Files::Write(script, commands);
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addopen(&files, 0, script.c_str(), O_RDONLY, 0);
    // Appending makes one log of all visits. The errors are joined to it by the next line, which
    // has to come after this one.
    posix_spawn_file_actions_addopen(&files, 1, log.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
    posix_spawn_file_actions_adddup2(&files, 1, 2);
    const std::string pilot = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pilot";
    const char* arguments[] { "pilot", "--data", data.c_str(), "--server", server.c_str(), nullptr };
    if (posix_spawn(&game, pilot.c_str(), &files, nullptr, const_cast<char**>(arguments), environ) != 0)
        throw std::runtime_error(pilot + " does not start");
    posix_spawn_file_actions_destroy(&files);
}

void PhoneOfAnna::Kill()
{
    // A child that has ended keeps its id until it is waited for, so the signal cannot hit another
    // process.
    kill(game, SIGKILL);
    WaitForEnd();
}

void PhoneOfAnna::WaitForEnd()
{
    int status = 0;
    waitpid(std::exchange(game, 0), &status, 0);
    // The pilot answers 1 when something could not be tapped: chance taps anywhere.
    if (WIFSIGNALED(status) ? WTERMSIG(status) != SIGKILL : WEXITSTATUS(status) > 1)
        throw std::runtime_error("the game crashed");
}

std::string PhoneOfAnna::Saved() const
{
    return Files::Read(folder + "/data/save.json").value_or("");
}

std::vector<std::string> PhoneOfAnna::Paid() const
{
    std::vector<std::string> paid;
    // No ledger, or one without sales, gives an empty list.
    const Json ledger = ParseJson(Files::Read(folder + "/data/store/ledger.json").value_or("{}"));
    for (const Json& sale : ledger.value("sales", Json::array()))
        paid.push_back(sale.at("transactionId"));
    return paid;
}
