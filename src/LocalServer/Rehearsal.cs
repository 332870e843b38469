using System.Text;
using Engine;

namespace LocalServer;

/// <summary>
/// A program's first login takes a fifth of a second longer than all others, because most of the server's code runs for the first time. This makes one on
/// a server of its own, for a time in which nobody waits.
/// </summary>
public static class Rehearsal
{
    public static async Task LogIn()
    {
        using var folder = new TemporaryFolder();
        await using var server = await Server.Start(new(folder.Path));
        using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        using var body = new StringContent("""{"dId":"rehearsal","plm":2,"aVn":1000000}""", Encoding.UTF8, "application/json");
        using var answer = await web.PostAsync($"{server.Address}/api/login", body);
        answer.EnsureSuccessStatusCode();
    }
}
