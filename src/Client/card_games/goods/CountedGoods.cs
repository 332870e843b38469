namespace common.models;

/// <summary>A number of things of one kind.</summary>
public abstract record CountedGood<T>(int ID, long Amount) where T : CountedGood<T>
{
    protected abstract string UnrelatedMessage { get; }

    /// <summary>None when the two are of different kinds.</summary>
    public static T? operator +(CountedGood<T> left, CountedGood<T> right)
    {
        if (left.ID == right.ID)
            return (T)(left with { Amount = left.Amount + right.Amount });
        LoggerController.Error(left.UnrelatedMessage);
        return null;
    }
}

public sealed record MiniGameGem(int ID = 0, long Amount = 0) : CountedGood<MiniGameGem>(ID, Amount)
{
    protected override string UnrelatedMessage => "Failed to add MiniGameGem - trying to add unrelated Gems";
}

public sealed record MiniGameTicket(int ID = 0, long Amount = 0) : CountedGood<MiniGameTicket>(ID, Amount)
{
    /// <summary>Whether the player could still take tickets when he was given these; null until then. Afterwards his balance can't tell.</summary>
    public bool? FoundRoom { get; init; }

    protected override string UnrelatedMessage => "Failed to add MiniGameTicket - trying to add unrelated Tickets";
}

/// <summary>An item of a timed event.</summary>
public sealed record TopicalItem(int ID = 0, long Amount = 0) : CountedGood<TopicalItem>(ID, Amount)
{
    protected override string UnrelatedMessage => "trying to add unrelated topicals ";
}
