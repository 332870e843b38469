using System.IO.Compression;
using System.Text;
using System.Text.Json.Nodes;

namespace Engine.Tests;

public sealed class WebRequestsTests : IDisposable
{
    private readonly HeadlessHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Sends_what_the_game_says_and_hands_back_all_that_came()
    {
        using var server = new LoopbackServer(call => call.Answer("{\"sts\":\"S\"}", "X-Note: one", "X-Note: two"));
        var answer = host.Wait(host.Web.Send(new(server.Address + "/api/login?retry=1")
        {
            Body = WebBody.Json("{\"name\":\"דנה\"}"),
            Headers = { ["Content-Type"] = "application/json", ["Cookie"] = "lt=abc", ["Auth-Token"] = "abc" }
        }));
        Assert.Equal((WebResult.Success, 200, "{\"sts\":\"S\"}", "one, two"), (answer.Result, answer.Status, answer.Text, answer.Headers["x-note"]));
        var call = Assert.Single(server.Calls);
        Assert.Equal(("POST /api/login?retry=1 HTTP/1.1", "{\"name\":\"דנה\"}"), (call.Line, call.Body));
        Assert.Contains("Cookie: lt=abc", call.Headers);
        Assert.Single(call.Headers, "Content-Type: application/json");

        host.Wait(host.Web.Post(server.Address, WebBody.Form([new("to", "a&b"), new("text", "1 + 1 = 2")])));
        Assert.Equal("to=a%26b&text=1+%2B+1+%3D+2", server.Calls.Last().Body);
    }

    [Fact]
    public void Unpacks_only_what_it_asked_for_itself()
    {
        byte[] packed = Gzip("cards");
        using var server = new LoopbackServer(call => call.Answer(call.Path == "/plain" ? "cards"u8.ToArray() : packed, "Content-Encoding: gzip"));
        Assert.Equal("cards", host.Wait(host.Web.Get(server.Address)).Text);
        Assert.Equal(packed, host.Wait(host.Web.Send(new(server.Address) { Headers = { ["Accept-Encoding"] = "gzip" } })).Bytes);
        Assert.Equal(WebResult.DataError, host.Wait(host.Web.Get(server.Address + "/plain")).Result);
        Assert.Equal(WebResult.DataError, host.Wait(host.Web.Send(new(server.Address) { Limit = 4 })).Result);
    }

    [Fact]
    public void Packed_data_that_is_cut_off_or_enormous_is_a_data_error()
    {
        byte[] blanks = Gzip(new(' ', WebMessage.TextLimit + 1));
        using var server = new LoopbackServer(call => call.Answer(call.Path == "/cut" ? blanks[..1000] : blanks, "Content-Encoding: gzip"));
        Assert.Equal(WebResult.DataError, host.Wait(host.Web.Get(server.Address + "/cut")).Result);
        Assert.Equal(WebResult.DataError, host.Wait(host.Web.Get(server.Address)).Result);
        Assert.Equal(WebResult.Success, host.Wait(host.Web.Send(new(server.Address) { Limit = WebMessage.FileLimit })).Result);
    }

    [Fact]
    public void Each_kind_of_failure_is_told_apart()
    {
        using var server = new LoopbackServer(call => call.Path switch
        {
            "/missing" => call.Answer("no such picture", "HTTP/1.1 404 Not Found"),
            "/cut" => call.Send("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nonly this"),
            "/nonsense" => call.Send("It's me!\r\n\r\n"),
            "/silent" => call.Gone(),
            "/stalls" => Task.WhenAll(call.Send("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nfirst"), call.Gone()),
            "/file" => call.Answer("", "HTTP/1.1 302 Found", "Location: file:///etc/passwd"),
            _ => call.Answer("[1, 2")
        });
        string closed;
        using (var gone = new LoopbackServer(_ => Task.CompletedTask))
            closed = gone.Address;

        var missing = Ask(server.Address + "/missing");
        Assert.Equal((WebResult.ProtocolError, 404, "no such picture"), (missing.Result, missing.Status, missing.Text));
        string[] unreachable =
        [
            server.Address + "/cut", server.Address + "/nonsense", server.Address + "/file", closed,
            "file:///etc/passwd", "/etc/passwd", "cards.png", "",
        ];
        foreach (var address in unreachable)
            Assert.Equal((address, WebResult.ConnectionError, 0), (address, Ask(address).Result, Ask(address).Status));
        foreach (string path in new[] { "/silent", "/stalls" })
            Assert.Contains("0.05 s", Ask(server.Address + path, TimeSpan.FromSeconds(0.05)).Error);

        var json = host.Wait(host.Web.Send(new(server.Address + "/json"), body => JsonNode.Parse(body)));
        Assert.Equal((WebResult.DataError, 200, "[1, 2"), (json.Result, json.Status, json.Text));
        Assert.Null(json.Value);

        WebAnswer Ask(string address, TimeSpan? timeOut = null) => host.Wait(host.Web.Send(new(address) { TimeOut = timeOut }));
    }

    [Theory]
    [InlineData("avatars/hat 1.png?v=../2", "/brand/avatars/hat%201.png?v=../2")]
    [InlineData("/avatars/hat.png", "/brand/avatars/hat.png")]
    [InlineData("../other/hat.png", null)]
    [InlineData("a/%2e%2e/%2E./other", null)]
    [InlineData("a\\..\\..\\other", null)]
    [InlineData("SERVER/hat.png", null)]
    public void A_path_from_a_server_stays_below_its_base(string path, string? asked)
    {
        using var server = new LoopbackServer(call => call.Answer("ok"));
        var answer = host.Wait(host.Web.Send(new(server.Address + "/brand/", path.Replace("SERVER", server.Address))));
        Assert.Equal(asked, server.Calls.SingleOrDefault()?.Path);
        Assert.Equal(asked != null, answer.Succeeded);
    }

    [Fact]
    public void Progress_and_end_arrive_on_the_main_thread()
    {
        var goOn = new TaskCompletionSource();
        using var server = new LoopbackServer(async call =>
        {
            await call.Send("HTTP/1.1 200 OK\r\nContent-Length: 8\r\n\r\nhalf");
            await goOn.Task;
            await call.Send("half");
        });
        var threads = new List<Thread>();
        var seen = new List<float>();
        var request = host.Web.Get(server.Address);
        request.Progressed += part =>
        {
            threads.Add(Thread.CurrentThread);
            seen.Add(part);
            goOn.TrySetResult();
        };
        var used = Use();
        host.RunUntil(() => used.IsCompleted, "the answer");
        Assert.Equal([0.5f, 1f], seen);
        Assert.All(threads, t => Assert.Same(Thread.CurrentThread, t));

        async Task Use()
        {
            Assert.Equal("halfhalf", (await request).Text);
            threads.Add(Thread.CurrentThread);
        }
    }

    [Fact]
    public void A_cancelled_request_ends_once_as_cancelled_even_if_its_answer_was_on_the_way()
    {
        using var server = new LoopbackServer(call => call.Path == "/silent" ? call.Gone() : call.Answer("late"));
        using var owner = new CancellationTokenSource();
        var asked = host.Web.Get(server.Address + "/silent");
        var owned = host.Web.Get(server.Address + "/silent", owner.Token);
        var popup = new Node(host.Root, "Popup");
        var shown = host.Web.Get(server.Address + "/silent").For(popup);
        asked.Cancel();
        owner.Cancel();
        popup.DestroyNow();
        Assert.All([asked, owned, shown, host.Web.Get(server.Address).For(popup)], request => Assert.Equal(WebResult.Cancelled, host.Wait(request).Result));

        var late = host.Web.Get(server.Address);
        late.Progressed += _ => late.Cancel();
        Assert.Equal(WebResult.Cancelled, host.Wait(late).Result);
        late.Cancel();

        var open = host.Web.Get(server.Address + "/silent");
        host.Web.Dispose();
        Assert.Equal(WebResult.Cancelled, host.Wait(open).Result);
        Assert.Equal(WebResult.Cancelled, host.Wait(host.Web.Get(server.Address)).Result);
    }

    [Fact]
    public void A_request_ends_also_when_somebody_fails_who_watches_its_progress()
    {
        var posted = new List<Action>();
        var request = new Request<string>(posted.Add, "cancelled");
        request.Progressed += _ => throw new InvalidOperationException("no bar");
        request.Report(.5f);
        request.End("answer");
        Assert.Equal("answer", request.Answer);
        Assert.Throws<InvalidOperationException>(posted[^1]);
    }

    private static byte[] Gzip(string text)
    {
        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionMode.Compress))
            gzip.Write(Encoding.UTF8.GetBytes(text));
        return packed.ToArray();
    }
}
