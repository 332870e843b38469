namespace common.comm;

/// <summary>The characters that no value can hold: nothing is escaped.</summary>
public static class CodecDelimiter
{
    public const char BLOCK_START = '{';
    public const char BLOCK_END = '}';
    public const char PARAM = ',';
}
