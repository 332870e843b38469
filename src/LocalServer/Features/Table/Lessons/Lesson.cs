namespace LocalServer;

/// <summary>A taught round, and how far the player has followed it. It is stored with its match.</summary>
internal sealed class Lesson
{
    /// <summary>Nobody should be hurried while he reads.</summary>
    public const int TurnSeconds = 600;

    /// <summary>Of its prepared deal.</summary>
    public string Name = "";

    /// <summary>The player's moves that are still to come, the next one first. After the last he is free.</summary>
    public List<string> Ahead = [];

    public bool IsLeft;

    public static Lesson Named(string name) => new() { Name = name, Ahead = [.. PreparedDeal.Named(name).Taught] };

    /// <summary>Takes note of a move of the player, and returns true if it is the one with which he strays from the lesson.</summary>
    /// <param name="moves">Null if he has let his time run out.</param>
    public bool IsLeftBy(Block? moves)
    {
        if (Ahead is not [var next, ..])
            return false;
        IsLeft = moves == null || !next.Split(" or ").Any(taught => IsSame(taught, moves.Inner(0)));
        Ahead.RemoveRange(0, IsLeft ? Ahead.Count : 1);
        return IsLeft;
    }

    private static bool IsSame(string taught, Block move)
    {
        var words = taught.Split(' ');
        var code = Enum.Parse<MoveCode>(words[0], ignoreCase: true);
        return move.Text(0) == $"{(int)code}" && (words is not [_, var cards] || InOrder(cards).SequenceEqual(InOrder(move.Text(1))));
    }

    private static IEnumerable<string> InOrder(string cards) => cards.Chunk(2).Select(code => new string(code)).Order();
}
