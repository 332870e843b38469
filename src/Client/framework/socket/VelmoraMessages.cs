using common.comm;

namespace Velmora.Bits.SocketNetworking;

/// <summary>Builds messages from loosely typed values: texts, numbers, parameters, and sequences of texts or ints. Other values are skipped.</summary>
public static class VelmoraMessages
{
    /// <exception cref="NotSupportedException">One of the values is null.</exception>
    public static MMessage Create(string code, params object?[] msgParams) => AddParamsToMessage(new(code), msgParams);

    /// <inheritdoc cref="Create(string, object[])"/>
    public static MMessage Create(Command command, params object?[] msgParams) => Create(command.Code, msgParams);

    private static MMessage AddParamsToMessage(MMessage msg, object?[] msgParams)
    {
        for (var i = 0; i < msgParams.Length; i++)
        {
            _ = msgParams[i] switch
            {
                null => throw new NotSupportedException("null params are invalid. index:" + i),
                Param param => msg.Add(param),
                string text => msg.Add(text),
                int number => msg.Add(number),
                float number => msg.Add(number),
                long number => msg.Add(number),
                IEnumerable<string> texts => msg.AddComp(texts),
                IEnumerable<int> numbers => msg.AddComp(numbers),
                _ => null,
            };
        }
        return msg;
    }
}
