using System.Net;
using System.Net.Sockets;
using System.Text;
using Engine;
using Quillnet;

namespace Client.Tests;

public sealed class SocketClientTests : IDisposable
{
    private readonly HeadlessHost host = new();
    private readonly RawListener server = new();
    private readonly List<string> log = [];
    private readonly Quillnet.Client client;

    public SocketClientTests()
    {
        Common.headerIO = new UShortHeader();
        Logger.Log = Logger.LogWarning = _ => { };
        Logger.LogError = line =>
        {
            lock (log)
                log.Add(line);
        };
        client = new() { MaxMessageSize = 1 << 16 };
    }

    public void Dispose()
    {
        client.Disconnect();
        server.Dispose();
        host.Dispose();
    }

    /// <summary>The next events as texts.</summary>
    private string[] Events(int count)
    {
        var events = new List<string>();
        host.RunUntil(() =>
        {
            while (client.GetNextMessage(out var message))
                events.Add(message.data == null ? message.eventType.ToString() : Encoding.UTF8.GetString(message.data));
            return events.Count >= count;
        }, $"{count} events");
        return [.. events];
    }

    private Socket Connect()
    {
        client.Connect("localhost", server.Port);
        var socket = server.Accept();
        Assert.Equal(["Connected"], Events(1));
        return socket;
    }

    [Fact]
    public void FramesAreFoundHoweverTheBytesTravel()
    {
        using var line = Connect();
        byte[] frames = [0, 3, .. "ABC"u8, 0, 0, 0, 2, .. "é"u8];
        line.Send([.. frames, .. frames[..4]]);
        Assert.Equal(["ABC", "", "é"], Events(3));
        foreach (var one in frames[4..])
            line.Send([one]);
        Assert.Equal(["ABC", "", "é"], Events(3));
        var longest = new string('x', ushort.MaxValue);
        line.Send([255, 255, .. Encoding.UTF8.GetBytes(longest)]);
        Assert.Equal([longest], Events(1));
    }

    [Fact]
    public void PayloadsGoOutInOrderAndTooLongOnesNotAtAll()
    {
        Assert.False(client.Send([1]));
        using var line = Connect();
        Assert.False(client.Send(new byte[1 << 16]));
        Assert.Equal(["Client.Send: message too big: 65536. Limit: 65535"], log);
        Assert.True(client.Send("ABC"u8.ToArray()));
        Assert.True(client.Send([]));
        Assert.True(client.Send(new byte[ushort.MaxValue]));
        Assert.Equal([0, 3, .. "ABC"u8, 0, 0, 255, 255], line.Read(9));
        Assert.All(line.Read(ushort.MaxValue), value => Assert.Equal(0, value));
    }

    [Theory]
    [InlineData("nobody listens", "Client Recv: failed to connect to ip=127.0.0.1 port=")]
    [InlineData("no such port", "Client Recv Exception: ")]
    [InlineData("no host", "Client Recv Exception: ")]
    [InlineData("called off", null)]
    public void AnAttemptThatFailsTellsItOnce(string how, string? error)
    {
        switch (how)
        {
            case "nobody listens":
                server.Dispose();
                client.Connect("127.0.0.1", server.Port);
                break;
            case "no such port": client.Connect("127.0.0.1", 70_000); break;
            case "no host": client.Connect(null!, 80); break;
            case "called off":
                client.Connect("127.0.0.1", server.Port);
                client.Disconnect();
                break;
        }
        Assert.Single(Events(1), told => told == "Disconnected");
        client.Disconnect();
        Assert.False(client.GetNextMessage(out _));
        if (error == null)
            Assert.Empty(log);
        else
            Assert.StartsWith(error, Assert.Single(log));
    }

    [Fact]
    public void NobodyWaitsForASlowNameLookUp()
    {
        var answer = new TaskCompletionSource<IPAddress[]>();
        var slow = new Quillnet.Client { LookUp = _ => answer.Task };
        slow.Connect("far.example", server.Port);
        Assert.True(slow.Connecting);
        slow.Disconnect();
        Assert.False(slow.Connecting);
        Assert.True(slow.GetNextMessage(out var message));
        Assert.Equal(EventType.Disconnected, message.eventType);
        answer.SetResult([IPAddress.Loopback]);
        Assert.False(slow.GetNextMessage(out _));
    }

    [Theory]
    [InlineData("cut")]
    [InlineData("reset")]
    [InlineData("oversize")]
    [InlineData("negative")]
    [InlineData("disconnect")]
    public void TheEndOfALineIsToldOnceAndANewOneHolds(string end)
    {
        Common.headerIO = new IntHeader();
        var old = Connect();
        client.Connect("localhost", server.Port);
        switch (end)
        {
            case "cut": old.Dispose(); break;
            case "reset": old.Close(0); break;
            case "oversize": old.Send([0, 1, 0, 1, 65]); break;
            case "negative": old.Send([255, 0, 0, 0, 65]); break;
            case "disconnect": client.Disconnect(); break;
        }
        Assert.Equal(["Disconnected"], Events(1));
        Assert.False(client.Connected);
        using var line = Connect();
        old.Dispose();
        Assert.True(client.Send("new"u8.ToArray()));
        Assert.Equal([0, 0, 0, 3, .. "new"u8], line.Read(7));
        line.Send([0, 0, 0, 2, .. "ok"u8]);
        Assert.Equal(["ok"], Events(1));
        Assert.Empty(log);
    }
}
