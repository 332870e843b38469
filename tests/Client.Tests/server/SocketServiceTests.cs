using System.Text;
using System.Text.Json.Nodes;
using common.utils;
using LocalServer;

namespace Client.Tests;

public sealed class SocketServiceTests
{
    /// <summary>Pays a coin for each message and echoes it, unless the message asks for a refusal or an exception.</summary>
    private sealed class Echo : Feature
    {
        public int Closed { get; private set; }

        public override void Map(SocketHandlers socket)
        {
            socket.On("T1", Answer);
            socket.OnClosed(_ => Closed++);
        }

        private void Answer(Peer peer, SocketMessage message)
        {
            Backend.Visit(1001, visit => visit.Give(new() { Coins = 1 }));
            peer.Send(new("T2", message.Text(0)));
            if (message.Text(0) == "refuse")
                peer.Refuse(new("E5"));
            if (message.Text(0) == "throw")
                throw new InvalidOperationException("a broken handler");
        }
    }

    private readonly Echo echo = new();

    /// <summary>Sends the messages, and returns all that has arrived since the last call.</summary>
    private static string Exchange(QueueConnection connection, params string[] messages)
    {
        foreach (var message in messages)
            connection.ToServer.Enqueue(Encoding.UTF8.GetBytes(message));
        connection.Deliver();
        var arrived = connection.ToClient.Select(Encoding.UTF8.GetString).ToList();
        connection.ToClient.Clear();
        return string.Join(' ', connection.IsClosed ? [.. arrived, "closed"] : arrived);
    }

    [Fact]
    public async Task NothingLeavesOrStaysOfARefusedOrFailedMessage()
    {
        await using var server = await BareServer.Start(echo);
        server.LogIn("ann");
        var connection = server.Server.Game.ConnectByQueues();
        Assert.Equal("E5 T2{a}", Exchange(connection, "T1{refuse}", "T1{throw}", "T1{broken", "T9{unknown}", "T1{a}"));
        Assert.Equal(25_001, server.CoinsOf(1001));
        Assert.Collection(server.Backend.Errors.Take(), error => Assert.Contains("a broken handler", error), error => Assert.Contains("No feature handles the code T9", error));
        server.Backend.Peers.Single().Cut();
        Assert.Equal(("closed", 1, 0), (Exchange(connection, "T1{b}"), echo.Closed, server.Backend.Peers.Count));
    }

    [Theory]
    [InlineData("in:T1", FaultKind.Silence, false, "T2{b}", "", 1)]
    [InlineData("out:T2", FaultKind.Silence, false, "T2{b}", "", 2)]
    [InlineData("in:T1", FaultKind.Delay, false, "", "T2{a} T2{b}", 0)]
    [InlineData("out:*", FaultKind.Delay, false, "", "T2{a} T2{b}", 2)]
    [InlineData("in:T1", FaultKind.Cut, false, "closed", "closed", 0)]
    [InlineData("out:T2", FaultKind.Cut, false, "closed", "closed", 1)]
    [InlineData("out:T2", FaultKind.Cut, true, "T2{a} closed", "closed", 1)]
    [InlineData("out:T2", FaultKind.Damage, false, "T2 T2{b}", "", 2)]
    [InlineData("in:T1", FaultKind.Error, false, "E3 T2{b}", "", 1)]
    [InlineData("in:T2", FaultKind.Cut, false, "T2{a} T2{b}", "", 2)]
    [InlineData("connect", FaultKind.Missing, false, "closed", "closed", 0)]
    [InlineData("connect", FaultKind.Silence, false, "", "", 0)]
    [InlineData("connect", FaultKind.Delay, false, "", "T2{a} T2{b}", 0)]
    public async Task AFaultStrikesOneMessageAndKeepsTheOrder(string target, FaultKind kind, bool after, string atOnce, string later, int handledAtOnce)
    {
        await using var server = await BareServer.Start(echo);
        server.LogIn("ann");
        server.Backend.Faults.Add(new(target, kind) { Times = 1, Seconds = 5, Number = 3, After = after });
        var connection = server.Server.Game.ConnectByQueues();
        var first = Exchange(connection, "T1{a}", "T1{b}");
        Assert.Equal((atOnce, handledAtOnce), (first, server.CoinsOf(1001) - 25_000));
        server.Clock.Advance(TimeSpan.FromSeconds(4.8));
        Assert.Empty(connection.ToClient);
        server.Clock.Advance(TimeSpan.FromSeconds(.2));
        Assert.Equal(later, Exchange(connection));
    }

    [Fact]
    public void MessagesAreReadAsTheyWereWrittenAndMalformedOnesNotAtAll()
    {
        foreach (var text in new[] { "XX", "XX{}", "XX{,}", "C100{ a ,ü}", "C4{a,{b,{c}},{},d}" })
            Assert.Equal(text, SocketMessage.Parse(text)?.ToString());
        var move = SocketMessage.Parse("C4{5000000000,{b,{7}}}")!;
        Assert.Equal(("C4", 5_000_000_000, 7, "", 0), (move.Code, move.Long(0), move.Inner(1).Inner(1).Int(0), move.Text(9), move.Inner(0).Count));
        var deep = "XX" + new string('{', 30_000) + new string('}', 30_000);
        foreach (var text in new[] { "", "{a}", "XX{", "XX{a,b", "XX{a}b", "XX{a{b}}", "XX{{a}b}", "XX{{a}", "XX{{a}{", "XXa,b}", deep })
            Assert.Null(SocketMessage.Parse(text));
        Assert.Equal("C1{1,,1.5,7,{a}}", new SocketMessage("C1", true, null, 1.5, Brand.Tessora, new Block("a")).ToString());
        Assert.Throws<ArgumentException>(() => new SocketMessage("CA", "well, well"));
    }

    [Theory]
    [InlineData(4_000, true)]
    [InlineData(1_000_000, false)]
    public void AFewPackedBytesCannotStandForMegabytes(int length, bool isRead)
    {
        var message = new SocketMessage("C1", Block.Packed(new JsonObject { ["n"] = new string('x', length) }));
        Assert.Equal(isRead, message.Json(0) != null);
    }

    [Fact]
    public void TheClientReadsJsonUnchangedInBothForms()
    {
        var json = new JsonObject { ["n"] = "Ann (~_~), {hi}", ["list"] = new JsonArray(1, 2) };
        var message = SocketMessage.Parse(new SocketMessage("CI", json, Block.Packed(json)).ToString())!;
        foreach (var text in new[] { FormatUtils.UnpackExtraData(message.Text(0)), FormatUtils.UnpackExtraData(message.Text(1)) })
            Assert.True(JsonNode.DeepEquals(json, JsonNode.Parse(text)), text);
    }
}
