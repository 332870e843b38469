namespace rummy.models;

/// <summary>The table on which both players lay their tiles.</summary>
public class Board : TilesHolder
{
    public const int MIN_COLUMNS = 13;
    public const int MAX_COLUMNS = 18;
    public const int MIN_ROWS = 4;
    public const int MAX_ROWS = 6;

    public Board(int numOfColumns, int numOfRows) : base(numOfColumns, numOfRows) { }

    public Board(int numOfColumns, int numOfRows, Board source) : base(numOfColumns, numOfRows, source) { }
}
