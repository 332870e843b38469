namespace common.utils;

public static class TextFileHandler
{
    /// <param name="path">Below the program's content.</param>
    /// <returns>The empty text if the file can't be read.</returns>
    public static string ReadStringFromTextFile(string path)
    {
        try
        {
            return File.ReadAllText(CSVReader.FileOf(path));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            LoggerController.Error($"Path Does Not Exist : {path}");
            return "";
        }
    }

    public static void WriteToPathTextFile(string path, string text) => File.WriteAllText(path, text);
}
