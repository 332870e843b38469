namespace common.comm;

/// <summary>One message to or from the game server: a code and its parameters.</summary>
public sealed class MMessage : IParams
{
    public MMessage(string code, params IEnumerable<Param> parameters)
    {
        Code = code;
        Params.AddRange(parameters);
    }

    public string Code { get; set; }

    public ParamList Params { get; set; } = [];

    /// <summary>In real time. A message may wait in its queue after that.</summary>
    public double ReceivedAt { get; set; }

    public override string ToString() => $"[Message: code={Code}, params={Params}]";
}
