namespace common.models;

/// <summary>Something that is only shown; its picture goes by the id.</summary>
public sealed record FakeGoods(string Id = "", int Quantity = 0)
{
    public string Header { get; init; } = "";

    public string Body { get; init; } = "";
}
