using cardGames.models;
using common;
using Engine;
using LocalServer;
using rummy.controllers;
using Velmora.Bits.Minigame;
using Velmora.Bits.Minigame.View;

namespace Gallery;

/// <summary>Plays the server's real mini-game in a game without the whole login.</summary>
public static class SampleMiniGame
{
    /// <summary>Longer than the longest walk after a pick.</summary>
    private const double LongestMove = 20;

    private static MiniGameModel Model => MiniGameModel.Instance;

    /// <summary>Logs in quickly, and does what the lobby does for its button.</summary>
    public static void LogInWithMiniGame(this TestGame game)
    {
        game.LogIn();
        game.LoadWardrobe();
        game.StartPurchaser();
        game.FetchMiniGame();
    }

    /// <param name="setSwitches">Runs before the request.</param>
    public static void FetchMiniGame(this TestGame game, Action<MiniGame>? setSwitches = null)
    {
        setSwitches?.Invoke(game.World.Backend.Get<MiniGame>());
        game.Do(() =>
        {
            RummyMiniGameController.Instance.Initialize();
            RummyMiniGameController.Instance.CheckMiniGameUnlocked();
        });
        game.World.Run(.5);
    }

    /// <summary>Opens the game, and waits until it stands.</summary>
    public static void OpenMiniGame(this TestGame game)
    {
        game.Do(() => RummyMiniGameController.Instance.OpenMiniGame());
        game.World.RunUntil(
            () => game.Do(() => MiniGamesController.Instance.MiniGamePopupRef != null
                && PopupManager.Instance.GetOpenPopup is rummy.views.RummyVelmoraOverlayWrapper),
            what: "the mini-game");
        game.World.Run(1);
    }

    /// <summary>Lifts a dome, and waits until the next dishes or a result have come.</summary>
    /// <param name="dish">Counted from 1.</param>
    public static void Lift(this TestGame game, int dish = 1)
    {
        var picked = game.Do(() => Model.NextStageWonGoods);
        game.ChooseDish(dish);
        game.World.RunUntil(() => game.Do(() => Model.NextStageWonGoods != picked || FindShade(game) != null), LongestMove, "the next dishes");
        game.World.Run(1);
    }

    /// <summary>Clicks a dome as soon as that can be done.</summary>
    /// <param name="dish">Counted from 1.</param>
    public static void ChooseDish(this TestGame game, int dish)
    {
        Button? dome = null;
        game.World.RunUntil(() => (dome = game.Host.Root.AllBelow<MiniGamePrizeBox>(onlyActive: true).ElementAtOrDefault(dish - 1)?._button) is { CanBeUsed: true }
            && game.Host.CanClick(dome.Node), what: "a dome to lift");
        game.Host.Click(dome!.Node);
    }

    /// <summary>Leads the run to a stage on the server, and shows it.</summary>
    /// <param name="stage">Counted from 1.</param>
    /// <param name="dish">Lies under the dome that the player chooses.</param>
    public static void GoToStage(this TestGame game, int stage, DishKind dish = DishKind.Prize)
    {
        var server = game.World.Backend.Get<MiniGame>();
        game.World.Backend.Visit(game.Do(() => ModelManager.Instance.GetUser()!.GetID()), visit =>
        {
            server.NextDish = dish;
            server.GoTo(visit, stage);
            server.NextDish = null;
        });
        game.FetchMiniGame();
        game.World.Run(1);
    }

    /// <summary>The dark ground of a question or result that is open; null if there is none.</summary>
    public static Node? FindShade(this TestGame game) => game.Host.Root.AllBelow<Shape>(onlyActive: true).FirstOrDefault(shape => shape.Node.Name == "Shade")?.Node;
}
