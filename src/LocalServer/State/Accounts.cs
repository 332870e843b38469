using System.Security.Cryptography;

namespace LocalServer;

/// <summary>A login that holds until the player's next one.</summary>
/// <param name="App">The brand's number: each signs its requests with a constant of its own.</param>
public sealed record Session(string Token, int PlayerId, int App);

public enum TokenState { Unknown, Replaced, Valid }

/// <summary>Knows which devices and linked accounts belong to which player, and who is logged in. Logins outlast a restart.</summary>
public sealed class Accounts(StateStore state)
{
    private const string Document = "accounts";

    private sealed class Book
    {
        public int LastId = 1000;

        /// <summary>Player ids by device id and by the id of each linked account.</summary>
        public Dictionary<string, int> Players = [];

        /// <summary>By player id.</summary>
        public Dictionary<int, Session> Sessions = [];

        /// <summary>The tokens of earlier logins, by which a device learns that another one has taken its place.</summary>
        public HashSet<string> Replaced = [];
    }

    private readonly Lock sync = new();
    private Book? book;

    /// <summary>Finds the player by the first of the keys that is known, or makes a new one. All keys lead to that player then.</summary>
    public Session LogIn(IReadOnlyList<string> keys, int app) => Change(book =>
    {
        var known = keys.FirstOrDefault(book.Players.ContainsKey);
        var id = known == null ? ++book.LastId : book.Players[known];
        foreach (var key in keys)
            book.Players.TryAdd(key, id);
        if (book.Sessions.TryGetValue(id, out var before))
            book.Replaced.Add(before.Token);
        return book.Sessions[id] = new(Convert.ToHexString(RandomNumberGenerator.GetBytes(16)), id, app);
    });

    public TokenState Check(string token, out Session? session)
    {
        lock (sync)
        {
            var now = Now();
            session = now.Sessions.Values.FirstOrDefault(session => session.Token == token);
            return session != null ? TokenState.Valid : now.Replaced.Contains(token) ? TokenState.Replaced : TokenState.Unknown;
        }
    }

    /// <summary>The keys by which the player logs in, each with its kind in front.</summary>
    public IReadOnlyList<string> KeysOf(int playerId)
    {
        lock (sync)
            return [.. Now().Players.Where(entry => entry.Value == playerId).Select(entry => entry.Key)];
    }

    /// <summary>The next login with these keys begins anew.</summary>
    public void Forget(int playerId) => Change(book =>
    {
        foreach (var key in book.Players.Where(entry => entry.Value == playerId).Select(entry => entry.Key).ToList())
            book.Players.Remove(key);
        return book.Sessions.Remove(playerId);
    });

    private Book Now() => book ??= state.Read<Book>(Document);

    private T Change<T>(Func<Book, T> change)
    {
        lock (sync)
        {
            book = null;
            return state.Update(Document, change);
        }
    }
}
