/*
 * Runs a small HTTP server on the loopback address that sends files from the art folder in delayed
 * pieces. The constructor starts listening, Listen accepts clients, and Serve answers one request
 * per connection and closes it. Dispose ends the accept loop through the exception that Listen
 * catches.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Gallery.popups;

/// <summary>Hands out the program's own pictures as slowly as a bad line does.</summary>
internal sealed class SlowHost : IDisposable
{
    private const int Pieces = 30;

    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(.1);
    private static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "content", "art");

    private readonly TcpListener listener = new(IPAddress.Loopback, 0);

    public SlowHost()
    {
        listener.Start();
        _ = Listen();
    }

    /// <summary>
    /// Port 0 lets the system pick a free port, so the address is known only once the listener has
    /// started.
    /// </summary>
    public string Address => $"http://{listener.LocalEndpoint}/";

    public void Dispose() => listener.Dispose();

    private async Task Listen()
    {
        try
        {
            // Serve isn't awaited, so slow downloads overlap.
            while (true)
                _ = Serve(await listener.AcceptTcpClientAsync());
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The scene is over.
        }
    }

    private static async Task Serve(TcpClient client)
    {
        using var _ = client;
        try
        {
            var stream = client.GetStream();
            var request = new StreamReader(stream);
            // "GET /a/b.png HTTP/1.1" yields "b.png": the second word, then its last segment.
            var file = (await request.ReadLineAsync())!.Split(' ')[1].Split('/')[^1];
            while (await request.ReadLineAsync() is { Length: > 0 })
            {
                // The headers don't matter here.
            }
            var content = await File.ReadAllBytesAsync(Path.Combine(Folder, file));
            await stream.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {content.Length}\r\nConnection: close\r\n\r\n"));
            // Adding one keeps the size above zero and the count within 30: 3000 bytes make 30
            // pieces of up to 101, about three seconds.
            foreach (var piece in content.Chunk(content.Length / Pieces + 1))
            {
                await stream.WriteAsync(piece);
                await Task.Delay(Pause);
            }
        }
        catch (IOException)
        {
            // The game has hung up.
        }
    }
}
