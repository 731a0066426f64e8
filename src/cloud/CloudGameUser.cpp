#include "cloud/CloudGameUser.h"

void CloudGameUser::Save(Action, Action onError)
{
    onError();
}

void CloudGameUser::Clear1(const std::string&, Action, Action onFailure)
{
    onFailure();
}
