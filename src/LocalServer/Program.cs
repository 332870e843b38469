using System.Globalization;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using LocalServer;

// Alone, the server keeps its ports, so that a client can be told where it is.
const string Usage = "dotnet run --project src/LocalServer -- [PORT] [FOLDER] [--tester]";
const int CantStart = 2;

Engine.LenientWriter.ReplaceConsole();
var isTestMode = args.Contains("--tester");
args = [.. args.Where(argument => argument != "--tester")];
if (!ushort.TryParse(args.ElementAtOrDefault(0) ?? "5080", NumberStyles.None, CultureInfo.InvariantCulture, out var port)
    || args.Length > 2 || args.Any(IsOption))
{
    Console.Error.WriteLine($"'{string.Join(' ', args)}' is not understood. Write: {Usage}");
    return CantStart;
}
var folder = args.ElementAtOrDefault(1) ?? Path.Combine(Engine.DataFolder.OfUser("rummy").Data, "server");
try
{
    var options = new ServerOptions(folder, port, port == 0 ? 0 : Server.GamePortBeside(port));
    var region = RegionInfo.CurrentRegion.TwoLetterISORegionName;
    await using var server = await Server.Start(options with { Region = region, IsTestMode = isTestMode, LogError = Console.Error.WriteLine });
    Console.WriteLine($"The server listens on {server.Address}, plays on port {server.Game.Port} and keeps its data in {folder}. Ctrl+C ends it.");
    await End();
    return 0;
}
catch (Exception e) when (e is IOException or SocketException or UnauthorizedAccessException)
{
    Console.Error.WriteLine($"The server can't start: {e.Message} Another port or folder may do: {Usage}");
    return CantStart;
}

static bool IsOption(string argument) => argument.StartsWith('-');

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
