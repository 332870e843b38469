using common.controllers;
using common.controllers.purchase;
using common.facebook;
using Engine;

namespace Gallery;

/// <summary>Gives a running game one of the stores that the program itself never uses.</summary>
public static class OtherStores
{
    public static void UseEditorStore(TestGame game) => Replace(game, services =>
    {
        var store = services.Add<StoreControllerEditor>();
        services.Add<PurchaseControllerMobile>(controller => controller.Service = store);
    });

    /// <summary>The offline social network asks in a popup in place of its payment dialog.</summary>
    public static void UseSocialNetwork(TestGame game) => Replace(game, services =>
    {
        services.Add<FacebookControllerEditor>();
        services.Add<PurchaseControllerFacebook>();
    });

    private static void Replace(TestGame game, Action<Node> add) => game.Do(() =>
    {
        var services = PurchaseController.Instance.Node;
        PurchaseController.Instance.DestroyNow();
        CashierController.Instance.DestroyNow();
        add(services);
        services.Add<CashierController>();
        game.StartPurchaser();
    });
}
