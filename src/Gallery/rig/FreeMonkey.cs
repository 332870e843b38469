using System.Numerics;
using Engine;
using rummy.controllers;
using rummy.views;

namespace Gallery;

/// <summary>Makes random gestures on whatever screen there is, and uses the keys and the wheel too.</summary>
public sealed class FreeMonkey : Monkey
{
    /// <summary>On average.</summary>
    private const int GesturesBetweenKeys = 6;

    private static readonly KeyCode[] keys =
    [
        KeyCode.Escape, KeyCode.Escape, KeyCode.Escape, KeyCode.Enter, KeyCode.Space, KeyCode.Tab, KeyCode.Tab,
        KeyCode.Left, KeyCode.Right, KeyCode.Up, KeyCode.Down, KeyCode.Home, KeyCode.End, KeyCode.Backspace, KeyCode.Delete,
        KeyCode.A, KeyCode.V, KeyCode.X,
    ];

    private static readonly Modifiers[] modifiers = [Modifiers.None, Modifiers.None, Modifiers.Shift, Modifiers.Control];

    private static readonly string[] texts = ["7", "Ann", "WELCOME", "<b>{0}", "שלום", "🙂", "a@b.c", "0000000000000000000000000000000000000000"];

    protected override bool GoesOn => true;

    public static FreeMonkey Add() => new Node(GameController.Instance.Node, "Monkey").Add<FreeMonkey>();

    protected override void OnGesture()
    {
        if (Random.Next(GesturesBetweenKeys) != 0)
            return;
        switch (Random.Next(4))
        {
            case 0:
                Host.Input.TextTyped(texts[Random.Next(texts.Length)]);
                break;
            case 1:
                Host.Input.WheelTurned(new(Random.Next(-3, 4), Random.Next(-3, 4)));
                break;
            default:
                var key = keys[Random.Next(keys.Length)];
                var held = modifiers[Random.Next(modifiers.Length)];
                Host.Input.KeyDown(key, held);
                Host.Input.KeyUp(key, held);
                break;
        }
    }

    /// <summary>Mostly at a button, whether something covers it or not.</summary>
    protected override Vector2 Aim()
    {
        var anywhere = new Vector2(Random.NextSingle(), Random.NextSingle()) * Host.Root.Size;
        switch (Random.Next(4))
        {
            case 0:
                return anywhere;
            case 1 when BaseTableAnimationView.Instance is { } surface:
                var pieces = surface.HandView.Pieces;
                Vector2[] places =
                [
                    surface.DeckView.DeckArea.AnyPoint(Random), surface.PileView.PileArea.AnyPoint(Random), surface.FeltPoint,
                    .. pieces.Select(piece => piece.VisiblePoint(Random)).OfType<Vector2>(),
                ];
                return places[Random.Next(places.Length)];
            default:
                var screen = Host.Root.CanvasBounds;
                var buttons = Host.Root.AllBelow<Button>().Where(button => button.CanBeUsed && screen.Contains(button.Node.Middle.X, button.Node.Middle.Y)).ToList();
                return buttons.Count > 0 ? buttons[Random.Next(buttons.Count)].Node.Middle : anywhere;
        }
    }
}
