namespace Engine;

/// <summary>A data folder that is deleted when it is disposed.</summary>
public sealed class TemporaryFolder : IDisposable
{
    private readonly string path = Directory.CreateTempSubdirectory().FullName;

    public DataFolder Place => DataFolder.In(path);

    public void Dispose() => Directory.Delete(path, recursive: true);
}
