using cardGames;
using cardGames.models;
using common.controllers;
using Engine;
using LocalServer;
using platform;

namespace Gallery;

/// <summary>A player who buys packages, in a game without scenes. He outlasts the restarts of his program.</summary>
public sealed class Shopper
{
    private readonly TestWorld world;
    private readonly string device;

    public Shopper(TestWorld world, string device = "buyer")
    {
        this.world = world;
        this.device = device;
        Start();
    }

    public TestGame Game { get; private set; } = null!;

    public int Id { get; private set; }

    /// <summary>What the cashier has raised so far, such as "completed 2" and "canceled 1".</summary>
    public List<string> Events { get; } = [];

    /// <summary>Null unless the payment dialog is open.</summary>
    public PaymentDialog? Dialog => Game.Host.Root.GetBelow<PaymentDialog>();

    /// <summary>Coins and vouchers as the game has them.</summary>
    public (long Coins, int Vouchers) OnClient => Game.Do(() => (ModelManager.Instance.GetUser()!.GetCoins(), ModelManager.Instance.Vouchers.Sum(group => group.Count)));

    /// <summary>Coins and vouchers as the server has them.</summary>
    public (long Coins, int Vouchers) OnServer => world.Backend.Visit(Id, visit => (visit.Player.Coins, visit.Player.Belongings.Vouchers.Sum(kept => kept.Count)));

    /// <summary>The title of the popup that is shown, or its first text; "" if there is none.</summary>
    public string Popup => Game.Do(() => CardGamesPopupManager.Instance.GetOpenPopup?.Node is { } popup
        ? (popup.Find("Title") ?? popup.Find("Message"))?.Get<Text>()?.Content ?? popup.Name
        : "");

    /// <summary>Logs in again within the same run.</summary>
    /// <param name="otherDevice">Logs in as the player of that device.</param>
    public void LogIn(string? otherDevice = null)
    {
        Id = Game.LogIn(otherDevice).User.GetID();
        Game.StartPurchaser();
    }

    /// <summary>Ends the program at once, and starts it again.</summary>
    public void Restart()
    {
        Game.Dispose();
        Start();
    }

    /// <summary>Asks the cashier for the package. It lets no time pass.</summary>
    public void Ask(string packageId, bool showsPopup = true) => Game.Do(() => CashierController.Instance.BuyPackage(packageId, default, showsPopup));

    /// <summary>Pays for the package, but the first request for its credit is never answered.</summary>
    public void PayWithoutCredit(string packageId)
    {
        world.Faults.Add(Fault.Silence(Target.Command("validatePurchase"), times: 1));
        Ask(packageId);
        Game.Press("Pay");
        world.Run(.2);
    }

    private void Start()
    {
        Game = world.Join(device);
        Game.Do(() =>
        {
            CashierController.Instance.PurchaseCompleted += (packageId, _) => Events.Add("completed " + packageId);
            CashierController.Instance.PurchaseCanceled += packageId => Events.Add("canceled " + packageId);
        });
        LogIn();
    }
}
