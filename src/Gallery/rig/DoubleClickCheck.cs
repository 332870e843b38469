using System.Numerics;
using cardGames.models;
using common;
using Engine;
using rummy.controllers;
using rummy.utils;

namespace Gallery;

/// <summary>
/// Holds a double click against a single one. Two worlds of one seed go the same way, and in one of them the player presses once more at the
/// last place. Some seconds later both must be the same: what is open, what can be pressed, his cards and what he owns.
/// </summary>
/// <param name="start">Brings the game to the place where the ways begin.</param>
public sealed class DoubleClickCheck(Func<TestWorld, TestGame> start, int seed = 7)
{
    /// <summary>The time from one press of a way to the next, in seconds. What a press opens has come by then.</summary>
    public const double Pause = 4;

    /// <summary>A screen, and the points of its buttons.</summary>
    /// <param name="Owned">What the server keeps of the player.</param>
    public sealed record Screen(string Open, string Owned, IReadOnlyDictionary<string, Vector2> Buttons)
    {
        public string Description => $"{Open}; {Owned}; {string.Join(' ', Buttons.Keys.Order())}";
    }

    /// <summary>Looks at the screen to which these presses lead.</summary>
    /// <param name="gap">The seconds after which the last of them is repeated; null for a single press.</param>
    public Screen Follow(IReadOnlyList<Vector2> way, double? gap = null)
    {
        using var world = new TestWorld(seed);
        var game = start(world);
        foreach (var (place, point) in way.Index())
        {
            var end = world.Now.AddSeconds(Pause);
            game.Host.Click(point);
            if (gap is { } seconds && place == way.Count - 1)
            {
                world.Run(seconds);
                game.Host.Click(point);
            }
            world.Run((end - world.Now).TotalSeconds);
        }
        // A press may have led to an error. That is for other checks.
        game.Host.TakeErrors();
        return game.Do(() => Look(game));
    }

    /// <summary>Looks at the screen as it is, within the game.</summary>
    public static Screen Look(TestGame game)
    {
        var popups = PopupManager.Instance.Node.AllBelow<PopupBase>(onlyActive: true).Select(popup => popup.GetType().Name);
        var overlays = OverlaysManager.Instance.Node.AllBelow<OverlayBase>(onlyActive: true).Select(overlay => overlay.GetType().Name);
        var hand = GameController.Instance.currentTable?.GetPlayer(GameController.CLIENT)?.Hand.Select(card => $"{card}") ?? [];
        var owned = game.World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => $"{visit.Player.Coins} coins, {visit.Player.Belongings.Gems} gems");
        var buttons = new Dictionary<string, Vector2>();
        foreach (var button in game.Host.ReachableButtons())
            buttons.TryAdd($"{button.Node.Parent?.Name}/{button.Node.Name}", button.Node.Middle);
        return new($"{AsyncSceneLoader.Instance.CurrentScene} {string.Join(' ', popups.Concat(overlays))}", $"{owned}, {string.Concat(hand.Order())}", buttons);
    }
}
