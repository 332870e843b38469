namespace Engine;

/// <summary>A folder that is deleted when it is disposed.</summary>
public sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory().FullName;

    public DataFolder Place => DataFolder.In(Path);

    public void Dispose()
    {
        try { Directory.Delete(Path, recursive: true); }
        catch (IOException) { /* A worker still writes there. Systems clear their temporary folders themselves. */ }
    }
}
