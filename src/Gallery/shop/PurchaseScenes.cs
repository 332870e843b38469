/*
 * Plays a purchase from offer to payment in a lobby with its own server. Prepare logs in, asks for
 * the player's state and then starts a store, so that Build can open the lobby, offer coins and
 * add the steps. Subclasses swap the store in StartStore and the payment steps in AddSteps, while
 * the rest of the sequence is shared.
 */
using cardGames;
using common.controllers;
using LocalServer;
using platform;

namespace Gallery.shop;

/// <summary>A real purchase in the lobby, with the server's switches as steps.</summary>
public class PurchaseScene : GalleryScene
{
    public override string Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        game.LoadWardrobe();
        game.LogIn();
        game.Ask<bool>(loaded => ServerPlayerStateController.Instance.GetAll(() => loaded(true)));
        // Comes after the login because the overrides destroy and replace the purchase and cashier
        // controllers, which must exist by then.
        StartStore(game);
        game.World.Run(.2);
    }

    public override void Build(Stage stage)
    {
        SampleLobby.OpenOnStore(stage.Root);
        Offer();
        stage.Step("Buy", () => CashierController.Instance.BuyPackage("2", default));
        AddSteps(stage);
        stage.Step("Offer again", Offer);

        static void Offer() => CardGamesPopupManager.Instance.OfferMissingCoins(37_520);
    }

    protected virtual void StartStore(TestGame game) => game.StartPurchaser();

    protected virtual void AddSteps(Stage stage)
    {
        var store = stage.Game.World.Backend.Get<PlayShop>();
        // Does nothing while no payment dialog is open.
        stage.Step("Pay", () => stage.Host.Root.GetBelow<PaymentDialog>()?.Pay());
        stage.Step("Payments are late", () => store.LateSeconds = 8);
        stage.Step("Payments are declined", () => store.Failure = PaymentFailure.PaymentDeclined);
        stage.Step("Payments work", stage.Game.World.Backend.Switches.Reset);
    }
}

public sealed class EditorStoreScene : PurchaseScene
{
    protected override void StartStore(TestGame game) => OtherStores.UseEditorStore(game);

    protected override void AddSteps(Stage stage)
    {
        stage.Step("Choose an outcome", () => stage.Host.Root.GetBelow<PaymentDialog>()?.m_outcome.Open());
        // Starts the purchaser a second time; UseEditorStore has already done it once.
        stage.Step("Restore", stage.Game.StartPurchaser);
    }
}

public sealed class SocialNetworkStoreScene : PurchaseScene
{
    protected override void StartStore(TestGame game) => OtherStores.UseSocialNetwork(game);

    /// <summary>
    /// The base steps work on PlayShop and PaymentDialog, which this store does without, so only
    /// the shared steps remain.
    /// </summary>
    protected override void AddSteps(Stage stage) { }
}
