using Engine;

namespace cardGames;

/// <summary>The pictures of one deck: from the names that all decks share to the names that <c>Picture.Art</c> takes.</summary>
public sealed class DeckSheet : Dictionary<string, string>
{
    public const string SmallJoker = "Joker_1";
    public const string BigJoker = "Joker_2";
    public const string Back = "Card_Back";

    /// <summary>The closed deck seen from above. A sheet may lack it.</summary>
    public const string FullDeck = "Deck_full";

    /// <param name="index">From 0 to 51: diamonds, clubs, hearts and spades, each from the two to the ace.</param>
    public static string FaceName(int index) => "Cards_" + index;

    /// <summary>A deck from the program's own art, such as "card-classic-hearts-7".</summary>
    public static DeckSheet BuiltIn(string design, string back)
    {
        string[] suits = ["diamonds", "clubs", "hearts", "spades"];
        string[] ranks = ["2", "3", "4", "5", "6", "7", "8", "9", "10", "jack", "queen", "king", "ace"];
        return Of(suits.SelectMany(suit => ranks.Select(rank => $"card-{design}-{suit}-{rank}")), "card-joker-1", "card-joker-2", back);
    }

    /// <summary>The pictures of a downloaded deck. They are taken from its own bundle, because the files of all decks have the same names.</summary>
    public static DeckSheet Of(Bundle bundle)
    {
        var sheet = new DeckSheet();
        foreach (var file in bundle.Files)
            sheet[Path.GetFileNameWithoutExtension(file)] = bundle.NameOf(file)!;
        return sheet;
    }

    /// <summary>The tiles have the colours of the four-colour deck, and the ace is their 1.</summary>
    public static DeckSheet Tiles()
    {
        string[] colors = ["blue", "green", "red", "ink"];
        var numbers = Enumerable.Range(2, 12).Append(1);
        return Of(colors.SelectMany(color => numbers.Select(number => $"tile-{color}-{number}")), "tile-joker", "tile-joker", "tile-back");
    }

    private static DeckSheet Of(IEnumerable<string> faces, string smallJoker, string bigJoker, string back)
    {
        var sheet = new DeckSheet { [SmallJoker] = smallJoker, [BigJoker] = bigJoker, [Back] = back, [FullDeck] = back };
        foreach (var (index, face) in faces.Index())
            sheet[FaceName(index)] = face;
        return sheet;
    }
}
