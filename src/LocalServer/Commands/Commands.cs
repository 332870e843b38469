using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

public delegate JsonObject CommandHandler(Visit visit, Request request);

/// <summary>The web commands of all features, by their paths below /api or /features.</summary>
public sealed class Commands
{
    /// <summary>The client sends about fifteen. Nobody else is served while they are answered.</summary>
    private const int LargestBatch = 100;

    internal enum Access { Open, Token, Plain, Signed, Admin }

    /// <param name="Name">The key under which the answer stands.</param>
    internal sealed record Command(string Path, string Name, Access Access, Func<Player?, Request, JsonObject> Handler)
    {
        /// <summary>For an answer whose key depends on who asks for what; null for all others.</summary>
        public Func<Player, Request, string>? NameFor { get; init; }

        /// <summary>Adds what holds only now, so that a repeated answer has it anew.</summary>
        public Action<Visit, Request, JsonObject>? AddPresent { get; init; }
    }

    private readonly Backend backend;
    private readonly Dictionary<string, Command> all = [];

    internal Commands(Backend backend)
    {
        this.backend = backend;
        Signed("multirequests/getMultiRequests", AnswerBatch);
    }

    /// <summary>Anybody may ask, without a login.</summary>
    public void Open(string path, Func<Request, JsonObject> handler) => Add(path, null, Access.Open, (_, request) => handler(request));

    /// <summary>For the slot machines, which send only the token of a login.</summary>
    /// <param name="name">Returns the key under which the answer stands.</param>
    public void ByToken(string path, CommandHandler handler, Func<Player, Request, string> name) =>
        Add(new(path, LastPiece(path), Access.Token, AsVisit(handler)) { NameFor = name });

    /// <summary>Needs the token and cookie of a login. A digest is checked if one is sent.</summary>
    public void Plain(string path, CommandHandler handler) => Add(path, null, Access.Plain, AsVisit(handler));

    /// <summary>Needs a login and the right digest.</summary>
    /// <param name="addPresent">For a claim: adds to its answer what holds only now, such as the time until the next bonus. A repeated answer gets it anew.</param>
    public void Signed(string path, CommandHandler handler, Action<Visit, Request, JsonObject>? addPresent = null) =>
        Add(new(path, LastPiece(path), Access.Signed, AsVisit(handler)) { AddPresent = addPresent });

    /// <summary>A signed command that works only in test mode.</summary>
    /// <param name="name">The key under which the answer stands, where that isn't the last piece of the path.</param>
    public void Admin(string path, CommandHandler handler, string? name = null) => Add(path, name, Access.Admin, AsVisit(handler));

    /// <summary>Some addresses of the client have doubled slashes.</summary>
    internal static string PathOf(string address) => string.Join('/', address.Split('/', StringSplitOptions.RemoveEmptyEntries));

    internal Command? Find(string path) => all.GetValueOrDefault(path);

    /// <summary>Returns the failure that the list of faults has for this command, if any.</summary>
    internal JsonObject? TakeFault(Command command) =>
        backend.Faults.Take([Target.Command(command.Path)], FaultKind.Error) is { } fault ? Failure(fault.Number, "switched on") : null;

    /// <summary>Runs a command whose sender has been checked. Its changes are saved, or undone if it is refused.</summary>
    internal JsonObject Run(Command command, Player? player, Request request)
    {
        if (command.Access == Access.Admin && !backend.IsTestMode)
            return Failure(NotAllowed, "This command needs a server that was started with --tester.");
        if (player != null && request.Body["uId"] is { } named && named.ToString() != player.Id.ToString())
            return Failure(OtherPlayer, "The command speaks for another player than the one who is logged in.");
        var claimant = request.Claim == 0 ? null : player;
        var known = claimant?.Of<AnsweredClaims>().Repeat(request.Claim, claimant.Coins);
        var answer = known ?? command.Handler(player, request);
        if (IsFailure(answer))
        {
            backend.Undo();
            return answer;
        }
        if (known == null)
            claimant?.Of<AnsweredClaims>().Keep(request.Claim, answer, claimant.Coins);
        command.AddPresent?.Invoke(new(backend, player!), request, answer);
        if (answer.ContainsKey("cBe") || answer.ContainsKey("tBe"))
            player?.NumberBalance(answer);
        backend.Commit();
        return answer;
    }

    /// <summary>Answers several commands at once, each as if it had come alone.</summary>
    private JsonObject AnswerBatch(Visit visit, Request batch)
    {
        var requests = batch.Body["mRs"] as JsonObject ?? [];
        if (requests.Count > LargestBatch)
            return Failure(NotAllowed, $"A batch has at most {LargestBatch} commands; this one has {requests.Count}.");
        var answers = new JsonArray();
        foreach (var (address, body) in requests)
        {
            var path = PathOf(address);
            if (Find(path) is { Access: not Access.Open } command)
                answers.Add(new JsonObject { [command.Name] = TakeFault(command) ?? Run(command, visit.Player, new(body as JsonObject ?? [])) });
            else
                answers.Add(new JsonObject { [LastPiece(path)] = Failure(NotThere, $"There is no command '{path}'.") });
        }
        return Success(("res", answers));
    }

    private Func<Player?, Request, JsonObject> AsVisit(CommandHandler handler) => (player, request) => handler(new(backend, player!), request);

    private void Add(string path, string? name, Access access, Func<Player?, Request, JsonObject> handler) =>
        Add(new(path, name ?? LastPiece(path), access, handler));

    private void Add(Command command)
    {
        if (!all.TryAdd(command.Path, command))
            throw new InvalidOperationException($"The command '{command.Path}' is mapped twice.");
    }

    private static string LastPiece(string path) => path[(path.LastIndexOf('/') + 1)..];
}
