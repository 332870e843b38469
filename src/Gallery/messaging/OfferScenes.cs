/*
 * Covers offers in the lobby and at a table: promotional worlds, banners beside a match, a
 * purchase with a multiplier, and a raffle. Settings of the backend are made in Prepare, ahead of
 * the login or the base class's preparation. Each Build then gives samples and drives the real
 * buttons and payment dialogs. The purchase steps form a chain, in which each needs the dialog or
 * result that the one before left open.
 */
using cardGames.models;
using common;
using common.controllers;
using common.ims;
using Gallery.shop;
using Gallery.table;
using LocalServer;
using platform;
using rummy.models;
using rummy.views;

namespace Gallery.messaging;

/// <summary>The lobby's promotional worlds: real tables, and one made of banners.</summary>
public sealed class PromoWorldsScene : GalleryScene
{
    public override string Player => SamplePlayer.Device;

    public override void Prepare(TestGame game)
    {
        // Set before the login, so that it already holds when the player enters.
        game.World.Backend.Get<PromoWorlds>().OpensLobby = true;
        game.LoadWardrobe();
        game.LogIn();
    }

    public override void Build(Stage stage)
    {
        var lobby = SampleLobby.OpenOnStore(stage.Root);
        var panel = lobby.GetBelow<LobbyMainPanelView>()!;
        stage.IsComplete = stage.Host.Root.HasLoadedMessages;
        stage.Step("Made of banners", () => Show("promo-banners", "R2"));
        stage.Step("Older tables", () => Show("promo-older-tables", "R1"));

        // The sample has to bring the named world: PopulateRooms builds the rooms anew, and only
        // then is the world's id turned into the index that the panel expects. The half second in
        // between lets the panel settle.
        void Show(string sample, string world)
        {
            stage.Game.GiveSample(sample);
            panel.PopulateRooms();
            stage.Host.Run(.5);
            panel.SetInitialWorldView(RummyModelManager.Instance.GetWorldById(world)!.Index);
        }
    }
}

/// <summary>The offers beside a real match, whose player can't pay another one.</summary>
public abstract class TableOfferScene(TableOffer offer) : PlayedTableScene(offer)
{
    public override void Prepare(TestGame game)
    {
        base.Prepare(game);
        // Follows the base class, as it needs the running match. The backend's balance becomes
        // exactly one buy-in, for example 500 coins at a table for 500.
        game.World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => visit.Player.Coins = RummyModelManager.Instance.ActiveRummyMatch!.Buy_in);
    }

    public override void Build(Stage stage)
    {
        base.Build(stage);
        // Kept in a local, because the new condition would call itself without end if it read the
        // property again.
        var isDealt = stage.IsComplete;
        // Waits for the tooltip button too, since the first step presses it.
        stage.IsComplete = () => isDealt() && TableBannerView.Instance?.m_banner2.Find("btn_tooltip") != null;
        stage.Step("Open the panel", () => stage.Host.PressButton("btn_tooltip"));
        stage.Step("Close the panel", () => TableBannerView.Instance!.Button_CloseTooltip());
        foreach (var sample in new[] { "table-offers", "table-bonus", "table-tip" })
            stage.Step(sample, () => Show(sample));

        void Show(string sample)
        {
            stage.Game.GiveSample(sample);
            // Initialises the banner view again, so that it takes up the sample just given.
            TableBannerView.Instance!.Init(isFromLoseFocus: false);
        }
    }
}

public sealed class OfferAtGinScene() : TableOfferScene(TestTables.Regular);

public sealed class OfferAtContractScene() : TableOfferScene(TestTables.Rummy51)
{
    public override string Brand => "brisko";
}

public sealed class OfferAtTilesScene() : TableOfferScene(TestTables.Tiles)
{
    public override string Brand => "tessora";
}

/// <summary>A marked purchase in the lobby, and the multiplier that follows it.</summary>
public class MultiplierScene : PurchaseScene
{
    public override void Prepare(TestGame game)
    {
        // Both settings precede the base preparation: the multiplier is due at every purchase, and
        // the outcome of a draw is fixed at 3, so the scene runs the same each time.
        game.World.Backend.Get<Multiplier>().IsAlwaysDue = true;
        game.World.Backend.Get<Draws>().Outcome = 3;
        base.Prepare(game);
    }

    public override void Build(Stage stage)
    {
        SampleLobby.OpenOnStore(stage.Root);
        var draws = stage.Game.World.Backend.Get<Draws>();
        // Does nothing here; the version scenes override it to choose a layout before the first
        // step.
        GiveSample(stage.Game);
        stage.Step("Store", () => SampleMessages.OpenStore());
        stage.Step("Buy the marked package", () => CashierController.Instance.BuyPackage("3", default));
        stage.Step("Pay", () => Pay(stage));
        // Runs the host for six seconds, so that the offer following the payment is open when the
        // next step presses its close button.
        stage.Step("Wait for the offer", () => stage.Host.Run(6));
        stage.Step("Ask to leave", () => stage.Host.PressButton("closeBtn"));
        stage.Step("Stay", () => stage.Host.PressButton("Stay"));
        stage.Step("Spin", () => stage.Host.PressButton("buyBtn"));
        stage.Step("Pay for the turn", () => Pay(stage));
        stage.Step("Wait for the sum", () => stage.Host.Run(6));
        stage.Step("Collect", () => stage.Host.PressButton("collectBtn"));
        // Only sets a flag on the backend. It comes last, so the spin above runs without it.
        stage.Step("No outcome is credited", () => draws.CreditsNoOutcome = true);
    }

    protected virtual void GiveSample(TestGame game) { }

    /// <summary>
    /// Without an open dialog nothing is paid, but the host still runs on for a second.
    /// </summary>
    protected static void Pay(Stage stage)
    {
        stage.Host.Root.GetBelow<PaymentDialog>()?.Pay();
        stage.Host.Run(1);
    }
}

public sealed class MultiplierVersion1Scene : MultiplierScene
{
    protected override void GiveSample(TestGame game) => game.GiveSample("multiplier-version-1");
}

public sealed class MultiplierVersion2Scene : MultiplierScene
{
    protected override void GiveSample(TestGame game) => game.GiveSample("multiplier-version-2");
}

/// <summary>The raffle behind the lobby's banner, in all its layouts.</summary>
public sealed class RaffleScene : PurchaseScene
{
    public override void Build(Stage stage)
    {
        SampleLobby.OpenOnStore(stage.Root);
        Open("");
        // Set after the first Open, so that it waits for the messages of that sample.
        stage.IsComplete = stage.Host.Root.HasLoadedMessages;
        stage.Step("Ask to leave", () => stage.Host.PressButton("closeBtn"));
        stage.Step("Stay", () => stage.Host.PressButton("Stay"));
        stage.Step("Choose a chest", () => stage.Host.PressButton("buyBtn_2"));
        stage.Step("Pay", () => stage.Host.Root.GetBelow<PaymentDialog>()?.Pay());
        stage.Step("Wait for the prize", () => stage.Host.Run(6));
        // Each turn of the loop has its own version variable, so a step run later still opens the
        // layout in its name.
        foreach (var version in new[] { 0, 1, 2, 3 })
            stage.Step($"Layout {version}", () => Open($"raffle-version-{version}"));

        void Open(string sample)
        {
            PopupManager.Instance.RemovePopups();
            stage.Game.GiveSample(sample);
            // Runs the banner's action directly instead of clicking it. The sample must contain a
            // zone with this id.
            IMSController.Instance.ExecuteAction(IMSController.Instance.FindIZoneById("raffle-banner")!);
        }
    }
}
