using System.Globalization;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using LocalServer;

// Alone, the server keeps its ports, so that a client can be told where it is.
const string Usage = "dotnet run --project src/LocalServer -- [PORT] [FOLDER]";
const int CantStart = 2;

if (!ushort.TryParse(args.ElementAtOrDefault(0) ?? "5080", NumberStyles.None, CultureInfo.InvariantCulture, out var port) || args.Length > 2)
{
    Console.Error.WriteLine($"'{string.Join(' ', args)}' is not understood. Write: {Usage}");
    return CantStart;
}
var folder = args.ElementAtOrDefault(1) ?? Path.Combine(Engine.DataFolder.OfUser("rummy").Data, "server");
try
{
    await using var server = await Server.Start(new(folder, port, port == 0 ? 0 : Server.GamePortBeside(port)));
    Console.WriteLine($"The server listens on {server.Address}, plays on port {server.Game.Port} and keeps its data in {folder}. Ctrl+C ends it.");
    await End();
    return 0;
}
catch (Exception e) when (e is IOException or SocketException or UnauthorizedAccessException)
{
    Console.Error.WriteLine($"The server can't start: {e.Message} Perhaps another one runs; name another port: {Usage}");
    return CantStart;
}

static async Task End()
{
    var end = new TaskCompletionSource();
    void Take(PosixSignalContext signal)
    {
        signal.Cancel = true;
        end.TrySetResult();
    }
    using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Take);
    using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Take);
    await end.Task;
}
