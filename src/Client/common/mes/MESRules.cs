using System.Text.Json.Nodes;
using common.ims.model;
using common.utils;
using Engine;

namespace common.mes;

/// <summary>Conditions, and what to do if they all hold.</summary>
/// <param name="InvokeDecision">How many decisions a draw takes; -1 for all.</param>
public sealed record MESSet(List<MESCondition> Conditions, List<MESDecision> Decisions, int InvokeDecision)
{
    private const int All = -1;

    public bool Validate() => Conditions.TrueForAll(condition => condition.Validate());

    /// <summary>Returns as many different decisions as the set asks for, in the order of the draw.</summary>
    public List<MESDecision> GetRandomDecisions()
    {
        var pool = Decisions.ToList();
        if (InvokeDecision == All)
            return pool;
        var drawn = new List<MESDecision>();
        for (var left = Math.Min(InvokeDecision, Decisions.Count); left > 0; left--)
        {
            var index = Host.Current.Random.Next(pool.Count);
            drawn.Add(pool[index]);
            pool.RemoveAt(index);
        }
        return drawn;
    }
}

/// <summary>Compares one of the player's figures.</summary>
/// <param name="Type">"R" for a range, "N" for a number, "C" for every so many.</param>
/// <param name="Values">A range is "10 - 20", or one of the operators with its bound as the third value. The others read only the first value.</param>
public sealed record MESCondition(MESBase Base, string Type, int OperandId, JsonArray Values)
{
    public bool Validate()
    {
        var value = Base.GetOperandValue(OperandId);
        return Type switch
        {
            "R" => IsInRange(value),
            "N" => value == NumberAt(0),
            "C" => NumberAt(0) is var divisor && (divisor == 0 ? value == 0 : value % divisor == 0),
            _ => false,
        };
    }

    private bool IsInRange(long value) => Values.ElementAtOrDefault(1).AsText() switch
    {
        "-" => NumberAt(0) <= value && value <= NumberAt(2),
        ">" => value > NumberAt(2),
        "<" => value < NumberAt(2),
        ">=" => value >= NumberAt(2),
        "<=" => value <= NumberAt(2),
        _ => false,
    };

    private long NumberAt(int index) => Values.ElementAtOrDefault(index).AsInt();
}

public sealed record MESDecision(int Id, string Order, bool OneTimeSession, int Weight, List<MESMaterial> MarketingMaterials)
{
    public bool Fullfilled { get; set; }
}

/// <summary>A popup, banner or offer that a decision shows.</summary>
public sealed class MESMaterial
{
    public int Id { get; init; }

    public string Mime_type { get; init; } = "";

    /// <summary>What a click does.</summary>
    public IMSActionKind ActionId { get; init; }

    /// <summary>An object, or an array of objects.</summary>
    public JsonNode? ActionParam { get; init; }

    public string Location { get; init; } = "";

    public string Source { get; init; } = "";

    public double Expired { get; set; }

    public double Interval { get; set; }

    public string TimerPos { get; init; } = "";

    public int TimerVisibility { get; init; }

    /// <summary>The offers of the material's template.</summary>
    public JsonArray DynamicContent { get; init; } = [];

    public int MWidth { get; init; }

    public int MHeight { get; init; }

    /// <summary>What the action opens; empty for all actions that open no popup.</summary>
    public List<MESMaterial> ChildMaterials { get; init; } = [];

    public string CloseButtonMode { get; init; } = "";

    public string TemplateId { get; init; } = "";
}
