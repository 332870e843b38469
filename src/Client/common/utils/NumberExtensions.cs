namespace common;

public static class IntExtensions
{
    public static bool ToBool(this int value) => value != 0;

    public static uint ToUint(this int value) => value < 0 ? 0 : (uint)value;

    public static string ToHex(this int value) => $"0x{value:X}";

    /// <summary>Whether the value lies in the range; nothing is clamped.</summary>
    public static bool Clamped(this int value, int min, int max) => min <= value && value <= max;
}

public static class FloatExtensions
{
    /// <summary>Whether the value lies in the range; nothing is clamped.</summary>
    public static bool Clamped(this float value, float min, float max) => min <= value && value <= max;

    public static int ToInt(this float value) => (int)value;
}

public static class BoolExtensions
{
    public static int ToInt(this bool value) => value ? 1 : 0;
}

public static class IntUtils
{
    /// <summary>Flags of the server are on at exactly 1.</summary>
    public static bool ToOnFlag(int value) => value == 1;
}

public static class EnumExtensions
{
    public static int ToInt<T>(this T value) where T : struct, Enum => Convert.ToInt32(value);
}
