namespace Engine.Tests;

/// <summary>For tests that collect what they are told, and compare it as one text.</summary>
internal static class Traces
{
    /// <summary>What has come since the last call.</summary>
    public static string TakeText(this List<string> told)
    {
        var text = string.Join(' ', told);
        told.Clear();
        return text;
    }
}
