using common.models;
using Velmora.Bits.Goods.Models;

namespace Velmora.Bits.Minigame;

/// <summary>One line of the assistant.</summary>
/// <param name="sentenceId">A key of the assistant's texts; "-1" or a blank means no line.</param>
/// <param name="openId">A code for the moment at which the screens show the line.</param>
/// <param name="closeId">A code for the moment at which they hide it.</param>
public sealed record MiniGameAssistant(string? sentenceId, string? openId, string? closeId);

/// <summary>The server's reply to one move. A negative balance or number of revives means that the reply doesn't give it.</summary>
public sealed class MiniGameActionModel
{
    public int GameType { get; set; }
    public int PlanId { get; set; }
    public MiniGameModel.UserAction ActionType { get; set; }
    public int RevivesLeft { get; set; }

    /// <summary>The balance of tickets.</summary>
    public long MainCurrency { get; set; }

    /// <summary>The balance of gems.</summary>
    public long SecondaryItemCurrency { get; set; }

    /// <inheritdoc cref="MiniGameModel.Coins"/>
    public CoinBalance? Coins { get; set; }
    public string State { get; set; } = "";
    public VelmoraGoodsList TierGoods { get; set; } = new();
    public VelmoraGoodsList WonGoods { get; set; } = new();
    public List<VelmoraGoodsList> OtherGoods { get; set; } = [];
    public List<MiniGameAssistant> Assistant { get; set; } = [];
}
