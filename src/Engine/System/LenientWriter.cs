using System.Text;

namespace Engine;

/// <summary>
/// Drops the lines that it can't write. Behind a program's output may be a full disk or a terminal that was closed, and the
/// game must go on without them.
/// </summary>
public sealed class LenientWriter(TextWriter writer) : TextWriter
{
    public override Encoding Encoding => writer.Encoding;

    /// <summary>Call it first in a program: then nobody who writes to the console has to think of this.</summary>
    public static void ReplaceConsole()
    {
        Console.SetOut(new LenientWriter(Console.Out));
        Console.SetError(new LenientWriter(Console.Error));
    }

    public override void Write(char value) => Try(() => writer.Write(value));

    public override void Write(string? value) => Try(() => writer.Write(value));

    // In one go, so that the lines of two programs don't mix in one terminal.
    public override void WriteLine(string? value) => Try(() => writer.WriteLine(value));

    private static void Try(Action write)
    {
        try
        {
            write();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // There is no other place to report it.
        }
    }
}
