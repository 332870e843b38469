using Engine;

namespace common.utils;

/// <summary>Tables that travel with the program: values between commas, below a line of headings.</summary>
public static class CSVReader
{
    /// <param name="path">Below the program's content.</param>
    public static List<T[]> ReadFile<T>(string path) => Read<T>(File.ReadAllText(FileOf(path)));

    public static async Task ReadFileAsync<T>(string path, Action<List<T[]>> OnReadCompleted) =>
        OnReadCompleted(Read<T>(await Host.Current.Work.Run(() => File.ReadAllText(FileOf(path)))));

    public static T ChangeType<T>(string value) => (T)Convert.ChangeType(value, typeof(T));

    internal static string FileOf(string path) => Path.Combine(AppContext.BaseDirectory, "content", path);

    private static List<T[]> Read<T>(string text) =>
        [.. text.Split(["\r\n", "\r", "\n"], StringSplitOptions.None).Skip(1).Where(line => line.Length > 0).Select(line => line.ToParsedArray(',', ChangeType<T>))];
}
