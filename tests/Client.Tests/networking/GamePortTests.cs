using System.Net.Sockets;
using System.Text;
using cardGames.models;
using Engine;
using LocalServer;
using Quillnet;

namespace Client.Tests;

public sealed class GamePortTests : IDisposable
{
    private readonly HeadlessHost host = new();
    private readonly GamePort port = new(handler: new Dealer());
    private readonly Quillnet.Client client;

    public GamePortTests()
    {
        Common.headerIO = new UShortHeader();
        client = new();
        client.Connect("127.0.0.1", port.Port);
        Assert.Equal(EventType.Connected, Next().eventType);
        host.RunUntil(() => port.Connections.Count == 1, "the server's side of the line");
    }

    public void Dispose()
    {
        client.Disconnect();
        port.Dispose();
        host.Dispose();
    }

    private Message Next()
    {
        Message message = default;
        host.RunUntil(() => client.GetNextMessage(out message), "an event");
        return message;
    }

    private static string Text(Message message) => Encoding.UTF8.GetString(message.data!);

    [Fact]
    public void AHandIsDealtAndTheLineCut()
    {
        client.Send("hand"u8.ToArray());
        var hand = new CardsList(Text(Next()));
        Assert.Equal(10, hand.Distinct().Count());
        port.CutAll();
        Assert.Equal(EventType.Disconnected, Next().eventType);
        host.RunUntil(() => port.Connections.Count == 0, "the server to forget the line");
    }

    [Fact]
    public void ManyMessagesArriveCompleteAndInOrder()
    {
        const int count = 20_000;
        var line = port.Connections[0];
        _ = Task.Run(() =>
        {
            for (var i = 0; i < count; i++)
                line.Send(i.ToString());
        });
        for (var i = 0; i < count; i++)
            Assert.Equal(i.ToString(), Text(Next()));
    }

    [Fact]
    public void WhatWasSentBeforeACutArrives()
    {
        var message = new string('x', 8_000);
        for (var i = 0; i < 100; i++)
            port.Connections[0].Send(message);
        port.CutAll();
        for (var i = 0; i < 100; i++)
            Assert.Equal(message, Text(Next()));
        Assert.Equal(EventType.Disconnected, Next().eventType);
    }

    [Fact]
    public void AClientThatNeverReadsLosesItsLine()
    {
        using var deaf = new TcpClient("127.0.0.1", port.Port);
        host.RunUntil(() => port.Connections.Count == 2, "the second line");
        var line = port.Connections[1];
        host.RunUntil(() =>
        {
            line.Send(new('x', 60_000));
            return port.Connections.Count == 1;
        }, "the server to end the line");
        client.Send("hand"u8.ToArray());
        Assert.Equal(EventType.Data, Next().eventType);
    }
}
