#include "shop/ShopPopManager.h"

bool ShopPopManager::PopWindow(bool, bool)
{
    return false;
}
