using System.Diagnostics;
using System.Text;
using Engine;
using LocalServer;
using Quillnet;

namespace Benchmarks;

/// <summary>A flood of small messages from the game server, taken by frames of a 60th of a second.</summary>
internal static class SocketFrames
{
    private const int Count = 20_000;
    private static readonly TimeSpan frame = TimeSpan.FromSeconds(1.0 / 60);

    public static void Print()
    {
        using var host = new HeadlessHost();
        Common.headerIO = new UShortHeader();
        using var port = new GamePort();
        for (var run = 0; run < 5; run++)
        {
            var client = new Client();
            client.Connect("127.0.0.1", port.Port);
            SpinWait.SpinUntil(() => client.GetNextMessage(out _));
            SpinWait.SpinUntil(() => port.Connections.Count == 1);
            Print(client, port.Connections[0]);
            client.Disconnect();
            SpinWait.SpinUntil(() => port.Connections.Count == 0);
        }
    }

    private static void Print(Client client, GameConnection server)
    {
        var start = Stopwatch.GetTimestamp();
        Task.Run(() =>
        {
            for (var i = 0; i < Count; i++)
                server.Send($"XX{{{i}}}");
        });
        var (received, frames, longest, most) = (0, 0, TimeSpan.Zero, 0);
        while (received < Count)
        {
            var (begin, before) = (Stopwatch.GetTimestamp(), received);
            for (var waiting = client.ReceiveQueueCount; received < before + waiting && client.GetNextMessage(out var message); received++)
            {
                if (Encoding.UTF8.GetString(message.data!) != $"XX{{{received}}}")
                    throw new InvalidOperationException($"Message {received} is missing.");
            }
            var taken = Stopwatch.GetElapsedTime(begin);
            (frames, longest, most) = (frames + 1, taken > longest ? taken : longest, Math.Max(most, received - before));
            if (taken < frame)
                Thread.Sleep(frame - taken);
        }
        Console.WriteLine($"{received} messages in {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms and {frames} frames; "
            + $"the longest frame took {longest.TotalMilliseconds:0.0} ms, the fullest {most} messages");
    }
}
