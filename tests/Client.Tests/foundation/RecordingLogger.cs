using cardGames;

namespace Client.Tests;

/// <summary>Takes the place of the game's logger, as the newest one does, and keeps the logs that would go to the server.</summary>
internal sealed class RecordingLogger : CardGamesLoggerController
{
    public List<(string Type, string Text)> Uploads { get; } = [];

    protected override void Upload(string logType, string log) => Uploads.Add((logType, log));
}
