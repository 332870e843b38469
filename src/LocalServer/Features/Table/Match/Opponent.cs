using System.Text.Json.Serialization;
using cardGames.models;

namespace LocalServer;

/// <summary>A computer player. It knows only the messages that a client at its seat would get, and answers with a client's messages.</summary>
[JsonDerivedType(typeof(GinOpponent), "gin")]
[JsonDerivedType(typeof(ContractOpponent), "contract")]
internal abstract class Opponent
{
    private const double ShortestThought = .8;
    private const double LongestThought = 2.5;

    /// <summary>A move made while the cards are still flying would start the other player's clock before he can act.</summary>
    private const double WatchingTheDeal = 4;

    /// <summary>Before the first deal can be watched, the table opens.</summary>
    private const double ComingToTheTable = 2.5;

    /// <summary>A move can be a bubble too, and the next one takes a bubble's place.</summary>
    private const double ReadingABubble = 2;

    /// <summary>It speaks at one of this many occasions.</summary>
    private const int OccasionsPerRemark = 3;

    public string SeatLetter = "";
    public Skill Skill;

    /// <summary>The moves that a prepared deal or its own plan for the turn dictates, the next one first.</summary>
    public List<string> Script = [];

    public RematchAnswer Rematch = RematchAnswer.Never;
    public string Remark = "";

    /// <summary>Whoever greets it is greeted in return, once.</summary>
    public bool HasGreeted;

    // The times on the match's clock at which it does something; null for what it has no plan to do.
    public double? MovesAt;
    public double? SpeaksAt;
    public double? AnswersAt;

    /// <summary>For how many turns it holds back a hand that could end the round, in the hope for a greater win.</summary>
    protected int MostTurnsOfWaiting => Skill switch
    {
        Skill.Beginner => 0,
        Skill.Careful => 3,
        _ => int.MaxValue,
    };

    internal double NextEvent => new[] { MovesAt, SpeaksAt, AnswersAt }.Min() ?? double.PositiveInfinity;

    /// <param name="hesitates">False keeps its tempo even.</param>
    public void Hear(SocketMessage message, double now, Random random, bool hesitates)
    {
        if (message.Code is "C3" or "C4" or "C8")
            MovesAt = Follow(message) ? now + SecondsToMove(random) * (hesitates ? Hesitation(random) : 1) + SecondsToWatch(message) : null;
        else if (message.Code == "CE" && message.Text(1) != SeatLetter && message.Int(2) != 0 && Rematch is RematchAnswer.Yes or RematchAnswer.No)
            AnswersAt = now + Thought(random);
    }

    /// <summary>Now and then has something to say to a message.</summary>
    public void ConsiderRemark(SocketMessage message, double now, Random random)
    {
        if (SmallTalk.To(message, SeatLetter) is not { } remarks)
            return;
        var speaks = remarks.IsGreeting ? !HasGreeted : SpeaksAt == null && random.Next(OccasionsPerRemark) == 0;
        if (!speaks)
            return;
        Remark = remarks.Ids[random.Next(remarks.Ids.Length)];
        HasGreeted |= Remark == SmallTalk.Hello;
        SpeaksAt = now + remarks.Delay + Thought(random);
    }

    public void ConsiderRematch(RematchAnswer answer, double now, Random random)
    {
        MovesAt = null;
        Rematch = answer;
        if (answer is RematchAnswer.YesFirst or RematchAnswer.NoFirst or RematchAnswer.Gone)
            AnswersAt = now + Thought(random);
    }

    /// <summary>Does what is due. Returns its message, or null if it lets the turn's time run out.</summary>
    public SocketMessage? Act(int gameId, double now, Random random)
    {
        if (MovesAt <= now)
        {
            MovesAt = null;
            SpeaksAt = AfterThis(SpeaksAt);
            return NextMoves(random) is { } moves ? new("C4", gameId, moves) : null;
        }
        if (SpeaksAt <= now)
        {
            SpeaksAt = null;
            MovesAt = AfterThis(MovesAt);
            return new("CA", gameId, new Block(Remark));
        }
        AnswersAt = null;
        return new("CE", gameId, Rematch is not (RematchAnswer.No or RematchAnswer.NoFirst), 0);

        double? AfterThis(double? time) => time < now + ReadingABubble ? now + ReadingABubble : time;
    }

    /// <summary>Takes note of a deal, a move or a snapshot, and returns true if it is to move now.</summary>
    protected abstract bool Follow(SocketMessage message);

    protected abstract Block Choose(Random random);

    protected abstract Block Obey(string step);

    protected virtual double SecondsToMove(Random random) => Thought(random);

    /// <summary>Returns how many times longer than at an even tempo it takes for the next move. People throw some cards at once, and ponder over others.</summary>
    protected abstract double Hesitation(Random random);

    protected static FormatException UnknownStep(string step) =>
        new($"A prepared deal for this game can't have the move '{step}'. {nameof(PreparedDeal)} lists the moves.");

    /// <summary>Returns the card that a beginner throws without thinking, or null if the throw is to be chosen with care.</summary>
    protected Card? CarelessThrow(List<Card> loose, Random random) =>
        Skill == Skill.Beginner && loose.Count > 0 && random.Next(2) == 0 ? loose[random.Next(loose.Count)] : null;

    private static double SecondsToWatch(SocketMessage message) => message switch
    {
        { Code: not "C3" } => 0,
        _ when message.Int(1) == 1 => ComingToTheTable + WatchingTheDeal,
        _ => WatchingTheDeal,
    };

    private static double Thought(Random random) => ShortestThought + random.NextDouble() * (LongestThought - ShortestThought);

    private Block? NextMoves(Random random)
    {
        if (Script is not [var step, ..])
            return Choose(random);
        if (Script is not [_, "..."])
            Script.RemoveAt(0);
        return step == "wait" ? null : Obey(step);
    }
}
