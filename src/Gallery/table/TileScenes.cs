using LocalServer;

namespace Gallery.table;

/// <summary>A prepared deal at a tile table.</summary>
public abstract class TileScene(TableOffer offer, string? deal, params (string Name, string Moves)[] steps) : ContractScene(offer, deal, steps)
{
    protected TileScene(string? deal, params (string Name, string Moves)[] steps) : this(TestTables.Tiles, deal, steps) { }

    public override string Brand => "tessora";

    protected override ContractRobot AddOwnRobot() => TableRobot.Add<TileRobot>();
}

/// <summary>A match to play by hand.</summary>
public sealed class PlayTilesScene() : TileScene(deal: null);

/// <summary>The lowest row is full from edge to edge, so a meld that grows sends another to the next row.</summary>
public sealed class TileEdgesScene() : TileScene("tiles-edges",
    ("Sort", "draw, sort"),
    ("A half slot", "select 7H"),
    ("A meld grows", "add 1"),
    ("Carry a meld", "drag meld KCKDKHKS"),
    ("Undo", "undo"));

/// <summary>A tile lights the joker that it can take.</summary>
public sealed class TileJokersScene() : TileScene("contract-take-joker",
    ("A tile for a joker", "draw, sort, meld KCKDKH, select 0H"),
    ("Take the joker", "add 1"),
    ("The joker fits everywhere", "select *J"));

/// <summary>Eight melds with 24 tiles.</summary>
public sealed class FullBoardScene() : TileScene("contract-full-table",
    ("Lay everything", "draw, meld KCKDKH, meld 6H7H8H, meld 2S3S4S, meld 9C9D9S"),
    ("Throw", "drag discard 0S"));

/// <summary>The opponent lays, undoes, lays off and takes a joker.</summary>
public sealed class TileOpponentScene() : TileScene("contract-opponent-moves",
    ("His first turn", "sort"),
    ("His second turn", "draw-discard, sort"));
