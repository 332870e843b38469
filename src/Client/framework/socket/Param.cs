using System.Globalization;

namespace common.comm;

/// <summary>What holds parameters: a message, a block of one, or a plain list. They are all read alike.</summary>
public interface IParams
{
    ParamList Params { get; }
}

public sealed class ParamList : List<Param>, IParams
{
    ParamList IParams.Params => this;

    public override string ToString() => string.Join(CodecDelimiter.PARAM, this);
}

/// <summary>A parameter of a message: a text or a block of further parameters.</summary>
public abstract class Param
{
    /// <summary>Empty for a block.</summary>
    public abstract string Value { get; }
}

public sealed class SimpleParam(string value) : Param
{
    public SimpleParam(int value) : this((long)value)
    {
    }

    public SimpleParam(long value) : this(value.ToString(CultureInfo.InvariantCulture))
    {
    }

    public override string Value => value;

    public override string ToString() => value;
}

public sealed class CompositeParam : Param, IParams
{
    public ParamList Params { get; set; } = [];

    public override string Value => "";

    public void AddParam(Param param) => Params.Add(param);

    public void AddValueParam(string value) => Params.Add(new SimpleParam(value));

    public void AddValueParam(int value) => Params.Add(new SimpleParam(value));

    /// <summary>From now on both blocks have one list.</summary>
    public void SetParamsInternal(CompositeParam other) => Params = other.Params;

    public override string ToString() => $"{CodecDelimiter.BLOCK_START}{Params}{CodecDelimiter.BLOCK_END}";
}
