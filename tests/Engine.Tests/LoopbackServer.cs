using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Engine.Tests;

/// <summary>An HTTP server on this machine that answers as the test says, also wrongly or never.</summary>
public sealed class LoopbackServer : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly Func<Call, Task> answer;

    public LoopbackServer(Func<Call, Task> answer)
    {
        this.answer = answer;
        listener.Start();
        _ = Listen();
    }

    public string Address => $"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}";

    public ConcurrentQueue<Call> Calls { get; } = [];

    public void Dispose() => listener.Dispose();

    private async Task Listen()
    {
        try
        {
            while (true)
                _ = Serve(await listener.AcceptTcpClientAsync());
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // Closed by the test.
        }
    }

    private async Task Serve(TcpClient client)
    {
        using (client)
        {
            var call = await Call.Read(client.GetStream());
            Calls.Enqueue(call);
            await answer(call);
        }
    }

    public sealed record Call(NetworkStream Stream, string Line, string[] Headers, string Body)
    {
        public string Path => Line.Split(' ')[1];

        public Task Answer(string body, params string[] headers) => Answer(Encoding.UTF8.GetBytes(body), headers);

        public async Task Answer(byte[] body, params string[] headers)
        {
            await Send(string.Join("\r\n", [headers.FirstOrDefault(h => h.StartsWith("HTTP/")) ?? "HTTP/1.1 200 OK",
                .. headers.Where(h => !h.StartsWith("HTTP/")), $"Content-Length: {body.Length}", "Connection: close", "", ""]));
            await Stream.WriteAsync(body);
        }

        public async Task Send(string raw) => await Stream.WriteAsync(Encoding.UTF8.GetBytes(raw));

        /// <summary>Returns when the client has hung up.</summary>
        public async Task Gone()
        {
            try { while (await Stream.ReadAsync(new byte[1]) > 0) ; }
            catch (IOException) { }
        }

        internal static async Task<Call> Read(NetworkStream stream)
        {
            var head = new StringBuilder();
            var one = new byte[1];
            while (!head.ToString().EndsWith("\r\n\r\n") && await stream.ReadAsync(one) > 0)
                head.Append((char)one[0]);
            string[] lines = head.ToString().Split("\r\n", StringSplitOptions.RemoveEmptyEntries);
            string length = lines.FirstOrDefault(l => l.StartsWith("Content-Length: ")) ?? "Content-Length: 0";
            var body = new byte[int.Parse(length["Content-Length: ".Length..])];
            await stream.ReadExactlyAsync(body);
            return new(stream, lines[0], lines[1..], Encoding.UTF8.GetString(body));
        }
    }
}
