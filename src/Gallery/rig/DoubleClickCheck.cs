using System.Numerics;
using cardGames.models;
using common;
using Engine;
using rummy.controllers;
using rummy.utils;

namespace Gallery;

/// <summary>
/// Holds a double click against a single one. Two worlds of one seed go the same way, and in one of them the player presses once more at the
/// last place or beside it. Some seconds later both must be the same: what is open, what can be pressed, his cards and what he owns.
/// </summary>
/// <param name="start">Brings the game to the place where the ways begin.</param>
public sealed class DoubleClickCheck(Func<TestWorld, TestGame> start, int seed = 7)
{
    /// <summary>The time from one press of a way to the next, in seconds. What a press opens has come by then.</summary>
    public const double Pause = 4;

    private const int Directions = 8;

    /// <summary>A screen, and the points of its buttons.</summary>
    /// <param name="Owned">What the server keeps of the player.</param>
    public sealed record Screen(string Open, string Owned, IReadOnlyDictionary<string, Vector2> Buttons)
    {
        public string Description => $"{Open}; {Owned}; {string.Join(' ', Buttons.Keys.Order())}";
    }

    /// <summary>Looks at the screen to which these presses lead.</summary>
    /// <param name="gap">The seconds after which the last of them is repeated; null for a single press.</param>
    /// <param name="beside">How far beside it is repeated, in canvas units.</param>
    public Screen Follow(IReadOnlyList<Vector2> way, double? gap = null, float beside = 0)
    {
        using var world = new TestWorld(seed);
        var game = start(world);
        foreach (var (place, point) in way.Index())
        {
            var end = world.Now.AddSeconds(Pause);
            var second = game.Do(() => FindPointBeside(game.Host, point, beside));
            game.Host.Click(point);
            if (gap is { } seconds && place == way.Count - 1)
            {
                world.Run(seconds);
                game.Host.Click(second);
            }
            world.Run((end - world.Now).TotalSeconds);
        }
        // A press may have led to an error. That is for other checks.
        game.Host.TakeErrors();
        return game.Do(() => Look(game));
    }

    /// <summary>A point at this distance, or nearer if something else can be pressed there: that would be meant by the second press.</summary>
    private static Vector2 FindPointBeside(Host host, Vector2 point, float distance)
    {
        var pressed = TakerAt(point);
        for (; distance > 1; distance /= 2)
        {
            for (var direction = 0; direction < Directions; direction++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * direction / Directions);
                var beside = point + distance * new Vector2(cos, sin);
                if (TakerAt(beside) is var taker && (taker == null || taker == pressed))
                    return beside;
            }
        }
        return point;

        Node? TakerAt(Vector2 at) => host.Input.Find(at).FirstOrDefault()?.GestureTaker;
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
