using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>The meld of three cards or tiles in the window of a lobby tile. The dearer the table, the higher the meld.</summary>
[Element]
public sealed class MatchPieces : Component
{
    private static readonly string[] cardRanks = ["2", "3", "4", "5", "6", "7", "8", "9", "10", "jack", "queen", "king", "ace"];
    private static readonly string[] suits = ["spades", "hearts", "clubs"];
    private static readonly string[] tileInks = ["blue", "red", "green"];

    public List<Picture> faces = [];

    /// <param name="place">The table's place on its page, from 0.</param>
    public void Show(GameType game, MatchLook look, int place)
    {
        var (lowest, isRun) = place switch
        {
            0 => (look.Rank - 1, false),
            1 => (look.Rank, true),
            2 => (9, true),
            3 => (11, false),
            _ => (12, false),
        };
        for (var i = 0; i < faces.Count; i++)
        {
            var value = isRun ? lowest + i : lowest;
            var suit = isRun ? 1 : i;
            var isJoker = look.HasJokers && i == 1;
            faces[i].Art = (game, isJoker) switch
            {
                (GameType.Tessora, true) => "tile-joker",
                (GameType.Tessora, false) => $"tile-{tileInks[suit]}-{value + 1}",
                (_, true) => "card-joker-1",
                _ => $"card-classic-{suits[suit]}-{cardRanks[value]}",
            };
        }
    }
}
