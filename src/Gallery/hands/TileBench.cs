/*
 * Runs the tile game, with a rack and a board that are both TileGrids. Solve reads each run of
 * touching tiles on the rack for melds and stores their places in melds, draws the lines and shows
 * the deadwood. LayMelds later uses those places, so they must still match the rack. While a tile
 * is carried, the two grids push tiles aside on trial; Drop makes that final.
 */
using System.Numerics;
using cardGames.models;
using Engine;
using rummy.models;
using rummy.rules;
using static rummy.rules.ContractRummyCalculator_OrderedHand;

namespace Gallery.hands;

/// <summary>A rack of tiles before the board. Tiles that lie side by side are read as melds.</summary>
public sealed class TileBench : Rummy51Bench
{
    private static readonly string[] SampleMelds = ["3H4H5H6H", "JSJDJC", "6D7D8D9D0D", "ASAHAC", "9C0CJCQCKC", "5S*J7S8S"];

    /// <summary>
    /// Places in Rack.Cards as the last Solve found them, with Last included.
    /// </summary>
    private List<HeldMeld> melds = [];

    public TileGrid Board { get; set; } = null!;

    public Node Cells { get; set; } = null!;

    public Template NewCell { get; set; } = null!;

    public MeldLines BoardMelds { get; set; } = null!;

    /// <summary>Over tiles on the board that lie together without being a meld.</summary>
    public MeldLines BoardFaults { get; set; } = null!;

    protected override string Sample => "9H0HJH4S4D4CQD2S6C7CKH";

    protected override IEnumerable<Card> OnTable => Board.Hand;

    /// <summary>
    /// Held must be a TileGrid, or the cast throws.
    /// </summary>
    private TileGrid Rack => (TileGrid)Held;

    public override void Begin()
    {
        LaySamples();
        base.Begin();
        Sort();
    }

    /// <summary>Puts the melds of the rack onto the board.</summary>
    public void LayMelds()
    {
        // Taken once before the loop, since each Add takes tiles off the rack and would shift the
        // places of later melds. A meld from 4 to 6 skips 4 and takes 3. If the board has no place
        // for a meld, its tiles stay on the rack.
        var tiles = Rack.Cards;
        foreach (var meld in melds)
            Board.Add([.. tiles.Skip(meld.First).Take(meld.Last + 1 - meld.First)]);
        if (Held.Cards.Count == 0)
            Confetti.Play();
        Refresh();
    }

    /// <summary>A tile of the board comes back to the rack.</summary>
    internal override void Tap(HeldCard card)
    {
        if (card.Node.Parent != Board.Node)
        {
            base.Tap(card);
            return;
        }
        // With a full rack the tile stays on the board.
        if (Rack.HasRoom)
            card.ComeTo(Rack.Node);
        Refresh();
    }

    internal override void Carry(HeldCard card, Vector2 point)
    {
        // The rack is asked first, so it wins where both are near.
        var (over, other) = Rack.IsNear(point) ? (Rack, Board) : (Board, Rack);
        if (!over.IsNear(point) || (card.Node.Parent != over.Node && !over.HasRoom))
            return;
        // Brings back what the tile pushed aside on the grid it is not over. LetIn returns false
        // while the aim is the same, which spares a Solve on each small movement.
        other.PutBack();
        if (over.LetIn(card, point))
            Solve();
    }

    internal override void Drop(HeldCard card, Vector2 point)
    {
        // Both grids forget their trial layout, so the next carry starts from what lies there now.
        Rack.Keep();
        Board.Keep();
        base.Drop(card, point);
    }

    protected internal override string ArtOf(Card card) => Decks.TileArtOf(card);

    protected override void OnStarted()
    {
        for (var i = 0; i < Board.Columns * Board.Rows; i++)
            NewCell.Open(Cells);
        base.OnStarted();
    }

    protected override void Arrange(double seconds, double apart)
    {
        base.Arrange(seconds, apart);
        Board.Arrange(seconds);
    }

    /// <summary>The best melds, each apart from the others, then the rest.</summary>
    protected override void SortHeld()
    {
        // This local hides the field, which Solve alone sets. A group that finds no place of its
        // own is spread over free cells when the grid is next read.
        var melds = OptimalMeldsCalculator.getOptimumMelds(Hand, IsDiscarding).myOptimumMelds;
        Rack.LayOut([.. melds, RestOf(Hand, melds)]);
    }

    protected override void Solve(CardsList hand)
    {
        melds = [];
        CardsList leftovers = [];
        foreach (var group in Rack.Groups)
        {
            // Indexes in the result count from the group's start: in group 4..7, a meld from 0 to
            // 2 becomes 4 to 6. The hand must be in the order of Rack.Cards.
            var way = detectOrderedMeldsAddsSwitches(new(hand[group]), null, isDiscarding: false);
            melds.AddRange(way.indexedMelds.Select(meld => new HeldMeld(group.Start.Value + meld.startIndex, group.Start.Value + meld.endIndex)));
            leftovers.AddRange(way.leftovers);
        }
        Lines.Show(melds);
        ShowBoard();
        Mark(DiscardOf(leftovers));
        // First the deadwood as the tiles lie, then the least that the best melds would leave.
        ShowDeadwood(DeadwoodOf(leftovers), DeadwoodOf(RestOf(hand, OptimalMeldsCalculator.getOptimumMelds(hand, IsDiscarding).myOptimumMelds)));
        Allow(melds.Count > 0, CaptionFor(melds.Count));
    }

    private static CardsList RestOf(CardsList hand, List<Meld> melds)
    {
        var rest = new CardsList(hand);
        foreach (var meld in melds)
            rest.RemoveSomeCards(meld);
        return rest;
    }

    private void ShowBoard()
    {
        var tiles = Board.Hand;
        // A range excludes its end and HeldMeld includes it, so 4..7 becomes 4 to 6. A key without
        // groups gives an empty list, which clears old lines.
        var groups = Board.Groups.ToLookup(group => isMeldValid(tiles[group]), group => new HeldMeld(group.Start.Value, group.End.Value - 1));
        BoardMelds.Show([.. groups[true]]);
        BoardFaults.Show([.. groups[false]]);
    }

    private void LaySamples()
    {
        // Begin can run again, so old samples go first.
        Board.Clear();
        foreach (var meld in SampleMelds)
            Board.Add([.. new CardsList(meld).Select(FromDeck)]);
    }
}
