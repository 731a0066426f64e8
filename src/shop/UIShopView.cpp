#include "shop/UIShopView.h"

UIShopView::UIShopView(Node* newRoot, AddClick newAddClick)
    : root(newRoot)
    , addClick(std::move(newAddClick))
{
}

UIShopView::~UIShopView() = default;

void UIShopView::Refresh(bool) { }
void UIShopView::Update() { }
void UIShopView::SetTop() { }
void UIShopView::OnShowPage() { }
