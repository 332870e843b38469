namespace Engine.Tests;

/// <summary>A data folder that is gone after the test.</summary>
public sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("engine-test-").FullName;

    public DataFolder Place => DataFolder.In(Path);

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
