using Engine;

namespace Gallery.framework;

/// <summary>Shows the latest lines of what has happened in a scene.</summary>
internal sealed class TraceLines(Text text, int mostLines)
{
    private readonly List<string> lines = [];

    public void Add(string line)
    {
        lines.Add(line.ReplaceLineEndings(" "));
        text.Content = string.Join('\n', lines.TakeLast(mostLines));
    }

    public void Clear()
    {
        lines.Clear();
        text.Content = "";
    }
}
