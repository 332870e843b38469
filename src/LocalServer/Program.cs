using LocalServer;

// Alone, the server keeps its ports, so that a client can be told where it is: dotnet run --project src/LocalServer -- [PORT] [FOLDER]
var port = args.Length > 0 ? int.Parse(args[0]) : 5080;
var folder = args.Length > 1 ? args[1] : Path.Combine(Engine.DataFolder.OfUser("Rummy").Data, "server");
await using var server = await Server.Start(new(folder, port, Path.Combine(AppContext.BaseDirectory, "content"), port == 0 ? 0 : Server.GamePortBeside(port)));
Console.WriteLine($"The server listens on {server.Address}, plays on port {server.Game.Port} and keeps its data in {folder}. Ctrl+C ends it.");
var end = new TaskCompletionSource();
Console.CancelKeyPress += (_, e) =>
{
    e.Cancel = true;
    end.TrySetResult();
};
using var terminate = System.Runtime.InteropServices.PosixSignalRegistration.Create(System.Runtime.InteropServices.PosixSignal.SIGTERM, signal =>
{
    signal.Cancel = true;
    end.TrySetResult();
});
await end.Task;
