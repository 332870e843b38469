/*
 * Turns typed JSON into goods and draws them as reward panels, anew whenever the entry field
 * reports a change. A JsonException shows its message in the fault node instead.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using cardGames.comm;
using common.utils;
using Engine;

namespace Gallery.goods;

/// <summary>Shows any goods as a reward, as the server writes them.</summary>
[Element]
public sealed class RewardBench : Component
{
    public TextField Entries { get; set; } = null!;

    /// <summary>Holds the panels.</summary>
    public Node Reward { get; set; } = null!;

    /// <summary>Says what is wrong with what was typed.</summary>
    public Node Fault { get; set; } = null!;

    public Text FaultText { get; set; } = null!;

    protected override void OnStarted()
    {
        Entries.Changed += Show;
        Show(Entries.Text);
    }

    public void Show(string entries)
    {
        // An earlier fault is hidden first, so it stays visible only if this text fails too.
        Fault.Active = false;
        try
        {
            // An object, a number or a JSON null also ends in this exception, which the catch
            // below shows like a syntax error.
            var entered = JsonNode.Parse(entries) as JsonArray ?? throw new JsonException("Goods are an array: they stand between [ and ].");
            var goods = CardGamesCommManager.Parser.ParseGoodsList(entered);
            IMSGoodsListUtils.InitCorrectSubPanel(goods, Reward, "Price");
        }
        catch (JsonException error)
        {
            Fault.Active = true;
            FaultText.Content = error.Message;
        }
    }
}
