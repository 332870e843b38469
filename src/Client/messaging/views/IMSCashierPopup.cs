using common.controllers;
using common.models;

namespace common.ims.views;

/// <summary>The store.</summary>
public class IMSCashierPopup : IMSGoodsViewPopup
{
    public void InitPopup(ICashierController cashierController, Cashier? cashier, CommonUser? user, bool openGemsStore, bool openGemsStoreFromMiniGame, bool shouldWait) =>
        NotBuilt.Yet();
}
