namespace rummy.views.screens;

/// <summary>Which symbols the wheels show for a line of the pay table. Symbol 0 is the special one.</summary>
public static class SlotSymbols
{
    public const int NUM_ICONS = 7;

    private const int Special = 0;
    private const int Wheels = 3;

    /// <summary>For the rows above and below the winning one, and for wheels that have not turned yet.</summary>
    public static int Filler(Random random) => random.Next(2, NUM_ICONS);

    /// <summary>Returns the middle symbol of each wheel. A line that the pay table doesn't have gets a row that wins nothing.</summary>
    public static int[] MiddleRow(int line, Random random)
    {
        if (line is >= 2 and <= 7)
            return [line - 1, line - 1, line - 1];
        int[] row = line switch
        {
            0 => [Special, Other(), Other()],
            1 => [Other(), Special, Special],
            8 => [4, 5, 6],
            9 => [Special, Special, Special],
            _ => [1, 2, 3],
        };
        var shift = random.Next(Wheels);
        return [.. row[shift..], .. row[..shift]];

        int Other() => random.Next(3, NUM_ICONS);
    }
}
