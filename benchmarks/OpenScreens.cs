using cardGames.models;
using cardGames.views.popups;
using common;
using common.controllers;
using common.controllers.purchase;
using Engine;
using Gallery;
using LocalServer;
using rummy.controllers;

namespace Benchmarks;

/// <summary>
/// Lets goods of every kind be bought over each of the lobby's screens. Below their popup the screen must then look as if it were opened anew. Prints what
/// differs, unless it does so without a purchase too.
/// </summary>
internal static class OpenScreens
{
    private const int Workers = 3;
    private const double SecondsOfScreen = 5;
    private const int MostSeconds = 60;
    private const int Level = 13;

    /// <summary>The buttons that lead there.</summary>
    private static readonly string[] screens =
    [
        "Missions", "Quests", "Album", "SlotOfGameRoom", "JokersButton", "SlotOfAvatar", "AvatarButton", "AvatarButton DeckButton", "Piggy", "DefaultStore", "InviteFriends",
    ];

    /// <summary>What moves by itself.</summary>
    private static readonly string[] moving = ["/Carousel/", "Jackpot", "dark_bg"];

    private static readonly Package package = new("all-kinds", "All kinds of goods", 1.99m, new()
    {
        Coins = 100,
        Gems = 7,
        Tickets = 1,
        Items = [4101, 4104],
        Packs = [new(Count: 2, Rarity: 3), new(Count: 1, Rarity: 5, PackExtra.Wild)],
        Vouchers = [new(Count: 2, BuyIn: 250), new(Count: 1, BuyIn: 5_000, TimeSpan.FromDays(1))],
    });

    /// <param name="brands">All if there are none.</param>
    public static void Print(string[] brands)
    {
        var runs = from brand in brands.Length > 0 ? brands : ["kavrels", "brisko", "tessora"]
                   from device in new[] { SamplePlayer.Device, "anna" }
                   from screen in screens
                   select (brand, device, screen);
        var count = 0;
        runs.AsParallel().WithDegreeOfParallelism(Workers).ForAll(run =>
        {
            var usual = Compare(run.brand, run.device, run.screen, buys: false).ToHashSet();
            var found = Compare(run.brand, run.device, run.screen, buys: true).Where(line => !usual.Contains(line));
            Console.Write(string.Concat(found.Select(line => $"{run.brand}, {run.device}, {run.screen}: {line}\n")));
            Interlocked.Increment(ref count);
        });
        Console.WriteLine($"{count} screens.");
    }

    private static List<string> Compare(string brand, string device, string screen, bool buys)
    {
        using var world = new TestWorld(seed: 7);
        world.Backend.Get<Settings>().Set("FtueKillSwitch9A", true);
        if (device != SamplePlayer.Device)
        {
            using var earlier = world.Launch(device, brand).RunToLobby();
            world.Backend.Visit(earlier.Do(() => ModelManager.Instance.GetUser()!.GetID()), visit => { visit.Player.Level = Level; });
        }
        var game = world.Launch(device, brand).RunToLobby();
        ComeToRest(game);
        if (!Open(game, screen))
            return [];
        if (buys)
            Buy(game);
        var before = ScreenRecord.Take(game);
        ComeToRest(game);
        Open(game, screen);
        var differences = before.DifferencesTo(ScreenRecord.Take(game)).Where(line => !moving.Any(line.Contains)).ToList();
        game.Host.TakeErrors();
        return differences;
    }

    /// <returns>False if the player doesn't have it.</returns>
    private static bool Open(TestGame game, string screen)
    {
        foreach (var name in screen.Split(' '))
        {
            if (game.Host.FindButton(name) is not { } button)
                return false;
            game.Host.Click(button.Node);
            game.World.Run(SecondsOfScreen);
        }
        return true;
    }

    private static void Buy(TestGame game)
    {
        var backend = game.World.Backend;
        game.Do(() =>
        {
            backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => { backend.Get<Shop>().Offer(visit, package); });
            PurchaseController.Instance.AddExternalPackage(package.Id, package.StoreId());
            PurchaseController.Instance.UpdatePurchaser(newCashier: null);
        });
        game.World.Run(1);
        game.Do(() => CashierController.Instance.BuyPackage(package.Id, default, purchasePopupAddMode: AddMode.ShowAndKeep));
        game.World.RunUntil(() => game.Host.FindButton("Pay") != null);
        game.Press("Pay");
        game.World.RunUntil(() => game.Do(() => PopupManager.Instance.GetOpenPopup is PurchasePopup { m_ok_button.Active: true }));
        game.Press("OK");
        game.World.Run(SecondsOfScreen);
    }

    private static void ComeToRest(TestGame game)
    {
        for (int calm = 0, left = MostSeconds; calm < 2; left--)
        {
            if (left == 0)
                throw new TimeoutException("The lobby never comes to rest.");
            game.Do(() =>
            {
                PopupManager.Instance.RemoveAllPopups();
                OverlaysManager.Instance.HideAllOverlays();
                OverlaysManager.Instance.EndScene();
            });
            game.World.Run(1);
            calm = game.Do(() => PopupTiming.Instance.IsLobbyAtRest) ? calm + 1 : 0;
        }
    }
}
