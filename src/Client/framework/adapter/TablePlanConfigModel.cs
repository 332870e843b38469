/*
 * Turns the positional parameters of a socket message into typed table configurations.
 * ParseTableConfiguration runs ParseConfig on each element, which reads the fields by the CONFIG_
 * positions and leaves table ids and events to two helpers. The result is returned as a new list;
 * planId and configs of a model are not touched. The extension methods then look up events in a
 * parsed configuration.
 */
using System.Diagnostics.CodeAnalysis;
using common.comm;
using Velmora.Bits.SocketNetworking;

namespace Velmora.Bits.SharedAssets;

/// <summary>
/// These numbers differ from those in the message, where "0" means NonSpecial and "1" OnlySpecial.
/// ParseConfig therefore maps the text, and a cast of the received number would pick the wrong
/// member.
/// </summary>
public enum SpecialTableType { All = 0, NonSpecial = 1, OnlySpecial = 2 }

/// <summary>Something that can happen in a match, and the number of items that it earns.</summary>
public sealed record GameEvent(int gameEvent, int itemValue);

/// <summary>The tables at which a plan earns items, and how many.</summary>
public sealed record TableConfigData(long minBet, long maxBet, List<int> tableList, float itemsFactor, List<GameEvent> gameEvents, SpecialTableType specialTableType);

public static class TableConfigDataExtension
{
    public static bool HasEvent(this TableConfigData config, int gameEventType) => config.GetEvent(gameEventType, out _);

    /// <summary>
    /// If several entries have the same type, the first one wins.
    /// </summary>
    public static bool GetEvent(this TableConfigData config, int gameEventType, [NotNullWhen(true)] out GameEvent? gameEvent)
    {
        gameEvent = config.gameEvents.Find(candidate => candidate.gameEvent == gameEventType);
        return gameEvent != null;
    }
}

/// <summary>The table configurations of one plan, as a socket message carries them.</summary>
public class TablePlanConfigModel
{
    /// <summary>
    /// The positions follow the layout of the message, so they can change only together with its
    /// sender.
    /// </summary>
    public const int CONFIG_MIN_BET = 0;
    public const int CONFIG_MAX_BET = 1;
    public const int CONFIG_TABLE_IDS = 2;
    public const int CONFIG_ITEMS_FACTOR = 3;
    public const int CONFIG_GAME_EVENTS = 4;
    public const int CONFIG_SPECIAL_TABLE_TYPE = 5;

    // Positions within one event.
    public const int CONFIG_EVENT_TYPE = 0;
    public const int CONFIG_EVENT_EXTRA_VALUE = 1;
    public const int CONFIG_EVENT_ITEM_VALUE = 2;

    public int planId;
    public List<TableConfigData> configs = [];

    public static List<TableConfigData> ParseTableConfiguration(CompositeParam configsComp) => [.. configsComp.Select(ParseConfig)];

    /// <summary>
    /// Missing or empty events become an empty list, so that GetEvent can search without a null
    /// check. Any special type other than "0" or "1" counts as All.
    /// </summary>
    private static TableConfigData ParseConfig(CompositeParam config) => new(
        minBet: config.GetInt(CONFIG_MIN_BET),
        maxBet: config.GetInt(CONFIG_MAX_BET),
        tableList: ParseTableList(config.GetComp(CONFIG_TABLE_IDS)),
        itemsFactor: config.GetFloat(CONFIG_ITEMS_FACTOR),
        gameEvents: config.IsFullComp(CONFIG_GAME_EVENTS) ? ParseEvents(config.GetComp(CONFIG_GAME_EVENTS)) : [],
        specialTableType: config.GetString(CONFIG_SPECIAL_TABLE_TYPE) switch
        {
            "0" => SpecialTableType.NonSpecial,
            "1" => SpecialTableType.OnlySpecial,
            _ => SpecialTableType.All,
        });

    /// <summary>
    /// Parameters that are not composites are skipped. An event with the values 7, 3, 5 becomes
    /// GameEvent(7, 5), as the middle one is not read.
    /// </summary>
    private static List<GameEvent> ParseEvents(CompositeParam events) =>
        [.. events.Params.OfType<CompositeParam>().NoneEmpty().Select(item => new GameEvent(item.GetInt(CONFIG_EVENT_TYPE), item.GetInt(CONFIG_EVENT_ITEM_VALUE)))];

    /// <returns>The id -1, which no table has, if the ids can't be read.</returns>
    private static List<int> ParseTableList(CompositeParam comp)
    {
        // Catching here lets the plan's other configurations still be parsed; an exception of
        // another type ends the whole parse.
        try
        {
            return comp.AsIntList();
        }
        catch (Exception e) when (e is FormatException or OverflowException or InvalidCastException)
        {
            return [-1];
        }
    }
}
