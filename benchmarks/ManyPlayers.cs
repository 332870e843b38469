using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net.Sockets;
using System.Text;
using Engine;
using LocalServer;

namespace Benchmarks;

/// <summary>How long many players at once wait for the answer to a move. They play Gin over TCP connections, in real time: with each other, or with the computer.</summary>
internal static class ManyPlayers
{
    private const string Pass = "{0}";
    private const string DrawAndDiscard = "{8}";

    private static readonly TimeSpan thought = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan warmUp = TimeSpan.FromSeconds(15);
    private static readonly TimeSpan measured = TimeSpan.FromSeconds(30);

    public static void Print(int players)
    {
        using var folder = new TemporaryFolder();
        var server = Server.Start(new(folder.Path) { Seed = 7, IsTestMode = true }).GetAwaiter().GetResult();
        try
        {
            server.Backend.Get<Tables>().SecondsBetweenRounds = 1;
            var logins = Enumerable.Range(1, players).Select(player => LogIn(server.Backend, $"player {player}")).ToList();
            using var end = new CancellationTokenSource(warmUp + measured);
            var waits = new ConcurrentQueue<double>();
            var begin = Stopwatch.StartNew();
            var games = logins.Select(login => Play(server.Game.Port, login, wait =>
            {
                if (begin.Elapsed > warmUp)
                    waits.Enqueue(wait);
            }, end.Token));
            Task.WhenAll(games).GetAwaiter().GetResult();
            var sorted = waits.Order().ToArray();
            Console.WriteLine($"{players} players, {sorted.Length} moves in {measured.TotalSeconds} s: answered after {sorted[sorted.Length / 2]:0.0} ms in the median, "
                + $"{sorted[sorted.Length * 9 / 10]:0.0} ms for the slowest tenth.");
            if (server.Backend.Errors.Take() is [var error, ..])
                throw new InvalidOperationException(error);
        }
        finally
        {
            server.DisposeAsync().AsTask().GetAwaiter().GetResult();
        }
    }

    private static (int Id, string Token) LogIn(Backend backend, string device)
    {
        var figures = backend.Get<Accounts>().LogIn(device)["plr"]!;
        var id = (int)figures["uId"]!;
        // Newcomers get lessons, which wait for certain moves.
        backend.Visit(id, visit => visit.Player.Of<Profiles.State>().Games["G"] = 100);
        return (id, figures["lTn"]!.ToString());
    }

    private static async Task Play(int port, (int Id, string Token) login, Action<double> note, CancellationToken end)
    {
        using var client = new TcpClient { NoDelay = true };
        await client.ConnectAsync("127.0.0.1", port, CancellationToken.None);
        var stream = client.GetStream();
        await Send(stream, new("C1", login.Id, login.Token, TestTables.Endless.Id, 0, new Block(new Block("W", "", 5))));
        var sent = 0L;
        var seat = "";
        try
        {
            while (true)
            {
                var message = await Receive(stream, end);
                if (message.Code == "C2")
                    seat = Enumerable.Range(0, 2).Select(message.Inner(1).Inner).Single(person => person.Int(0) == login.Id).Text(6);
                if (message.Code == "C4" && sent != 0 && message.Text(3) == seat)
                {
                    if (message.Int(1) != 0)
                        throw new InvalidOperationException($"The server refuses a move: {message}");
                    note(Stopwatch.GetElapsedTime(sent).TotalMilliseconds);
                    sent = 0;
                }
                if (NextMove(message, seat) is not { } move)
                    continue;
                await Task.Delay(thought, end);
                sent = Stopwatch.GetTimestamp();
                await Send(stream, SocketMessage.Parse($"C4{{{message.Text(0)},{{{move}}}}}")!);
            }
        }
        catch (OperationCanceledException)
        {
            // The time is up.
        }
    }

    /// <summary>Returns null unless the message gives the turn to this seat.</summary>
    private static string? NextMove(SocketMessage message, string seat) => message.Code switch
    {
        // The first deal has the high cards before the dealer.
        "C3" => message.Text(message.Int(1) == 1 ? 5 : 4) == seat ? Pass : null,
        "C4" when message.Text(4) == seat && message.Text(3) != seat => (MatchState)message.Int(6) switch
        {
            MatchState.Pass => Pass,
            MatchState.Play => DrawAndDiscard,
            _ => null,
        },
        _ => null,
    };

    private static async Task Send(NetworkStream stream, SocketMessage message)
    {
        var text = Encoding.UTF8.GetBytes(message.ToString());
        var frame = new byte[sizeof(ushort) + text.Length];
        BinaryPrimitives.WriteUInt16BigEndian(frame, (ushort)text.Length);
        text.CopyTo(frame, sizeof(ushort));
        await stream.WriteAsync(frame);
    }

    private static async Task<SocketMessage> Receive(NetworkStream stream, CancellationToken end)
    {
        var length = new byte[sizeof(ushort)];
        await stream.ReadExactlyAsync(length, end);
        var text = new byte[BinaryPrimitives.ReadUInt16BigEndian(length)];
        await stream.ReadExactlyAsync(text, end);
        return SocketMessage.Parse(Encoding.UTF8.GetString(text))!;
    }
}
