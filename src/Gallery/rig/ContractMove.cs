using System.Globalization;

namespace Gallery;

/// <summary>What a robot can do at a Contract table.</summary>
public enum ContractAction
{
    Draw,
    Pickup,

    /// <summary>Drags the deck's top card straight to the pile.</summary>
    DrawDiscard,

    /// <summary>Drags the deck's top card straight to a meld.</summary>
    DrawAdd,

    Sort,

    /// <summary>Only taps the cards.</summary>
    Select,

    Meld,

    /// <summary>A lay-off or a joker switch, whichever the meld makes of the card.</summary>
    Add,

    Discard,
    Undo,

    /// <summary>Presses the button for going out or the hunt, whichever is offered.</summary>
    GoOut,
}

/// <param name="Meld">The key of the meld that a card goes to: its place in the order in which the melds were laid, from 1.</param>
/// <param name="Drags">The move is made by a drag instead of by taps. A dragged meld is held first, so its cards must be neighbours.</param>
public sealed record ContractMove(ContractAction Kind, string Cards = "", int Meld = 0, bool Drags = false)
{
    /// <summary>Reads moves between commas, such as "draw, meld KCKDKH, drag add 5H 2, undo".</summary>
    public static IEnumerable<ContractMove> Parse(string moves) => moves.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Select(move =>
    {
        var words = move.Split(' ').ToList();
        var drags = words.Remove("drag");
        var meld = words.Find(word => word.All(char.IsDigit));
        var cards = words.Skip(1).FirstOrDefault(word => word != meld) ?? "";
        var kind = Enum.Parse<ContractAction>(words[0].Replace("-", ""), ignoreCase: true);
        return new ContractMove(kind, cards, int.Parse(meld ?? "0", CultureInfo.InvariantCulture), drags);
    });
}
