using System.Text.Json.Serialization;

namespace LocalServer;

/// <summary>A computer player. It knows only the messages that a client at its seat would get, and answers with a client's messages.</summary>
[JsonDerivedType(typeof(GinOpponent), "gin")]
internal abstract class Opponent
{
    private const double ShortestThought = .8;
    private const double LongestThought = 2.5;

    /// <summary>A move made while the cards are still flying would start the other player's clock before he can act.</summary>
    private const double WatchingTheDeal = 4;

    public string SeatLetter = "";

    /// <summary>The moves that a prepared deal dictates, the next one first.</summary>
    public List<string> Script = [];

    /// <summary>The time on the match's clock at which it moves; null while it has nothing to do.</summary>
    public double? MovesAt;

    public void Hear(SocketMessage message, double now, Random random)
    {
        if (message.Code is not ("C3" or "C4" or "C5"))
            return;
        MovesAt = null;
        if (message.Code == "C5" || !Follow(message))
            return;
        var thought = ShortestThought + random.NextDouble() * (LongestThought - ShortestThought);
        MovesAt = now + thought + (message.Code == "C3" ? WatchingTheDeal : 0);
    }

    /// <summary>Returns the moves of its next message, or null to let the time run out.</summary>
    public Block? Move()
    {
        MovesAt = null;
        if (Script is not [var step, ..])
            return Choose();
        if (Script is not [_, "..."])
            Script.RemoveAt(0);
        return step == "wait" ? null : Obey(step);
    }

    /// <summary>Takes note of a deal or a move, and returns true if it is to move now.</summary>
    protected abstract bool Follow(SocketMessage message);

    protected abstract Block Choose();

    protected abstract Block Obey(string step);
}
