using System.Text.Json.Nodes;

namespace LocalServer;

/// <summary>
/// One subject of the server, with its commands, its state and its switches. All hooks and handlers run under the server's one lock.
/// A feature takes part once it has its line in <see cref="FeatureList"/>.
/// </summary>
public abstract class Feature
{
    /// <summary>Set before any hook is called, but not yet in the constructor.</summary>
    protected internal Backend Backend { get; internal set; } = null!;

    /// <summary>Names the web commands that the feature answers.</summary>
    public virtual void Map(Commands commands) { }

    /// <summary>Names the socket messages that the feature handles.</summary>
    public virtual void Map(SocketHandlers socket) { }

    /// <summary>Adds pages and other addresses that are no commands. Their handlers hold the lock too, so they must not be async.</summary>
    public virtual void Map(WebRoutes web) { }

    /// <summary>Adds the remote settings that hold until somebody changes them.</summary>
    public virtual void DefaultSettings(Brand brand, JsonObject settings) { }

    /// <summary>Gives a new player what he starts with. It runs for all features before the first <see cref="AtLogin"/>.</summary>
    public virtual void AtFirstLogin(Visit visit) { }

    /// <summary>Notes how the player has come. It runs for all features before the first <see cref="AtLogin"/> of each login.</summary>
    public virtual void BeforeLogin(Visit visit, LoginDetails login) { }

    /// <summary>Adds the feature's members to the answer of a login.</summary>
    public virtual void AtLogin(Visit visit, JsonObject answer) { }

    /// <summary>Adds the feature's members to the data that a player gets with the first deal, at a round's end and in a snapshot.</summary>
    public virtual void DuringMatch(Visit visit, TableOffer table, JsonObject data) { }

    /// <summary>Rewards something that one of the players has done at the table.</summary>
    /// <returns>Messages for him alone, which follow the move.</returns>
    public virtual IEnumerable<SocketMessage> AtMoment(Visit visit, TableMoment moment) => [];

    /// <summary>Counts a finished match for one of its players, and adds the feature's members to his end data.</summary>
    public virtual void AfterMatch(Visit visit, MatchResult match, JsonObject endData) { }

    /// <summary>Returns the package as it is credited, with the goods that it has drawn. It runs once for each payment, before anything is given.</summary>
    public virtual Package AtCredit(Visit visit, Package package) => package;

    /// <summary>Counts a purchase whose goods have just been given. It runs once for each payment.</summary>
    public virtual void AfterPurchase(Visit visit, Package package) { }

    /// <summary>Adds the feature's members to the answer of a credited purchase. It runs again if that answer was lost, so it must give nothing.</summary>
    public virtual void DescribePurchase(Visit visit, Package package, JsonObject answer) { }

    /// <summary>Removes what the feature keeps of a player outside his own file, which is deleted afterwards.</summary>
    public virtual void AtDeletion(Visit visit) { }

    /// <summary>Adds all zones that the player should have now, and suggests popups. A banner that is left out is taken away.</summary>
    public virtual void AddMessages(Delivery delivery) { }

    /// <summary>Notes that the player has seen this zone, however it was opened. It can run again for the same one.</summary>
    public virtual void WhenSeen(Visit visit, string zone) { }

    /// <summary>Names messages that only the switch "messages.sample" brings.</summary>
    public virtual IEnumerable<MessageSample> MessageSamples() => [];

    /// <summary>Runs ten times a second, but only once for a jump of the clock: compare times, don't count ticks.</summary>
    public virtual void Tick(DateTimeOffset now) { }

    /// <summary>Returns another feature.</summary>
    protected T Get<T>() where T : Feature => Backend.Get<T>();

    /// <summary>Returns state that belongs to the whole server. It is kept like that of <see cref="Player.Of{T}"/>, in a file of its own.</summary>
    protected T Shared<T>() where T : class, new() => Backend.Store.Get<T>(StateStore.NameOf<T>().ToLowerInvariant());
}
