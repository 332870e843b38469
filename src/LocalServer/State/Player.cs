using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>One player's file. The object holds nothing itself, so it may be kept; its members work only under the server's lock.</summary>
public sealed class Player
{
    private sealed class State
    {
        public DateTimeOffset? Joined;
        public Brand Brand = Brand.Kavrels;
        public bool IsSample;
        public long Coins = 25_000;
        public long BalanceNumber = 1;
        public int Level = 1;
        public int Experience;
    }

    private readonly StateStore store;
    private readonly string file;

    internal Player(StateStore store, int id)
    {
        this.store = store;
        file = $"player-{id}";
        Id = id;
    }

    public int Id { get; }

    /// <summary>The time of the first login; null if there is no such player.</summary>
    public DateTimeOffset? Joined { get => Own.Joined; internal set => Own.Joined = value; }

    /// <summary>The brand of the latest login.</summary>
    public Brand Brand { get => Own.Brand; internal set => Own.Brand = value; }

    /// <summary>True for <see cref="SamplePlayer"/>, who starts with more than a newcomer.</summary>
    public bool IsSample { get => Own.IsSample; internal set => Own.IsSample = value; }

    /// <summary>Features use <see cref="Visit.Give"/> and <see cref="Visit.TryPay"/>; the setters here are for testers and tests.</summary>
    public long Coins
    {
        get => Own.Coins;
        set
        {
            if (value != Own.Coins)
                Own.BalanceNumber++;
            Own.Coins = value;
        }
    }

    public int Level { get => Own.Level; set => Own.Level = value; }

    /// <summary>Gained since the level began.</summary>
    public int Experience { get => Own.Experience; set => Own.Experience = value; }

    public Belongings Belongings => Of<Belongings>();

    private State Own => Of<State>();

    /// <summary>
    /// Returns a feature's state for this player: a class with public, writable fields, whose initial values are a newcomer's.
    /// Changes are saved when the command, message or tick ends. The object is dead after that, so ask again each time.
    /// </summary>
    public T Of<T>() where T : class, new() => store.Get<T>(file);

    /// <summary>Answers cross on their way, so a client knows by its number which balance is the newer one.</summary>
    internal void NumberBalance(JsonObject data) => data["cBNr"] = Own.BalanceNumber;

    internal void Delete() => store.Delete(file);
}
