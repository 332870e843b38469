namespace Engine;

/// <summary>A folder that is deleted when it is disposed.</summary>
public sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory().FullName;

    public DataFolder Place => DataFolder.In(Path);

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
